# せせらぎの橋: the journey gets its reason.
music bgm/bg_00001
narration
fade-in
narrate 190 この国のいちばん奥には、千年樹が立っている。
narrate 220 その木がこのごろ、ひどくうなされているらしい。
narrate 250 寝言のせいで、国じゅうが少しずつ寝不足だった。
wait 1.5
clear
fade-out
talk
place river
cast 1 アカリ 旅はじめのアカリ
cast 2 カワセ 川辺の見習いカワセ
stand カワセ right
act アカリ in
fade-in
アカリ: [player]さん、橋です！/ここから先は、わたしも/来たことがありません。
act アカリ walk-left
await アカリ
act カワセ in
カワセ: 渡るなら気をつけて。/川のみんな、眠れなくて/きげんが悪いんだ。
choice アカリ: どうしましょう？ | そっと渡ろう -> quietly | あいさつして渡ろう -> loudly
== quietly
カワセ: いい考えだ。/この橋、どこを踏んでも鳴るけど。
jump end
== loudly
act アカリ jump
アカリ (large): おはようございまーす！
カワセ: ……いま、全員起きたね。
== end
アカリ: 行きましょう。/めざすは[color1]千年樹[color0]です！
fade-out
