/*
 * Takes the gifts out of notices, singly or all at once, and fetches the history of those
 * received. Both ways end in storeGifts(), which puts the reply into the save data, and only then
 * is the mail marked as read and the store written. Gifts that a limit kept back are collected in
 * m_notReceived as result codes, and tellNotReceived() turns them into text and empties the list.
 * A reply for which noticeNewAssets() returns true is dropped before anything is stored.
 */
#include "ccb/CCBSoundNames.h"
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNSaveDataManager.h"
#include "protocol/ProgressStates.h"
#include "records/GuerrillaQuestList.h"
#include "save/FreePlaces.h"
#include "save/Rewards.h"

using namespace engine;

// ---- What a reply brings

// The numbers of "reward" say what was added; only those of "player" are totals.
void CCBSceneFriendsMailbox::storeGifts(QNHttpResponseData& reply)
{
    // Cards and items are taken from "reward", but "player" and "areas" from the body itself.
    // "reward" also carries coins and stones, yet those are amounts added, which listOfGifts()
    // uses for its text.
    const picojson::object &body = reply.getBody(), &reward = json::object(body, "reward");
    replaceSaveData(reply); // when the gifts went with a reply that was lost
    storeRewards({{"character", json::find(reward, "character")}, {"item_save", json::find(reward, "item_save")},
        {"player", json::find(body, "player")}, {"areas", json::find(body, "areas")}});
    QuestTicketDataList::updateCounts(json::object(body, "after_ticket"));
    updateServerData(&reply); // the document's stamina is as old as its last use
}

// ---- One gift

static picojson::object freePlaces()
{
    // Sent along with the request for a single gift: places on the device where new cards and
    // items can go. Both vectors are read up to this count without a check, so they must hold at
    // least that many numbers.
    static constexpr int PLACES = 3;

    const std::vector<int> cardNumbers = freeCardPlaces(PLACES), itemNumbers = freeItemPlaces(PLACES);
    const picojson::value one(picojson::object{{"count", json::value(1)}});
    picojson::array cards, items;
    for (int place = 0; place < PLACES; ++place) {
        // Places are sent as six digits: 12 becomes "000012". A card is just that string, while an
        // item is an object {"000012": {"count": 1}}.
        cards.emplace_back(format("%06d", cardNumbers[place]));
        items.emplace_back(picojson::object{{format("%06d", itemNumbers[place]), one}});
    }
    return {{"character", picojson::value(cards)}, {"item", picojson::value(items)}};
}

static picojson::value mailNamed(const std::string& mailId)
{
    return picojson::value(picojson::object{{"mail_id", json::value(mailId)}});
}

// Called for every unread notice, with or without a gift, since the server has to learn that it
// was read.
void CCBSceneFriendsMailbox::receiveGift()
{
    // Also serves RESULT_ALREADY_TAKEN, so a mail whose gift was taken before is still marked as
    // read here instead of staying unread.
    const auto received = [this](QNHttpResponseData& reply) {
        if (noticeNewAssets(reply))
            return;
        storeGifts(reply);
        // The remark about an earlier receipt needs both the code and a gift: a notice whose
        // reward is 0 opens without it.
        if (markRead())
            openManageLetterDialog(reply.getResultCode() == RESULT_ALREADY_TAKEN && m_mail->integer("reward") != 0);
    };
    // The other limits have a dialog of the base.
    const auto keptBack = [this](QNHttpResponseData& reply) {
        // The mail is not marked as read, so the player can try again after making room.
        m_notReceived = {reply.getResultCode()};
        tellNotReceived();
    };
    request({.api = "friend/readmail",
        .body = {{"mail", mailNamed(openMailId())}, {"inventryid", picojson::value(freePlaces())}},
        .done = received,
        .ownCodes = {{RESULT_ALREADY_TAKEN, received}, {RESULT_GACHA_TICKETS_FULL, keptBack},
            {RESULT_BOX_FULL, keptBack}, {RESULT_GEMS_FULL, keptBack}},
        .givesUp = ScreenRequest::whenRefused});
}

// ---- All gifts

void CCBSceneFriendsMailbox::askToReceiveAll()
{
    playSe(SE_TAP);
    // Both conditions are checked on the device, so a mailbox without unread notices costs no
    // request.
    if (m_store.unreadCount(MAIL_NOTICE) == 0 || m_store.largestMailId().empty()) {
        tellNoGifts();
        return;
    }
    tell(ScreenNotice{"受け取り確認",
        {"手紙一覧に届いている贈り物付き \nの手紙を一括で受け取ります。\n \nよろしいですか？ "},
        ScreenNotice::yesOrNo("agreeAllRecevieYes", "agreeAllRecevieNo")}
             .leftAligned());
}

void CCBSceneFriendsMailbox::tellNoGifts()
{
    tell(ScreenNotice{"贈り物がありません。 ", {"受け取れる贈り物がありませんでした。 "},
        {{"はい", "canNotAllRecevieNo", DIALOG_BUTTON_STRONG}}}
             .leftAligned());
}

void CCBSceneFriendsMailbox::receiveAll()
{
    const auto received = [this](QNHttpResponseData& reply) { takeAll(reply); };
    // One mail id is sent for the whole batch. Which mails were really emptied is known only from
    // "mail_id" in the reply.
    request({.api = "friend/readmailall",
        .body = {{"mail", mailNamed(m_store.largestMailId())}},
        .done = received,
        .ownCodes = {{RESULT_NO_GIFTS, [this](QNHttpResponseData&) { tellNoGifts(); }},
            {RESULT_ALREADY_TAKEN, received}, {RESULT_GIFTS_LEFT, received}},
        .givesUp = ScreenRequest::whenRefused});
}

// The break goes before every line but the first, so the text neither starts nor ends with one.
static void addLine(std::string& text, const std::string& line)
{
    text += (text.empty() ? "" : "\n") + line;
}

static std::string listOfGifts(const picojson::object& reward)
{
    // Items are added up over all kinds: counts of 2 and 3 under two keys give 5. Cards are
    // counted by their entries instead.
    int64_t items = 0;
    for (const auto& [key, item] : json::object(reward, "item"))
        items += json::integer(json::object(item), "count");
    const struct {
        const char* name;
        int64_t count;
        const char* unit;
    } gifts[] = {
        {"G ", json::integer(reward, "coin"), "G"},
        {"フレンドpt ", json::integer(reward, "friendpt"), "pt"},
        {"ダイヤ ", json::integer(reward, "stone"), "個"},
        {"ユニット ", std::ssize(json::object(reward, "character")), "体"},
        {"覚醒精霊 ", items, "体"},
        {"ガチャチケット ", json::integer(reward, "gachaticket_count"), "枚"},
        {"メタルキー ", json::integer(reward, "questticket_count"), "個"},
        {"装備交換宝箱 ", json::integer(reward, "equipticket_count"), "個"},
    };
    std::string text;
    for (const auto& gift : gifts) {
        // Kinds with nothing received get no line. A coin of 500 and a stone of 5 give "G 500G"
        // and "ダイヤ 5個"; an empty result tells takeAll() that nothing came.
        if (gift.count > 0)
            addLine(text, gift.name + std::to_string(gift.count) + gift.unit);
    }
    return text;
}

void CCBSceneFriendsMailbox::takeAll(QNHttpResponseData& reply)
{
    if (noticeNewAssets(reply))
        return;
    storeGifts(reply);
    // All mails are marked first and then written once. The rows need no readMail() as in
    // markRead(), since showTab() rebuilds them at the end.
    for (const picojson::value& mailId : json::array(reply.getBody(), "mail_id"))
        m_store.readLocalMailData(json::text(mailId));
    if (!save())
        return;
    // Codes of an earlier attempt must not be mixed with those of this reply.
    m_notReceived.clear();
    for (const picojson::value& code : json::array(reply.getBody(), "error_code_list"))
        m_notReceived.push_back(json::integer(code));

    // When some gifts came and others were kept back, the good news goes first: its button calls
    // tellNotReceived(), which still finds the codes.
    if (const std::string gifts = listOfGifts(json::object(reply.getBody(), "reward")); !gifts.empty())
        tell({"受け取り完了", {"以下の贈り物を受け取りました。\n", gifts}, ScreenNotice::ok("allRecevieCompleted")});
    else if (m_notReceived.empty())
        tellNoGifts();
    else
        tellNotReceived();
    // Comes after the dialogs, so that the check for an empty tab already sees them.
    showTab();
}

void CCBSceneFriendsMailbox::tellNotReceived()
{
    static const std::map<int, const char*> NAMES = {{RESULT_COINS_FULL, "G"},
        {RESULT_FRIEND_POINTS_FULL, "フレンドpt"}, {RESULT_GACHA_TICKETS_FULL, "ガチャチケット"},
        {RESULT_ITEMS_FULL, "覚醒精霊"}, {RESULT_KEYS_FULL, "メタルキー"}, {RESULT_BOX_FULL, "ユニット"},
        {RESULT_GEMS_FULL, "ダイヤ"}};

    // This is the usual end after "allRecevieCompleted" when no limit was hit; no dialog opens
    // then.
    if (m_notReceived.empty())
        return;
    std::string kinds;
    // The exchange empties the member, so the same limits are told once. Codes without a name are
    // skipped; RESULT_COINS_FULL with RESULT_BOX_FULL gives the two lines "G" and "ユニット".
    for (const int code : std::exchange(m_notReceived, {})) {
        if (NAMES.contains(code))
            addLine(kinds, NAMES.at(code));
    }
    tell({"これ以上受け取れません", {"上限を超えてしまうため\n受け取れない贈り物があります。\n ", kinds},
        ScreenNotice::ok("allNotRecevieExist")});
}

// ---- The history

void CCBSceneFriendsMailbox::loadHistory()
{
    const auto loaded = [this](QNHttpResponseData& reply) {
        for (const picojson::value& entry : json::array(reply.getBody(), "history")) {
            const picojson::object& gift = json::object(entry);
            const auto has = [&](const char* key) { return json::has(gift, key); };
            // An entry that lacks one of these four is left out. "reward_name" is not required, as
            // only tickets carry it.
            if (has("reward_type") && has("reward_id") && has("reward_count") && has("receive_time"))
                m_mailHistoryDataList.push_back({json::integer(gift, "reward_type"), json::text(gift, "reward_id"),
                    json::integer(gift, "reward_count"), json::text(gift, "receive_time"),
                    json::text(gift, "reward_name")});
        }
        // pressedTab() has already shown the tab without rows; this fills it.
        showTab();
    };
    request({.api = "friend/mail_history", .done = loaded});
}
