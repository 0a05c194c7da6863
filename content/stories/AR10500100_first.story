# 千年樹の悪い夢
place dream
cast 1 アカリ 旅はじめのアカリ
cast 2 影ぼうし のっぽの影ぼうし
stand アカリ left
stand 影ぼうし right
act アカリ in
music bgm/bg_00002
fade-in
アカリ: まだお昼なのに、まっくらです。
act 影ぼうし in
影ぼうし: ここはもう、夢の中だよ。/鐘で目がさめかけて、/夢のほうが外へ出てきたんだ。
screen quake-behind
wait 0.3
rest-screen
act アカリ shiver
アカリ: こ、こわくないですよ。/[player]さん、/先に歩いてください。
fade-out
