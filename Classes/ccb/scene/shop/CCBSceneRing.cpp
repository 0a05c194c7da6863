#include "ccb/scene/shop/CCBSceneRing.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/scene/shop/ShopDialog.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNMasterDataManager.h"
#include "records/GachaCounterData.h"
#include "save/Rewards.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneRing);

static constexpr char TRADED_OK[] = "ringTradeSuccess_ok";

CCBSceneRing* CCBSceneRing::create()
{
    return engine::create<CCBSceneRing>();
}

CCBSceneRing::CCBSceneRing()
    : FooterScreen({.marquee = "MQ005311", .readyAfter = {CCB_TIMELINE_SCENEIN}, .backTo = SCENE_GACHA})
{}

void CCBSceneRing::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
    layout.optional("_ccbRingNum", m_ccbRingNum);
    layout.control("pressedBack:", &CCBSceneRing::pressedBack);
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
        m_ccbScrollBar->init(m_ccbScrollView);
        m_ccbScrollView->setListener(this);
    }
}

void CCBSceneRing::showRings()
{
    if (m_ccbRingNum)
        m_ccbRingNum->setText(std::to_string(ownedRings()));
}

void CCBSceneRing::scrollViewDidScroll(ScrollView* list)
{
    m_ccbScrollBar->scrollViewDidScroll(list);
}

void CCBSceneRing::setInputEnabled(bool on)
{
    FooterScreen::setInputEnabled(on);
    if (!m_list)
        return;
    m_list->setTouchButtonEnabled(on);
    m_ccbScrollView->setTouchLockFlag(!on);
}

// The rings that will be left tell the server a repeat from a second trade.
void CCBSceneRing::pressedTrade(CCBScenePartsButtonRing* row)
{
    playSe(SE_TAP);
    const picojson::object left{{"ring", json::value(ownedRings() - row->m_ringNum)}};
    request({"campaign/exchange_ring",
        {{"item_no", json::value(row->m_itemNo)}, {"layout_id", json::value(RingData::layoutId)},
            {"player", picojson::value(left)}, {"usrId", json::value(QNCommon::getUserId())},
            {"version", json::value(QNCommon::getAppliVersionString())}},
        [this, serialId = row->m_serialId, price = row->m_ringNum](QNHttpResponseData& reply) {
            storeRewards(reply.getBody());
            traded(serialId, price);
        }});
}

void CCBSceneRing::traded(const std::string& serialId, int price)
{
    playSe("se/se_01033");
    showRings();
    m_list->updateContent();

    MasterCharacterData card;
    QNMasterDataManager::sharedMasterDataManager()->getCharacterData(serialId, &card);
    ShopDialog news =
        ShopDialog::notice(format("%sを\nリング%d個で\n交換しました。", cardTitle(card).c_str(), price), TRADED_OK);
    news.animation = DialogAnimeType::scale;
    holdInput(true);
    if (m_dialog)
        m_dialog->removeFromParent();
    m_dialog = news.open(getEtoENode(), this);
}

void CCBSceneRing::answerButton(const std::string& name)
{
    if (name != TRADED_OK)
        return;
    playSe(SE_TAP);
    m_dialog->close();
    holdInput(false);
}
