# ぬしの淵
place river
cast 1 カワセ 川辺の見習いカワセ
cast 2 大なまず 淵の主大なまず
stand カワセ left
stand 大なまず right
act カワセ in
fade-in
カワセ: この淵には主がいる。/ふだんは、おとなしいんだけど。
music bgm/bg_00003
screen quake
await-screen
tint 大なまず silhouette
act 大なまず in
act カワセ notice
await カワセ
？？？ (slow): ゆれるぞ。
カワセ: もうゆれてるよ。
light 大なまず
大なまず (large): もっと、ゆれるぞ。
fade-out
