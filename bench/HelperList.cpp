/*
 * Measures the screen on which a player picks a helper for a quest, with 55 people in the list.
 * One game is set up in main and shared by the benchmarks through a global pointer. One benchmark
 * times opening the screen up to its first frame, the other a frame after the list has moved a
 * little.
 */
#include "bench/support/Ratios.h"

#include "ccb/CCBSceneManager.h"
#include "common/QNCommon.h"
#include "desktop/play/Finder.h"
#include "engine/ui/ScrollView.h"
#include "framework/QNSaveDataManager.h"
#include "records/DungeonSelect.h"
#include "records/FriendList.h"
#include "tests/phone/Playing.h"
#include "tests/support/GlContext.h"

#include <GLES2/gl2.h>

using namespace engine;

namespace {

constexpr double FRAME = 1.0 / 60;
constexpr int FRIENDS = 50, GUESTS = 5;

// A player with many friends, who all wait to help.
struct Game : Playing {
    // The first 50 users are friends and the last 5 are guests. Their leaders come from inventory
    // ids 0 to 7 in turn, so user 50 gets the card with id 2.
    Game()
    {
        DungeonSelect::questId = "QS1000001";
        DungeonSelect::areaId = "AR10000011";
        for (int i = 0; i < FRIENDS + GUESTS; ++i) {
            GuestUserData& user = FriendHelpList::guestList.emplace_back(GuestUserData{.userId = std::to_string(i),
                .name = "旅の仲間" + std::to_string(i),
                .friendType = i < FRIENDS,
                .finishTime = QNCommon::getServerClock() + 9000,
                .point = 10});
            QNSaveDataManager::sharedSaveDataManager()->getCharacterDataFromInventoryId(i % 8, &user.leader);
        }
        FriendListManager::lastReloadTime = QNCommon::getServerClock();
        Director::shared().setWatched(true);
    }
    // The fixture is used as a plain object here, and it can only be created if this is defined.
    void TestBody() override {}

    void open() { CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_QUEST_FRIEND_HELP); }
    void frame()
    {
        // The clock moves by hand, so a frame always covers a sixtieth of a second of game time,
        // however long it takes to draw.
        stage.clock().step(FRAME);
        Director::shared().frame();
    }
};

// Benchmarks are plain functions and take no game, so main must set this before they run.
Game* game = nullptr;

// From the screen's file to its first picture.
void opening(benchmark::State& state)
{
    for (auto _ : state) {
        glFinish();
        const TimedRound round(state);
        game->open();
        game->frame();
    }
}

void scrolling(benchmark::State& state)
{
    game->open();
    // Lets the opening pass before the list is looked up and timed.
    game->frames(60);
    auto* const list = as<ScrollView>(finder::named("m_ccbScrollView"));
    for (auto _ : state) {
        glFinish();
        const TimedRound round(state);
        list->setOffset({0, list->offset().y + 20});
        game->frame();
    }
}

BENCHMARK(opening)->Iterations(10)->UseManualTime();
BENCHMARK(scrolling)->Iterations(100)->UseManualTime();

}

int main(int argc, char** argv)
{
    // Declared before the game, so the GL context is there first and goes last.
    const GlContext gl;
    Game playing;
    game = &playing;
    const Ratios ratios(argc, argv);
    ratios.tell("opening", "frame", 3);
    ratios.tell("scrolling", "frame", 1.0 / 20);
}
