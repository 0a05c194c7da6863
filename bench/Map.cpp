// The quest map of a player who has reached every quest, with the packed pictures and the shipped world.
#include "bench/support/Ratios.h"
#include "bench/support/ShippedGame.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "tests/support/Find.h"

#include <GLES2/gl2.h>

using namespace engine;

namespace {

constexpr int ROUNDS = 30;

// Stores a default record for each area in the master data. The game's data must be loaded first,
// or the loop finds no areas.
void reachEverything()
{
    QNMasterDataManager* const master = QNMasterDataManager::sharedMasterDataManager();
    QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    const SaveAreaData fresh;
    for (const auto& [id, area] : master->getAreaDatas())
        save->setAreaData(id, &fresh);
    CCBSceneQuest::m_isAllClear = true; // a second page
}

// The view is chosen through a static that is set before the scene opens, since openScene takes
// only the scene. The frame at the end makes the nodes ready for the callers that search for them.
void openMap(int view)
{
    CCBSceneQuest::m_nStartViewMode = view;
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_QUEST);
    Director::shared().frame();
}

// The map's pictures are read anew each time, as for a player.
void opening(benchmark::State& state)
{
    for (auto _ : state) {
        // Leaves the last map for an empty scene, so that each round opens a new one instead of
        // finding it on the screen.
        Director::shared().replace(Scene::create());
        Director::shared().frame();
        glFinish();
        const TimedRound round(state);
        openMap(CCBSceneQuest::VIEW_WORLD);
    }
}

void turning(benchmark::State& state)
{
    openMap(CCBSceneQuest::VIEW_WORLD);
    // Looked up once, outside the rounds; the scene stays open while they run, so the pointer
    // remains in use throughout.
    Node* const pages = findClass(Director::shared().runningScene(), "WorldPages");
    for (auto _ : state) {
        glFinish();
        const TimedRound round(state);
        // A small step per round, 30 in all, is enough to have the pages at a new position in each
        // frame.
        pages->setX(pages->x() - 1);
        Director::shared().frame();
    }
}

void scrolling(benchmark::State& state)
{
    openMap(CCBSceneQuest::VIEW_SPECIAL_LIST);
    auto* const list = findMember<ScrollView>(Director::shared().runningScene(), "m_ccbSpecialScrollView");
    for (auto _ : state) {
        glFinish();
        const TimedRound round(state);
        // The list is never put back, so the offset grows by 1 per round.
        list->setOffset(list->offset() + Point{0, 1});
        Director::shared().frame();
    }
}

BENCHMARK(opening)->Iterations(ROUNDS)->UseManualTime();
BENCHMARK(turning)->Iterations(ROUNDS)->UseManualTime();
BENCHMARK(scrolling)->Iterations(ROUNDS)->UseManualTime();

}

int main(int argc, char** argv)
{
    const ShippedGame game(R"({"player": {"boxMax": 50, "rank": 1, "tutorial": 90}})");
    // Ends as a success if the game could not be set up, before the master data is touched.
    if (!game)
        return 0;
    // The areas must be stored before the benchmarks open the map.
    reachEverything();
    const Ratios ratios(argc, argv);
    ratios.tell("opening", "frame", 3);
    ratios.tell("turning", "frame", 1.0 / 20);
    ratios.tell("scrolling", "frame", 1.0 / 20);
}
