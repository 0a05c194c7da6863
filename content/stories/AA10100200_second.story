place sea
cast 1 カワセ 大河の守り手カワセ
cast 2 ナギ 灯台守ナギ
stand カワセ left
stand ナギ right
act カワセ idle
music bgm/bg_00001
white-in
act ナギ in
ナギ: 笹舟？　それなら灯台にあるよ。/昔ひろって、かざってある。
act カワセ jump
カワセ: 着いていたのか。/……いつ？
ナギ: 流した日の、夕方じゃないかな。
カワセ: そうか。/遅刻したのは、ぼくのほうだ。
fade-out
