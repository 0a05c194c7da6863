#pragma once

#include "engine/core/Object.h"
#include "master/MasterCharacterData.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleAttack.h"
#include "puzzle/PuzzleChr.h"
#include "puzzle/PuzzleRandom.h"
#include "puzzle/view/figure/PuzzleMyChrFigure.h"

#include <string>
#include <string_view>
#include <vector>

class CharacterParameter;
class PuzzleEnemyTeam;
class PuzzleManager;
class PuzzleMyTeam;
class PuzzleView;

// What one attribute of a member gathers for its attack.
struct PuzzleMyChrParam {
    // Of the drag
    int groupCnt = 0;
    int extraDropCnt = 0;   // above three in each group
    int dropCnt = 0;        // all; the charge of a finisher
    bool allAttack = false; // a group of five or more: it hits every enemy
    int addAttackDamage = 0;
    float shownDamage = 0;      // what the running total has reached
    bool counting = false;      // set with a count-up of the figure, whose end clears it: the steps wait for it
    bool skillNumShown = false; // the total shows a skill's damage and leaves by itself

    // Of the leader skills, each turn anew
    bool leaderAtkUp = false;
    float leaderAtkUpRate = 1;
    int leaderAtkUpChrFlags = 0; // whose
    float specialAtkUpRate = 1;  // only for a finisher's partners
    int specialAtkUpChrFlags = 0;

    // Of the attack
    int attackNum = -1; // the place in the order; -1: none
    int attackEnemyNo = 0;
    std::vector<PuzzleAttackParam> attackParams; // of those who joined it

    void reset(); // after the attack
};

// An attack-up that another member's skill granted.
struct AtkUpWithSerialIDParam {
    int chrIndex = 0; // who
    int turn = 0;
    int percent = 0;
};

// A member of the player's team: its card, its charge, the attack it builds up during a drag, and what lies on it.
//
// Its active skill is one of the kinds in skill/, its leader skill one of those in leaderskill/.
class PuzzleMyChr : public PuzzleChr, public engine::TimelineListener {
public:
    enum State {
        REST = 0,
        TO_IDLE = 1, // the next update starts the animation; the same for those below
        TO_RUN = 2,
        TO_RUN_END = 3,
        LAUNCH = 4, // one attack after the other
        TO_DAMAGED = 5,
        TO_WIN = 7,
        TO_WIN_WAIT = 8,
        TO_LOSE = 9,
        COUNT_COMBO = 10,
        COUNT_LEADER = 11,
    };

    PuzzleMyChr(PuzzleMyTeam& team, int index);
    ~PuzzleMyChr() override;

    PuzzleMyTeam& team() const { return m_team; }
    PuzzleManager& battle() const;
    PuzzleView& view() const;
    PuzzleMyChrFigure& figure() const { return *m_figure; }
    void update(float seconds);
    engine::Rect rectForMonsSprite() const override { return m_figure->touchArea(); }
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    // The card. Null: nobody stands here.
    void setCharParam(CharacterParameter* card);
    CharacterParameter* getCharaParam() const { return m_card; }
    void setInitParam(); // seeds its generator
    int getHp() const;   // with the leader skills; the same below
    int getHeal() const;
    int getAtk() const; // without them
    int getMainAttri() const;
    int getSubAttri() const;                       // in sub form
    int getCategory() const { return m_category; } // of the card
    bool isLeader() const { return getMonsIndex() == 0; }
    int getChrFlag() const; // the bit by which a leader's skill is named: 1 leader, 2 helper, 0 others

    // A turn
    void initTurnBegin();
    void initForMovePuzzleActionStateAlignCheck();
    void endTurn();
    void setMyIconAnim(std::string_view timeline);

    // The attack of a drag
    void addAttackDamage(int region, int drops, int combo); // one group; region is one bit, in main or sub form
    void addAttackRecoverValueForComboCnt(int combo);
    void setCalcAttack(int combo);
    void setCalcSkillAttack();
    void damageCounted(bool sub); // the figure's count-up has ended
    bool isStopDamageNum() const { return !mainParam.counting && !subParam.counting; }
    void actionOutDamageNum();
    void initAttackNum();
    int setMainAttackNum(int next); // the number after the one it took, if it attacks
    int setSubAttackNum(int next);
    bool isAbleMainAttack() const { return mainParam.addAttackDamage > 0; }
    bool isAbleSubAttack() const { return subParam.addAttackDamage > 0; }
    void setOut(); // with the attacks that have a number
    // These use up what the drag has gathered. Direct: at once, without soldiers.
    void startMainAttack(PuzzleEnemyTeam& enemies, bool direct);
    void startSubAttack(PuzzleEnemyTeam& enemies, bool direct);
    void resetMainAttack() { mainParam.reset(); }
    void resetSubAttack() { subParam.reset(); }
    void stockOtherMyChrAttack(PuzzleMyChr& other); // for this member's finisher, in which it takes part itself
    static int getWazaAttackScale(int level);       // percent
    void hitAttackToEnemyMons(const PuzzleHitNumber& hit);

    // The attacks of skills. Regions are attribute bits; 0 is not replaced.
    struct SkillAttack {
        int region = 0;
        int attack = 0;
        bool ignoreDefense = false;
        int hits = 1;
        bool zeroAllowed = false;
    };
    bool skillAttack(const SkillAttack& attack);    // on one enemy; false when there is none
    void skillAllAttack(const SkillAttack& attack); // a shield draws it to its enemy
    void skillAllAttackPastShield(const SkillAttack& attack);
    void attackCounter(int attack, int enemy);

    // The active skill and its charge
    int getSkillCondition() const; // turns to charge
    void setRestSkillTurnByCondition();
    void calcSkillTurn(int combo);
    void reduceSkillTurn();
    void checkRestSkillTurn(); // charged now?
    bool isAbleExeSkill() const;
    bool exeSkill(bool check); // with check it only answers whether the skill can act, and draws a random one
    void useSkillEnd();
    void startDeleteSkillAnimation(); // an enemy or a change of decks takes the charge away
    bool exeAttackAfterSkill(bool attacked, bool check);
    void startRecoverEveryTurn();
    const std::string& getSkillId() const { return m_skillId; }
    const MasterSkillData& getSkillData() const { return m_skillData; }
    MasterSkillData skillInUse(); // the own one, or the one that it drew

    bool isSkillAttackUp() const { return getSkillAttackUpTurn() > 0; }
    void setSkillAttackUp(int percent, int turns);
    void setSkillAttackUpSerialIdWithIndex(int member, int percent, int turns);
    void resetSkillAttackUp();

    // The leader skill, at the moments at which the team asks it
    const MasterLeaderSkillData* getLeaderSkillData() const; // null without one
    const std::string& getLeaderSkillId() const { return m_leaderSkillId; }
    void setLeaderSkillData(const std::string& id);
    void initLeaderSkill(); // each turn, before the leader skills act
    void exePuzzleSceneInLeaderSkill();
    void exeTurnBeginLeaderSkill(int turn, bool atWaveStart);
    void exeAttackBeforeLeaderSkill(int combo, bool& voiced);
    bool exeAttackAfterLeaderSkill(bool hpBelowMax, int recoverRemain);
    bool exeDamageAfterLeaderSkill(int enemy, int damage);
    bool exeAdvanceLeaderSkill(bool& voiced, bool lastWave);
    void exeTurnEndLeaderSkill(int combo, bool& voiced, bool check);
    void exeActionDamageReduceLeaderSkillWithHPMaginification();

    // What leader skills do to a member. The rate multiplies; the flag names the leader. True when it applied.
    void addAtkUpPercentage(float rate, int flag);
    void addSpecialAtkUpPercentage(float rate, int flag);
    bool atkUpPercentageRegionMatch(int region, float rate, int flag);
    bool atkUpPercentageMixRegionMatch(int mask, float rate, int flag);
    bool atkUpPercentageMultiRegionMatch(int bits, float rate, int flag);
    bool atkUpPercentageTypeMatch(int type1, int type2, float rate, int flag);
    bool atkUpPercentageTypeMatchMore(int typeBits, float rate, int flag);
    bool isOfType(int type1, int type2) const; // the card's weapon
    bool isOfTypes(int typeBits) const;
    void actionSkillJump(); // once a turn
    void showLeaderSkillAct() { m_leaderSkillActed = true; }
    void forceLeaderSkillShow() { m_leaderSkillActed = m_leaderSkillForceShow = true; } // also when no number rises
    bool hasAttacked() const { return mainParam.groupCnt > 0; }

    // Bound by an enemy
    void bind(int turns);
    void unbind();
    void shortenBind(int turns);
    void continueMyChrRecover() { unbind(); }

    // Only the first rise of an attack number in a turn is heard.
    static void setDamageUpSePlayFlag(bool play) { m_damageUpSePlayFlag = play; }
    static void playDamageUpSe(PuzzleView& view);

    PuzzleMyChrParam mainParam, subParam;
    bool joinsFinisher = false;
    int finisherLevel = 0;  // 1 to 3 when it leads one
    int finisherCharge = 0; // what leader skills add to its drops, for one turn
    std::vector<AtkUpWithSerialIDParam> skillAtkUpWithSerialIds;

    PROPERTY(int, SkillAttackUpPercent); // a rate, see PuzzleNumbers.h
    PROPERTY(int, SkillAttackUpTurn);
    PROPERTY(float, HpUpPercent, 1);
    PROPERTY(float, HealUpPercent, 1);
    PROPERTY(int, FromHealUpPercent); // whose leader skills
    PROPERTY(int, BindTurn);
    PROPERTY(bool, IsBind);
    PROPERTY(bool, IsUseRandomSkill); // the skill was drawn
    PROPERTY(bool, IsUseRecoverEveryTurn);
    PROPERTY(int, MyChrTurnSeed); // saved with the battle: a resumed one draws the same skills
    PROPERTY(int, SeedOfMyChrTurnSeed);
    PROPERTY(bool, DeleteSkillEnd); // the charge is on its way out
    PROPERTY(bool, ChangeTeamEnd);  // the next deck's member stands here

private:
    void launch(float seconds);
    void countUp();
    void countUp(PuzzleMyChrParam& param);
    void count(PuzzleMyChrParam& param, int added);
    void startAttack(PuzzleMyChrParam& param, int attribute, PuzzleEnemyTeam& enemies, bool direct);
    PuzzleAttackOrder skillOrder(const SkillAttack& attack, int target) const;
    void calcRandomSeed();
    std::string drawRandomSkill();
    const MasterSkillData* recoveryInUse() const;

    PuzzleMyTeam& m_team;
    engine::Ref<PuzzleMyChrFigure> m_figure;
    engine::Ref<CharacterParameter> m_card;
    int m_category = 0;
    std::string m_skillId = NO_ID, m_randomSkillId = NO_ID, m_leaderSkillId = NO_ID;
    std::string m_recoverySkillId; // of the recovery after each attack; empty in a resumed battle
    MasterSkillData m_skillData;
    MasterLeaderSkillData m_leaderSkillData;
    PuzzleRandom m_random;
    bool m_firstTurn = true;
    float m_attackTimer = 0;
    int m_comboCnt = 0;
    bool m_skillJumped = false, m_leaderSkillActed = false, m_leaderSkillForceShow = false;

    static inline bool m_damageUpSePlayFlag = true;
};
