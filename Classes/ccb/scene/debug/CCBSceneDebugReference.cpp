/*
 * Adapts the shared card grid to a reference list. The base class runs the grid, while this class
 * supplies the rows, takes the sort button away and decides what a tap opens; held() leads to the
 * same place.
 */
#include "ccb/scene/debug/CCBSceneDebugReference.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/scene/card/CCBSceneStatus.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneDebugReference);

CCBSceneDebugReference::CCBSceneDebugReference() : CardGridScreen({.marquee = "MQ002611", .backTo = SCENE_DEBUG}, {}) {}

void CCBSceneDebugReference::bindLayout(LayoutBindings& layout)
{
    CardGridScreen::bindLayout(layout);
    layout.member("_ccbScenePartsPopItemStatus", m_ccbScenePartsPopItemStatus);
}

// It has one order, and that is none of the player's.
void CCBSceneDebugReference::onEntry()
{
    CardGridScreen::onEntry();
    // The base entry has to run first, so that these settings have the last word.
    setToggleImage(SortTarget::none);
    m_ccbSortButton->setVisible(false);
}

void CCBSceneDebugReference::buildList()
{
    as<CCBScenePartsListDebugReference>(m_ccbScrollView.get())->initList(this);
}

void CCBSceneDebugReference::tapped(ThumbnailSprite* thumbnail)
{
    // Items stay on this screen and use its pop-up. Everything else goes to the status screen.
    if (thumbnail->m_kind != THUMBNAIL_KIND_ITEM) {
        visitStatus(CCBSceneStatus::createParameterFromSerialId(
            thumbnail->getSerialId(), SCENE_DEBUG_REFERENCE, CCB_TIMELINE_SCENEIDLE));
        return;
    }
    playSe(SE_TAP);
    m_ccbScenePartsPopItemStatus->setParameterFromSerialId(thumbnail->getSerialId());
    openPopUp(m_ccbScenePartsPopItemStatus);
}
