/*
 * Shows a chapter's picture and puts its quests on the places that the layout provides. initArea()
 * matches each place to a quest by its serial id and collects the icons in use in m_icons, which
 * myUpdate() then goes through. Presses reach the delegate only while m_touchEnabled is set, and
 * it starts out false.
 */
#include "ccb/parts/quest/CCBScenePartsWorld.h"

#include "ccb/LayoutClass.h"
#include "common/QNCommon.h"
#include "master/QuestData.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsQuestArea);
LAYOUT_CLASS(CCBScenePartsWorld);

void CCBScenePartsWorld::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbBg", m_ccbBg);
}

// The picture is as wide as the widest screen. What is too much here would lie over the neighbouring pages.
void CCBScenePartsWorld::reloadTexture(const std::string& file)
{
    if (!QNCommon::reloadSpritePixelFormat(m_ccbBg, file, PixelFormat::rgb565))
        return;
    const Size picture = m_ccbBg->contentSize();
    const float width = std::min(picture.width, Director::shared().size().width);
    // Cuts the same amount off both sides: a picture 1136 wide on a screen of 960 is shown from x
    // 88. A narrower picture keeps its full width.
    m_ccbBg->setTextureRect({(picture.width - width) / 2, 0, width, picture.height});
}

static Dictionary* questAt(const Array& quests, const std::string& locationId)
{
    // Searches from the back, so if several quests share a location the last one in the list gets
    // the icon.
    for (int i = quests.count() - 1; i >= 0; --i) {
        if (auto* const quest = quests.at<Dictionary>(i); quest->text("locationId") == locationId)
            return quest;
    }
    return nullptr;
}

void CCBScenePartsWorld::initArea(int world, int area)
{
    QuestData::QuestList reached;
    QuestData::createNormalData(reached, world);
    const Array* const quests = QuestData::getMapContentData(reached, false, false);

    // initArea() can run again for another area; icons left from before would be kept alive and
    // updated.
    m_icons.clear();
    for (const Ref<Node>& node : children()) {
        auto* const place = as<CCBQuestPointDataObj>(node);
        if (!place)
            continue;
        Dictionary* const quest = questAt(*quests, place->getSerialId());
        // A place whose quest has not been reached is hidden, and its icons stay out of m_icons.
        place->setVisible(quest != nullptr);
        for (const Ref<Node>& sign : place->children()) {
            auto* const icon = as<CCBQuestIcon>(sign);
            if (!icon || !quest)
                continue;
            icon->setDelegate(this);
            icon->initIcon(world, area, quest);
            m_icons.push_back(icon);
        }
    }
}

void CCBScenePartsWorld::myUpdate()
{
    for (const Ref<CCBQuestIcon>& icon : m_icons)
        icon->myUpdate();
}

void CCBScenePartsWorld::pressedIcon(CCBQuestIcon* icon)
{
    if (m_touchEnabled && m_delegate)
        m_delegate->selectIconMenu(icon);
}

void CCBScenePartsQuestArea::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbBg", m_ccbBg);
    layout.member("_ccbPoint", m_ccbPoint);
}
