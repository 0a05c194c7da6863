# On the slope, before the second battle.
place mountain
cast 1 ジェシカ 弓の見習いジェシカ
cast 2 だんごの行商 元気だんご
stand ジェシカ left
stand だんごの行商 right
act ジェシカ in
fade-in
ジェシカ: だんご坂だ！/のぼるだけで、おなかがすくね。
music bgm/bg_00003
tint だんごの行商 silhouette
act だんごの行商 in
？？？ (slow): ……だんごは、いらんかね。
light だんごの行商
act だんごの行商 shiver
だんごの行商: 三日も寝ていないんだ。/買わないなら、/ここは通さないよ！
act ジェシカ notice
await ジェシカ
ジェシカ: 魔物まで連れてる！/[player]隊長、号令を！
fade-out
