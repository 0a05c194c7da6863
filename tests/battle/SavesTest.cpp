/*
 * Plays short battles in a small fixed world, saves them and checks what a new battle makes of the
 * save. State goes from a Battle through Save::save() into a sealed file in a temporary directory,
 * and through Save::load() into static load data, which the next Battle takes up as it is
 * constructed. So load() has to come before the new Battle. The JSON copies for the server go a
 * similar way, with a create and a read call in place of the file. The remaining tests pin down
 * the byte layout and the JSON keys, and feed in cut, changed and random content.
 */
#include "common/Json.h"
#include "common/ReadWriteBytes.h"
#include "desktop/game/DropFinder.h"
#include "engine/io/Files.h"
#include "puzzle/PuzzleContinue.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "tests/battle/Battle.h"
#include "tests/support/TemporaryRoots.h"
#include "util/CCTime_t.h"

#include <fstream>
#include <gmock/gmock.h>

using Save = PuzzleSaveManager;

namespace {

class Saves : public testing::Test {
protected:
    // Two waves; the second enemy leaves a treasure, a member is half charged.
    static BattleWorld world()
    {
        BattleWorld world;
        // With 8 turns to charge, the skill of this member is still partly charged after the few
        // turns that the tests play, so its remaining turns are worth saving.
        world.row("skill_data", "SK1", R"({"kind": 25, "magnification_1": 150000, "turn": 4, "use_turn": 8})");
        world.row("character_data", BattleWorld::cardId(1), R"({"skill_id": "SK1"})");
        world.row("treasure_data", "TR0001", R"({"coin": 100})");
        world.row("enemy_data", "EN0002", R"({"hp": 900, "drop_treasure": "TR0001"})");
        world.row("battle_pattern", "BP0001", R"({"treasure_drop_total": 100000, "treasure_drop_02": 100000})");
        return world;
    }

    // Load data is static and would reach the next test if a battle had not taken it. This runs
    // before the member roots is destroyed.
    ~Saves() override { Save::deleteLoadParam(); }

    static std::string file() { return engine::files::writableDirectory() + "vks.bin"; }
    // Thousands of files would take long to reach the disk.
    static void store(const std::string& bytes) { std::ofstream(file(), std::ios::binary) << bytes; }

    static void playTurns(Battle& battle, int turns)
    {
        // A fixed number, so the same world and the same count of turns lead each caller to the
        // same battle.
        DropFinder player(3);
        battle.manager->setSaving(true);
        for (; turns > 0 && battle.toPlayer() && !battle.isOver(); --turns)
            battle.drag(player.way(battle.board().colours()));
        // Lets the last drag play out, so that the battle rests with the player or is over. With 0
        // turns this is all that happens. The result is dropped; a test that depends on it asks
        // again.
        battle.toPlayer();
    }

    // All that a save keeps, as the file has it
    static std::string record(const Battle& battle)
    {
        // Writes the file anew under the same state each time, so two records differ only where
        // the battles do. Tests also call this just to have a file.
        Save::save(Save::TURN_ENDED, battle.manager);
        std::string body;
        sealedFile::open(engine::files::read(file()).value(), body);
        return body;
    }

    // Gives each test its own place for files, so no test finds the save of another.
    TemporaryRoots roots;
};

}

// Reads a file's body by a format: a flag, an int, a long, a text; lists stand in brackets.
static void readBy(std::string_view format, ByteCursor& cursor)
{
    using Codec = ReadWriteBytesXOR;
    // Blanks match no branch and are skipped, so a format can be grouped for reading.
    for (size_t i = 0; i < format.size(); ++i) {
        if (format[i] == 'B') {
            Codec::GetBoolPtrBE(cursor);
        } else if (format[i] == 'I') {
            Codec::GetIntPtrBE(cursor);
        } else if (format[i] == 'L') {
            Codec::GetLongPtrBE(cursor);
        } else if (format[i] == 'S') {
            Codec::GetStringPtrBE(cursor);
        } else if (format[i] == '[') {
            // The first closing bracket ends the list, so lists cannot be nested.
            const size_t end = format.find(']', i);
            // A list is its count followed by that many entries. If the format is wrong, the count
            // may be some huge number read from other data, and the check for overrun then ends
            // the loop.
            for (int count = Codec::GetIntPtrBE(cursor); count > 0 && !cursor.isOverrun(); --count)
                readBy(format.substr(i + 1, end - i - 1), cursor);
            // Moves on to the closing bracket, and the loop steps past it. In "B[I]S" the bracket
            // opens at 1 and closes at 3, the inner format is "I", and reading goes on with S at
            // 4.
            i = end;
        }
    }
}

// Stored files have to stay readable.
TEST_F(Saves, KeepTheirLayout)
{
    // The guest's part comes four times in the file, once for the quest and three times in a row
    // further on; the member's part comes five times.
    const std::string guest = "B SISIIIL SIIIIIIBLI", member = "IIII [III] III";
    std::string format = "III SSS" + guest + "[I] II B [I] I" + guest + guest + guest; // the server chose no wave
    format += std::string(30, 'I') + "I IIIIIIIIII [S] [S] IIIIII B"; // the board and the team, which has no history
    for (int i = 0; i < 5; ++i)
        format += member;
    format += "IIII [IIII BBBB IIIIIIIIIIIIII SS II] I L I S IIII";
    format += "IIIIII [SILBIIII] [SLBB] [SIIIIS] B L II L IIIIIIIIIIII [S] II L I [S] IIIIIII S";

    Battle battle(world());
    ASSERT_TRUE(battle.toPlayer());
    // One entry in each list, since the inner format of an empty list would never be tried.
    DungeonClearInfo::getCharacterData = {PuzzleAddCharacter::create()};
    DungeonClearInfo::getItemData = {PuzzleAddItem::create()};
    const std::string body = record(battle);
    DungeonClearInfo::clear();
    ByteCursor cursor(body);
    readBy(format, cursor);
    // Both are needed: bytes left over mean that the file has more than the format, an overrun
    // means that it has less.
    EXPECT_TRUE(cursor.atEnd());
    EXPECT_FALSE(cursor.isOverrun());
}

TEST_F(Saves, ResumeWhereTheBattleStood)
{
    std::string before;
    {
        Battle battle(world());
        playTurns(battle, 3);
        ASSERT_FALSE(battle.isOver());
        // Values that play alone would hardly give, so that a field lost or swapped on the way
        // shows up in the comparison.
        battle.member(1).setSkillAttackUp(150000, 2);
        battle.member(2).bind(3);
        battle.member(3).setSkillAttackUpSerialIdWithIndex(1, 120000, 2);
        battle.team().setHp(1234);
        battle.team().setSkillDamageDown(50000, 3, 10);
        battle.enemy(1).setHp(77);
        battle.enemy(1).setRestAttackTurn(5);
        battle.enemy(1).setSkillPoison(9, 2);
        battle.enemy(1).setDefenceUpTurn(2);
        battle.enemy(1).setCoverUpTrun(2);
        battle.enemy(1).setAtkUpTurn(2);
        battle.enemy(1).setIsAtkUp(true);
        before = record(battle);
    }
    ASSERT_EQ(sealedFile::READ, Save::load());
    EXPECT_TRUE(Save::isPuzzleDoingSaveData());
    EXPECT_EQ(Save::BATTLE_SCENE, Save::getLoadToSceneNo());

    // Constructing the battle uses up the load data, so a further battle would start from the
    // beginning unless load() were called again.
    Battle battle(world());
    EXPECT_FALSE(Save::isLoadData()) << "the battle has taken it";
    // Compares every byte of the body and so covers fields that no line here names. It has to come
    // before toPlayer(), which lets the battle go on.
    EXPECT_EQ(before, record(battle));
    // Equal bytes do not show that the values work, so a few effects are asked for as well.
    EXPECT_TRUE(battle.member(2).getIsBind());
    EXPECT_TRUE(battle.enemy(1).getIsDefenceUp());
    EXPECT_EQ(1, battle.manager->getTargetIndex()) << "its shield draws all attacks";
    ASSERT_TRUE(battle.toPlayer());
    EXPECT_EQ(1234, battle.team().getHp());
}

// A battle goes on from each point at which it is saved.
TEST_F(Saves, ResumeFromEveryState)
{
    for (const int state : {Save::BATTLE_BEGUN, Save::TURN_ENDED, Save::SKILL_ENDED, Save::ATTACK_CALCULATED,
             Save::CONTINUE_PAID, Save::BEFORE_FINISH, Save::AFTER_FINISH, Save::CONTINUE_CHOSEN, Save::DRAG_ENDED}) {
        {
            Battle battle(world());
            playTurns(battle, 2);
            // Each state is written on a battle that merely waits for the player. The enemy team
            // of a calculated attack and the stocked board are therefore put in by hand, whichever
            // state is saved.
            battle.manager->setCalcEnemyTeam(battle.manager->getEnemyTeam());
            Save::stockUnitArray(*battle.manager);
            ASSERT_TRUE(Save::save(state, battle.manager));
            // It is the battle's own team and no separate copy, so it is taken out again before
            // the battle is destroyed.
            battle.manager->setCalcEnemyTeam(nullptr);
        }
        ASSERT_EQ(sealedFile::READ, Save::load());
        EXPECT_EQ(state, Save::getSaveState());
        Battle battle(world());
        // A single frame is enough to enter the step with which a save resumes. The four states
        // named below have a step of their own; from the others the battle must find its way back
        // to the player.
        battle.steps.movePazzleAction(Battle::FRAME);
        switch (state) {
        case Save::CONTINUE_PAID:
            EXPECT_EQ(PuzzleSteps::CONTINUED, battle.steps.getStep());
            break;
        case Save::BEFORE_FINISH:
            EXPECT_EQ(PuzzleSteps::WON, battle.steps.getStep());
            break;
        case Save::AFTER_FINISH:
            EXPECT_EQ(PuzzleSteps::FINISHED, battle.steps.getStep());
            break;
        case Save::CONTINUE_CHOSEN:
            EXPECT_EQ(PuzzleSteps::RETRY, battle.steps.getStep());
            break;
        default:
            EXPECT_TRUE(battle.toPlayer()) << "state " << state << " hangs in step " << battle.steps.getStep();
        }
    }
}

// An attack is saved with its outcome: who kills the game before the blow lands has struck all the same.
TEST_F(Saves, KeepWhatAnAttackWillDo)
{
    int hp = 0;
    {
        Battle battle(world());
        battle.manager->setSaving(true);
        DropFinder player(3, 200);
        ASSERT_TRUE(battle.toPlayer());
        battle.drag(player.way(battle.board().colours()));
        // Steps are ordered numbers. With >= a battle that is already past ATTACK at the end of a
        // frame is caught too.
        ASSERT_TRUE(battle.runUntil([&] { return battle.steps.getStep() >= PuzzleSteps::ATTACK; }));
        // Loaded while the first battle is still running, so the load data is from before the
        // blow. That battle then plays on only to show what the blow does.
        ASSERT_EQ(sealedFile::READ, Save::load());
        ASSERT_EQ(Save::ATTACK_CALCULATED, Save::getSaveState());
        battle.runUntil([&] { return battle.steps.getStep() == PuzzleSteps::HAND_OUT_RECOVERY; });
        hp = battle.enemy(0).getHp() + battle.enemy(1).getHp();
        // Makes sure that the blow did some harm, as the comparison below would otherwise prove
        // nothing. 900 of the 1400 belong to the second enemy.
        ASSERT_LT(hp, 1400);
    }
    Battle battle(world());
    // No frame has been played here: the damage must already be in what was loaded. An enemy may
    // come back with less than 0, which must not lower the sum: -50 and 300 count as 300, not 250.
    EXPECT_EQ(hp, std::max(battle.enemy(0).getHp(), 0) + std::max(battle.enemy(1).getHp(), 0));
}

TEST_F(Saves, KeepTheResultForItsScreen)
{
    DungeonClearInfo::getCoin = 123;
    // Text beyond ASCII, whose bytes have to come back unchanged.
    DungeonClearInfo::getTowerText = "塔";
    DungeonClearInfo::clearMissionID = {"a", "b"};
    DungeonClearInfo::getCharacterData = {PuzzleAddCharacter::create()};
    DungeonClearInfo::getCharacterData[0]->setSerialId("CH0003");
    ASSERT_TRUE(Save::save(Save::RESULT));
    // Emptied, so that what is found later can only come from the file.
    DungeonClearInfo::clear();
    ASSERT_EQ(sealedFile::READ, Save::load());
    EXPECT_EQ(Save::RESULT_SCENE, Save::getLoadToSceneNo());
    // load() only reads the file and tells the scene; this call puts the result back into
    // DungeonClearInfo.
    Save::loadForPuzzleResult();
    EXPECT_EQ(123, DungeonClearInfo::getCoin);
    EXPECT_EQ("塔", DungeonClearInfo::getTowerText);
    EXPECT_THAT(DungeonClearInfo::clearMissionID, testing::ElementsAre("a", "b"));
    ASSERT_EQ(1u, DungeonClearInfo::getCharacterData.size());
    EXPECT_EQ("CH0003", DungeonClearInfo::getCharacterData[0]->getSerialId());
    DungeonClearInfo::clear();
}

TEST_F(Saves, ACutOrChangedFileIsRefused)
{
    Battle battle(world());
    playTurns(battle, 2);
    record(battle);
    const std::string whole = engine::files::read(file()).value();
    // Every length from an empty file up to one byte short of the whole.
    for (size_t length = 0; length < whole.size(); ++length) {
        store(whole.substr(0, length));
        EXPECT_NE(sealedFile::READ, Save::load()) << length;
        EXPECT_FALSE(Save::isLoadData());
    }
    for (size_t i = 0; i < whole.size(); ++i) {
        std::string changed = whole;
        // Flips a single bit in each byte in turn, and a different one from byte to byte: % binds
        // before <<, so byte 10 gets 1 << 2, which is 4.
        changed[i] ^= 1 << i % 8;
        store(changed);
        EXPECT_NE(sealedFile::READ, Save::load()) << i;
    }
    std::string body;
    sealedFile::open(whole, body);
    // Here the seal is right and only the body is a byte short, so it is the reading of the fields
    // that has to notice.
    store(sealedFile::seal(body.substr(0, body.size() - 1)));
    EXPECT_EQ(sealedFile::DAMAGED, Save::load()) << "sealed after it was cut";
    EXPECT_TRUE(Save::deleteLocalStrage());
    EXPECT_EQ(sealedFile::NO_FILE, Save::load());
}

// Even a well sealed file may hold anything. What is taken can be played.
TEST_F(Saves, NoContentBreaksTheBattle)
{
    std::string body;
    {
        Battle battle(world());
        playTurns(battle, 2);
        body = record(battle);
    }
    DropFinder random(5);
    int taken = 0;
    for (int attempt = 0; attempt < 300; ++attempt) {
        std::string changed = body;
        // Changes one to three bytes. A new value may equal the old one, so now and then the body
        // stays as it was.
        for (int changes = 1 + random.below(3); changes > 0; --changes)
            changed[random.below(static_cast<int>(changed.size()))] = static_cast<char>(random.below(256));
        // Sealed anew, as the seal would otherwise refuse the file before its content is looked
        // at.
        store(sealedFile::seal(changed));
        if (Save::load() != sealedFile::READ)
            continue;
        ++taken;
        Battle battle(world());
        // How the battle goes on is left open, since changed values may lead anywhere. The limit
        // of 2000 frames ends an attempt that reaches neither the player nor the end.
        battle.runUntil([&] { return battle.isPlayersTurn() || battle.isOver(); }, 2000);
    }
    // If nearly everything were refused, the loop would have tried hardly any battle.
    EXPECT_GT(taken, 50);
}

TEST_F(Saves, TheServersCopyBringsTheTeamBackWhole)
{
    picojson::object copy;
    {
        Battle battle(world());
        playTurns(battle, 3);
        battle.team().setHp(5);
        battle.member(2).bind(3);
        battle.member(1).setRestSkillTurn(4);
        battle.enemy(1).setHp(77);
        Save::createTemporarySaveDataForContinue(copy, *battle.manager);
    }
    // Goes through text and back, as it would on the way to a server, so values that JSON cannot
    // carry would be lost here.
    const picojson::value sent = json::parse(picojson::value(copy).serialize()).value();
    // The second argument tells what was interrupted: 2 resumes a battle for a continue, 1 a
    // session that had just begun, and 0 nothing at all, which leaves no load data.
    Save::readTemporarySaveData(json::object(sent), 2);
    EXPECT_EQ(Save::CONTINUE_BY_SERVER, Save::getSaveState());
    Battle battle(world());
    // The team had 5 HP and a bound member; it comes back with full HP and free. The charge of the
    // skill and the enemy's HP stay as they were sent.
    EXPECT_EQ(battle.team().getHpMax(), battle.team().getHp());
    EXPECT_FALSE(battle.member(2).getIsBind());
    EXPECT_EQ(4, battle.member(1).getRestSkillTurn());
    EXPECT_EQ(77, battle.enemy(1).getHp());
    EXPECT_EQ("QS0001", DungeonSelect::questId);
    battle.steps.movePazzleAction(Battle::FRAME);
    EXPECT_EQ(PuzzleSteps::CONTINUED, battle.steps.getStep());
}

TEST_F(Saves, TheServersCopyOfASession)
{
    world().load(7);
    // More than 32 bits can hold, so a time cut short on the way would be noticed.
    DungeonSelect::geustData->set("friend_active", CCTime_t::create(6'000'000'000));
    picojson::object copy;
    // No battle is needed for this copy, which is made from what load() has put into
    // DungeonSelect. With false for both flags neither session_key nor campaign_type is written.
    Save::createTemporarySaveDataForPuzzleIn(copy, false, false);
    EXPECT_FALSE(json::has(copy, "session_key"));
    EXPECT_FALSE(json::has(copy, "campaign_type"));
    EXPECT_EQ("CH0005", json::text(json::object(json::object(copy, "guest"), "leader"), "serialid"));

    Save::readTemporarySaveData(copy, 0);
    EXPECT_FALSE(Save::isLoadData()) << "nothing was interrupted";

    // Only the teams that it names have a helper.
    copy["matchless_guest"] = json::parse(R"({"0": {"usrId": "a"}, "2": {"usrId": "c"}, "7": {}})").value();
    Save::readTemporarySaveData(copy, 1);
    EXPECT_TRUE(Save::isPuzzleInSaveData());
    // Forgets the quest, so the values checked below must come from the copy.
    DungeonSelect::clear();
    Save::loadForPuzzleIn();
    EXPECT_EQ(7, DungeonSelect::unitRandomSeed);
    EXPECT_EQ(1, DungeonSelect::geustData->integer("friend"));
    EXPECT_EQ(6'000'000'000, DungeonSelect::geustData->get<CCTime_t>("friend_active")->value());
    EXPECT_EQ("CH0005", DungeonSelect::geustData->dictionary("leader")->text("serialid"));
    // The guest was given as usrId and is now asked for as userId. Team 1 was left out of the list
    // and has to stay without a guest.
    EXPECT_EQ("c", DungeonSelect::getMatchLessGuestData(2)->text("userId"));
    EXPECT_EQ(nullptr, DungeonSelect::getMatchLessGuestData(1));
}

TEST_F(Saves, AContinueHealsAndFrees)
{
    Battle battle(world());
    playTurns(battle, 1);
    // The state after a defeat: no HP, with a bound member and a ban on recovery that a continue
    // has to lift.
    battle.team().setHp(0);
    battle.member(2).bind(3);
    battle.team().setIsBannedRecoverByRecoverUnit(true);
    PuzzleContinue& continuing = battle.manager->continuing();
    continuing.continueMyTeamRecover();
    continuing.continueUnitManagerRecover();
    continuing.continueGame(false);
    EXPECT_EQ(battle.team().getHpMax(), battle.team().getHp());
    EXPECT_FALSE(battle.member(2).getIsBind());
    EXPECT_FALSE(battle.team().getIsBannedRecoverByRecoverUnit());
    // The calls above were made directly and not by the steps, so the step from which play goes on
    // is set by hand.
    battle.steps.setStep(PuzzleSteps::NEW_BOARD);
    EXPECT_TRUE(battle.toPlayer());
}

TEST_F(Saves, AKillDuringTheGroupsTakesTheDragBackAndChargesNothing)
{
    // Drags once, stops in the given step and returns the board and the charge from before the
    // drag. The pair holds copies, so it outlives the battle that is killed there.
    const auto dragUntil = [](Battle& battle, PuzzleSteps::Step step) {
        battle.manager->setSaving(true);
        EXPECT_TRUE(battle.toPlayer());
        const std::pair before(battle.board().colours(), battle.member(1).getRestSkillTurn());
        battle.drag(DropFinder(3).way(before.first));
        EXPECT_TRUE(battle.runUntil([&] { return battle.steps.getStep() == step; }));
        return before;
    };
    {
        Battle battle(world());
        dragUntil(battle, PuzzleSteps::ATTACKING);
    }
    ASSERT_EQ(sealedFile::READ, Save::load());
    ASSERT_EQ(Save::ATTACK_CALCULATED, Save::getSaveState());
    std::pair<UnitColours, int> before;
    {
        // Resumes from the calculated attack, finishes it and is killed during the next drag. The
        // older save has to be replaced by DRAG_ENDED on the way.
        Battle battle(world());
        before = dragUntil(battle, PuzzleSteps::REFILL);
    }
    ASSERT_EQ(sealedFile::READ, Save::load());
    ASSERT_EQ(Save::DRAG_ENDED, Save::getSaveState());
    Battle battle(world());
    ASSERT_TRUE(battle.toPlayer());
    // The drag is taken back whole: the board is the old one, and the skill has not been charged
    // for a turn that did not count.
    EXPECT_EQ(before, std::pair(battle.board().colours(), battle.member(1).getRestSkillTurn()));
}

// Of numbered records only the first
static std::string keysOf(const picojson::object& object)
{
    std::string keys;
    for (const auto& [key, value] : object) {
        // Enemies and members are keyed by numbers such as 00, 01, 02, and the later ones would
        // only repeat the keys of 00. A nested object adds its own keys in braces; other values
        // give just their key.
        if (key[0] != '0' || key == "00")
            keys += key + " " + (value.is<picojson::object>() ? "{ " + keysOf(json::object(value)) + "} " : "");
    }
    return keys;
}

// Servers keep these copies: their keys must stay.
TEST_F(Saves, TheServersCopyHasItsKeys)
{
    Battle battle(world());
    ASSERT_TRUE(battle.toPlayer());
    // The expected text has no key for such guests, so this one must not get into the copy.
    DungeonSelect::matchlessTeamsGuestsData[0] = DungeonSelect::geustData; // left from another quest
    picojson::object copy;
    Save::createTemporarySaveDataForContinue(copy, *battle.manager);
    // Static, so it is taken out again for the tests that follow.
    DungeonSelect::matchlessTeamsGuestsData[0] = nullptr;
    // picojson keeps an object in a sorted map, so the keys stand in the order of their characters
    // and not in the order of writing; friendPt comes before friend_active because P sorts before
    // the underscore.
    EXPECT_EQ(keysOf(copy),
        "area_id battle_cnt battle_random_seed battle_turn campaign_type clear_info { game_result { max_combo "
        "max_damage max_drops min_combo min_damage } get_character { } get_coin get_exp get_item { } } enemy_chr { "
        "00 { addedAttackMagnification addedAttackTrun atkUpPercent atkUpTrun chrSpendTrun chrSpendTrun1 "
        "chrSpendTrun2 chrSpendTrun3 chrSpendTrun4 chrgetin coverUpMagnification coverUpTrun defenceuppercent "
        "defenceuptrun hp itemgetin restattackturn skillEffectVariation skillIDAfterAttckSkillAddedAttack "
        "skillIDAfterAttckSkillConcertedAttack skillpoisondamage skillpoisonflag skillskillturndelayflag "
        "treasuregetin } } enemy_team { skilldefensedownflag skilldefensedownpercent skilldefensedownturn } flag "
        "guest { friend friendPt friend_active leader { atkPlus exp favorite healPlus hpPlus limit_break lv "
        "serialid skill_lv } rank region usrId usrName } last_skill my_chr { 00 { atkupinfo bindTurn "
        "isuserecovereveryturn restskillturn skillattackuppercent skillattackupturn } } my_team { encountcharacter "
        "encountitems hp hp_max increaserecovermaxover recoverunitbannedtrun restturnrecovereverytrun "
        "skilldamagedownpercent skilldamagedownturn skilldamagedownvariation skillinvaliddamagepercent "
        "skillinvaliddamageturn skillregiondamageuppercent skillregiondamageupregion skillregiondamageupturn "
        "skillspecificaddunitregion skillspecificaddunitturn treasure_cnt } quest_id retry_time session_key "
        "unit_random_seed version ");
}
