/*
 * Keeps a pager of chapter maps in which a page is an empty layer until its map is loaded. The
 * constructor makes the layers, selects the page of the given chapter and calls keepNeighbours,
 * which has to be called again after a page change to load and free maps. A map hangs in its layer
 * under WORLD_TAG, and finding nothing there is what marks a page as unloaded.
 */
#include "ccb/parts/quest/WorldPages.h"

#include "ccb/CCBSceneManager.h"
#include "engine/core/Text.h"
#include "master/QuestData.h"

using namespace engine;

static constexpr int WORLD_TAG = -90;

WorldPages::WorldPages(int chapter, bool allCleared, CCBScenePartsWorldDelegate* delegate) : m_worldDelegate(delegate)
{
    QuestData::QuestList quests;
    QuestData::createNormalData(quests, chapter, &m_highestChapter);
    // With 5 chapters reached and everything cleared this gives 6 pages. The floor of 1 keeps the
    // clamp below valid when no chapter is reached.
    Pages pages(std::max(m_highestChapter + allCleared, 1));
    for (Ref<Layer>& page : pages)
        page = Layer::create();
    initWithLayers(std::move(pages), 0);

    setMinimumTouchLengthToChangePage(50);
    setChangePageMoveSize(10);
    setMarginOffset(0);
    setFastMoveEnableFlag(false);
    setOverSlideEnableFlag(false);
    setSwipeType(SWIPE_FLICK);
    selectPage(std::clamp(chapter, 1, getTotalScreens()) - 1);
    keepNeighbours();
}

void WorldPages::exit()
{
    for (int page = 0; page < getTotalScreens(); ++page) {
        if (const CCBScenePartsWorld* const map = worldOf(page); map && map->getBgNode())
            TextureCache::shared().remove(map->getBgNode()->texture());
    }
    PagedScrollLayer::exit();
}

CCBScenePartsWorld* WorldPages::worldOf(int page) const
{
    return getPage(page)->child<CCBScenePartsWorld>(WORLD_TAG);
}

void WorldPages::keepNeighbours()
{
    for (int page = 0; page < getTotalScreens(); ++page) {
        if (std::abs(page - getCurrentScreen()) > 1)
            releaseWorldView(page);
        else if (!worldOf(page))
            createWorldView(page);
    }
}

// World 0 stands for the chapters that are not reached.
void WorldPages::createWorldView(int page)
{
    // With 5 chapters reached, page 4 loads world 5 and page 5 loads world 0.
    const int number = page < m_highestChapter ? page + 1 : 0;
    auto* const map = as<CCBScenePartsWorld>(
        CCBSceneManager::readCCBFromFile(format("interface/obj/CCBQuestWorld%03d.ccbi", number)));
    if (!map)
        return;
    map->reloadTexture(format("images/layout/worldmap%03d.png", number));
    if (number != 0) {
        map->initArea(number, 0);
        map->setDelegate(m_worldDelegate);
    }
    getPage(page)->addChild(map, 0, WORLD_TAG);
}

void WorldPages::releaseWorldView(int page)
{
    CCBScenePartsWorld* const map = worldOf(page);
    if (!map)
        return;
    // The texture is looked up before the removal, which may free the map.
    if (map->getBgNode())
        TextureCache::shared().remove(map->getBgNode()->texture());
    map->removeFromParent();
}

void WorldPages::setIconsEnabled(bool on)
{
    for (int page = 0; page < getTotalScreens(); ++page) {
        if (CCBScenePartsWorld* const map = worldOf(page))
            map->m_touchEnabled = on && page == getCurrentScreen();
    }
}
