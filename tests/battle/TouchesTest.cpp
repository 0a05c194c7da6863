/*
 * Feeds touches at fixed places to a battle and checks which enemy ends up as target and what the
 * view was asked to show. TouchedView gives the figures touch areas without pictures and writes
 * the requests into one string, in order. Each case runs in a battle of its own: a touch goes
 * down, stays for some frames, moves, ends in one of four ways, and the battle then returns to the
 * player before the next.
 */
#include "engine/core/Text.h"
#include "tests/battle/Battle.h"

#include <gmock/gmock.h>

namespace {

// Enemies stand at x 0 and 100, members from x 200 on, each 50 wide. It notes what it is asked to show.
class TouchedView : public PuzzleView {
public:
    engine::Ref<PuzzleMyChrFigure> memberFigure(PuzzleMyChr& member) override
    {
        return engine::create<Touched<PuzzleMyChrFigure>>(member, 200.0f);
    }
    engine::Ref<PuzzleEnemyFigure> enemyFigure(PuzzleEnemyChr& enemy) override
    {
        return engine::create<Touched<PuzzleEnemyFigure>>(enemy, 0.0f);
    }
    void openMemberStatus(int member) override { shown += engine::format("status%d ", member); }
    void askSkillUse(int member) override { shown += engine::format("ask%d ", member); }
    Answer skillUseAnswer() const override { return answer; }
    void playCutIn(int member, const MasterSkillData&) override { shown += engine::format("cut%d ", member); }

    std::string shown;
    Answer answer = Answer::yes;

private:
    template <class Figure>
    struct Touched : Figure {
        Touched(auto& owner, float left) : Figure(owner), chr(owner), left(left) {}
        engine::Rect touchArea() const override
        {
            // Enemy 1 covers x 100 to 150, member 0 covers 200 to 250 and member 1 covers 300 to
            // 350, so x 70 is bare ground.
            return {left + 100 * static_cast<float>(chr.getMonsIndex()), 0, 50, 50};
        }

        const PuzzleChr& chr;
        float left;
    };
};

}

TEST(Touches, ChooseTargetsAndOpenMembers)
{
    // With liftedWithDrop a drop under the finger takes part in the touch; with liftedAfterAnother
    // a second finger taps the ground while the first stays down.
    enum End { lifted, cancelled, liftedWithDrop, liftedAfterAnother };
    struct Touch {
        float down, up; // x
        // One frame is a tap; 40 are enough for a long press.
        int frames = 1;
        End end = lifted;
    };
    using enum PuzzleView::Answer;
    // A touch chooses an enemy even without a lift, but only a lift lets go of it. So a cancelled
    // first touch leaves enemy 1 chosen and the next tap gives -1, while a cancelled second touch
    // keeps the choice.
    const struct {
        const char* what;
        std::vector<Touch> touches;
        int target;
        const char* shown;
        PuzzleView::Answer answer = yes;
    } CASES[] = {
        {"a tap chooses", {{110, 110}}, 1, ""},
        {"a second tap lets go", {{110, 110}, {110, 110}}, -1, ""},
        {"a tap on another changes", {{110, 110}, {10, 10}}, 0, ""},
        {"a tap on the ground keeps", {{110, 110}, {70, 70}}, 1, ""},
        {"a finger slides on", {{110, 10}}, 0, ""},
        {"a charged member", {{210, 210}}, -1, "ask0 cut0 "},
        {"no, and once more", {{210, 210}, {210, 210}}, -1, "ask0 ask0 ", no},
        {"a member without a skill", {{310, 310}}, -1, ""},
        {"a long press that slides on", {{210, 310, 40}}, -1, "status0 status1 "},
        {"a long press that outlasts another finger", {{210, 210, 40, liftedAfterAnother}}, -1, "status0 "},
        {"a drop let go over a charged member", {{70, 210, 1, liftedWithDrop}}, -1, ""},
        {"a drop let go over the target", {{110, 110}, {70, 110, 1, liftedWithDrop}}, 1, ""},
        {"a drop let go over an enemy", {{110, 110}, {70, 10, 1, liftedWithDrop}}, 1, ""},
        {"a call while the finger is on a charged member", {{210, 210, 1, cancelled}}, -1, ""},
        {"a call while it is on the target", {{110, 110}, {110, 110, 1, cancelled}}, 1, ""},
        {"a tap after a call while it chose", {{110, 110, 1, cancelled}, {110, 110}}, -1, ""},
    };
    BattleWorld world;
    // Only member 0 gets this skill, which is why a tap on member 1 shows nothing.
    world.row("skill_data", "SK1", R"({"kind": 25, "magnification_1": 150000, "turn": 4, "use_turn": 8})");
    world.row("character_data", BattleWorld::cardId(0), R"({"skill_id": "SK1"})");
    for (const auto& c : CASES) {
        Battle battle(world, 1, std::make_unique<TouchedView>());
        auto& view = static_cast<TouchedView&>(battle.manager->view());
        view.answer = c.answer;
        ASSERT_TRUE(battle.toPlayer());
        battle.member(0).setUseAbleSkill(true);
        for (const Touch& touch : c.touches) {
            if (touch.end == liftedWithDrop) // The drop hears of each touch first.
                battle.manager->getUnitManager()->getTileUnit(0, 4)->touchBegin(Unit::centreOf({0, 4}));
            battle.manager->sceneTouchesBegan({touch.down, 10});
            battle.runUntil([] { return false; }, touch.frames);
            if (touch.end == liftedAfterAnother) {
                battle.manager->sceneTouchesBegan({70, 10});
                battle.manager->sceneTouchesEnded({70, 10});
            }
            // No frame runs between this and the end of the touch, so a long press that slides on
            // needs no second wait to show the next member.
            battle.manager->sceneTouchesMoved({touch.up, 10});
            if (touch.end == liftedWithDrop)
                Unit::touchEnd(Unit::centreOf({0, 4}));
            if (touch.end == cancelled)
                battle.manager->sceneTouchesCancelled();
            else
                battle.manager->sceneTouchesEnded({touch.up, 10});
            ASSERT_TRUE(battle.toPlayer()) << c.what;
        }
        EXPECT_EQ(c.target, battle.manager->getTargetIndex()) << c.what;
        EXPECT_EQ(c.shown, view.shown) << c.what;
    }
}
