# カワセと大河: 船出
place river
cast 1 カワセ 大河の守り手カワセ
cast 2 トロリ 桟橋の釣り人トロリ
stand カワセ left
stand トロリ right
act カワセ in
act トロリ in
music bgm/bg_00001
fade-in
トロリ: 守り手さん、今日は船かい。/いつもは歩くのに。
カワセ: 子どものころ、笹舟を流したんだ。/海に着いたか、見に行こうと思って。
トロリ: 二十年は前だろう。
カワセ: 川は急がないけど、遅刻もしない。/そろそろ着くころだよ。
choice カワセ: [player]も、/来るかい？ | 櫂を持つよ -> oar | それ、槍だよ -> spear
== spear
act カワセ notice
カワセ: ……まだ、たまにまちがえる。
== oar
カワセ: よし、船を出そう。
fade-out
