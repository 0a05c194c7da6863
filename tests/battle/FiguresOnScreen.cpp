/*
 * Runs battles with their real figures on a GL screen, checks their state and takes pictures of
 * what is drawn. FieldView makes the figures on one field node and handles the decorations of
 * enemy skills; the rest stays with the plain PuzzleView. SetUp loads the master data and start()
 * builds a battle on an emptied field, so a test can change the party or load a save and start
 * again. frames() leads stage and battle together. The pictures are not compared in these tests.
 */
#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "common/Json.h"
#include "desktop/game/DropFinder.h"
#include "engine/input/Layer.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Label.h"
#include "engine/ui/GameView.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "puzzle/view/CCBPuzzleEnemyFigure.h"
#include "puzzle/view/CCBPuzzleMyChrFigure.h"
#include "puzzle/view/CCBPuzzleMyHpBarFigure.h"
#include "puzzle/view/CCBUnitFigure.h"
#include "puzzle/view/decorate/EnemySkillDecorateFactory.h"
#include "tests/battle/Battle.h"
#include "tests/battle/Party.h"
#include "tests/support/Errors.h"
#include "tests/support/Fingers.h"
#include "tests/support/Screen.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

// Passes references on unchanged, so that figures can share the caller's unit, places and bodies.
template <class T, class... A>
Ref<T> made(A&&... args)
{
    return Ref<T>::adopt(new T(std::forward<A>(args)...));
}

// A field with everybody's figures. What flies and counts over it ends at once.
class FieldView : public PuzzleView {
public:
    explicit FieldView(Node* field) : m_field(field), m_bodies(field)
    {
        static constexpr Point PLACES[] = {{196, 424}, {250, 450}, {196, 368}, {250, 394}, {250, 338}};
        for (size_t i = 0; i < m_places.size(); ++i) {
            m_places[i] = as<CCBPuzzleActiveUnit>(LayoutReader::read("interface/obj/CCBPuzzleActiveUnit000"));
            m_places[i]->setPosition(PLACES[i]);
            // Whoever stands lower is drawn in front: y = 338 gives 242, y = 450 only 130.
            m_field->addChild(m_places[i], 580 - static_cast<int>(PLACES[i].y));
        }
        m_hpBar = as<CCBPuzzleMyHpBarObj>(LayoutReader::read("interface/obj/CCBPuzzleMyHpBarObj"));
        m_hpBar->setPosition(150, 274);
        m_field->addChild(m_hpBar, 1230);
        m_hpLabel = BitmapLabel::create("", "font/BF_UIMenuNum_S.fnt");
        m_hpLabel->setPosition(150, 274);
        m_field->addChild(m_hpLabel, 1500);
    }

    Ref<UnitFigure> unitFigure(Unit& unit) override { return made<CCBUnitFigure>(unit, m_bodies); }
    Ref<PuzzleMyChrFigure> memberFigure(PuzzleMyChr& member) override
    {
        // Places go out in the order of calls and are not given back, so a view serves one battle
        // of at most MEMBERS members.
        return made<CCBPuzzleMyChrFigure>(member, m_places[m_members++]);
    }
    Ref<PuzzleMyHpBarFigure> hpBarFigure(PuzzleMyHpBar& bar) override
    {
        return made<CCBPuzzleMyHpBarFigure>(bar, m_hpBar, m_hpLabel, m_field);
    }
    Ref<PuzzleEnemyFigure> enemyFigure(PuzzleEnemyChr& enemy) override
    {
        // The factory needs the battle, which is first known here. The decoration calls below rely
        // on an enemy figure having been made before.
        if (!m_decorations)
            m_decorations.emplace(enemy.battle(), m_field);
        return made<CCBPuzzleEnemyFigure>(enemy, m_field);
    }

    void update(PuzzleManager&, float seconds) override
    {
        m_bodies.update(seconds);
        if (m_decorations)
            m_decorations->update();
    }
    void loadDecoration(int type, int variation) override { m_decorations->load(type, variation); }
    void decorate(const SkillDecoration& decoration) override { m_decorations->decorate(decoration); }
    void restoreDecoration(const SkillDecoration& decoration) override { m_decorations->restore(decoration); }
    void removeDecoration(const SkillDecoration& decoration) override { m_decorations->remove(decoration); }
    void releaseDecorations() override { m_decorations->release(); }

private:
    Ref<Node> m_field;
    UnitBodies m_bodies;
    std::array<Ref<CCBPuzzleActiveUnit>, PuzzleMyTeam::MEMBERS> m_places;
    int m_members = 0;
    Ref<CCBPuzzleMyHpBarObj> m_hpBar;
    Ref<BitmapLabel> m_hpLabel;
    std::optional<EnemySkillDecorateFactory> m_decorations;
};

class FiguresOnScreen : public testing::Test {
protected:
    void SetUp() override
    {
        // A skipped test still goes through TearDown, with neither field nor battle.
        if (!screen)
            GTEST_SKIP() << "needs a GL context and the packed content";
        CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();
        const std::string master = std::string(std::getenv("CONTENT")) + "/served/dl/master.bin";
        QNMasterDataManager::sharedMasterDataManager()->loadMasterData(*json::unpack(*files::read(master)));
        // Added first, so it lies behind the field.
        screen.stage().add(ColourLayer::create({122, 178, 116, 255}));
        field = Node::create();
        screen.stage().add(field);
        start();
    }
    void TearDown() override
    {
        battle.reset();
        if (field)
            field->removeFromParent();
        // An error reported during the test fails it, even if its own checks held.
        EXPECT_THAT(takeErrors(), testing::ElementsAre());
    }

    void start()
    {
        // The old battle's figures hang on the field, so the battle goes before the field is
        // cleared.
        battle.reset();
        field->removeAllChildren();
        battle.emplace(party, 1, std::make_unique<FieldView>(field));
    }
    void frames(int count)
    {
        for (; count > 0; --count) {
            screen.stage().frames();
            battle->steps.movePazzleAction(Battle::FRAME);
        }
    }
    template <class Test>
    bool runUntil(Test test)
    {
        for (int frame = 0; frame < 3000 && !test(); ++frame)
            frames(1);
        return test();
    }

    // Declared first and so destroyed last: field and battle live on its stage.
    Screen screen;
    Party party{{{"CH23200003", 40}, {"CH12200002", 40}, {"CH33200003", 40}, {"CH53200003", 40}}, {"CH43200003", 45},
        "QS1020001", "AR10200100"};
    Ref<Node> field;
    std::optional<Battle> battle;
};

}

// With all their timelines, figures only take their time.
TEST_F(FiguresOnScreen, FightAsWithoutPictures)
{
    struct Turn {
        int wave, hp;
        UnitColours board;
        bool operator==(const Turn&) const = default;
    };
    const auto now = [](const Battle& battle) {
        return Turn{battle.manager->getBattleCnt(), battle.team().getHp(), battle.board().colours()};
    };
    std::vector<Turn> turns;
    // Touch state is static in Unit, so the two battles run one after the other, not side by side.
    battle.reset();
    {
        Battle unseen(party, 1);
        // The same argument as in the second run, so that equal boards lead to equal drags.
        DropFinder player(4);
        while (turns.size() < 6 && unseen.toPlayer() && !unseen.isOver()) {
            turns.push_back(now(unseen));
            unseen.drag(player.way(unseen.board().colours()));
        }
    }
    start();
    field->setVisible(false); // spares the drawing
    DropFinder player(4);
    for (const Turn& turn : turns) {
        ASSERT_TRUE(runUntil([&] { return battle->isPlayersTurn(); })) << battle->steps.getStep();
        EXPECT_EQ(turn, now(*battle)) << "wave " << turn.wave;
        // Uses the recorded board, so both finders see the same input even after a mismatch.
        battle->drag(player.way(turn.board));
    }
    // Otherwise the turns would have compared only the first wave.
    EXPECT_GT(turns.back().wave, 0) << "an enemy was beaten";
}

TEST_F(FiguresOnScreen, FightOnAfterACallEndsADrag)
{
    Fingers fingers(screen.stage());
    // The second round shows that the battle goes on to a new turn after the interrupted drag.
    for (int turn = 0; turn < 2; ++turn) {
        ASSERT_TRUE(runUntil([&] { return battle->isPlayersTurn(); })) << battle->steps.getStep();
        const Unit* const dragged = battle->board().getTileUnit(1, 1);
        fingers.down(Unit::centreOf({1, 1}));
        frames(2);
        EXPECT_EQ(dragged, Unit::getTouchStartUnit());
        fingers.move(Unit::centreOf({2, 1}));
        // More than the seven frames of a swap, so the drop is already on {2, 1}.
        frames(10);
        // The pause must end the drag as lifting the finger would: the drop stays where it is and
        // the turn is used up.
        gameView::pause();
        EXPECT_FALSE(Unit::getTouchStartUnit());
        EXPECT_EQ((UnitTile{2, 1}), dragged->getTile());
        EXPECT_FALSE(battle->isPlayersTurn());
    }
}

TEST_F(FiguresOnScreen, ShowWhatLiesOnThem)
{
    ASSERT_TRUE(runUntil([&] { return battle->isPlayersTurn(); }));
    PuzzleMyTeam& team = battle->team();
    PuzzleEnemyChr &first = battle->enemy(0), &second = battle->enemy(1), &third = battle->enemy(2);
    // Set directly, so that many states show in one picture without playing the turns that lead to
    // them.
    battle->enemies().setSkillDefenseDown(50000, 3, 1);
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
    battle->member(0).setSkillAttackUp(150000, 3);
    battle->member(1).figure().playPlate("pl_skill_back");
    battle->member(2).bind(3);
    team.getMyHpBar()->startTimerGauge(5);
    frames(140);
    screen.shot("figures_states.png");

    EXPECT_EQ(1, battle->enemies().checkEndTouchMons(second.figure().targetPos()));
    // Member 1 stands at {250, 450}, so a finger 20 below still hits.
    EXPECT_EQ(1, team.checkEndTouchMons({250, 430}));
    const UnitColours colours = battle->board().colours();
    const auto fire = static_cast<int>(std::ranges::find(colours, UNIT_GO) - colours.begin());
    // Undoes unitIndex: index 8 is x = 8 % 6 = 2, y = 8 / 6 = 1. The deal must contain such a
    // drop, as find would otherwise lead to 30, a tile above the top row.
    const UnitTile tile{fire % UnitTile::COLUMNS, fire / UnitTile::COLUMNS};
    battle->board().getTileUnit(tile.x, tile.y)->touchBegin(Unit::centreOf(tile));
    // The finger stays down while the picture is taken.
    frames(10);
    screen.shot("figures_advantage.png");
}

TEST_F(FiguresOnScreen, ShowTheSkillsOfEnemies)
{
    ASSERT_TRUE(runUntil([&] { return battle->isPlayersTurn(); }));
    static const struct {
        SkillDecoration skills[3];
        const char* picture;
    } SHOTS[] = {
        {{{0, SkillDecoration::RECOVER}, {1, SkillDecoration::COUNTDOWN, 6}, {2, SkillDecoration::DEFENCE_UP}},
            "figures_skills1.png"},
        {{{0, SkillDecoration::ATTACK_UP, 9}, {1, SkillDecoration::SHIELD}, {2, SkillDecoration::CHARGED_ATTACK}},
            "figures_skills2.png"},
        {{{0, SkillDecoration::CONCERTED_ATTACK}, {1, SkillDecoration::GRAVITY}, {2, SkillDecoration::COUNTDOWN, 7}},
            "figures_skills3.png"},
    };
    battle->enemy(2).setAddedAttackRestTrun(2);
    for (const auto& shot : SHOTS) {
        for (const SkillDecoration& skill : shot.skills)
            battle->manager->view().decorate(skill);
        frames(30);
        screen.shot(shot.picture);
        // Lets the effects run on before the next three begin.
        frames(60);
    }
    screen.shot("figures_marks.png");

    // FieldView makes only enemy figures of this class, so the cast holds.
    for (const auto& [enemy, effect] : {std::pair{0, 7}, {1, 14}, {2, 17}})
        as<CCBPuzzleEnemyFigure>(&battle->enemy(enemy).figure())->playTeamSkill(effect);
    // Damage of its whole HP fells the enemy; the first picture catches it after 14 frames, the
    // second after 44.
    battle->enemy(1).addDamage(battle->enemy(1).getHp());
    battle->member(0).setMyIconAnim("damaged");
    frames(14);
    screen.shot("figures_team_skills.png");
    frames(30);
    screen.shot("figures_death.png");
}

TEST_F(FiguresOnScreen, ComeBackWithAResumedBattle)
{
    ASSERT_TRUE(runUntil([&] { return battle->isPlayersTurn(); }));
    battle->enemy(0).setHp(0);
    battle->enemy(1).setCoverUpTrun(2);
    battle->enemy(2).setAddedAttackRestTrun(3);
    battle->member(3).bind(2);
    battle->team().setBannedTrun(2);
    ASSERT_TRUE(PuzzleSaveManager::save(PuzzleSaveManager::TURN_ENDED, battle->manager));
    battle.reset();
    // 0 is success here. start() hands no state over: the new battle gets it through
    // PuzzleSaveManager.
    ASSERT_EQ(0, PuzzleSaveManager::load());
    start();
    ASSERT_TRUE(runUntil([&] { return battle->isPlayersTurn(); }));
    frames(20);
    // What came back on the figures is seen only in this picture; the checks end at the player's
    // turn.
    screen.shot("figures_resumed.png");
}

// However many there are, a finger reaches each one.
TEST_F(FiguresOnScreen, MakeRoomForEachOther)
{
    static const struct {
        const char *quest, *area;
        int wave, enemies;
    } WAVES[] = {
        {"QS1020001", "AR10200200", 0, 1}, {"QS1020001", "AR10200300", 0, 2}, {"QS1050001", "AR10500200", 2, 5}};
    for (const auto& wave : WAVES) {
        party.questId = wave.quest;
        party.areaId = wave.area;
        start();
        // Set before the first frame, so that the battle opens with this wave. Waves count from 0.
        battle->manager->setBattleCnt(wave.wave);
        ASSERT_TRUE(runUntil([&] { return battle->isPlayersTurn(); }));
        screen.shot("figures_" + std::to_string(wave.enemies) + ".png");
        // Stops here on a wrong count, as the loop would ask for enemies that are not there.
        ASSERT_EQ(wave.enemies, battle->enemies().count());
        // Each enemy's own target must find that enemy and not a neighbour whose area overlaps it.
        for (int i = 0; i < wave.enemies; ++i)
            EXPECT_EQ(i, battle->enemies().checkEndTouchMons(battle->enemy(i).figure().targetPos()));
    }
}
