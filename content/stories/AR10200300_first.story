# 道場の跡
place forest
cast 1 カワセ 川辺の見習いカワセ
cast 2 ゴング 道場やぶりのゴング
stand カワセ left
stand ゴング right
act カワセ in
act ゴング in
fade-in
ゴング (large fast): たのもう！
カワセ: ここ、もうだれもいないよ。
ゴング: 知っている。障子をはりかえたら、/また破りたくなったのだ。
music bgm/bg_00003
act ゴング strike-left
sound se/se_02001
act カワセ struck
await カワセ
カワセ: 合図もなしに！
ゴング: いま鳴らす。/始まりの合図は、自分で鳴らす。
fade-out
