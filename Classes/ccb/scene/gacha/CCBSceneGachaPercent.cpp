/*
 * Shows a scrolling list with its scrollbar, and goes back either to the ticket gacha or to the
 * choice of gachas.
 */
#include "ccb/scene/gacha/CCBSceneGachaPercent.h"

#include "ccb/LayoutClass.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/scene/gacha/GachaScreens.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneGachaPercent);

// The way back is fixed here, so the flag must be set before the screen is created.
CCBSceneGachaPercent::CCBSceneGachaPercent()
    : FooterScreen({.background = BACKGROUND_MENU,
        .readyAfter = {CCB_TIMELINE_SCENEIN},
        .backTo = g_bReturnToGachaTicket ? SCENE_GACHA_TICKET : SCENE_GACHA})
{}

CCBSceneGachaPercent::~CCBSceneGachaPercent() = default;

void CCBSceneGachaPercent::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
}

void CCBSceneGachaPercent::onEntry()
{
    m_ccbScrollView->showBeginning();
    m_ccbScrollBar->follow(m_ccbScrollView);
}

void CCBSceneGachaPercent::onExit()
{
    // The ticket screen needs its goods id again, so it is handed over before the reset below. The
    // reset keeps a later opening from returning to an old ticket.
    if (m_nextSceneFile == SCENE_GACHA_TICKET)
        CCBSceneGachaTicket::g_nGachaTicketGoodsData.goods_id = g_bReturnToGachaTicketGoodsId;
    g_bReturnToGachaTicket = false;
    g_bReturnToGachaTicketGoodsId = -1;
}
