# どんぐりの小道: nobody passes without the password.
message ask 合言葉を、どうぞ。
place forest
cast 1 アカリ 旅はじめのアカリ
cast 2 どんぐり兵 くぬぎのどんぐり兵
stand アカリ left
stand どんぐり兵 right
act アカリ in
screen wipe-in
await-screen
act どんぐり兵 in
どんぐり兵: 止まってください。/ここから先は、くぬぎ隊の/持ち場です。
choice どんぐり兵: @ask | どんぐり -> right | まつぼっくり -> wrong
== wrong
act どんぐり兵 shiver
どんぐり兵: それは、となりの森のです。/帽子を見て、もう一度。
choice どんぐり兵: @ask | どんぐり -> right | やっぱり、まつぼっくり -> wrong
== right
act どんぐり兵 notice
どんぐり兵: なぜそれを！/さては、[player1char]のつく/あやしい旅人ですね。
アカリ: 合っていても、だめなんですね。
screen wipe-out
await-screen
