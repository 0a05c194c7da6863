#include "ccb/scene/boot/CCBSceneFirstUserName.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/Json.h"
#include "framework/QNSaveDataManager.h"
#include "records/DungeonSelect.h"
#include "tests/phone/Playing.h"

namespace {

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
    }

    // The three first cards, one of them awakened, and the drawn one in the team. Material and spirit are used up.
    void expectEverythingOnce()
    {
        ASSERT_TRUE(play("home\n expect synced"));
        const QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
        SavePlayerData player;
        save->getPlayerData(&player);
        SaveTeamData team;
        save->getTeamDataFromSlotId(0, &team);
        EXPECT_EQ(90, player.tutorial);
        EXPECT_EQ("ハル", player.name);
        EXPECT_EQ(4u, save->getCharacterDatas().size());
        EXPECT_EQ("CH31000101", json::text(json::object(save->getCharacterDatas(), "0001"), "serialid"));
        EXPECT_EQ(4, team.member3);
        EXPECT_TRUE(save->getItemDatas().empty());
    }

    static int gems()
    {
        SavePlayerData player;
        QNSaveDataManager::sharedSaveDataManager()->getPlayerData(&player);
        return player.stone;
    }

    static constexpr int GEMS_LEFT = 10 + 1 + 1 + 4 - 5; // the start, two first clears, the present, the draw
};

}

TEST_F(Life, KilledAtAnyStepItGoesOnThereAndNothingIsGivenTwice)
{
    // The kill comes on a screen, or when the server has done what a path asks and the game has not heard of it.
    const struct {
        std::string when;
        int step;
        const char* goesOnAt;
    } kills[] = {
        {"update/new_player", 10, SCENE_PROLOGUE},
        {SCENE_PUZZLE, 10, SCENE_PROLOGUE},
        {"dungeon/finish", 20, SCENE_SCENARIO},
        {"update/namechange", 20, SCENE_SCENARIO},
        {"dungeon/start", 50, SCENE_PUZZLE},
        {SCENE_PUZZLE, 50, SCENE_PUZZLE},
        {"dungeon/finish", 70, SCENE_PUZZLE},
        {SCENE_QUEST_RESULT, 70, SCENE_CONNECTION},
        {"gacha/exec", 80, SCENE_WARRIOR},
        {SCENE_TEAM_SELECT, 80, SCENE_WARRIOR},
        {"box/changeparty", 25, SCENE_WARRIOR},
        {SCENE_POWER_UP_MAT_SELECT, 25, SCENE_WARRIOR},
        {"box/powerup_ex", 30, SCENE_POWER_UP_RESULT},
        {SCENE_EVOLUTION, 30, SCENE_POWER_UP_RESULT},
        {"box/evolution", 40, SCENE_EVOLUTION_BASE_SELECT},
        {SCENE_CONNECTION, 40, SCENE_EVOLUTION_BASE_SELECT},
    };
    for (const auto& [when, step, goesOnAt] : kills) {
        SCOPED_TRACE("killed at " + when + " before step " + std::to_string(step));
        if (when.ends_with(".ccbi")) {
            ASSERT_TRUE(play("reach " + when + "\n wait 3"));
            restart();
        } else {
            server.hold(when);
            playThroughErrors("reach CCBSceneMypage", [this] { return server.heldReplies() > 0; });
            ASSERT_EQ(1, server.heldReplies());
            restart();
            server.release(when);
        }
        forget();
        ASSERT_TRUE(play("reach CCBSceneLoading"));
        for (int passed = 0; passed < 600 && (screen() == SCENE_LOADING || screen() == HOME); ++passed)
            frames(1);
        ASSERT_EQ(goesOnAt, screen());
        ASSERT_EQ(step, screenAs<CCBSceneLayer>()->getTutorialStep());
    }
    EXPECT_EQ(GEMS_LEFT, gems());
    expectEverythingOnce();
}

TEST_F(Life, EveryReplyIsCutOnceAndNothingIsGivenTwice)
{
    for (const char* path : {"update/new_player", "box/changeparty", "dungeon/finish", "dungeon/resetkey",
             "load/getrestriction", "update/namechange", "campaign/exect_invite_code", "dungeon/start"})
        server.cut(path);
    ASSERT_TRUE(play("reach CCBSceneFirstUserName\n reach CCBScenePuzzle"));
    for (const char* path : {"dungeon/finish", "dungeon/resetkey", "gacha/exec", "box/changeparty", "box/powerup_ex",
             "box/evolution", "update/tutorial"})
        server.cut(path);
    ASSERT_TRUE(play("reach CCBSceneConnection\n reach CCBSceneEvolution\n reach CCBSceneConnection"));
    EXPECT_EQ(GEMS_LEFT, gems());
    expectEverythingOnce();
}
