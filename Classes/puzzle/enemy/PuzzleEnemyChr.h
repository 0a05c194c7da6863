#pragma once

#include "engine/core/Object.h"
#include "master/MasterCharacterData.h"
#include "master/MasterEnemyData.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleChr.h"
#include "puzzle/view/figure/PuzzleEnemyFigure.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

class PuzzleEnemyTeam;
class PuzzleManager;
class PuzzleView;

// A row of the master data, with its key.
struct PuzzleEnemyData : MasterEnemyData {
    std::string id;
};

// One of an enemy's five skills and when it may use it.
struct EnemySkillSlot {
    enum Condition { ALWAYS = 0, HP_AT_MOST = 1, HP_AT_LEAST = 2, APPEARANCE = 3, RANDOM = 4 };
    static constexpr int ANY_TURN = -1;

    std::string id = NO_ID; // of an empty slot
    int condition = ALWAYS;
    int rate = 0;        // of the condition; see PuzzleNumbers.h, also below
    int probability = 0; // of the skill
    int useTurn = 0;     // every so many attack turns, or ANY_TURN
    int turnCounter = 0;

    void countTurn(); // one more attack turn
};

// An enemy of the wave: its numbers, its countdown, its skills, what lies on it, and what it leaves behind.
//
// Its skills are the kinds in enemyskill/.
class PuzzleEnemyChr : public PuzzleChr, public engine::TimelineListener {
public:
    enum State { IDLE = 0, ATTACK = 4, DEATH = 10, CONFUSED = 12, SKILL = 13 };
    enum Turn { NO_TURN = 0, ATTACK_TURN = 1, SKILL_TURN = 2 };
    static constexpr int SKILLS = 5;

    // Of an after-attack skill: a charged or a concerted attack
    enum AfterAttackState {
        AFTER_NONE = 0,
        AFTER_CHARGING = 1, // counts down, or waits for the next phase
        AFTER_DUE = 2,
        AFTER_TAKEN = 3, // by the enemy team, which leads it through the rest
        AFTER_DELAY = 4,
        AFTER_ANIMATION = 5,
        AFTER_ACT = 6,
        AFTER_CLOSE = 7,
    };

    // The stages of a skill in use: its sub-states
    enum SkillStage { SKILL_WAIT = 0, SKILL_ANIMATION = 1, SKILL_ACT = 2, SKILL_CLOSE = 3 };
    // Seconds that a stage lasts, also of an after-attack skill
    static constexpr float TO_WORD = 1.0f / 3, TO_ACT = 2.0f / 3, TO_END = 4.0f / 3;

    struct Drops {
        bool card = false, treasure = false, item = false;
    };

    PuzzleEnemyChr(PuzzleEnemyTeam& team, int index);
    ~PuzzleEnemyChr() override;

    PuzzleEnemyTeam& team() const { return m_team; }
    PuzzleManager& battle() const;
    PuzzleView& view() const;
    PuzzleEnemyFigure& figure() const { return *m_figure; }
    void update(float seconds, bool paused);
    engine::Rect rectForMonsSprite() const override { return m_figure->touchArea(); }
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    // From its row. The countdown varies by a random turn unless it is fixed.
    void createEnemyMonsterObj(const PuzzleEnemyData& data, engine::Point home, Drops drops, bool fixedTurn);
    // What the prediction of an attack needs.
    void copyEnemyChrParameterForPreDamageCalculate(PuzzleEnemyChr* to) const;
    const PuzzleEnemyData& data() const { return m_data; }
    const MasterCharacterData& getCharactorData() const { return m_card; }
    engine::Point home() const { return m_home; }

    int getMainAttri() const;
    int getSubAttri() const;
    static int getRegionIndexFromRegionValue(int bit); // the drop colour of one attribute bit
    bool isAlive() const { return getIsFlag() && getHp() > 0; }

    // Of the running prediction
    bool isAliveSimulation() const { return m_simulationIsFlag && m_simulationHp > 0; }
    int getSimulation_hp() const { return m_simulationHp; }
    void resetSimulationParam() { m_simulationHp = getHp(), m_simulationIsFlag = getIsFlag(); }
    void addSimulationDamage(int damage);

    // Damage
    struct Hit {
        int attack = 0;
        int attribute = 0;
        bool ignoreDefence = false;
        bool allowZero = false;
        int defenceRate = -1; // what is left of the defence; -1: all
    };
    int calcAttack() const;
    int calcDamage(const Hit& hit) const;
    int calcDamageWithDefense(const Hit& hit) const;                      // without the advantage of attributes
    void addDamage(int damage, int downPercent = -1, int downTurns = -1); // with an attack-down when both are given
    void addDamageDirect(int damage, int downPercent, int downTurns); // of the prediction: nothing shows, nobody gains
    void actionDamageEffect(int damage);                              // with a number of its own
    void addHeal(int amount);
    void setAttackDown(int percent, int turns);
    void setOnceConfusedAttack(int order, int rate); // it hits itself
    void actionSkillPoison();
    void setSkillTurnDelay(int turns);
    bool isSkillTurnDelay() const { return getSkillSkillTurnDelayFlag(); }

    // The enemy phase
    Turn isAttackTurn();        // counts down; at 0 it chooses
    void attackTurn(int order); // begins what was chosen
    void attackNormal();
    void calcRestAttackTurn(); // a new countdown once it has run out
    void concertedAttack() { setRestAttackTurn(1); }
    void endTurn(bool enemiesActed);
    void endCoverUp(); // it shields nobody any more

    // Skills
    bool setEnemySkillData();
    bool setEnemySkillDataTurnBegin(int order); // one for its appearance
    void skillAttack();                         // once for each hit
    const MasterEnemySkillData& skill() const { return m_skill; }
    const MasterProductionData& production() const { return m_production; }
    void repeatSkill(float waitTime); // the skill goes on with its next hit
    void shiftCountdown(int turns);   // now, or at its next start
    void updateSkill(float seconds);
    bool hasLasted(float length, float seconds); // the stage, with this frame's seconds
    void leaveSkillChain();
    bool countCharge();     // of a charged attack; true when it goes off
    void dischargeAttack(); // its hit

    // Rewards. The flags …GetIn say that one has been collected.
    void dropGetObject();
    void getCard();
    const Drops& drops() const { return m_drops; }
    bool isFinCardGetAction() const { return getChrGetIn(); }
    bool isFinItemGetAction() const { return getItemGetIn(); }

    // For the tutorial
    static void setCompulsionAttackTurn(int turns) { m_compulsionAttackTurn = turns; }
    static void setAdvantageMarkStop(bool stop) { m_advantageMarkStop = stop; }
    static bool getAdvantageMarkStop() { return m_advantageMarkStop; }

    std::array<EnemySkillSlot, SKILLS> skillSlots;
    std::vector<int> bindCandidates;             // members whom a bind will hit
    PuzzleEnemyChr* prevSkillUseEnemy = nullptr; // enemies that use skills in one phase wait for each other
    PuzzleEnemyChr* nextSkillUseEnemy = nullptr;

    PROPERTY(int, Hp);
    PROPERTY(int, HpMax);
    PROPERTY(int, RestAttackTurn);
    PROPERTY(bool, SkillSkillTurnDelayFlag);
    PROPERTY(bool, ItemGetIn);
    PROPERTY(bool, ChrGetIn);
    PROPERTY(bool, TreasureGetIn);
    PROPERTY(int, AttackDownTurn); // rates, see PuzzleNumbers.h
    PROPERTY(int, AttackDownPercent);
    PROPERTY(int, CharactorRegion);
    PROPERTY(bool, TargetTouchFlag, true); // the player may choose it
    PROPERTY(int, SkillSpendTrun);         // attack turns since its last skill
    PROPERTY(int, AtkUpTurn);
    PROPERTY(int, AtkUpPercent);
    PROPERTY(bool, IsAtkUp);
    PROPERTY(int, SkillEffectAtkUpVariation, -1); // of a stacking attack-up
    PROPERTY(int, DefenceUpTurn);
    PROPERTY(int, DefenceUpPercent);
    PROPERTY(bool, IsDefenceUp); // counts from its second turn's end on; the same for the shield
    PROPERTY(int, CoverUpTrun);  // it shields the others
    PROPERTY(int, CoverUpMagnification);
    PROPERTY(bool, IsCoverUp);
    PROPERTY(bool, IsAddedAttack); // the charged attack
    PROPERTY(int, AddedAttackRestTrun);
    PROPERTY(int, AddedAttackMagnification);
    PROPERTY(int, SkillRefrainCount); // hits done by a repeating skill
    PROPERTY(int, NextBindingIndex);
    PROPERTY(int, AfterAttackSkillKind, -1);
    PROPERTY(AfterAttackState, AfterAttackSkillState, AFTER_NONE);
    PROPERTY(bool, IsConcertedAttackOn);
    PROPERTY(int, MyTeamGravitySkillEffectValue); // its HP when the running gravity skill began; else 0
    PROPERTY(std::string, UseSkillID, NO_ID);
    PROPERTY(std::string, SkillIDAfterAttckSkillConcertedAttack, NO_ID);
    PROPERTY(std::string, SkillIDAfterAttckSkillSkillAddedAttack, NO_ID);

private:
    void begin(State state, int order);
    void updateAttack(float seconds);
    void strike();
    int effectiveRate(const EnemySkillSlot& slot);
    bool takeSkill(const EnemySkillSlot& slot);
    void enterSkillStage(SkillStage stage, float waitTime);

    PuzzleEnemyTeam& m_team;
    engine::Ref<PuzzleEnemyFigure> m_figure;
    PuzzleEnemyData m_data;
    MasterCharacterData m_card;
    engine::Point m_home;
    Drops m_drops;
    int m_simulationHp = 0;
    bool m_simulationIsFlag = false;
    bool m_isFirstTurn = true;
    bool m_skillTurn = false; // this attack turn uses a skill
    MasterEnemySkillData m_skill;
    MasterProductionData m_production;
    int m_turnShift = 0; // of the next countdown
    bool m_confused = false;
    int m_confusedRate = 0;

    static inline int m_compulsionAttackTurn = -1; // the next countdown of one enemy
    static inline bool m_advantageMarkStop = false;
};
