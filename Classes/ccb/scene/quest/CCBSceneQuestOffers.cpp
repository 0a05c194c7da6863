/*
 * Opens the quest screen's dialogs, acts on their buttons, and handles refills, quests that need a
 * key, the review question and the two banners. A check opens a notice through openNotice(); the
 * pressed button comes back by name to answerButton(), which closes the dialog and starts the next
 * step. Steps that need the server go through send(), and their replies open the next notice.
 * DungeonSelect::questId, m_wantedStamina and m_wantedAreaId carry the chosen quest from the check
 * to the request, so they must be set before the player answers. The banners run apart from this:
 * a guerrilla banner comes first and the gacha banner takes its place.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/scene/base/StoreReview.h"
#include "ccb/scene/card/CCBSceneTeam.h"
#include "ccb/scene/card/CardWarnings.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "master/QuestData.h"
#include "records/DungeonSelect.h"
#include "records/GachaLayoutData.h"
#include "records/GuerrillaQuestList.h"
#include "records/InviteData.h"
#include "save/StoredPlayer.h"

using namespace engine;

// ---- Dialogs

enum class CCBSceneQuest::Notice {
    staminaShortage,
    staminaUpperShortage,
    staminaFull,
    staminaRefilled,
    staminaEnough,
    staminaQuestOver,
    orbShortage,
    orbFull,
    orbRefilled,
    orbEnough,
    orbQuestOver,
    gemShortage,
    ticketQuestion,
    ticketZero,
    ticketUsed,
    review,
};

// Values fill the "$" marks from left to right, one mark for each value. For ticketQuestion with
// {"", "3"}, the first mark vanishes and the second becomes 3. A caller must not pass more values
// than the text has marks, because replace() throws when find() returns npos. A value must not
// contain "$" itself if another value follows, or the next one would land inside it.
void CCBSceneQuest::openNotice(Notice notice, const std::vector<std::string>& values)
{
    using enum Notice;
    struct Text {
        Notice notice;
        const char *title, *words; // "$" stands for the next value
        std::vector<DialogBtnSeting> buttons;
    };
    // Built once, on the first call. The button names are the strings that answerButton()
    // compares, so a name changed here has to change there too. A name without a branch there
    // merely closes the dialog.
    static const Text TEXTS[] = {
        {staminaShortage, "APが不足しています", "ダイヤを$個使用して、\nAPを全回復\nさせることができます。",
            {{"回復する", "StaminaShortage_Recover", DIALOG_BUTTON_STRONG}, {"戻る", "StaminaShortage_Return"}}},
        {staminaUpperShortage, "APが不足しています", "APの上限が\n必要APに達していません。",
            ScreenNotice::ok("StaminaUpperShortage_Ok")},
        {staminaFull, "", "APが最大なので\n回復することができません。", ScreenNotice::ok("NoneRecoverStaminaMax_Ok")},
        {staminaRefilled, "", "APが全回復しました。", ScreenNotice::ok("StaminaRecover_Ok")},
        {staminaEnough, "", "クエストに必要なAPに達しているため\nAP回復をキャンセルしました。",
            ScreenNotice::ok("StaminaEnoughQuest_Ok")},
        {staminaQuestOver, "", "クエストの期間が終了しているため\nAP回復をキャンセルしました。",
            ScreenNotice::ok("StaminaQuestLimit_Ok")},

        {orbShortage, "聖なる鍵が不足しています", "ダイヤを$個使用して、\n聖なる鍵を全補充\nさせることができます。",
            {{"回復する", "OrbShortage_Recover", DIALOG_BUTTON_STRONG}, {"戻る", "OrbShortage_Return"}}},
        {orbFull, "", "聖なる鍵が最大なので\n補充することができません。", ScreenNotice::ok("NoneRecoverOrbMax_Ok")},
        {orbRefilled, "", "聖なる鍵を全補充しました。", ScreenNotice::ok("OrbRecover_Ok")},
        {orbEnough, "", "クエストに必要な聖なる鍵に達しているため\n聖なる鍵補充をキャンセルしました。",
            ScreenNotice::ok("OrbEnoughQuest_Ok")},
        {orbQuestOver, "", "クエストの期間が終了しているため\n聖なる鍵補充をキャンセルしました。",
            ScreenNotice::ok("OrbQuestLimit_Ok")},

        {gemShortage, "", "ダイヤが足りません。\nショップへ移動します。", ScreenNotice::ok("GemShortage_Ok")},

        {ticketQuestion, "",
            "$この先に進むには\nメタルキー×1個が必要です。\nメタルキーを使用しますか？\n有効期間は1時間です。\n \n"
            "メタルキー所持数：$",
            ScreenNotice::yesOrNo("questTicketCheck_yes", "questTicketCheck_no")},
        {ticketZero, "",
            "この先に進むには\nメタルキー×1個が必要です。\nメタルキーは毎週：月火木金に配布されますので\n"
            "忘れずに手紙一覧で受け取りましょう。\n \nメタルキー所持数:$",
            ScreenNotice::ok("questTicketZero_ok")},
        {ticketUsed, "", "メタウサラッシュが解放されました。", ScreenNotice::ok("questTicketOpen_ok")},

        {review, "", "レビューを書いてダイヤ1個を手に入れよう！",
            {{"書く", "ok_review", DIALOG_BUTTON_STRONG}, {"書かない", "no_review", DIALOG_BUTTON_BLUE}}},
    };

    // The search result is used without a check, so every Notice needs a row in TEXTS.
    const Text& text = *std::ranges::find(TEXTS, notice, &Text::notice);
    std::string words = text.words;
    for (const std::string& value : values)
        words.replace(words.find('$'), 1, value);
    // Written for every notice, so a later one takes back the mark that the review question set.
    m_asksForReview = notice == Notice::review;
    openOwnDialog({.title = text.title, .texts = {words}, .buttons = text.buttons});
}

// Stamina and the ranking event's keys are bought in the same way.
struct CCBSceneQuest::Refill {
    const char* api;
    int price; // in gems
    // The amount held when the button is pressed; refill() compares it with the maximum.
    int points;
    // Pointers to members let refill() read and fill either kind of points in SavePlayerData
    // without knowing which it is.
    int SavePlayerData::*stored, SavePlayerData::*most;
    Notice full, refilled;
    // Result codes with which the server turns the purchase down, each with the notice that
    // explains it.
    std::vector<std::pair<int, Notice>> refusals; // by result code
    // Fields that just one kind sends; refill() adds the common ones to a copy.
    picojson::object body = {};
};

// The tutorial button is handled first because it needs no dialog of this screen. Other names
// count only while an own dialog is open and the button has no other owner.
void CCBSceneQuest::answerButton(const std::string& name)
{
    using enum Notice;

    if (name == TutorialGuide::BUTTON) {
        playSe(SE_TAP);
        showNextHint();
        return;
    }
    if (!hasOwnDialog() || ownerOfButton(name) != DigType::none)
        return;
    playSe(name.ends_with("_Return") || name == "questTicketCheck_no" ? SE_BACK : SE_TAP);
    // Closed before the branches run, since refill() may open the next notice at once and closing
    // afterwards would take that one away.
    closeOwnDialog();

    if (name == "StaminaShortage_Recover") {
        refill({"update/stamina_heal", QNCommon::getStoneValueStamina(), saveStore().getStamina(),
            &SavePlayerData::stamina, &SavePlayerData::staminaMax, staminaFull, staminaRefilled,
            {{RESULT_ENOUGH_STAMINA, staminaEnough}, {RESULT_NO_QUEST_FOR_STAMINA, staminaQuestOver}},
            {{"stamina_cost", json::value(m_wantedStamina)}}});
    } else if (name == "OrbShortage_Recover") {
        refill({"update/orb_heal", QNCommon::getStoneValueOrb(), saveStore().getOrb(), &SavePlayerData::orb,
            &SavePlayerData::orbMax, orbFull, orbRefilled,
            {{RESULT_ENOUGH_ORBS, orbEnough}, {RESULT_NO_QUEST_FOR_ORBS, orbQuestOver}}});
    } else if (name == "GemShortage_Ok") {
        setSceneOut(SCENE_SHOP_GEM);
    } else if (name == "StaminaQuestLimit_Ok" || name == "OrbQuestLimit_Ok") {
        // The quest has ended, so confirming the notice acts like the back button.
        pressedBack(nullptr, 0);
    } else if (name == "questTicketCheck_yes") {
        openTicketQuest();
    } else if (name == "ok_review" || name == "no_review") {
        // Both answers go to the server, the refusal too.
        send(reviewRequest(name == "ok_review" ? REVIEW_WRITES : REVIEW_DECLINED));
    } else if (name == "ok") {
        holdInput(true);
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_TEAM, {}, Integer::create(1));
    }
}

// Nobody knows whether a request that failed has taken effect. Home asks the server how things stand.
void CCBSceneQuest::send(ScreenRequest sent)
{
    sent.givesUp = thenLeaveFor(SCENE_HOME);
    request(std::move(sent));
}

// Looks through the stored teams until one costs more than the limit; a cost equal to the limit
// passes. While m_isCostOver is still true from an earlier call, the loop is skipped and the
// dialog opens again straight away.
bool CCBSceneQuest::checkTeamCostOverQuest()
{
    for (int slot = 0; slot < saveStore().getTeamCount() && !m_isCostOver; ++slot) {
        m_isCostOver = teamCost(storedTeam(slot)) > teamCostLimit();
    }
    if (m_isCostOver) {
        CCBSceneTeam::m_bOpenCostOver = true;
        openOwnDialog(askToMendTeam());
    }
    return m_isCostOver;
}

// ---- Refills

bool CCBSceneQuest::checkStaminaShortageDialog(int cost)
{
    // True means that a notice is open and the quest must not start. With a cost of 30, 20 points
    // and a maximum of 25, a refill could not help, so the player is told about the maximum. With
    // a maximum of 30 or more, the refill is offered.
    if (saveStore().getStamina() >= cost)
        return false;
    if (storedPlayer().staminaMax < cost)
        openNotice(Notice::staminaUpperShortage);
    else
        openNotice(Notice::staminaShortage, {std::to_string(QNCommon::getStoneValueStamina())});
    return true;
}

bool CCBSceneQuest::checkOrbShortageDialog()
{
    // There is no cost to compare: a single key is enough to pass.
    if (saveStore().getOrb() > 0)
        return false;
    openNotice(Notice::orbShortage, {std::to_string(QNCommon::getStoneValueOrb())});
    return true;
}

// Both local checks come before the request, so full points or too few gems cost nothing and send
// nothing. The stored player changes only in the success handler; after a refusal or a failure the
// gems and points here stay as they were.
void CCBSceneQuest::refill(const Refill& kind)
{
    const SavePlayerData before = storedPlayer();
    if (kind.points >= before.*kind.most) {
        openNotice(kind.full);
        return;
    }
    if (before.stone < kind.price) {
        openNotice(Notice::gemShortage);
        return;
    }

    ScreenRequest purchase{kind.api, kind.body};
    // The server gets the gems that will be left, not the price: with 5 gems and a price of 1 it
    // is sent 4.
    purchase.body["player"] = picojson::value(picojson::object{{"stone", json::value(before.stone - kind.price)}});
    purchase.body["triggertime"] = json::value(QNCommon::getServerClock());
    purchase.body["quest_id"] = json::value(DungeonSelect::questId);
    purchase.body["area_id"] = json::value(m_wantedAreaId);
    // Captures kind by value, because the caller passes a temporary that may be gone when the
    // reply comes. The player is read afresh instead of reusing "before", so that other changes
    // stored in the meantime are not overwritten.
    purchase.done = [this, kind](QNHttpResponseData&) {
        SavePlayerData player = storedPlayer();
        player.*kind.stored = player.*kind.most;
        player.stone -= kind.price;
        storePlayer(player);
        openNotice(kind.refilled);
    };
    // A refusal has its own handler, so it ends in a notice on this screen. The notice is copied
    // into the handler because kind may no longer exist by then.
    for (const auto& [code, notice] : kind.refusals)
        purchase.ownCodes[code] = [this, notice = notice](QNHttpResponseData&) { openNotice(notice); };
    send(std::move(purchase));
}

// ---- Quests behind a key

// True when the quest needs a key first, also when its hour has run out while the list was open.
bool CCBSceneQuest::checkTicket(const CCBScenePartsButtonQuestSpecial& row)
{
    const Dictionary& quest = *row.getQuestData();
    const std::string id = quest.text("id");
    const bool isShut = quest.integer("releaseState") == QNCommon::QUEST_NEEDS_TICKET;
    // A locked quest gives false even if it would also need a key, which leaves it to the caller.
    // Otherwise a key is needed when the quest is shut, or when it is a ticket quest whose row has
    // run out of time.
    if (quest.integer("state") == QUEST_LOCKED || !(isShut || (QuestData::isTicketQuest(id) && row.isTimeOver())))
        return false;

    playSe(SE_TAP);
    // Stored before the question opens, because openTicketQuest() takes the quest from here once
    // the player agrees.
    DungeonSelect::questId = id;
    const int tickets = QuestTicketDataList::getQuestTicketCount(id);
    // With 2 keys and a quest whose time ran out, the question begins with the line about the
    // ended period and finishes with 2. For a quest that is shut, that first line is empty.
    if (tickets > 0)
        openNotice(
            Notice::ticketQuestion, {isShut ? "" : "クエスト期間が終了しました。\n \n", std::to_string(tickets)});
    else
        openNotice(Notice::ticketZero, {std::to_string(tickets)});
    return true;
}

// Relies on checkTicket() having put the quest into DungeonSelect::questId.
void CCBSceneQuest::openTicketQuest()
{
    const picojson::object body{
        {"triggertime", json::value(QNCommon::getServerClock())}, {"serialid", json::value(DungeonSelect::questId)}};
    const auto opened = [this](QNHttpResponseData& reply) {
        // The period comes from the reply, not from this device, and is stored before
        // updateSpecialList() so that the list can be brought up to date with it.
        GuerrillaTicketQuestList::updateGuerrillaTicketData(reply.getStringObject("serialid"),
            reply.getTimeObject("commence_date"), reply.getTimeObject("complete_date"));
        // The server states how many keys are left, so nothing is subtracted here. Without
        // "after_ticket" the stored count stays as it is.
        if (picojson::object left; reply.getObject(left, "after_ticket"))
            QuestTicketDataList::setQuestTicketCount(json::text(left, "serialid"), json::integer(left, "count"));
        updateSpecialList();
        openNotice(Notice::ticketUsed);
    };
    send({"dungeon/openticketquest", body, opened});
}

// ---- The review

void CCBSceneQuest::checkPlayerLevel(int rank)
{
    // Either kind of invitation is enough, but the rank must be reached and the player must not
    // have been asked before.
    const bool mayAsk = InviteData::getIsInvite() || GetInvitationData::getIsInvitationCode();
    if (rank >= REVIEW_FIRST_RANK && mayAsk && storedPlayer().review == REVIEW_NOT_ASKED)
        openNotice(Notice::review);
}

// ---- Banners: one at most, and a quest that is about to close goes first

void CCBSceneQuest::checkGuerrillaQuestId()
{
    if (m_isTutorial)
        return;
    for (const GuerrillaQuestData& quest : GuerrillaQuestList::guerrillaList) {
        // Stays -1 when the quest has no end to report; then m_guerrillaEnd is left empty and
        // updateGuerrillaQuest() never takes the banner down.
        int64_t end = -1;
        if (QNCommon::releaseQuestId(quest.serialId, &end) != QNCommon::QUEST_OPEN)
            continue;
        m_guerrillaBanner =
            as<CCBGuerrillaInfo>(CCBSceneManager::readCCBFromFile("interface/obj/CCBGuerrillaInfo.ccbi"));
        // If the layout cannot be read, leaving the loop still gives the gacha banner its chance.
        // Trying the next quest would only read the same file again.
        if (!m_guerrillaBanner)
            break;
        m_guerrillaBanner->setDelegate(this);
        m_ccbGuerrillaNode->addChild(m_guerrillaBanner);
        m_guerrillaBanner->setAlive(true);
        if (end != -1)
            m_guerrillaEnd = end;
        // The first open quest in list order wins, and returning here keeps the gacha banner away.
        return;
    }
    checkGachaBannerQuestId();
}

void CCBSceneQuest::updateGuerrillaQuest()
{
    // The banner stays through its last second: with an end of 1000 it goes when the clock shows
    // 1001. An empty end means there is nothing to watch.
    if (!m_guerrillaEnd || QNCommon::getServerClock() <= *m_guerrillaEnd)
        return;
    // Cleared first so that the change to the gacha banner happens once and not on each later
    // call.
    m_guerrillaEnd.reset();
    m_guerrillaBanner->setAlive(false);
    checkGachaBannerQuestId();
}

void CCBSceneQuest::checkGachaBannerQuestId()
{
    static constexpr int MAP_ARCHIVE = 2;

    const GachaLayoutElementData* const gacha =
        GachaLayoutDataManager::sharedGachaLayoutManager()->findOnOffer(GACHA_RARE);
    // The picture is looked up before the layout is read, so with no gacha on offer, or no picture
    // for it, no empty banner appears.
    Texture* const picture =
        gacha ? GachaLayoutElementData::getLayoutTextureFromKey(gacha->layoutId, gacha->config.banner_name, MAP_ARCHIVE)
              : nullptr;
    if (!picture)
        return;
    auto* const banner =
        as<CCBGachaBannerInfo>(CCBSceneManager::readCCBFromFile("interface/obj/CCBGachaBannerInfo.ccbi"));
    if (!banner)
        return;
    banner->setDelegate(this);
    m_ccbGachaBannerNode->addChild(banner);
    banner->setAlive(true, picture);
}

void CCBSceneQuest::pressedGachaBanner(CCBGachaBannerInfo*)
{
    // A tap at any other step is dropped without a sound, so the banner cannot lead away from a
    // quest that is already being chosen.
    if (!isChoosingQuest() || m_step != Step::world)
        return;
    playSe(SE_TAP);
    setSceneOut(SCENE_GACHA);
}
