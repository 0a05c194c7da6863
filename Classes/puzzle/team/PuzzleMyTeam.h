#pragma once

#include "common/Property.h"
#include "engine/core/Object.h"
#include "puzzle/PuzzleRandom.h"
#include "puzzle/team/PuzzleMyChr.h"
#include "puzzle/team/PuzzleMyHpBar.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <ranges>
#include <string>
#include <vector>

class PuzzleEnemyTeam;
class PuzzleManager;
class PuzzleView;
class TeamParameter;

// The damage that a leader's skill keeps away from the team.
struct ReduceDamage {
    int regionMask = 0x1F; // the main attributes of the enemies it works against
    float factor = 1;
    int infoFlags = 0;        // whose skill is shown when it takes effect
    bool onlyThisHit = false; // worked out anew for each hit
};

// The first blow that brought the team down. The end request reports it.
struct DamageHistory {
    bool isHistory = false;
    int lostBeforeHp = 0;
    int damage = 0;      // after all reductions
    int enemyAttack = 0; // before them
};

// The player's side: five members with one pool of HP, what lasts on all of them, and what the battle has given.
// Member 0 leads, member 4 is the helper; the helper's leader skill counts only for a friend's card.
class PuzzleMyTeam final {
public:
    static constexpr int MEMBERS = 5, LEADER = 0, HELPER = 4;

    explicit PuzzleMyTeam(PuzzleManager& battle);
    ~PuzzleMyTeam();

    PuzzleManager& battle() const { return m_battle; }
    PuzzleView& view() const;
    PuzzleMyChr* getMyChr(int index) const { return m_members[index].get(); }
    PuzzleMyHpBar* getMyHpBar() const { return m_hpBar.get(); }
    void update(float seconds);

    // Set-up, and again when a three-team quest changes to the next deck
    void setTeamParameter(TeamParameter* team, bool resetHp); // the members have their cards
    void setInitGameParam(int voiceMember);
    void setInitGameParamForMyChr(bool withFigures); // without, the figures change later
    TeamParameter* getTeamParam() const { return m_teamParameter; }
    void resetSkillForChangeDeck();
    void resetPuzzleSceneInLeaderSkill();

    // A turn
    void initTurnBegin(int turn, bool atWaveStart);
    void initPuzzleAlignCheck(); // a drag has ended
    void endTurn(int combo, bool enemiesActed, bool dragged);
    void calcSkillTurn(int combo);

    // HP
    void addRecover(int amount, bool trackOverflow);
    int addIncreaseRecover(int amount, int cap); // beyond the maximum, once; what it gave. Cap -1: none
    int addIncreaseRecoverForLeaderSkill(int amount, int cap);
    int getHealEffectKind(int amount) const; // how great it is: 0 below 30 % of the maximum, 1 below a half, else 2
    bool isAbleRecover() const { return getHp() < getHpMax(); }
    bool isAbleIncreaseRecover() const { return !getIncreaseRecoverMaxOver() || isAbleRecover(); }
    void addDamage(int attri, int damage, int enemy);
    void addDamageCatenaAttack(int attri, int damage, int enemy, bool last); // one hit of a chain
    void addDamageFromMyChrSkill(int damage);
    void actionSkillRatioDamage(int ratio, int hit, int base, int enemy); // hit 1, 2 or 3 of an enemy's gravity
    int getReduceDamage(int attri, int damage, bool catena);
    void setDamageReduce(const ReduceDamage& reduce);
    int getHpRate() const; // of the maximum

    // What skills leave on the team. Turns count down at each turn's end.
    void setSkillDamageDown(int percent, int turns, int variation);
    void setSkillInvalidDamage(int percent, int turns);
    void setSkillRegionDamageUp(int region, int percent, int turns);
    void setSkillSpecificAddUnit(int region, int turns); // only these attributes fall
    bool isSkillDamageDown() const { return getSkillDamageDownTurn() >= 1; }
    bool isSkillInvalidDamage() const { return getSkillInvalidDamageTurn() >= 1; }
    bool isSkillRegionDamageUp() const { return getSkillRegionDamageUpTurn() >= 1; }
    bool isSkillSpecificAddUnit() const { return getSkillSpecificAddUnitTurn() >= 1; }
    int getDamageFromSkillRegionDamageUp(int region, int damage) const;
    void refrectSkillSpecificAddUnit();
    bool getIsUsetRecoverEveryTurn() const;
    void resetRecoverEveryTurn();
    void recoverStatusAbnormity(const std::vector<int>& kinds, int turns); // BIND and BAN_RECOVER of EnemySkillKind
    bool isExtistRecoverableStatusAbnormity(const std::vector<int>& kinds) const;
    void endBannedRecover();

    // All members
    auto present() const
    {
        return m_members | std::views::transform([](const auto& member) { return member.get(); })
               | std::views::filter([](const PuzzleMyChr* member) { return member->getIsFlag(); });
    }
    std::vector<PuzzleMyChr*> companions(const std::string& skillId) const; // whose cards this skill names
    bool isAllState(int state) const;
    void setAllChrFade(bool faded);
    void setChrPriority(int z);
    void setMyIconAnim(std::string_view timeline);
    void setRestSkillTurnReduceFlag(bool reduce);
    bool isStopAllDamageNumMove() const;
    int checkEndTouchMons(engine::Point point) const; // the one under the finger, or -1

    // The count-up and what comes after the attack
    void setAllCalcAttack(int combo);
    void setAllSkillCalcAttack();
    void addAttackRecoverValueForComboCnt(int combo);
    bool exeAttackAfterSkill(bool check);
    void checkMyAttackWait() { exeAttackAfterSkill(true); }
    bool isMyAttackWait() const;
    void checkEnemyAttackAfterMySkillWait(int combo) { exeTurnEndLeaderSkill(combo, true); }
    bool isEnemyAttackAfterMySkillWait() const;

    // Leader skills: the leader's, then a friend's. See leaderskill/.
    void exeTurnBeginLeaderSkill(int turn, bool atWaveStart);
    void exeAttackBeforeLeaderSkill(int combo);
    bool exeAttackAfterLeaderSkill();
    bool exeDamageAfterLeaderSkill(int enemy, int damage);
    bool exeAdvanceLeaderSkill(int wave, bool lastWave);
    void exeTurnEndLeaderSkill(int combo, bool check);
    void setLeaderSkillUnitMoveTimeAdd(int seconds, int infoFlags);
    void setLeaderSkillNature(int threshold, int hpLeft, int infoFlags); // survives a deadly hit

    // Targets: who attacks whom, and in which order
    int getEnemyChrNoForAttackOneTarget(int attri, int attack, bool simulation, const PuzzleEnemyTeam& enemies) const;
    void calcAttackBeforeAttackResult();          // tries the attack on a copy of the enemies and saves its outcome
    std::unique_ptr<PuzzleEnemyTeam> tryAttack(); // that copy; the members keep what they have gathered
    void initTypeAttack();
    bool setTypeAttack(); // the next ones set out; false when nobody is left
    // How many enemies one of them shields: it takes an attack on all alone, as many times. 0 without a shield.
    static int countShielded(const PuzzleEnemyTeam& enemies);

    // Finishers. The game has no master data for them and keeps them off.
    enum InvokeWaza { BY_CHANCE = 0, ALWAYS = 1, NEVER = 2 };
    static void setInvokeWazaFlag(InvokeWaza flag) { m_invokeWazaFlag = flag; }
    // What a weapon's finisher of a level adds, if anything. `effect_rate` is its chance, and `bonus` the charges or
    // the rate that it gives.
    enum FinisherKind { HITS_ALL = 3, COMES_SOONER = 4, ADDS_ATTACK = 6 };
    std::function<bool(int weapon, int level, MasterFinisherData*)> finisherTable;

    // Rewards
    void addExp(int exp);
    void addCoin(int coins);
    void addTreasureCnt(int count) { setTreasureCnt(getTreasureCnt() + count); }
    void addEncountCharacter(const std::string& serialId) { m_EncountCharacters.push_back(serialId); }
    void addEncountItem(const std::string& serialId) { m_EncountItems.push_back(serialId); }
    void addGetCharacter(const std::string& serialId, int level, int growType);
    void addGetItem(const std::string& serialId);

    // The next deck of a three-team quest comes in
    void startDeleteSkillAnimation();
    bool isEndDeleteSkillAnimation() const;
    void initChangeInAnimation();
    bool updateChangeAnimation(float seconds); // true once all have changed

    DamageHistory damageHistory;

    using SerialIds = std::vector<std::string>;
    PROPERTY(int, TreasureCnt);
    PROPERTY(int, Hp);
    PROPERTY(int, HpMax);
    PROPERTY(bool, IncreaseRecoverMaxOver);
    PROPERTY(int, SkillDamageDownPercent); // rates, see PuzzleNumbers.h
    PROPERTY(int, SkillDamageDownTurn);
    PROPERTY(int, SkillDamageDownVariation); // which icon shows it
    PROPERTY(int, SkillRegionDamageUpPercent);
    PROPERTY(int, SkillRegionDamageUpRegion);
    PROPERTY(int, SkillRegionDamageUpTurn);
    PROPERTY(int, SkillInvalidDamagePercent);
    PROPERTY(int, SkillInvalidDamageTurn);
    PROPERTY(int, SkillSpecificAddUnitTurn);
    PROPERTY(int, SkillSpecificAddUnitRegion);
    PROPERTY(SerialIds, EncountCharacters); // for the library
    PROPERTY(SerialIds, EncountItems);
    PROPERTY(int, HpRecoverRemain); // what the last recovery had over
    PROPERTY(int, Heal);
    PROPERTY(int, FromHealUpPercent);               // whose leader skills raise it
    PROPERTY(int, LeaderSkillUnitMoveTimeAddValue); // seconds
    PROPERTY(int, LeaderSkillUnitMoveTimeAddValueFromChr);
    PROPERTY(bool, HelperFriend);
    PROPERTY(bool, IsActToNextTurn);
    PROPERTY(bool, IsBannedRecoverByRecoverUnit);
    PROPERTY(bool, IsPreBannedRecoverByRecoverUnitedTrun); // an enemy asked for it; it counts from the next turn's end
    PROPERTY(int, BannedTrun);
    PROPERTY(int, PlayVoiceChrIndex);
    PROPERTY(int, EnemySkillBeforeHp);
    PROPERTY(int, RestTurnRecoverEveryTurn);
    PROPERTY(bool, IsFirstAttackOfCatenaAttack, true);
    PROPERTY(int, ReduceDamageRandValue); // the roll of a chain's first hit, for all its hits
    PROPERTY(int, ComboEndHealStock);
    PROPERTY(bool, IsTurnEndRecover);
    PROPERTY(bool, IsAttackAfterRecover);

private:
    struct Nature {
        bool active = false;
        int threshold = 0; // of HP, as a rate
        int hpLeft = 0;
        int infoFlags = 0;
    };

    std::vector<PuzzleMyChr*> leaders() const;
    void showDamage(int damage);
    void takeDamage(int damage);
    void chooseTargets(PuzzleEnemyTeam& enemies); // as if each hit had landed before the next one
    bool chooseAttack(PuzzleEnemyTeam& enemies);
    std::vector<PuzzleMyChr*> attackersLike(const PuzzleMyChr& member) const; // who attack with the same weapon
    void rollFinishers();
    PuzzleMyChr* nextFinisher();
    int bonusCharges(int weapon, int charges) const;
    std::optional<MasterFinisherData> addedEffect(const PuzzleMyChr& finisher, FinisherKind kind) const;
    void showFinisher(PuzzleMyChr& finisher);
    void joinAttacks(PuzzleMyChr& finisher, const PuzzleEnemyTeam& enemies);
    void addDamageHistory(int before, int attack, int damage);
    void checkIncreaseRecoverStatus();

    PuzzleManager& m_battle;
    std::array<std::unique_ptr<PuzzleMyChr>, MEMBERS> m_members;
    std::unique_ptr<PuzzleMyHpBar> m_hpBar;
    engine::Ref<TeamParameter> m_teamParameter;
    std::vector<ReduceDamage> m_reduceDamages;
    Nature m_nature;
    int m_turnAttackSeed = 0;
    float m_changeElapsed = 0;
    int m_changeNextIn = 0, m_changeNextOut = 0;

    static inline InvokeWaza m_invokeWazaFlag = NEVER;
};
