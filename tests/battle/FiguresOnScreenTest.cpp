/*
 * Plays battles with the field on show and checks what a player would see of them: drops, figures,
 * status icons, the HP bar and the spots where a touch finds an enemy or a member. The tests set
 * states on the battle's model, let frames pass or run until a condition holds, and then read
 * nodes and label texts. Party, team data and a loaded save must be in place before start() builds
 * a battle from them. Two tests also watch the files read, and one compares the shown battle with
 * one that has no field.
 */
#include "engine/ui/GameView.h"
#include "framework/VKResourceManager.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "puzzle/view/PuzzleZ.h"
#include "puzzle/view/soldier/Aim.h"
#include "records/MatchlessTeamsData.h"
#include "tests/battle/OnField.h"
#include "tests/support/Find.h"

#include "desktop/game/DropFinder.h"
#include "tests/support/Fingers.h"

using namespace engine;
using testing::ElementsAre;

class FiguresOnScreen : public OnField {
protected:
    // Looks at the direct children of the field node and leaves out hidden drops, so that checks
    // of height and colour concern what is on show. The pointers are borrowed, which is why
    // callers ask anew at each check instead of keeping the list.
    std::vector<CCBPuzzleDrop*> drops() const
    {
        std::vector<CCBPuzzleDrop*> drops;
        for (Node* node : field->nodes.field->children()) {
            if (auto* const drop = as<CCBPuzzleDrop>(node); drop && drop->isVisible())
                drops.push_back(drop);
        }
        return drops;
    }
    // The wave counts from 0, so the last entry of WAVES is the third wave of its area, with five
    // enemies. The number of enemies is what the game's data should give; startWave asserts it, so
    // changed data shows there and not in a puzzling distance or touch.
    struct Wave {
        const char *quest, *area;
        int wave, enemies;
    };
    static constexpr Wave WAVES[] = {
        {"QS1020001", "AR10200200", 0, 1}, {"QS1020001", "AR10200300", 0, 2}, {"QS1050001", "AR10500200", 2, 5}};
    // The wave is set after start() has made the battle and before toPlayer() lets it run, so that
    // this wave's enemies come in. It must return void because ASSERT_ macros leave by a plain
    // return.
    void startWave(const Wave& wave)
    {
        party.questId = wave.quest;
        party.areaId = wave.area;
        start();
        battle().manager->setBattleCnt(wave.wave);
        ASSERT_TRUE(field->toPlayer());
        ASSERT_EQ(wave.enemies, battle().enemies().count());
    }
    // The node itself counts, so one without children gives 1. Two counts of the same tree show
    // whether anything was added or removed below it.
    static int countNodes(const Node& node)
    {
        int count = 1;
        for (const Node* child : node.children())
            count += countNodes(*child);
        return count;
    }
};

// Figures, soldiers and numbers only take their time.
TEST_F(FiguresOnScreen, FightAsWithoutPictures)
{
    // A turn as the player finds it. The defaulted comparison covers wave, HP and the whole board,
    // so damage, healing and the dealing of new drops all have to agree.
    struct Turn {
        int wave, hp;
        UnitColours board;
        bool operator==(const Turn&) const = default;
    };
    const auto now = [](const Battle& battle) {
        return Turn{battle.manager->getBattleCnt(), battle.team().getHp(), battle.board().colours()};
    };
    std::vector<Turn> turns;
    // The field goes before the unseen battle is made, and that one ends with its block before
    // start() brings the next, so that the two runs do not overlap.
    field.reset();
    {
        Battle unseen(party, 1);
        DropFinder player(4);
        while (turns.size() < 6 && unseen.toPlayer() && !unseen.isOver()) {
            turns.push_back(now(unseen));
            unseen.drag(player.way(unseen.board().colours()));
        }
    }
    start();
    // A fresh finder with the seed of the first run, fed with the recorded boards instead of the
    // shown ones, repeats the same drags. A difference then comes from the battle, and the first
    // unequal turn tells where it began.
    DropFinder player(4);
    for (const Turn& turn : turns) {
        ASSERT_TRUE(field->toPlayer()) << battle().steps.getStep();
        EXPECT_EQ(turn, now(battle())) << "wave " << turn.wave;
        battle().drag(player.way(turn.board));
    }
    // Waves count from 0, so this proves that the recorded turns got past the first wave and the
    // comparison covers a change of enemies.
    EXPECT_GT(turns.back().wave, 0) << "an enemy was beaten";
}

// Other heroes, enemies and skills each time. BATTLES=300 plays more of them.
TEST_F(FiguresOnScreen, FightRandomBattlesWithoutAHangOrAFileInAWave)
{
    static std::vector<std::string> read; // outlives a failed assertion
    QNResourceManager::sharedSoundManager()->preloadSystemEffect();
    QNResourceManager::sharedSoundManager()->preloadPuzzleEffect();
    std::vector<std::string> cards;
    for (const auto& [id, row] : QNMasterDataManager::sharedMasterDataManager()->getCharacterDatas())
        cards.push_back(id);
    const auto options = *QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData();
    // The number of a battle seeds both the battle and the finder, so a failure can be played
    // again from the number in its message.
    const int battles = std::getenv("BATTLES") ? std::atoi(std::getenv("BATTLES")) : 3;
    for (int seed = 1; seed <= battles; ++seed) {
        DropFinder player(seed);
        for (Party::Card& card : party.cards)
            card = {cards[player.below(std::ssize(cards))], 1 + player.below(15)};
        const int quest = 1 + player.below(5);
        // With quest 2 and a draw of 2 for the area this gives QS1020001 and AR10200300, the ids
        // that WAVES uses too. Quest 4 draws from two areas, the others from three.
        party.questId = format("QS10%d0001", quest);
        party.areaId = format("AR10%d00%d00", quest, 1 + player.below(quest == 4 ? 2 : 3));
        field.reset();
        // This comes after the field is gone, since textures that its nodes still held would count
        // as used and stay.
        TextureCache::shared().removeUnused();
        start(seed);
        QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->skillConfirmOn = false;
        // Odd battles count their combos with the effect, even ones without it, so two battles in
        // a row cover both ways.
        QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->comboEffectOn = seed % 2;
        for (int turn = 0; turn < 12; ++turn) {
            // The condition has a second job: at each check it turns the noting of reads on within
            // a wave and off outside it, so files loaded between waves do not count.
            const auto waitsForPlayer = [&] {
                files::noteReads(battle().isInWave() ? &read : nullptr);
                return battle().isPlayersTurn() || battle().isOver();
            };
            EXPECT_TRUE(field->runUntil(waitsForPlayer))
                << "battle " << seed << " hangs in step " << battle().steps.getStep();
            if (!battle().isPlayersTurn())
                break;
            // There are five members, so 0 to 4 out of 15 picks one to use a skill and 5 to 14
            // drags, twice as often. If the picked member has no skill to carry out, this round
            // passes without a move and the next one draws again.
            const int user = player.below(3 * PuzzleMyTeam::MEMBERS);
            if (user >= PuzzleMyTeam::MEMBERS) {
                battle().drag(player.way(battle().board().colours()));
            } else if (battle().member(user).isAbleExeSkill()) {
                // Makes the skill ready at once; waiting for it to charge would leave few skills
                // within twelve rounds.
                battle().member(user).setUseAbleSkill(true);
                battle().manager->skillEffect().useSkill(user);
            }
        }
        // Noting stops before the list is taken. The exchange leaves an empty list, so one
        // battle's reads are not reported again for the next.
        files::noteReads(nullptr);
        EXPECT_THAT(std::exchange(read, {}), ElementsAre()) << "battle " << seed;
    }
    *QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData() = options;
}

// A pause in the middle of a drag must count as letting go: the drop stays on the tile it had
// reached, no drop is held any more and the turn is used up. The second round shows that the
// battle went on and takes a new drag.
TEST_F(FiguresOnScreen, FightOnAfterACallEndsADrag)
{
    Fingers fingers(screen.stage());
    for (int turn = 0; turn < 2; ++turn) {
        ASSERT_TRUE(field->toPlayer()) << battle().steps.getStep();
        const Unit* const dragged = battle().board().getTileUnit(1, 1);
        fingers.down(Unit::centreOf({1, 1}));
        field->frames(2);
        EXPECT_EQ(dragged, Unit::getTouchStartUnit());
        fingers.move(Unit::centreOf({2, 1}));
        field->frames(10);
        gameView::pause();
        EXPECT_FALSE(Unit::getTouchStartUnit());
        EXPECT_EQ((UnitTile{2, 1}), dragged->getTile());
        EXPECT_FALSE(battle().isPlayersTurn());
    }
}

// Puts many lasting effects on enemies and team at once, mostly with different numbers of turns,
// so that a number on an icon tells which effect it belongs to. The first half checks that they
// show, the second that ended ones go.
TEST_F(FiguresOnScreen, ShowWhatLiesOnThem)
{
    ASSERT_TRUE(field->toPlayer());
    PuzzleMyTeam& team = battle().team();
    PuzzleEnemyChr &first = battle().enemy(0), &second = battle().enemy(1), &third = battle().enemy(2);
    battle().enemies().setSkillDefenseDown(50000, 3, 1);
    first.setSkillPoison(5, 1);
    first.setSkillTurnDelay(2);
    first.setAttackDown(50000, 2);
    second.setIsAtkUp(true);
    second.setAtkUpTurn(12);
    second.setDefenceUpTurn(4);
    third.setHp(third.getHpMax() / 3);
    third.setCoverUpTrun(2);
    third.setAddedAttackRestTrun(3);
    team.setSkillRegionDamageUp(1 | 8, 150000, 3);
    team.setSkillDamageDown(50000, 2, 10);
    team.setSkillInvalidDamage(50000, 1);
    team.setRestTurnRecoverEveryTurn(5);
    team.setIsBannedRecoverByRecoverUnit(true);
    team.setBannedTrun(2);
    team.setHp(team.getHpMax() / 2);
    battle().member(0).setSkillAttackUp(150000, 3);
    battle().member(1).figure().playPlate("pl_skill_back");
    battle().member(2).bind(3);
    team.getMyHpBar()->startTimerGauge(5);
    field->frames(140);
    // 12 and 4 are the second enemy's attack and defence, 5 is the team's recovery each turn.
    // Other numbers may stand beside them, hence a superset and not an exact list.
    EXPECT_THAT(textsAt(puzzleZ::STATUS_ICONS), testing::IsSupersetOf({"12", "4", "5", "1", "2"}));
    // The 3 is from bind(3) on the member at this place; the icons of the others are not on it.
    EXPECT_THAT(textsOn({field->nodes.places[2]}), ElementsAre("3"));

    // With all those effects about, a touch must still find the second enemy and the second
    // member, both of index 1.
    EXPECT_EQ(1, battle().enemies().checkEndTouchMons(second.figure().targetPos()));
    EXPECT_EQ(1, team.checkEndTouchMons({262, 420}));

    // The turns are set to 0 first, then endTurn() lets the enemy drop the effect.
    second.setAtkUpTurn(0);
    second.endTurn(false);
    team.resetRecoverEveryTurn();
    battle().member(2).unbind();
    field->frames(90);
    EXPECT_THAT(textsAt(puzzleZ::STATUS_ICONS), testing::Each(testing::AllOf(testing::Ne("12"), testing::Ne("5"))));
    EXPECT_THAT(textsOn({field->nodes.places[2]}), ElementsAre());
}

// Here just the announcement of the ban is set, not the ban itself, and its three turns must
// already be the one text among the icons.
TEST_F(FiguresOnScreen, ShowTheBanOnRecoveryBeforeItCounts)
{
    ASSERT_TRUE(field->toPlayer());
    battle().team().setIsPreBannedRecoverByRecoverUnitedTrun(true);
    battle().team().setBannedTrun(3);
    field->frames();
    EXPECT_THAT(textsAt(puzzleZ::STATUS_ICONS), ElementsAre("3"));
}

TEST_F(FiguresOnScreen, BeginWithTheirHpAndWithoutEmptyPlaces)
{
    // Without a guest the fifth place has nobody. No frame passes after start(), so label and
    // places must be right from the beginning.
    party.guest = {};
    start();
    EXPECT_EQ(format("%d/%d", battle().team().getHp(), battle().team().getHpMax()), field->nodes.hpLabel->text());
    EXPECT_TRUE(field->nodes.places[3]->isVisible());
    EXPECT_FALSE(field->nodes.places[4]->isVisible());
}

TEST_F(FiguresOnScreen, ShowTheSkillsOfEnemiesForAWhile)
{
    ASSERT_TRUE(field->toPlayer());
    // The size of the tree at rest. Each effect below must come back to it, or the following
    // checks would start from a wrong count.
    const int quiet = countNodes(*field->nodes.field);
    QNResourceManager::sharedSoundManager()->preloadPuzzleEffect();
    static std::vector<std::string> read; // outlives a failed assertion
    files::noteReads(&read);
    // An effect has to add nodes within 10 frames and be gone after 200 more. One that never shows
    // fails just as one that stays does.
    const auto comesAndGoes = [&] {
        field->frames(10);
        const bool comes = countNodes(*field->nodes.field) > quiet;
        field->frames(200);
        return comes && countNodes(*field->nodes.field) == quiet;
    };
    static const SkillDecoration SKILLS[] = {{0, SkillDecoration::RECOVER}, {1, SkillDecoration::COUNTDOWN, 6},
        {2, SkillDecoration::DEFENCE_UP}, {0, SkillDecoration::ATTACK_UP, 9}, {0, SkillDecoration::CONCERTED_ATTACK}};
    for (const SkillDecoration& skill : SKILLS) {
        field->view().decorate(skill);
        EXPECT_TRUE(comesAndGoes()) << "type " << skill.type;
    }
    // Variation 9 is the exception: the tree is not expected to grow and shrink for it.
    for (const int variation : {6, 7, 8, 9, 14, 15, 17}) {
        field->view().showTeamSkillOnEnemies({}, 7, variation);
        EXPECT_EQ(variation != 9, comesAndGoes()) << "variation " << variation;
    }
    files::noteReads(nullptr);
    EXPECT_THAT(read, ElementsAre());
}

TEST_F(FiguresOnScreen, ComeBackWithAResumedBattle)
{
    ASSERT_TRUE(field->toPlayer());
    battle().enemy(0).setHp(0);
    battle().enemy(1).setCoverUpTrun(2);
    battle().enemy(2).setAddedAttackRestTrun(3);
    battle().member(3).bind(2);
    battle().team().setBannedTrun(2);
    battle().manager->setTargetIndex(1);
    // Taken straight after the target is chosen, to compare with the marker of the resumed battle,
    // which has to find its place from the save alone.
    const Point mark = field->nodes.targetMarker->position();
    ASSERT_TRUE(PuzzleSaveManager::save(PuzzleSaveManager::TURN_ENDED, battle().manager));
    field.reset();
    ASSERT_EQ(0, PuzzleSaveManager::load());
    VKResourceManager::getInstance()->readBattleResource(); // The enemies stand before their pictures' turn comes.
    start();
    ASSERT_TRUE(field->toPlayer());
    field->frames(20);
    EXPECT_THAT(textsOn({field->nodes.places[3]}), ElementsAre("2"));
    EXPECT_THAT(textsAt(puzzleZ::STATUS_ICONS), testing::Contains("2"));
    EXPECT_TRUE(field->nodes.targetMarker->isVisible()) << "on the shield";
    EXPECT_EQ(mark, field->nodes.targetMarker->position());
}

TEST_F(FiguresOnScreen, ComeBackWithTheSecondTeamAndItsEmptyPlaces)
{
    party.questId = "SQ4410001";
    party.areaId = "SA44100100";
    // The second team has a leader and a second member and leaves the places between and after
    // them empty. That gives places 0 and 2 taken and 1, 3 and 4 free, the pattern expected below.
    MatchlessTeamsData::m_localMatchlessTeamsData.teams = {{{0, 1, 2, 3}, {.leader = 3, .member2 = 0}, {1}}};
    field.reset();
    start();
    ASSERT_TRUE(field->toPlayer());
    // The first team has to fall before the second comes on, so its HP go to 0 and the battle is
    // led on from the rewards to the banner of the next team.
    battle().team().setHp(0);
    battle().steps.setStep(PuzzleSteps::REWARDS);
    ASSERT_TRUE(field->runUntil([&] { return battle().steps.getStep() == PuzzleSteps::DECK_BANNER; }));
    ASSERT_TRUE(field->toPlayer());
    // Also checks that a visible place carries exactly one plate and a hidden one none, so that a
    // change of team leaves no old plate behind.
    const auto shown = [&] {
        std::vector<bool> places;
        for (const CCBPuzzleActiveUnit* place : field->nodes.places) {
            EXPECT_EQ(place->isVisible() ? 1 : 0, place->plate->childCount());
            places.push_back(place->isVisible());
        }
        return places;
    };
    EXPECT_THAT(shown(), ElementsAre(true, false, true, false, false));

    ASSERT_TRUE(PuzzleSaveManager::save(PuzzleSaveManager::TURN_ENDED, battle().manager));
    field.reset();
    ASSERT_EQ(0, PuzzleSaveManager::load());
    start();
    ASSERT_TRUE(field->toPlayer());
    EXPECT_THAT(shown(), ElementsAre(true, false, true, false, false));
}

TEST_F(FiguresOnScreen, EnterWholeBeforeTheyUseASkill)
{
    party.questId = "QS1050001";
    party.areaId = "AR10500300";
    start();
    battle().manager->setBattleCnt(3); // its boss begins with a skill
    // Stops at the first frame with a skill's text on show. The battle must still be in the step
    // in which enemies enter, and the figure fully opaque by then.
    ASSERT_TRUE(field->runUntil([&] { return !textsAt(puzzleZ::SKILL_INFO).empty(); }));
    EXPECT_EQ(PuzzleSteps::ENEMIES_ENTER, battle().steps.getStep());
    EXPECT_EQ(255, findMember<Sprite>(field->nodes.field->child(2), "_ccbSpriteChr")->getOpacity());
}

TEST_F(FiguresOnScreen, LetNoNewDropHideTheField)
{
    int above = 0;
    const auto showDropsUntil = [&](auto isOver) {
        // Runs at each check of the condition, so the rule holds all along the fall: a drop at or
        // above the upper edge of the board must have no width.
        const auto dropsAreWithin = [&] {
            for (const Node* drop : drops()) {
                above += drop->y() > UnitTile::ROWS * UnitTile::SIZE;
                EXPECT_TRUE(drop->y() < UnitTile::ROWS * UnitTile::SIZE || drop->scaleX() == 0);
            }
            return isOver();
        };
        above = 0;
        EXPECT_TRUE(field->runUntil(dropsAreWithin));
        // Without a drop seen above the edge the rule would have been tested on nothing, for
        // instance if the end had been reached at once.
        EXPECT_GT(above, 0);
        for (const Node* drop : drops())
            EXPECT_EQ(1, drop->scaleX());
    };
    ASSERT_TRUE(field->toPlayer());
    field->matchTenGroups();
    showDropsUntil([&] { return battle().steps.getStep() == PuzzleSteps::BEGIN_ATTACK; });

    // A new board, on which ready groups are dealt anew.
    ASSERT_TRUE(field->toPlayer());
    // The refresh runs within a skill effect, so that one is started first.
    battle().manager->skillEffect().startSkillEffect();
    battle().manager->skillEffect().setDropRefreshSkillEffect();
    showDropsUntil([&] { return battle().isPlayersTurn(); });
}

// An enemy may forbid it as it enters. That turn's drops still heal; then all are grey, those that fell in meanwhile
// too.
TEST_F(FiguresOnScreen, GreyEveryRecoveryDropOnceTheBanCounts)
{
    ASSERT_TRUE(field->toPlayer());
    // With so many HP the three enemies outlast the three drags, and no new wave changes the
    // board.
    for (int i = 0; i < 3; ++i)
        battle().enemy(i).setHp(1'000'000);
    battle().team().setIsPreBannedRecoverByRecoverUnitedTrun(true);
    battle().team().setBannedTrun(5);
    battle().board().banRecover(true);
    DropFinder player(4);
    for (int turn = 0; turn < 3; ++turn) {
        battle().drag(player.way(battle().board().colours()));
        ASSERT_TRUE(field->toPlayer());
        // Makes sure that there is a recovery drop to look at; otherwise the loop below would pass
        // without checking a colour.
        ASSERT_TRUE(battle().board().isAUnitTypeExist(UNIT_RECOVER));
        for (CCBPuzzleDrop* drop : drops()) {
            if (const auto* const heart = as<CCBPuzzleUnit05>(drop))
                EXPECT_EQ((Colour{125, 125, 125}), heart->spriteUnit->getColor()) << "turn " << turn;
        }
    }
}

TEST_F(FiguresOnScreen, KeepTheTeamsBarInItsFrame)
{
    PuzzleMyTeam& team = battle().team();
    // Twice the maximum would draw the bar at double width. The label is compared with getHp(), so
    // it must agree with whatever the team holds.
    team.setHp(2 * team.getHpMax());
    field->frames(60);
    EXPECT_EQ(1, field->nodes.hpBar->spriteBar->scaleX());
    EXPECT_EQ(format("%d/%d", team.getHp(), team.getHpMax()), field->nodes.hpLabel->text());
}

// Nobody strikes from where a friend stands.
TEST_F(FiguresOnScreen, RunOutToTheEnemies)
{
    for (const Wave& wave : WAVES) {
        startWave(wave);
        // The bound is included, so a wave of two enemies is tried with 0, 1 and 2, one index past
        // the last enemy.
        for (int target = 0; target <= wave.enemies; ++target) {
            const Aim aim{Weapon::sword, 0, battle().enemies().getEnemyMonsFromIndex(target)};
            for (const CCBPuzzleActiveUnit* place : field->nodes.places)
                EXPECT_GT((place->position() - aim.goal()).length(), 35) << target << " of " << wave.enemies;
        }
    }
}

// However many there are, a finger reaches each one.
TEST_F(FiguresOnScreen, MakeRoomForEachOther)
{
    // Touches each enemy at its own target position and expects its own index back. With five side
    // by side, a touch area that is too wide would answer for a neighbour.
    for (const Wave& wave : WAVES) {
        startWave(wave);
        for (int i = 0; i < wave.enemies; ++i)
            EXPECT_EQ(i, battle().enemies().checkEndTouchMons(battle().enemy(i).figure().targetPos()));
    }
}
