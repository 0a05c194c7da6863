# 鐘の聞こえる峠
place mountain
cast 1 アカリ 旅はじめのアカリ
cast 2 カネ 鐘つき堂のカネ
stand アカリ left
stand カネ right
act アカリ in
act カネ in
fade-in
カネ: 鐘を鳴らしたいのは山々ですが、/鐘つき堂に雷雲が入りこみまして。
screen flash-behind
await-screen
act アカリ jump
アカリ (large instant): ひゃっ！
カネ: ずっとあの調子で泣いています。/迷子のようなのです。
アカリ: 上まで行って、/話を聞いてあげましょう。
fade-out
