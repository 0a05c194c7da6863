/*
 * Shows the ring trades in a scrolling list and carries one out when its row is pressed. onEntry()
 * finds the list inside the scroll view and makes this screen its delegate, so a press comes back
 * as pressedTrade(). The server's reply is stored first; traded() then refreshes the count and the
 * rows and tells the player what he got.
 */
#include "ccb/scene/shop/CCBSceneRing.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/Labels.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "records/GachaCounterData.h"
#include "save/Rewards.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneRing);

static constexpr char TRADED_OK[] = "ringTradeSuccess_ok";

CCBSceneRing::CCBSceneRing()
    : FooterScreen({.marquee = "MQ005311", .readyAfter = {CCB_TIMELINE_SCENEIN}, .backTo = SCENE_GACHA})
{}

void CCBSceneRing::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
    layout.optional("_ccbRingNum", m_ccbRingNum);
}

void CCBSceneRing::onEntry()
{
    showRings();
    m_list = m_ccbScrollView ? as<CCBScenePartsListRing>(m_ccbScrollView->container()) : nullptr;
    if (!m_list)
        return;
    m_list->setDelegate(this);
    m_list->resetContent();
    if (m_ccbScrollBar) {
        m_ccbScrollBar->setVisible(true);
        m_ccbScrollBar->follow(m_ccbScrollView);
    }
}

void CCBSceneRing::showRings()
{
    showNumber(m_ccbRingNum, ownedRings());
}

void CCBSceneRing::setInputEnabled(bool on)
{
    FooterScreen::setInputEnabled(on);
    // A list that was found implies a scroll view, as onEntry() takes it from there, so
    // m_ccbScrollView needs no check of its own below.
    if (!m_list)
        return;
    m_list->setTouchButtonEnabled(on);
    m_ccbScrollView->setTouchLockFlag(!on);
}

// The rings that will be left tell the server a repeat from a second trade.
void CCBSceneRing::pressedTrade(CCBScenePartsButtonRing* row)
{
    playSe(SE_TAP);
    // The count after the trade: with 10 rings and a price of 3 the request says 7.
    const picojson::object left{{"ring", json::value(ownedRings() - row->m_ringNum)}};
    // The reply comes later, so the handler copies the card's id and the price and does not hold
    // on to the row.
    request({"campaign/exchange_ring",
        {{"item_no", json::value(row->m_itemNo)}, {"layout_id", json::value(RingData::layoutId)},
            {"player", picojson::value(left)}, {"usrId", json::value(QNCommon::getUserId())},
            {"version", json::value(QNCommon::getAppliVersionString())}},
        [this, serialId = row->m_serialId, price = row->m_ringNum](QNHttpResponseData& reply) {
            // Must come before traded(), which asks for the owned rings again to show them.
            storeRewards(reply.getBody());
            traded(serialId, price);
        }});
}

void CCBSceneRing::traded(const std::string& serialId, int price)
{
    playSe("se/se_01033");
    showRings();
    m_list->updateContent();

    const std::string news =
        format("%sを\nリング%d個で\n交換しました。", cardTitle(masterCard(serialId)).c_str(), price);
    openOwnDialog({"", {news}, ScreenNotice::ok(TRADED_OK)});
}

void CCBSceneRing::answerButton(const std::string& name)
{
    if (name != TRADED_OK)
        return;
    playSe(SE_TAP);
    closeOwnDialog();
}
