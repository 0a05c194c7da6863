# 夢のまんなか
place dream
cast 1 アカリ 旅はじめのアカリ
cast 2 千年樹の影 眠れる千年樹の影
stand アカリ left
stand 千年樹の影 right
tint 千年樹の影 looming
act アカリ in
music bgm/bg_00003
fade-in
act 千年樹の影 in
front 千年樹の影
await 千年樹の影
？？？ (slow): しずかに。
light 千年樹の影
千年樹の影: 目がさめて、/だれもいなかったら、どうする。/千年のあいだに、みんな行った。
choice アカリ: なんて答えましょう？ | ここにいるよ -> here | パンがあるよ -> bread
== bread
千年樹の影: ……何個。
アカリ: 三十二個です。/ひとりでは食べきれません。
== here
千年樹の影: ほんとうかどうか、/ためさせてもらう。
act アカリ strike-right
await アカリ
screen flash
await-screen
アカリ (large): 朝ですよー！
white-out
