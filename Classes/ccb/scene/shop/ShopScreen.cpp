/*
 * Chooses how a shop room leaves: towards a file listed in its next rooms it takes the shop's own
 * timelines, towards anything else those of FooterScreen.
 */
#include "ccb/scene/shop/ShopScreen.h"

#include "ccb/CCBSceneManager.h"

#include <algorithm>

static constexpr char ROOM_IN[] = "SceneInShop", ROOM_OUT[] = "SceneOutShop";

ShopScreen::ShopScreen(const char* marquee, const char* backTo, std::vector<std::string> nextRooms)
    : FooterScreen({.marquee = marquee,
        .background = BACKGROUND_SHOP,
        .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST, ROOM_IN},
        .backTo = backTo}),
      m_nextRooms(std::move(nextRooms))
{}

void ShopScreen::bindLayout(engine::LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.timeline(ROOM_IN);
    layout.timeline(ROOM_OUT);
}

std::string ShopScreen::outTimeline(std::string_view file) const
{
    return std::ranges::count(m_nextRooms, file) ? ROOM_OUT : FooterScreen::outTimeline(file);
}

void ShopScreen::openNextScene()
{
    // The same lookup as for leaving decides the entrance, so both halves of a change match. Only
    // a listed room gets m_handOver here.
    if (outTimeline(m_nextSceneFile) == ROOM_OUT)
        CCBSceneManager::sharedCCBSceneManager()->openScene(m_nextSceneFile, ROOM_IN, m_handOver);
    else
        FooterScreen::openNextScene();
}
