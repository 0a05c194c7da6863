# The player has a name, and learns where the monsters come from.
music bgm/bg_00001
place field
cast 1 アカリ 旅はじめのアカリ
cast 2 ユミハリ 三日月の射手ユミハリ
stand アカリ left
stand ユミハリ right
act アカリ idle
fade-in
アカリ: [color1][player][color0]さん。/呼びやすくて、いい名前です！
act ユミハリ in
ユミハリ: ユミハリだ。さっきは/うしろから加勢させてもらった。
ユミハリ: あの魔物は[color1]魔国[color0]から来る。/だれかの悪い夢が、/その入り口になっているらしい。
アカリ: だれの夢でしょう？
ユミハリ: 旅の行商なら、うわさを/知っているだろう。/この先の[color1]だんご坂[color0]にいる。
fade-out
