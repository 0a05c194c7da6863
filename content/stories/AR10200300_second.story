place forest
cast 1 アカリ 旅はじめのアカリ
cast 2 ゴング 道場やぶりのゴング
stand アカリ left
stand ゴング right
act アカリ idle
act ゴング idle
music bgm/bg_00001
white-in
ゴング: まいった。/よく動いたので、今夜は眠れそうだ。
アカリ: 千年樹さんの起こし方、/知りませんか？
ゴング: おれの音では足りなかった。/[color1]峠の鐘[color0]なら、あるいは。
ゴング: けむり横丁をぬけて行け。/おれは障子をはる。
act ゴング out
await ゴング
fade-out
