# けむり横丁
place town
cast 1 ハナノ 診療所のハナノ
cast 2 すす坊 煙突の主すす坊
stand ハナノ left
stand すす坊 right
act ハナノ in
fade-in
ハナノ: ひどいけむり。/みなさん、口をおさえてください。
act すす坊 in
act すす坊 jump
すす坊: パン屋が眠れなくて、/夜どおしパンを焼いてるんだ。
すす坊: おかげで煙突は大にぎわい。/洗ったばかりの服で来たね？
choice ハナノ: [player]さん、/服は……？ | 今朝、洗った -> clean | 聞かないでほしい -> dirty
== clean
すす坊 (medium): やりがいが、あるなあ！
jump end
== dirty
すす坊: なんだ、仲間か。/じゃあ遠慮はいらないね。
== end
fade-out
