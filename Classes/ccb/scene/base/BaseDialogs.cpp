/*
 * Holds the wording of the base dialogs in one constant table and answers lookups on it. textOf()
 * finds the row for a text, linesWith() fills its placeholders with values of the moment, and
 * ownerOfButton() leads from a pressed button's name back to the dialog's type. Several rows may
 * share a type, and so a place on the screen, while differing in text. Button names serve as
 * identifiers, so a name used in more than one row must belong to rows of the same type.
 */
#include "ccb/scene/base/BaseDialogs.h"

#include "ccb/scene/base/ScreenNotice.h"

#include <algorithm>

using engine::Align;
using Buttons = std::vector<DialogBtnSeting>;

// These lists are copied into the table below, so they must be defined above it: objects in one
// source file are initialised in the order of their definition. The rows that use this one are all
// of type error, so its shared button name still has a single owner.
static const Buttons REPEAT = ScreenNotice::ok(ERROR_DIALOG_OK);
// Shared by the three maintenance rows, which have the same type.
static const Buttons WEBSITE{{"公式サイトへ", "http_maintenance_dialog_ok", DIALOG_BUTTON_STRONG}};
static const Buttons SUPPORT{{"お問い合わせ", "suport_ok", DIALOG_BUTTON_LONG}};
// A dialog with this list offers nothing to press, and ownerOfButton() cannot lead to it.
static const Buttons NONE;

// Takes two values, and PLAYER_ID takes one, so a row with both needs three in that order: "500",
// "12" and "A1" give code 500 : 12 and ID A1. With "500" alone both lines are left out.
static constexpr char ERROR_CODE[] = "エラーコード $ : $";
static constexpr char PLAYER_ID[] = "あなたのID : $";
static constexpr char RESTART_LATER[] = "恐れ入りますが、メンテナンスの終了後に\nアプリを再起動してください。";
static constexpr char DETAILS[] =
    "公式サイトから詳細を確認する事ができます。\n詳細の反映には時間がかかる場合があります。";

// Each BaseText needs a row here, because textOf() relies on finding one. The order of the rows
// does not matter to it. Strings within a row are the units that linesWith() keeps or drops: text
// joined by line breaks inside one string stays or goes together, so an optional value belongs in
// a string of its own, as the end time of the maintenance does.
static const std::vector<BaseDialogText> TEXTS{
    // Errors that a reply or a screen's own check finds
    {BaseText::connectionError, DigType::error, "通信エラー",
        {"通信に失敗しました。\n通信環境の良いところで通信を行ってください。　", ERROR_CODE, PLAYER_ID}, REPEAT,
        Align::left},
    {BaseText::questError, DigType::error, "",
        {"クエスト通信中にエラーが発生しました。\n通信環境の良いところでOKをタッチしてください。", ERROR_CODE,
            PLAYER_ID},
        REPEAT},
    {BaseText::resumeError, DigType::resumeError, "",
        {"アプリの起動時に、", "通信に失敗しました。", "通信環境の良いところでOKをタッチしてください。", ERROR_CODE,
            PLAYER_ID},
        ScreenNotice::ok("http_resume_connect_errdig_ok")},
    {BaseText::authentication, DigType::error, "認証エラー", {"認証エラーが発生しました。", "現在時間 $", PLAYER_ID},
        REPEAT},
    {BaseText::stamina, DigType::error, "", {"APが不足しているため、", "クエストを開始することができませんでした。"},
        REPEAT},
    {BaseText::keys, DigType::error, "", {"聖なる鍵が不足しているため、", "クエストを開始することができませんでした。"},
        REPEAT},
    {BaseText::questPeriod, DigType::error, "", {"クエストの期間が終了しました。"}, REPEAT},
    {BaseText::gachaPeriod, DigType::error, "エラー", {"ガチャの期間が終了しました。"}, REPEAT},
    {BaseText::forbiddenWord, DigType::error, "", {"使用できない語句または", "文字が含まれています。"}, REPEAT},
    {BaseText::longText, DigType::error, "", {"198文字以上の文字が書かれています。"}, REPEAT},
    {BaseText::manyLines, DigType::error, "", {"12行以上のメッセージが書かれています。", "11行以内で書いてください。"},
        REPEAT},
    {BaseText::ownId, DigType::error, "", {"自分のIDは入力できません。"}, REPEAT},
    {BaseText::transferred, DigType::error, "",
        {"このデータは既に他の端末へ引き継ぎを\n行っています。\n新しくはじめる場合は、\n"
         "再度アプリをインストールしてください。"},
        REPEAT},
    {BaseText::coinLimit, DigType::error, "", {"Gが上限を超えてしまうため", "受け取れません。"},
        ScreenNotice::ok("http_errdig_mail_money_max_over_ok")},
    {BaseText::friendPointLimit, DigType::error, "", {"フレンドptが上限を超えてしまうため", "受け取れません。"},
        ScreenNotice::ok("http_errdig_mail_friendpoint_max_over_ok")},
    {BaseText::coinAndFriendPointLimit, DigType::error, "",
        {"上限を超えてしまうため", "受け取れないGとフレンドPtがあります。"},
        ScreenNotice::ok("http_errdig_mail_money_and_frinedpoint_max_over_ok")},
    {BaseText::cardLimit, DigType::error, "", {"上限を超えてしまうため", "受け取れない精霊があります。"},
        ScreenNotice::ok("http_errdig_item_max_over_ok")},
    {BaseText::metalKeyLimit, DigType::error, "",
        {"メタルキーの所持上限を超\nえているため、これ以上受け\n取ることができません。\n限定クエストにて\n"
         "使用してください。"},
        ScreenNotice::ok("http_errdig_questticket_max_over_ok"), Align::left},

    // What keeps the player out, and other news of the server
    {BaseText::appUpdate, DigType::appUpdate, "",
        {"新しいバージョンがあります。\nGoogle Playでアップデートしてください。"},
        ScreenNotice::ok("http_appupddig_ok")},
    {BaseText::deviceClock, DigType::deviceClock, "時間がずれています",
        {"端末の時間を現在の時刻に合わせてくだ\nさい。"}, NONE},
    {BaseText::accountBlock, DigType::accountBlock, "アカウント停止処置",
        {"ID:$", "", "不正な行為を確認したため、\nあなたのアカウントを停止しました。", "",
            "このゲームデータで遊ぶことはできません。"},
        NONE},
    {BaseText::maintenance, DigType::maintenance, "",
        {"ただいまメンテナンス中です。", RESTART_LATER, DETAILS, "$に終了予定です。"}, WEBSITE},
    {BaseText::shopMaintenance, DigType::maintenance, "", {"ただいま課金メンテナンス中です。", RESTART_LATER, DETAILS},
        WEBSITE},
    {BaseText::emergencyMaintenance, DigType::maintenance, "",
        {"ただいま緊急メンテナンス中です。", RESTART_LATER, DETAILS}, WEBSITE},
    {BaseText::reboot, DigType::reboot, "タイトルに戻る", {"$"}, ScreenNotice::ok("http_reboot_dialog_ok")},
    {BaseText::friendSearch, DigType::friendSearch, "", {"存在しないIDです。"}, {{"戻る", "friendsearch_dialog_ok"}}},
    {BaseText::dateChange, DigType::dateChange, "", {"日付が変わりました。"},
        ScreenNotice::ok("datechanged_dialog_ok")},

    // Purchases
    {BaseText::purchaseRequest, DigType::purchaseRequest, "",
        {"購入処理の通信中です。\n処理完了までしばらくお待ちください。\n \n"
         "※通信環境の良いところで通信を行ってください。\nデータが破損する場合があります。"},
        NONE},
    {BaseText::purchased, DigType::purchased, "", {"ダイヤを$個購入しました。"}, ScreenNotice::ok("purchased_ok")},
    {BaseText::purchaseError, DigType::purchased, "",
        {"エラーが発生しました。\n購入処理を完了させるため、\n通信環境を確認してください。"},
        ScreenNotice::ok("buttonGemPurchaseError2")},
    {BaseText::age, DigType::age, "年齢確認",
        {"ダイヤの購入に関しては年齢制限がございます。\n恐れ入りますが、表示されているボタンの中から\n"
         "あなたの年齢を選択してください。",
            "(1ヶ月の上限金額 5,000円)", "(1ヶ月の上限金額 20,000円)", "(上限なし)"},
        {{"16歳未満", "under_16"}, {"16歳から19歳", "under_19"}, {"20歳以上", "adult"},
            {"サービス内通貨ガイドライン", "shikinkessai"}, {"特定商取引法に基づく表記", "tokuteishoutorihiki"}}},
    {BaseText::parentAgree, DigType::age, "未成年の方へ",
        {"必ず保護者の許可をもらってから\n購入してください。\n保護者に許可をもらいましたか？"},
        ScreenNotice::yesOrNo("parent_agree_yes", "parent_agree_no")},

    // Notices that several screens share
    {BaseText::assetsUpdate, DigType::assetsUpdate, "",
        {"新しいデータがあります。\nダウンロード画面へ移動\nしてください。"}, ScreenNotice::ok("assets_update_ok")},
    {BaseText::eventLimit, DigType::eventLimit, "", {"イベント開催期間が終了しています。\nクエスト画面に戻ります"},
        ScreenNotice::ok("event_timelimit_ok")},
    {BaseText::preparing, DigType::preparing, "",
        {"通信準備中です。しばらくお待ちください。\n３Ｇ回線の場合は５分程度かかる場合が\nあります。"}, NONE},
    {BaseText::downloadError, DigType::downloadError, "ダウンロードエラー",
        {"下記の文言を確認して、ホームボタンを押して　　\nアプリを終了してから再度ダウンロードを\n"
         "行なってください。",
            "・通信環境の良いところで通信を行なっているか\n・端末の空き容量が足りているか",
            "上記を行なってもダウンロードが出来ない場合は、\nお手数をおかけいたしますが\n"
            "再度お問い合わせをお願いいたします。",
            "エラーコード $"},
        SUPPORT},
    {BaseText::privacy, DigType::privacy, "",
        {"チェックされたお客様の個人情報は、お問い\n合わせの内容を確認するために使用します。"},
        {{"はい", "privacy_ok", DIALOG_BUTTON_STRONG}, {"戻る", "privacy_return", DIALOG_BUTTON_BLUE}}},
};

// Precondition: the text has a row. The reference points into the constant table, so callers may
// keep it while the program runs.
const BaseDialogText& textOf(BaseText which)
{
    return *std::find_if(TEXTS.begin(), TEXTS.end(), [=](const BaseDialogText& text) { return text.which == which; });
}

// Returns the type in the row, which is the dialog's place and not always the type named like the
// text: "parent_agree_yes" gives age, and "buttonGemPurchaseError2" gives purchased. The first
// match wins.
DigType ownerOfButton(const std::string& name)
{
    for (const BaseDialogText& text : TEXTS) {
        for (const DialogBtnSeting& button : text.buttons) {
            if (button.name == name)
                return text.type;
        }
    }
    return DigType::none;
}

// Values are used up from left to right across the whole text, not line by line, so callers pass
// them in the order in which the placeholders appear. Surplus values are ignored. The title and
// the buttons are not filled.
std::vector<std::string> linesWith(const BaseDialogText& text, const std::vector<std::string>& values)
{
    std::vector<std::string> filled;
    size_t used = 0;
    // Each line is copied into a string, so filling it leaves the table as it was.
    for (std::string line : text.lines) {
        size_t at = 0;
        // The search must stand before the test for remaining values. It sets the position to npos
        // for a line without placeholders even when the values have run out; the other way round,
        // such a line would keep position 0 and be dropped below.
        while ((at = line.find('$', at)) != std::string::npos && used < values.size()) {
            line.replace(at, 1, values[used]);
            // Steps over the inserted value, so a "$" inside it is not taken for a placeholder:
            // "5$" put into "$" moves the position to 2, the end of the line.
            at += values[used++].size();
        }
        // Any other position means that a placeholder was left without a value. A value already
        // put into such a line stays used up and does not pass to the next. Empty strings hold no
        // placeholder and are kept as blank lines.
        if (at == std::string::npos)
            filled.push_back(std::move(line));
    }
    return filled;
}
