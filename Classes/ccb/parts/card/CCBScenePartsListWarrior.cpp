/*
 * Builds the unit menu with one row for each content type. Each row is a child tagged with its
 * type, and row() finds it again by that tag. Rows are read from their layout once and kept, so a
 * later reload only renews their position, delegate, name, icon and badge. The entries must be
 * made before the rows, which take their names from them.
 */
#include "ccb/parts/card/CCBScenePartsListWarrior.h"

#include "ccb/CCBTimelineNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CountBadge.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/card/CCBSceneWarrior.h"
#include "records/BadgeData.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonWarrior);
LAYOUT_CLASS(CCBScenePartsListWarrior);

static constexpr float ROW_HEIGHT = 60;

// ---- A row

void CCBScenePartsButtonWarrior::bindLayout(LayoutBindings& layout)
{
    static constexpr const char* ICONS[] = {
        "_icoTeam", "_icoPowerUp", "_icoLimitBreak", "_icoEvolution", "_icoWarriorBox", "_icoSell"};

    for (int type = 0; type < WARRIOR_CONTENTS; ++type)
        layout.member(ICONS[type], m_icons[type]);
    layout.member("m_ccbButtonObj", m_ccbButtonObj);
    layout.member("m_ccbNameNode", m_ccbNameNode);
    layout.member("_countNode", m_countNode);
    layout.member("_ccbPowerUpCampaignObjNode", m_ccbPowerUpCampaignObjNode);
    layout.control("pressedButton:", &CCBScenePartsButtonWarrior::pressedButton);
}

void CCBScenePartsButtonWarrior::setContent(int type, const std::string& name)
{
    setUserTag(type);
    showText(m_ccbNameNode, name);
    for (int icon = 0; icon < WARRIOR_CONTENTS; ++icon)
        showNode(m_icons[icon], icon == type);
    // Only these two types set a badge; for the others the count node is left as the layout has
    // it.
    if (type == WARRIOR_EVOLUTION)
        showCountBadge(m_countNode, BadgeData::getEvolutionEnableNumber());
    else if (type == WARRIOR_BOX)
        showCountBadge(m_countNode, BadgeData::getNewCharacter());
}

// ---- The list

void CCBScenePartsListWarrior::contentMakeData()
{
    for (int type = 0; type < WARRIOR_CONTENTS; ++type)
        addEntry()->set("name", CCBSceneWarrior::getWarriorContentName(type));
}

void CCBScenePartsListWarrior::reloadContentSize()
{
    // One row more than there are entries: six give 7 * 60 = 420.
    setHeight((m_contentCount + 1) * ROW_HEIGHT);
}

void CCBScenePartsListWarrior::createAllCell()
{
    static constexpr float LOWERED = 25;

    for (int type = 0; type < m_contentCount; ++type) {
        // A row from an earlier reload is still there under its tag and is used again.
        if (!row(type)) {
            addChild(LayoutReader::read(type == WARRIOR_LIMIT_BREAK
                                            ? "interface/sceneparts/CCBScenePartsButtonWarriorStrong.ccbi"
                                            : "interface/sceneparts/CCBScenePartsButtonWarrior.ccbi"),
                0, type);
        }
        if (CCBScenePartsButtonWarrior* const button = row(type)) {
            // The first type lies highest: of six, type 0 stands at 6 * 60 - 25 = 335 and type 5
            // at 60 - 25 = 35.
            button->setPosition(parent()->contentSize().width / 2, (m_contentCount - type) * ROW_HEIGHT - LOWERED);
            button->setDelegate(m_delegate);
            // Must come before setContent(), whose name is read back from the user info.
            button->setUserInfo(content(type));
            button->setContent(type, button->getUserInfo()->text("name"));
        }
    }
}

void CCBScenePartsListWarrior::setMenuControlEnable(bool enabled)
{
    for (int type = 0; type < WARRIOR_CONTENTS; ++type)
        setMenuControlEnableType(type, enabled);
}

void CCBScenePartsListWarrior::setMenuControlEnableType(int type, bool enabled)
{
    // Before the first reload there are no rows, and the call changes nothing.
    if (row(type) && row(type)->getButtonObj())
        row(type)->getButtonObj()->setEnabled(enabled);
}

Node* CCBScenePartsListWarrior::getMenuCampaignObjNodeType(int type) const
{
    return row(type) ? row(type)->getCampaignNode() : nullptr;
}
