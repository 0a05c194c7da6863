place dream
cast 2 千年樹の影 眠れる千年樹の影
act 千年樹の影 idle
white-in
act 千年樹の影 glow
await 千年樹の影
千年樹の影: ……にぎやかだ。/これでは、寝ていられない。
act 千年樹の影 out
white-out
music bgm/bg_00001
place forest
cast 1 アカリ 旅はじめのアカリ
cast 2 カエデ 千年樹の友カエデ
stand アカリ left
stand カエデ right
act アカリ idle
act カエデ idle
white-in
カエデ: 森番のカエデだよ。/あの子、やっと起きた。/いま、大あくびをしてる。
アカリ: やりましたね、/[color1][player][color0]さん！
fade-out
act アカリ hidden
act カエデ hidden
narration
fade-in
narrate 200 その夜、国じゅうがぐっすり眠った。
narrate 230 あくる朝は、国じゅうが寝坊した。
narrate 290 第1章　おわり
wait 2
clear
