#pragma once

#include "ccb/puzzleNumber/CCBPuzzleDamageNumObj.h"

#include <functional>

// The damage of one hit. It flies off the target, away from the attacker; an advantage or a disadvantage then counts
// on to what the hit really did. It leaves the field by itself.
class PuzzleAttackNumObj : public engine::Node {
public:
    enum Tag { MAIN = 36, SUB = 37 };
    static constexpr float FLIGHT = 0.415f, CARRIED_FLIGHT = 0.25f; // seconds

    struct Show {
        int base = 0, final = 0;
        int affinity = 0; // 1 strong, -1 weak
        engine::Point attacker, target;
        engine::Colour colour;
        float delay = 0, flight = FLIGHT; // seconds
        Tag tag = MAIN;
        bool lift = false; // the main attribute's number flies above that of the sub-attribute
    };
    static void setActionAttackDamage(engine::Node& field, const Show& show);

    explicit PuzzleAttackNumObj(const Show& show);

private:
    engine::Action* way();
    void appear();
    void settle() { m_number->setColor(m_show.colour); }
    void countOn();
    void actionEnd() { removeFromParent(); }

    Show m_show;
    engine::Ref<CCBPuzzleDamageNumObj> m_number;
};

// What the team recovers or loses, on its HP bar. Additions count up until the number is sent off.
class PuzzleHpNumObj : public engine::Node, public CCBPuzzleDamageNumObjDelegate {
public:
    enum HpMode { RECOVERY = 1, DAMAGE = 2 };

    // `counted` hears the end of each count-up.
    PuzzleHpNumObj(HpMode mode, std::function<void()> counted);

    void setActionAddVal(int added);
    void setActionAddSkillRecoveryVal(int added); // leaves by itself
    void setActionOut();
    bool isActionEnd() const { return !isVisible(); }

    void CCBPazuleDamageNumObjCountUpEnd(CCBPuzzleDamageNumObj*) override;

private:
    void count(int added);
    void actionEnd();

    HpMode m_mode;
    std::function<void()> m_counted;
    engine::Ref<CCBPuzzleDamageNumObj> m_number;
    bool m_active = false; // shown, and not leaving
    bool m_autoOut = false;
};

// The attack that a member has gathered for one of its attributes.
class PuzzleDamageNumObj : public engine::Node, public CCBPuzzleDamageNumObjDelegate {
public:
    // `counted` hears the end of each count-up, also of one that is cut short.
    explicit PuzzleDamageNumObj(std::function<void()> counted);

    void setActionAddNumber(int region, int added);
    void setColor(engine::Colour colour) { m_total->setColor(colour); } // until the next addition
    void setActionOut();

    void CCBPazuleDamageNumObjCountUpEnd(CCBPuzzleDamageNumObj*) override { m_counted(); }

private:
    std::function<void()> m_counted;
    engine::Ref<CCBPuzzleDamageAnimObj> m_total;
};
