# 雲の切れ間
place clouds
cast 1 アカリ 旅はじめのアカリ
cast 2 雷雲 迷子の雷雲
stand アカリ left
stand 雷雲 right
act アカリ idle
act 雷雲 idle
music bgm/bg_00001
white-in
雷雲: おうち、どこ。
choice アカリ: どこだと思います？ | 上だよ -> up | 足もとだよ -> here
== up
アカリ: これより上は、お日さまだけです。/……あれ、この足もとの雲は？
== here
act 雷雲 notice
await 雷雲
雷雲 (large): おかあさん！
act 雷雲 sink
await 雷雲
sound se/se_01027
: 峠に、ひさしぶりの鐘が鳴った。/遠くの森で、なにかが身じろぎした。
fade-out
