// A box of 500 cards, with the packed pictures and the shipped world.
#include "bench/support/Ratios.h"
#include "bench/support/ShippedGame.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/scene/card/CardGridScreen.h"

#include <GLES2/gl2.h>

using namespace engine;

namespace {

constexpr int CARDS = 500, ROUNDS = 30;

// Goes round the character table until 500 cards are stored, so a table with fewer kinds yields
// duplicates under different inventory ids. The table must not be empty, for its first entry is
// read before any check.
void fillBox()
{
    QNMasterDataManager* const master = QNMasterDataManager::sharedMasterDataManager();
    QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    auto kind = master->getCharacterDatas().begin();
    for (int id = 0; id < CARDS; ++id) {
        // Levels run from 1 to 20, every ninth card is a favourite and each has its own gettime,
        // so the cards differ even where their kind repeats.
        const SaveCharacterData card{
            .serialid = kind->first, .lv = 1 + id % 20, .skill_lv = 1, .favorite = id % 9 == 0, .gettime = id};
        save->setCharacterDataFromInventoryId(id, &card);
        if (++kind == master->getCharacterDatas().end())
            kind = master->getCharacterDatas().begin();
    }
}

// A frame is run between opening the scene and asking for its node, and the list it returns
// belongs to that scene.
CCBScenePartsThumbnailListView* openBox()
{
    CCBSceneManager* const scenes = CCBSceneManager::sharedCCBSceneManager();
    scenes->openScene(SCENE_WARRIOR_BOX, CCB_TIMELINE_SCENEIDLE);
    Director::shared().frame();
    return as<CardGridScreen>(scenes->getSceneNode())->getScrollView();
}

void opening(benchmark::State& state)
{
    for (auto _ : state) {
        // An empty scene takes the place of the last box, and a frame passes, before the unused
        // textures are dropped. Each round thus starts without the previous screen.
        Director::shared().replace(Scene::create());
        Director::shared().frame();
        ThumbnailSprite::removeUnusedTexture();
        glFinish();
        const TimedRound round(state);
        openBox();
    }
}

// Other cards come into the window, with pictures that have to be loaded.
void sorting(benchmark::State& state)
{
    for (auto _ : state) {
        CCBScenePartsThumbnailListView* const grid = openBox();
        // With fewer cards than this the result would say nothing about a full box.
        if (grid->getThumbnailList().size() != CARDS)
            state.SkipWithError("the box is not full");
        ThumbnailSprite::removeUnusedTexture();
        const TimedRound round(state);
        grid->sortList(SortTarget::attack);
    }
}

// A frame in which a row comes into the window. The cache has its pictures in the best round, which counts.
void scrolling(benchmark::State& state)
{
    constexpr float ROW = 74;

    CCBScenePartsThumbnailListView* const grid = openBox();
    for (auto _ : state) {
        glFinish();
        const TimedRound round(state);
        // The offset grows by 74 in each round and is never put back, so 30 rounds cover 2,220.
        grid->setOffset(grid->offset() + Point{0, ROW});
        Director::shared().frame();
    }
}

BENCHMARK(opening)->Iterations(ROUNDS)->UseManualTime();
BENCHMARK(sorting)->Iterations(ROUNDS)->UseManualTime();
BENCHMARK(scrolling)->Iterations(ROUNDS)->UseManualTime();

}

int main(int argc, char** argv)
{
    // The boxMax of 500 equals CARDS; change the two together.
    const ShippedGame game(R"({"player": {"boxMax": 500, "rank": 1, "tutorial": 90}})");
    // Without the game's data there is nothing to measure, and the program ends as a success.
    if (!game)
        return 0;
    fillBox();
    const Ratios ratios(argc, argv);
    ratios.tell("opening", "frame", 3);
    ratios.tell("sorting", "frame", 1);
    ratios.tell("scrolling", "frame", 1.0 / 20);
}
