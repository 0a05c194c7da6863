# After the second battle: the journey gets its goal.
music bgm/bg_00001
place mountain
cast 1 アカリ 旅はじめのアカリ
cast 2 だんごの行商 元気だんご
stand アカリ left
stand だんごの行商 right
act アカリ idle
act だんごの行商 idle
white-in
だんごの行商: ……おかげで目がさめたよ。/森のほうから寝言が聞こえて、/みんな眠れないのさ。
アカリ: 森というと、[color1]千年樹[color0]の？
だんごの行商: 川をこえて、ずっと先だ。/おわびに、だんごを一本/持っていきな。
act だんごの行商 out
act アカリ jump
アカリ: 行き先が決まりましたね、/[player]さん。/まずは仲間を集めましょう！
fade-out
