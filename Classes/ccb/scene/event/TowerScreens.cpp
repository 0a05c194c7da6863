/*
 * Shows the tower's exchange and its distance rewards from static lists that the entrance fills
 * before it opens them. An exchange runs in a fixed order: pressedListButton asks, answerButton
 * hears the yes, exchange sends the request and exchanged books the reply. m_selected carries the
 * chosen row through all of these steps.
 */
#include "ccb/scene/event/TowerScreens.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "records/EventQuestInfo.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneQuestTowerChange);
LAYOUT_CLASS(CCBSceneQuestTowerDistance);

static constexpr char YES[] = "_dialog_message_yes";

TowerScreen::TowerScreen(const char* marquee)
    : EventScreen({.marquee = marquee, .background = BACKGROUND_TOWER, .backTo = SCENE_QUEST_TOWER_TOP})
{}

void TowerScreen::bindLayout(LayoutBindings& layout)
{
    EventScreen::bindLayout(layout);
    layout.member("_ccbScrollView", m_ccbScrollView);
    layout.control("pressedDebug:", &TowerScreen::pressedDebug);
}

void TowerScreen::onEntry()
{
    // The rows are rebuilt before the list is shown from its top, because its length decides the
    // offsets and the scroll bar.
    if (TowerList* const rows = list<TowerList>())
        rows->reloadContainer();
    showListFromTop();
}

// ---- The exchange

void CCBSceneQuestTowerChange::bindLayout(LayoutBindings& layout)
{
    TowerScreen::bindLayout(layout);
    layout.member("_ccbCountTextNum", m_ccbCountTextNum);
}

void CCBSceneQuestTowerChange::onEntry()
{
    TowerScreen::onEntry();
    if (auto* const offers = list<CCBScenePartsListTowerChange>())
        offers->setDelegate(this);
    showNumber(m_ccbCountTextNum, TowerQuestInfo::pt);
}

void CCBSceneQuestTowerChange::pressedListButton(CCBScenePartsListButton* row)
{
    if (!isChoice())
        return;
    playSe(SE_TAP);
    // The row's id is an index into m_ExchangeList, and at() throws for one outside it.
    m_selected = row->getUserInfo()->integer("id");
    const TowerExchangeEntry& offer = m_ExchangeList.at(m_selected);
    // The cast gives the variadic format exactly the type that %llu expects.
    const std::string question =
        format("%llu個で交換します。よろしいですか？", static_cast<unsigned long long>(offer.num));
    openOwnDialog({offer.name, {question}, ScreenNotice::yesOrNo(YES, "_dialog_message_no")});
}

void CCBSceneQuestTowerChange::answerButton(const std::string& name)
{
    // Must be read before the base closes the dialog, after which hasOwnDialog no longer holds. A
    // second yes finds no dialog and so starts no second exchange.
    const bool agrees = name == YES && hasOwnDialog();
    TowerScreen::answerButton(name);
    if (agrees)
        exchange();
}

// How often the player has had it tells the server a repeat from a second exchange.
void CCBSceneQuestTowerChange::exchange()
{
    const TowerExchangeEntry& offer = m_ExchangeList.at(m_selected);
    // After two exchanges this sends 2, and goes on sending 2 until exchanged has raised the count
    // on a reply.
    picojson::object body{
        {"reward_id", json::value(offer.reward_id)}, {"received_num", json::value(offer.received_num)}};
    if (!TowerQuestInfo::questId.empty())
        body["quest_id"] = json::value(TowerQuestInfo::questId);
    request({.api = "tower/point_exchange",
        .body = body,
        .done = [this](QNHttpResponseData& reply) { exchanged(reply); },
        .checksAssets = true});
}

void CCBSceneQuestTowerChange::exchanged(const QNHttpResponseData& reply)
{
    takeRewards(reply);
    // The points come as "event_point" here but as "tower_point" at the entrance. If the key is
    // missing, the old number stays.
    TowerQuestInfo::pt = json::integer64(json::object(reply.getBody(), "player"), "event_point", TowerQuestInfo::pt);
    showNumber(m_ccbCountTextNum, TowerQuestInfo::pt);
    TowerExchangeEntry& offer = m_ExchangeList.at(m_selected);
    // `offer` refers into the static list, so the next request sends the new count. It is raised
    // before ResetButton, which can then go by it.
    ++offer.received_num;
    list<CCBScenePartsListTowerChange>()->ResetButton();
    openNotice(format("%s\nを受け取りました。", offer.name.c_str()), "_dialog_message_ok");
}
