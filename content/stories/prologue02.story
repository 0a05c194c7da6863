# After the first battle. It ends with the question that the next screen asks.
music bgm/bg_00001
place field
cast 1 アカリ 旅はじめのアカリ
cast 2 ジェシカ 弓の見習いジェシカ
stand アカリ left
stand ジェシカ right
act アカリ idle
act ジェシカ idle
white-in
act ジェシカ jump
ジェシカ: 勝った、勝った！/わたしの矢、三本に一本は/前に飛んだよ！
アカリ: みごとな号令でした。/わたしはアカリ。/この子はジェシカです。
act アカリ notice
await アカリ
アカリ: ……そういえば、隊長。/[color1]お名前[color0]を、まだ/聞いていませんでした。
fade-out
