/*
 * Shows the picture of a campaign type and the time left in a single unit, and shows nothing while
 * the type is -1.
 */
#include "ccb/obj/card/growth/CCBPowerUpCampaignObj.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/base/RemainingTime.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"

using namespace engine;

LAYOUT_CLASS(CCBPowerUpCampaignObj);

CCBPowerUpCampaignObj* CCBPowerUpCampaignObj::addTo(Node* holder)
{
    auto* const banner =
        as<CCBPowerUpCampaignObj>(CCBSceneManager::readCCBFromFile("interface/obj/CCBPowerUpCampaignObj.ccbi"));
    if (!holder || !banner)
        return nullptr;
    holder->addChild(banner);
    return banner;
}

void CCBPowerUpCampaignObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccb150PerSprite", m_rates[0]);
    layout.member("m_ccb200PerSprite", m_rates[1]);
    layout.member("m_ccbSkill200PerSprite", m_rates[2]);
    layout.member("m_ccbDay", m_units[0]);
    layout.member("m_ccbHour", m_units[1]);
    layout.member("m_ccbMin", m_units[2]);
    layout.member("m_ccbNum", m_ccbNum);
}

void CCBPowerUpCampaignObj::enter()
{
    Node::enter();
    // Runs at each entry into the scene, so a type set before that is lost.
    off();
}

void CCBPowerUpCampaignObj::off()
{
    m_type = -1;
    showOnly(m_rates, -1);
    showOnly(m_units, -1);
    showNode(m_ccbNum, false);
}

bool CCBPowerUpCampaignObj::updateCampaingTime(int64_t endTime)
{
    if (m_type == -1)
        return false;
    // Measured by the clock of the server, not of the device.
    const int64_t left = endTime - QNCommon::getServerClock();
    // Exactly DAY left counts as days and exactly HOUR as hours. Below that, and when time is up,
    // the unit is minutes.
    const int unit = left >= DAY ? 0 : left >= HOUR ? 1 : 2;
    showOnly(m_rates, m_type - 1);
    showOnly(m_units, unit);
    showNode(m_ccbNum, true);
    // At zero or less the banner shows 0 and stays visible until off() is called.
    showText(m_ccbNum, left > 0 ? format("%2d", remainingTime(left).number) : "0");
    return left > 0;
}
