place river
cast 1 アカリ 旅はじめのアカリ
cast 2 大なまず 淵の主大なまず
stand アカリ left
stand 大なまず right
act アカリ idle
act 大なまず idle
music bgm/bg_00001
white-in
大なまず: すまん。寝返りのつもりだった。
アカリ: 千年樹さんの寝言、/ここまで聞こえるんですか？
大なまず: 根っこが川の下を通っておる。/[color1]どんぐりの小道[color0]をたどるがよい。
act 大なまず sink
await 大なまず
アカリ: おやすみなさい。/……もう寝てる。
fade-out
