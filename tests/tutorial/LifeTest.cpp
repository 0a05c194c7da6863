#include "ccb/scene/boot/CCBSceneFirstUserName.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "desktop/play/Finder.h"
#include "framework/QNSaveDataManager.h"
#include "records/DungeonSelect.h"
#include "records/PuzzleServerData.h"
#include "tests/phone/Playing.h"

#include <set>

namespace {

// Notes the screens that no lesson leads to.
struct Strays : engine::Object {
    Strays() { scheduleUpdate(); }
    void update(float) override
    {
        for (const char* screen : {SCENE_MYPAGE, SCENE_QUEST, SCENE_QUEST_FRIEND_HELP, SCENE_QUEST_START_CHECK}) {
            if (QNCommon::isTutorial() && finder::isScreen(screen))
                seen.insert(screen);
        }
    }

    std::set<std::string> seen;
};

// A newcomer, from the terms to my page.
class Life : public Playing {
protected:
    Life() : Playing(true) { forget(); }

    // What the tutorial's screens hand to each other ends with the process.
    static void forget()
    {
        CCBSceneFirstUserName::m_userName = CCBSceneFirstUserName::m_inviteCode = "";
        CCBSceneFirstUserName::m_bGetInviteFlag = CCBSceneFirstUserName::m_bInviteCodeFinish = false;
        CCBSceneScenario::m_requests.clear();
        DungeonSelect::clear();
        DungeonSelect::puzzleServerData->clear();
    }

    // The three first cards, one of them awakened, and the drawn one in the team. Material and spirit are used up.
    void expectEverythingOnce()
    {
        static constexpr int GEMS_LEFT = 10 + 1 + 1 + 4 - 5; // the start, two first clears, the present, the draw

        ASSERT_TRUE(play("reach CCBSceneEvolutionBaseSelect 2000\n reach CCBSceneConnection\n tap tutorialend_ok\n "
                         "home\n expect synced"));
        const QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
        SavePlayerData player;
        save->getPlayerData(&player);
        SaveTeamData team;
        save->getTeamDataFromSlotId(0, &team);
        EXPECT_EQ(90, player.tutorial);
        EXPECT_EQ(GEMS_LEFT, player.stone);
        EXPECT_EQ("ハル", player.name);
        EXPECT_EQ(4u, save->getCharacterDatas().size());
        EXPECT_EQ("CH31000101", json::text(json::object(save->getCharacterDatas(), "0001"), "serialid"));
        EXPECT_EQ(4, team.member3);
        EXPECT_TRUE(save->getItemDatas().empty());
    }
};

}

// The kill comes on a screen, or when the server has done what a path asks and the game has not heard of it.
struct Kill {
    std::string when;
    int step;
    const char* goesOnAt;
};

class Killed : public Life, public testing::WithParamInterface<std::vector<Kill>> {};

TEST_P(Killed, ItGoesOnAtThatStepAndNothingIsGivenTwice)
{
    for (const Kill& kill : GetParam()) {
        SCOPED_TRACE("killed at " + kill.when + " with step " + std::to_string(kill.step));
        if (kill.when.ends_with(".ccbi")) {
            ASSERT_TRUE(play("reach " + kill.when + "\n wait 3"));
            restart();
        } else {
            server.hold(kill.when);
            playThroughErrors("reach CCBSceneMypage", [this] { return server.heldReplies() > 0; });
            ASSERT_EQ(1, server.heldReplies());
            restart();
            server.release(kill.when);
        }
        forget();
        ASSERT_TRUE(play("reach CCBSceneLoading"));
        for (int passed = 0; passed < 600 && (screen() == SCENE_LOADING || screen() == HOME); ++passed)
            frames(1);
        ASSERT_EQ(kill.goesOnAt, screen());
        ASSERT_EQ(kill.step, screenAs<CCBSceneLayer>()->getTutorialStep());
    }
    expectEverythingOnce();
}

static const std::vector<Kill> LIVES[] = {
    {
        {SCENE_PUZZLE, 10, SCENE_PROLOGUE},
        {SCENE_QUEST_RESULT, 20, SCENE_SCENARIO},
        {SCENE_FIRST_USER_NAME, 20, SCENE_SCENARIO},
        {SCENE_PUZZLE, 50, SCENE_PUZZLE},
        {SCENE_QUEST_RESULT, 70, SCENE_CONNECTION},
        {SCENE_GACHA_RARE_WARRIOR, 70, SCENE_CONNECTION},
        {SCENE_GACHA_DIRECTION, 80, SCENE_WARRIOR},
        {SCENE_TEAM_SELECT, 80, SCENE_WARRIOR},
        {SCENE_POWER_UP_MAT_SELECT, 25, SCENE_WARRIOR},
        {SCENE_POWER_UP_STAGE, 30, SCENE_POWER_UP_RESULT},
        {SCENE_EVOLUTION, 30, SCENE_POWER_UP_RESULT},
        {SCENE_CONNECTION, 40, SCENE_EVOLUTION_BASE_SELECT},
    },
    {
        {"update/new_player", 10, SCENE_PROLOGUE},
        {"dungeon/finish", 20, SCENE_SCENARIO},
        {"update/namechange", 20, SCENE_SCENARIO},
        {"dungeon/start", 50, SCENE_PUZZLE},
        {"dungeon/finish", 70, SCENE_CONNECTION},
        {"gacha/exec", 80, SCENE_WARRIOR},
        {"box/changeparty", 25, SCENE_WARRIOR},
        {"box/powerup_ex", 30, SCENE_POWER_UP_RESULT},
        {"box/evolution", 40, SCENE_EVOLUTION_BASE_SELECT},
    },
};
INSTANTIATE_TEST_SUITE_P(Life, Killed, testing::ValuesIn(LIVES),
    [](const auto& life) { return life.index == 0 ? "OnAScreen" : "BeforeAReply"; });

// Each call of the game meets the same trouble on the way to the second battle, and once more behind it.
class Troubled : public Life, public testing::WithParamInterface<Trouble> {
protected:
    void befallEveryCall()
    {
        for (const auto& [path, answer] : server::allCalls()) {
            // A refused invitation is no trouble: the code is wrong.
            if (path != "campaign/exect_invite_code" || !GetParam().isRefusal())
                GetParam().befall(server, path);
        }
    }
};

TEST_P(Troubled, ItStaysWithTheLessonsAndNothingIsGivenTwice)
{
    const Strays strays;
    befallEveryCall();
    // He waits over a minute for each reply that is lost.
    ASSERT_TRUE(play("reach CCBSceneFirstUserName 2000\n reach CCBScenePuzzle 2000"));
    befallEveryCall();
    expectEverythingOnce();
    EXPECT_THAT(strays.seen, testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Life, Troubled, testing::ValuesIn(TROUBLES), [](const auto& life) {
    std::string name = life.param.name;
    std::erase(name, ' ');
    return name;
});
