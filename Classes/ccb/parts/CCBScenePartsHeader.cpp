/*
 * Fills the labels of the header from the save data and binds its nodes to the layout. Each update
 * reads the player anew, but the numbers shown come from the static m_playerData, which takes over
 * the new values only while m_nowPlayerUpdate is set. Both are shared by every header, so a
 * snapshot outlasts a change of screen.
 */
#include "ccb/parts/CCBScenePartsHeader.h"

#include "ccb/dialog/DialogObj.h"
#include "ccb/obj/CCBGaugeBarObj.h"
#include "common/QNCommon.h"
#include "framework/QNSaveDataManager.h"

using namespace engine;

CCBScenePartsHeader* CCBScenePartsHeader::create()
{
    return engine::create<CCBScenePartsHeader>();
}

// Defined here because the header only declares DialogObj and CCBGaugeBarObj, and destroying the
// Ref members may need the complete types.
CCBScenePartsHeader::~CCBScenePartsHeader() = default;

// A label that the layout did not bind is skipped, so the callers need no checks of their own.
static void show(Label* label, const std::string& text)
{
    if (label)
        label->setText(text);
}

void CCBScenePartsHeader::updateStatusHeader()
{
    QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    SavePlayerData player;
    save->getPlayerData(&player);
    if (m_nowPlayerUpdate) {
        // The whole record is copied first; stamina and battle points then replace the copied
        // ones. The other way round the copy would undo them.
        m_playerData = player;
        m_playerData.stamina = save->getStamina();
        m_playerData.battle_point = save->getBattlePoint();
    }
    // The name comes from the fresh record even while the numbers below are held at a snapshot.
    show(m_ccbLabelUsrName, player.name);
    show(m_ccbLabelRank, std::to_string(m_playerData.rank));
    show(m_ccbLabelGem, QNCommon::stringThousandsSeparator(m_playerData.stone));
    show(m_ccbLabelMoney, QNCommon::stringThousandsSeparator(m_playerData.coin));
    // With 12 of 50 points this reads "12/50".
    show(m_ccbLabelStamina, format("%d/%d", m_playerData.stamina, m_playerData.staminaMax));
}

void CCBScenePartsHeader::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbLabelUsrName", m_ccbLabelUsrName);
    layout.member("_ccbLabelRank", m_ccbLabelRank);
    layout.member("_ccbLabelGem", m_ccbLabelGem);
    layout.member("_ccbLabelMoney", m_ccbLabelMoney);
    layout.member("_ccbLabelStamina", m_ccbLabelStamina);
    layout.member("_ccbLabelHealTimeNode", m_ccbLabelHealTimeNode);
    layout.member("_ccbLabelHealTimeMin", m_ccbLabelHealTimeMin);
    layout.member("_ccbLabelHealTimeSec", m_ccbLabelHealTimeSec);
    layout.member("_ccbLabelBpTimeNode", m_ccbLabelBpTimeNode);
    layout.member("_ccbLabelBpTimeMin", m_ccbLabelBpTimeMin);
    layout.member("_ccbLabelBpTimeSec", m_ccbLabelBpTimeSec);
    layout.member("_ccbSpriteHealTime", m_ccbSpriteHealTime);
    layout.member("_ccbNodeRank", m_ccbNodeRank);
    layout.member("_ccbSpriteExpBlack", m_ccbSpriteExpBlack);
    layout.member("_ccbSpriteExpBlue", m_ccbSpriteExpBlue);
    layout.member("_ccbSpriteStaminaBlack", m_ccbSpriteStaminaBlack);
    layout.member("_ccbSpriteStaminaPink", m_ccbSpriteStaminaPink);
    layout.member("_ccbLabelHealText", m_ccbLabelHealText);
    layout.member("_ccbSpriteBp1Black", m_ccbSpriteBp1Black);
    layout.member("_ccbSpriteBp1Pink", m_ccbSpriteBp1Pink);
    layout.member("_ccbSpriteBp2Black", m_ccbSpriteBp2Black);
    layout.member("_ccbSpriteBp2Pink", m_ccbSpriteBp2Pink);
    layout.member("_ccbSpriteBp3Black", m_ccbSpriteBp3Black);
    layout.member("_ccbSpriteBp3Pink", m_ccbSpriteBp3Pink);
    layout.member("_ccbLayerHeader", m_ccbLayerHeader);
}
