# ひみつの抜け道
place field
cast 1 アカリ 旅はじめのアカリ
cast 2 だんご 火の子だんご
stand だんご right
stand アカリ left
act アカリ in
fade-in
アカリ: この塀の穴、/いいにおいがします。
act だんご in
だんご: たべごろです。
act だんご walk-right
await だんご
act だんご out
アカリ: 自分で言って、逃げました。/追いかけましょう！
fade-out
