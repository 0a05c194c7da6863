# 海の見える曲がり角
place sea
cast 1 カワセ 大河の守り手カワセ
act カワセ in
fade-in
カワセ: ここを曲がれば海だ。/……足が止まってしまった。
カワセ: 着いていなかったらと思うとね。/守り手のくせに、おかしいだろう。
music bgm/bg_00003
act カワセ glow
await カワセ
カワセ (medium): 手合わせを頼む。/勢いをつけたいんだ。
fade-out
