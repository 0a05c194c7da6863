// Battles whose cards, skills, enemies and drags all come from one number: none may hang or break a rule.
//
// BATTLES=100000 plays more of them, FIRST_BATTLE=17 begins with the one that failed.
#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/scene/battle/CCBScenePuzzle.h"
#include "desktop/game/DropFinder.h"
#include "engine/node/Director.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "puzzle/skill/ActiveSkill.h"
#include "records/MatchlessTeamsData.h"
#include "tests/battle/Battle.h"
#include "tests/battle/SlowView.h"
#include "tests/support/Errors.h"
#include "tests/support/Screen.h"
#include "tests/support/TemporaryRoots.h"

#include <cstdlib>
#include <gmock/gmock.h>

namespace {

// The pool from which a random skill takes its kind, gathered once on the first call. A kind is
// found by its index here, so adding one to a family or changing the order of the families turns
// the battle of a given number into another battle.
const std::vector<int>& activeSkills()
{
    static const std::vector<int> kinds = [] {
        std::vector<int> kinds{ActiveSkillKind::RANDOM, 0};
        for (const auto& family : {oneEnemySkills(), allEnemiesSkills(), dropChangeSkills(), boardSkills(),
                 recoverSkills(), teamStateSkills(), enemyStateSkills()}) {
            for (const ActiveSkillKind& kind : family)
                kinds.push_back(kind.kind);
        }
        return kinds;
    }();
    return kinds;
}

// Rows of random numbers within what master data can say
class RandomWorld : public BattleWorld {
public:
    // Draws everything from the generator that later also moves the player, so one more or one
    // fewer call of below() changes the rest of the world and the drags after it. Draws that share
    // a braced list are evaluated from left to right, which keeps them in step.
    explicit RandomWorld(DropFinder& random) : m_random(random)
    {
        for (int i = 0; i < 5; ++i) {
            const std::string number = std::to_string(i);
            activeSkill("SK" + number);
            leaderSkill("LS" + number);
            // The attack is drawn in two stages: below(11) picks a power of two, then a number
            // under it. A 3 gives 0 to 7, a 10 gives 0 to 1023, so weak cards are as common as
            // strong ones.
            fields("character_data", cardId(i),
                {{"default_hp", 1 + below(2000)}, {"default_atk", below(1 << below(11))}, {"default_heal", below(500)},
                    {"region_1", 1 + below(5)}, {"region_2", below(6)}, {"type_1", below(7)}, {"category", below(2)}});
            // fields() writes numbers only, so texts go in as a second piece of JSON under the
            // same id. The missing item is the text "null" in quotes, not a JSON null.
            row("character_data", cardId(i),
                R"({"skill_id": "SK)" + number + R"(", "leader_skill_id": "LS)" + number + R"(", "get_item": ")"
                    + (below(2) ? "IT0001" : "null") + "\"}");
            fields("strange_data", "random" + number, {{"no", i}, {"ratio", below(100)}});
            row("strange_data", "random" + number,
                R"({"id": "SK)" + std::to_string(below(5)) + R"(", "value_1": "SK)" + number + "\"}");
        }
        for (int i = 0; i < 6; ++i) {
            enemySkill("ES" + std::to_string(i));
            enemy("EN100" + std::to_string(i));
        }
        row("treasure_data", "TR0001", R"({"coin": 100})");
        // The three patterns share group 1 and the same probability; they differ in their enemies
        // and drop rates.
        for (int i = 0; i < 3; ++i)
            wave("BP0001" + std::to_string(i));
        fields("area_data", "AR0001", {{"battle_count", 1 + below(4)}, {"group_03", 1}, {"group_04", 1}});
        // One battle in ten gets type 4.
        fields("quest_data", "QS0001", {{"type", below(10) ? 0 : 4}}); // 4: three teams
    }

    // Draws nothing, so loading the same world again gives the same battle. The base goes first
    // because the guests are taken from geustData as it stands afterwards. The teams differ on
    // purpose in length, share members and have -1 in some places, and the middle one has no
    // guest.
    void load(int seed) const override
    {
        BattleWorld::load(seed);
        MatchlessTeamsData::m_localMatchlessTeamsData.teams = {{{0, 1, 2, 3}, {1, 0}, {2, -1, -1, 0}}};
        DungeonSelect::matchlessTeamsGuestsData = {DungeonSelect::geustData, nullptr, DungeonSelect::geustData};
    }

private:
    int below(int end) { return m_random.below(end); }

    void fields(const std::string& table, const std::string& id, const std::map<std::string, int>& values)
    {
        // picojson keeps its numbers as double, hence the cast below. This local hides the method
        // row(), which is why the last line needs "this->".
        picojson::object row;
        for (const auto& [key, value] : values)
            row[key] = picojson::value(static_cast<double>(value));
        this->row(table, id, picojson::value(row).serialize());
    }
    // One time in five exactly 100000, otherwise 0 to 300000 with both ends included.
    int rate() { return below(5) ? below(300001) : 100000; }
    // Half of the draws stay within 0 to 6, the other half go up to 1999, so small values turn up
    // far more often than in one even range.
    int amount() { return below(2) ? below(7) : below(2000); }

    void activeSkill(const std::string& id)
    {
        const std::vector<int>& kinds = activeSkills();
        // Every field gets a value whatever the kind, including ones that the kind may have no use
        // for. use_turn runs from -1 to 6, the regions from 0 to 5.
        fields("skill_data", id,
            {{"kind", kinds[below(static_cast<int>(kinds.size()))]}, {"use_turn", below(8) - 1},
                {"magnification_1", rate()}, {"magnification_2", rate()}, {"region_1", below(6)},
                {"region_2", below(6)}, {"region_3", below(6)}, {"value", amount()}, {"value_2", below(7)},
                {"value_3", below(7)}, {"turn", below(6)}, {"type_1", below(7)}, {"type_2", below(7)},
                {"hit_effect", below(2)}});
        // The skill named here is one of the same five and may be this one itself, so skills can
        // point at each other in a ring. Following these links must still come to an end.
        row("skill_data", id, R"({"skill_id": "SK)" + std::to_string(below(5)) + "\"}");
    }

    void leaderSkill(const std::string& id)
    {
        // The kind goes from 0 to 59, without a list of known ones as activeSkill() has. Types and
        // "value" start at -1, so a value below zero is tried too.
        fields("leader_skill_data", id,
            {{"kind", below(60)}, {"magnification_1", rate()}, {"magnification_2", rate()}, {"magnification_3", rate()},
                {"region_1", below(6)}, {"region_2", below(6)}, {"region_3", below(6)}, {"type_1", below(8) - 1},
                {"type_2", below(8) - 1}, {"value", below(9) - 1}, {"value_2", below(9)}, {"conditions", rate()},
                {"category", below(2)}});
        // As with active skills, a leader skill may name itself or close a ring with others.
        row("leader_skill_data", id, R"({"skill_id": "LS)" + std::to_string(below(5)) + "\"}");
    }

    void enemySkill(const std::string& id)
    {
        // Kinds run from 1 to 21 and use_turn from -1 to 3. The row is complete in one call since
        // it holds no texts.
        fields("enemy_skill_data", id,
            {{"kind", 1 + below(21)}, {"use_turn", below(5) - 1}, {"conditions", rate()}, {"magnification_1", rate()},
                {"region_1", below(6)}, {"region_2", below(6)}, {"type_1", below(8) - 1}, {"type_2", below(8) - 1},
                {"value", amount()}, {"value_2", below(6)}, {"turn", below(5)}});
    }

    void enemy(const std::string& id)
    {
        // HP and attack are drawn in two stages like a card's attack. For HP, below(20) gives at
        // most 19, so it lies between 1 and 524288, and a draw of 4 leaves it between 1 and 16.
        // Thus some enemies fall at once and others outlast many turns.
        fields("enemy_data", id,
            {{"attack_turn", 1 + below(4)}, {"hp", 1 + below(1 << below(20))}, {"atk", below(1 << below(14))},
                {"def", below(300)}, {"exp", below(100)}, {"drop_coin", below(100)}, {"drop_level", 1}});
        // The raw string runs over a line break, which ends up inside the JSON as blank space
        // between two members and does not matter there.
        row("enemy_data", id,
            R"({"base_id": ")" + cardId(below(5)) + R"(", "drop_treasure": "TR0001", "drop_item": "IT0001",
            "drop_character": ")"
                + cardId(below(5)) + "\"}");
        for (int slot = 1; slot <= 5; ++slot) {
            const std::string number = "0" + std::to_string(slot);
            fields("enemy_data", id, {{"skill_conditions_" + number, below(5)}, {"skill_rate_" + number, rate()}});
            // Half of the slots stay empty, and for those no skill is drawn. Filled and empty
            // slots can alternate, so the skills of an enemy need not begin at slot 1.
            const bool isEmpty = below(2);
            row("enemy_data", id,
                R"({"skill_id_)" + number + R"(": ")" + (isEmpty ? "null" : "ES" + std::to_string(below(6))) + "\"}");
        }
    }

    void wave(const std::string& id)
    {
        fields("battle_pattern", id,
            {{"group", 1}, {"probability", 50000}, {"placement", 1}, {"character_drop_total", rate()},
                {"item_drop_total", rate()}, {"treasure_drop_total", rate()}});
        // One to five enemies, placed from slot 1 without gaps: a count of 2 fills enemy_01 and
        // enemy_02 and leaves the text "null" in the other three. Drop rates are written for all
        // five slots, empty ones included.
        const int count = 1 + below(5);
        for (int i = 1; i <= 5; ++i) {
            const std::string slot = "0" + std::to_string(i);
            const std::string enemy = i <= count ? "EN100" + std::to_string(below(6)) : "null";
            row("battle_pattern", id, R"({"enemy_)" + slot + R"(": ")" + enemy + "\"}");
            fields("battle_pattern", id,
                {{"character_drop_" + slot, rate()}, {"item_drop_" + slot, rate()}, {"treasure_drop_" + slot, rate()}});
        }
    }

    // Not owned. It has to outlive the constructor, and the caller goes on drawing from it once
    // the world is built.
    DropFinder& m_random;
};

// Gives the first rule found broken, or an empty text. It is meant for a battle at rest, after
// toPlayer() or at its end, because in the middle of a turn the board may well have holes.
std::string brokenRule(const RunningBattle& battle)
{
    for (const int colour : battle.board().colours()) {
        if (colour == UNIT_NONE && !battle.isOver())
            return "a hole in the board";
    }
    if (battle.board().units().size() != 30)
        return "another number of drops";
    // Exactly 0 is allowed for the team as well as for enemies; only less than that is a fault.
    if (battle.team().getHp() < 0)
        return "the team's HP below 0";
    for (const auto& enemy : battle.enemies().getEnemyMons()) {
        if (enemy->getHp() < 0 || enemy->getHp() > enemy->getHpMax())
            return "an enemy's HP " + std::to_string(enemy->getHp());
    }
    return "";
}

// A whole battle. What it tells is the same whenever it is played from the same number.
struct Story {
    std::string fault; // empty when all went well
    // One line for each turn begun, including the one with the fault, so the size tells the
    // failing turn counted from 1.
    std::vector<std::string> turns;
};

// Two runs of one number are compared by this text, so whatever should be equal between them
// belongs here: wave, HP, the enemies' HP and remaining turns, and the board.
std::string state(const RunningBattle& battle)
{
    std::string text = "wave " + std::to_string(battle.manager->getBattleCnt()) + ", HP "
                       + std::to_string(battle.team().getHp()) + ", enemies";
    for (const auto& enemy : battle.enemies().getEnemyMons())
        text += " " + std::to_string(enemy->getHp()) + "/" + std::to_string(enemy->getRestAttackTurn());
    text += ", drops ";
    for (const int colour : battle.board().colours())
        text += std::to_string(colour);
    return text;
}

// Plays by random choices until the battle is over, a fault is found or 60 turns have passed.
// Reaching 60 is no fault. Some draws depend on the state of the battle, so once two runs differ
// their later moves differ as well, and only the first different turn tells something.
Story playOut(RunningBattle& battle, DropFinder& player)
{
    Story story;
    // The combo effect is an option shared by the whole process. It is drawn anew for each battle,
    // so it depends on the number and not on what the battle before has left.
    QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->comboEffectOn = player.below(2);
    for (int turn = 0; turn < 60 && story.fault.empty() && !battle.isOver(); ++turn) {
        if (!battle.toPlayer())
            story.fault = "it hangs in step " + std::to_string(battle.steps.getStep());
        else
            story.fault = brokenRule(battle);
        // Noted before the check for the end, so the last line shows the final state, or the state
        // in which it hung.
        story.turns.push_back(state(battle));
        if (battle.isOver())
            break;
        const int member = player.below(PuzzleMyTeam::MEMBERS);
        // The second draw is made only when the skill is ready. A turn with a skill has no drag:
        // the loop comes back, waits for the player again and counts it as one of the 60.
        if (battle.member(member).getUseAbleSkill() && player.below(2)) {
            story.turns.back() += ", skill " + std::to_string(battle.member(member).getSkillData().kind);
            battle.manager->skillEffect().useSkill(member);
        } else {
            battle.drag(player.way(battle.board().colours()));
        }
    }
    return story;
}

Story play(int seed, std::unique_ptr<PuzzleView> view = nullptr, float frame = Battle::FRAME)
{
    // The order of these lines matters: the world draws first, then playOut() goes on with the
    // same generator. playOnScreen() keeps this order too, or its battle would be another one.
    DropFinder player(seed, 5);
    const RandomWorld world(player);
    Battle battle(world, seed, std::move(view));
    battle.frame = frame;
    return playOut(battle, player);
}

// The battle screen's own, up to where it would ask the player or the server.
class BattleOnScreen : public RunningBattle {
public:
    // Joins the puzzle that the screen has already set up instead of making one, so
    // PuzzleInstance::getInstance() must not be null by now.
    BattleOnScreen(engine::Stage& stage, CCBScenePuzzle& screen)
        : RunningBattle(PuzzleInstance::getInstance(), screen),
          m_stage(stage)
    {
        manager->setSaving(false);
    }

    std::vector<std::string> readInWaves;

private:
    // Notes which files are read while a wave is on. Noting ends with the frame, so loading
    // between waves does not count and no pointer to readInWaves stays behind when this object
    // goes.
    void runFrame() override
    {
        engine::files::noteReads(isInWave() ? &readInWaves : nullptr);
        m_stage.frames();
        engine::files::noteReads(nullptr);
    }

    engine::Stage& m_stage;
};

// Nobody has drawn the cards, items and grounds of a random world.
const auto isOfNoWorld = testing::ContainsRegex("character/|item/icon/|battle_bg/");

Story playOnScreen(int seed, engine::Stage& stage)
{
    DropFinder player(seed, 5);
    const RandomWorld world(player);
    // No Battle is made here, so the world has to be loaded by hand before the scene opens.
    world.load(seed);
    CCBSceneManager* const scenes = CCBSceneManager::sharedCCBSceneManager();
    scenes->openScene(SCENE_PUZZLE);
    if (!stage.runUntil([] { return PuzzleInstance::getInstance() != nullptr; }))
        return {"the screen does not set it up", {}};
    BattleOnScreen battle(stage, *engine::as<CCBScenePuzzle>(scenes->getSceneNode()));
    const Story story = playOut(battle, player);
    // In the middle of a wave nothing may be read from files except pictures that a random world
    // cannot have.
    EXPECT_THAT(battle.readInWaves, testing::Each(isOfNoWorld)) << "battle " << seed;
    // An empty scene takes the place of the puzzle before the next battle, whose wait for
    // PuzzleInstance would otherwise be met at once if the old one were still there.
    engine::Director::shared().replace(engine::Scene::create());
    stage.frames();
    return story;
}

// Text that is no number counts as 0, as atoi has it.
int setting(const char* name, int fallback)
{
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : fallback;
}

}

TEST(RandomBattles, NoneHangsOrBreaksARule)
{
    const int first = setting("FIRST_BATTLE", 1), count = setting("BATTLES", 300);
    for (int seed = first; seed < first + count; ++seed) {
        const Story story = play(seed);
        ASSERT_EQ("", story.fault) << "battle " << seed << ", turn " << story.turns.size();
    }
}

TEST(RandomBattles, ThePresentationChangesNothing)
{
    // A tenth of the battles, as each is played twice: 30 by default, none when BATTLES is below
    // 10.
    const int first = setting("FIRST_BATTLE", 1), count = setting("BATTLES", 300) / 10;
    for (int seed = first; seed < first + count; ++seed) {
        const Story fast = play(seed), slow = play(seed, std::make_unique<SlowView>(seed), 0.025f);
        ASSERT_EQ("", slow.fault) << "battle " << seed << ", turn " << slow.turns.size();
        // Goes only as far as the shorter story, then compares the lengths. This way a difference
        // is reported at its first turn, and neither list is read past its end.
        for (size_t turn = 0; turn < fast.turns.size() && turn < slow.turns.size(); ++turn)
            ASSERT_EQ(fast.turns[turn], slow.turns[turn]) << "battle " << seed << ", turn " << turn;
        ASSERT_EQ(fast.turns.size(), slow.turns.size()) << "battle " << seed;
    }
}

TEST(RandomBattles, AreTheSameOnTheScreen)
{
    engine::Screen screen;
    if (!screen)
        GTEST_SKIP() << "needs a GL context and the packed content";
    CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();
    SaveOptionData& options = *QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData();
    // Nobody is there to answer a question on the screen.
    options.skillConfirmOn = false;
    options.leaderSkillDisplayOn = true;

    const int first = setting("FIRST_BATTLE", 1), count = setting("BATTLES", 300) / 30;
    for (int seed = first; seed < first + count; ++seed) {
        const Story unseen = play(seed), seen = playOnScreen(seed, screen.stage());
        // EXPECT and not ASSERT: an ASSERT would leave the test before the options are put back at
        // its end.
        EXPECT_EQ("", seen.fault) << "battle " << seed << ", turn " << seen.turns.size();
        EXPECT_EQ(unseen.turns, seen.turns) << "battle " << seed;
        EXPECT_THAT(engine::takeErrors(), testing::Each(isOfNoWorld)) << "battle " << seed;
    }
    // Back to the default values, not to those found at the start. The options are shared with the
    // tests that follow.
    options = {};
}

// Killed after any number of frames and resumed from its save, as often as it takes.
TEST(RandomBattles, SurviveKillsAtAnyMoment)
{
    const TemporaryRoots roots;
    const int first = setting("FIRST_BATTLE", 1), count = setting("BATTLES", 300) / 10;
    for (int seed = first; seed < first + count; ++seed) {
        SCOPED_TRACE("battle " + std::to_string(seed));
        // Without this the first life would go on with the battle of the number before.
        PuzzleSaveManager::deleteLocalStrage();
        DropFinder player(seed, 5);
        const RandomWorld world(player);
        for (int life = 0; life < 20; ++life) {
            // Has to come before the Battle, which takes up the loaded data while it is
            // constructed. In the first life there is nothing to load.
            PuzzleSaveManager::load();
            Battle battle(world, seed);
            battle.manager->setSaving(true);
            int turns = player.below(4);
            // toPlayer() comes first in the condition, so it runs once more after the last drag.
            // With 0 turns it still runs once, and the loop leaves the battle with the player,
            // over or hanging; the checks below tell these apart.
            while (battle.toPlayer() && !battle.isOver() && turns-- > 0)
                battle.drag(player.way(battle.board().colours()));
            ASSERT_EQ("", brokenRule(battle)) << "life " << life;
            if (battle.isOver())
                break;
            ASSERT_TRUE(battle.isPlayersTurn()) << "it hangs in step " << battle.steps.getStep() << ", life " << life;
            const int member = player.below(PuzzleMyTeam::MEMBERS);
            if (battle.member(member).getUseAbleSkill())
                battle.manager->skillEffect().useSkill(member);
            else
                battle.drag(player.way(battle.board().colours()));
            const int frames = player.below(200);
            // The condition is never true, so this plays 0 to 199 frames and stops wherever that
            // is. The end of the scope is the kill, and the next life has only what was saved by
            // then.
            battle.runUntil([] { return false; }, frames);
        }
        PuzzleSaveManager::deleteLoadParam();
    }
}
