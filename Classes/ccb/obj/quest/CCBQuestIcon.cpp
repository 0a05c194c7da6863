/*
 * Dresses a quest's icon on the world map from one row of data and reports a press on it.
 * initIcon() keeps the row, then sets ribbon, name and campaign mark from it. Ribbon and mark
 * share showMark(), where a null picture means hidden. On a press the delegate gets the icon
 * itself and can read the row through getQuestData().
 */
#include "ccb/obj/quest/CCBQuestIcon.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"

using namespace engine;

LAYOUT_CLASS(CCBQuestIcon);
LAYOUT_CLASS(CCBQuestPointDataObj);

// Without a picture the mark is hidden.
static void showMark(Sprite* mark, const char* picture)
{
    if (!mark)
        return;
    mark->setVisible(picture != nullptr);
    if (picture)
        QNCommon::reloadSpritePixelFormat(mark, picture, PixelFormat::rgba4444);
}

void showQuestState(Sprite* ribbon, int state)
{
    // Locked (-1) and begun (1) end up without a picture, so a sprite that is used again loses its
    // old ribbon.
    if (state == QUEST_NEW)
        showMark(ribbon, "images/layout/icon_new.png");
    else
        showMark(ribbon, state == QUEST_CLEARED ? "images/layout/icon_clear.png" : nullptr);
}

// ---- The icon

void CCBQuestIcon::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbAreaTextName", m_ccbAreaTextName);
    layout.member("m_ccbNewClear", m_ccbNewClear);
    layout.member("m_ccbCampaign", m_ccbCampaign);
    layout.member("m_ccbTouchArea", m_ccbTouchArea);
    layout.control("pressedButton:", &CCBQuestIcon::pressedIcon);
}

void CCBQuestIcon::enter()
{
    static constexpr int TOUCH_PRIORITY = 4; // after every button that lies over the map

    Node::enter();
    if (m_ccbTouchArea)
        m_ccbTouchArea->setTouchPriority(TOUCH_PRIORITY);
}

void CCBQuestIcon::initIcon(int, int, Dictionary* quest)
{
    m_questData = quest;
    setState(quest->integer("state"), quest->integer("missionState"));
    showText(m_ccbAreaTextName, quest->text("name"));
    // A row without this column counts as -1, which hides the mark.
    setCampaignType(quest->integer("campCompleteType", -1));
}

void CCBQuestIcon::setState(int state, int)
{
    showQuestState(m_ccbNewClear, state);
}

void CCBQuestIcon::setCampaignType(int type)
{
    static constexpr const char* PICTURES[] = {"images/layout/icon_dropx1-5.png", "images/layout/icon_dropx2-0.png",
        "images/layout/icon_powerx0-5.png", "images/layout/icon_dropmonyx2-0.png"};

    // Types 0 to 3 have a picture. Others, such as -1 or 4, hide the mark instead of reading
    // outside the table.
    showMark(m_ccbCampaign, type >= 0 && type < std::ssize(PICTURES) ? PICTURES[type] : nullptr);
}

void CCBQuestIcon::pressedIcon(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedIcon(this);
}

// ---- Its place

void CCBQuestPointDataObj::bindLayout(LayoutBindings& layout)
{
    layout.property("m_ccbSeriald", m_ccbSeriald);
    layout.property("m_ccbScale", m_ccbScale);
}
