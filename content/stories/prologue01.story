# The morning of the departure, before the first battle. The player has no name yet.
music bgm/bg_00001
place field
cast 1 アカリ 旅はじめのアカリ
cast 2 ジェシカ 弓の見習いジェシカ
stand アカリ left
stand ジェシカ right
act アカリ in
fade-in
アカリ: あ、起きました？/原っぱのまんなかで寝ていると、/ぷよ草に踏まれますよ。
act ジェシカ in
act ジェシカ jump
ジェシカ (fast): アカリ、たいへん！/そのぷよ草が、群れで/こっちに跳ねてくる！
music bgm/bg_00003
screen quake
await-screen
act アカリ notice
await アカリ
アカリ: いつもは、おとなしいのに。/槍も弓もありますけど、/号令をかける人がいません。
choice アカリ: 隊長、お願いできますか？ | まかせて -> gladly | まだ眠い -> sleepy
== gladly
ジェシカ: 即答だ。/寝ぐせのわりに、たのもしい！
jump end
== sleepy
ジェシカ: だいじょうぶ。/ぶつかれば、目はさめるよ。
== end
アカリ (large): 来ます！
fade-out
