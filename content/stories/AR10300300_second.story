# かまど山
place mountain
cast 1 アカリ 旅はじめのアカリ
cast 2 火吹き竹 かまど山の火吹き竹
stand アカリ left
stand 火吹き竹 right
act アカリ idle
act 火吹き竹 shiver
music bgm/bg_00001
white-in
rest 火吹き竹
火吹き竹 (slow): ふー……。
アカリ: いまのは、ため息ですね。/吹きっぱなしで疲れたでしょう。
: 横丁のけむりは晴れた。/焼きすぎたパンは、/みんなのお弁当になった。
アカリ: つぎは峠です。/パンは、あと四十個あります。
fade-out
