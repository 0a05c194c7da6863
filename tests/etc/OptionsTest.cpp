/*
 * Plays the same walk twice, once with the options untouched and once with them turned and the
 * game restarted, and compares what is seen and heard. The parameter itself is the expected value
 * of the checks, so one body serves both runs.
 */
#include "engine/sound/Sound.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/team/PuzzleMyChr.h"
#include "puzzle/team/PuzzleMyTeam.h"
#include "tests/phone/Playing.h"

using namespace engine;

namespace {

// The parameter: whether the player leaves all options as they came, or turns each of them.
class Options : public Playing, public testing::WithParamInterface<bool> {};

}

TEST_P(Options, HaveTheirEffectsAfterARestart)
{
    const bool areTurned = GetParam();
    if (areTurned) {
        ASSERT_TRUE(play("open CCBSceneEtcOption\n tap se_off\n tap skill_conf_off\n tap combo_short_off\n"
                         "tap strategy_on\n tap arrange_list\n drag 194 350 60 350 0.3\n wait 1.2"));
        restart();
        ASSERT_TRUE(play("home"));
    }

    // Empties the record of sounds, so that only those of the next script are examined.
    sound::takePlayed();
    ASSERT_TRUE(play("open CCBSceneEtcReference\n tap pressedRefinement:\n wait 0.5"));
    EXPECT_EQ(areTurned, sees("閉じる")) << "a list of choices in place of the next one";
    EXPECT_EQ(
        areTurned, std::ranges::none_of(sound::takePlayed(), [](auto& one) { return one.starts_with("effect"); }));
    EXPECT_FLOAT_EQ(areTurned ? 0 : 0.5f, sound::musicVolume());

    ASSERT_TRUE(play("home\n tap pressedQuest:\n tap \"家の前の原っぱ\"\n tap \"はじめの一歩\"\n"
                     "reach CCBSceneQuestFriendHelp\n tap m_ccbButton\n tap pressedButtonTop:\n tap pressedChallenge:\n"
                     "reach CCBScenePuzzle\n wait 9"));
    EXPECT_NE(areTurned, PuzzleManager::isComboShownInFull());

    PuzzleManager& battle = *PuzzleInstance::getInstance();
    PuzzleMyChr& leader = *battle.getMyTeam()->getMyChr(PuzzleMyTeam::LEADER);
    ASSERT_TRUE(leader.getLeaderSkillData());
    // Asks for the leader skill's text directly, instead of waiting for the battle to show it.
    battle.addLeaderSkillInfoFromChrFlag(leader.getChrFlag());
    frames(20);
    EXPECT_EQ(areTurned, sees(leader.getLeaderSkillData()->text));

    leader.setUseAbleSkill(true);
    battle.skillEffect().useSkill(PuzzleMyTeam::LEADER);
    ASSERT_TRUE(play("wait 5"));
    // With the option turned the skill is used at once and is no longer usable; otherwise it is
    // still usable while the question stands open.
    EXPECT_NE(areTurned, leader.getUseAbleSkill()) << "it waits for the player's answer";
}

INSTANTIATE_TEST_SUITE_P(OtherMenu, Options, testing::Bool());
