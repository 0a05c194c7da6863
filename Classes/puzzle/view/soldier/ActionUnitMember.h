#pragma once

#include "puzzle/PuzzleObj.h"
#include "puzzle/view/PlacedLayout.h"
#include "puzzle/view/figure/CCBPuzzleMyChrFigure.h"

#include <optional>

// A soldier whose body is the member itself. It borrows the member's frame, as soon as no other soldier has it, and
// goes through its steps: each begins when the walk and the timeline of the one before are over.
class ActionUnitMember : public PuzzleObj {
public:
    explicit ActionUnitMember(CCBPuzzleMyChrFigure& member) : PuzzleObj(SOLDIER), m_member(&member) {}

    void update(float seconds) override;
    void releaseBefore() override;

protected:
    virtual void beginStep(int step) = 0; // from 0, until it sets itself dead

    engine::Node& frame() const { return *m_frame; }
    engine::Node& field() const { return *m_frame->parent(); }
    void play(std::string_view timeline);
    void walk(std::string_view timeline, engine::Point goal, float seconds);
    // For a charge of 1 to 3. The member stands out above it, and the next step waits for it.
    void showFinisher(const char* family, int charge);
    void playAndWait(const std::string& layout, std::string_view timeline, engine::Point place, int z);

    std::optional<PlacedLayout> m_show; // the last one waited for

private:
    struct Walk {
        engine::Point from, to;
        float seconds, elapsed = 0;
    };

    bool isStepOver(float seconds);

    engine::Ref<CCBPuzzleMyChrFigure> m_member;
    engine::Node* m_frame = nullptr; // the member's, once it is lent
    std::optional<Walk> m_walk;
    bool m_playing = false; // a timeline that the step waits for
    int m_step = 0;
};

// Runs to its enemy, strikes with the timeline of its weapon, and comes back.
class ActionUnitMelee : public ActionUnitMember {
public:
    ActionUnitMelee(CCBPuzzleMyChrFigure& member, std::string_view attack, engine::Point goal, int charge);

private:
    void beginStep(int step) override;

    std::string_view m_attack;
    engine::Point m_goal, m_home;
    int m_charge;
};

// Runs to its place in the row of victors and cheers.
class ActionUnitWin : public ActionUnitMember {
public:
    ActionUnitWin(CCBPuzzleMyChrFigure& member, int index) : ActionUnitMember(member), m_index(index) {}

private:
    void beginStep(int step) override;

    int m_index;
};
