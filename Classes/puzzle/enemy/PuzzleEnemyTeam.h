#pragma once

#include "common/Property.h"
#include "puzzle/PuzzleRandom.h"
#include "puzzle/enemy/PuzzleEnemyChr.h"

#include <memory>
#include <string>
#include <vector>

class PuzzleBattleParam;
struct MasterBattlePattenData;

// A wave of up to five enemies: who they are, what they drop, and their phase of a turn.
//
// The order in which a wave draws its random numbers is a promise: the save only keeps the seeds.
class PuzzleEnemyTeam final {
public:
    explicit PuzzleEnemyTeam(PuzzleManager& battle);
    ~PuzzleEnemyTeam();

    PuzzleManager& battle() const { return m_battle; }
    PuzzleView& view() const;
    void update(float seconds, bool paused);

    // The wave
    void createEnemyMonster(int wave, int waveCount, bool playVoiceNow, bool matchless);
    void releaseEnemyMonster() { m_enemies.clear(); }
    void loadEnemyMonsterTexture();
    bool isLoadedEnemyMonsterTexture() const;
    void setEnemyMonsterTexture();
    void apper();
    bool initAppear();    // once: skills for the appearance; true when somebody uses one
    void playBossVoice(); // of the last wave; earlier ones speak as they come
    // A copy without pictures, on which an attack can be tried.
    std::unique_ptr<PuzzleEnemyTeam> copyTeamForSimulation() const;

    // The enemies, by position. Those who are gone keep their place.
    const std::vector<std::unique_ptr<PuzzleEnemyChr>>& getEnemyMons() const { return m_enemies; }
    int count() const { return static_cast<int>(m_enemies.size()); }
    PuzzleEnemyChr* getEnemyMonsFromIndex(int index) const; // null outside the wave
    bool checkAllHpZero() const;
    bool checkAllIsNone(); // nobody is in play any more
    bool isAllState(int state) const;
    bool isAttack() const; // somebody is about to
    bool isDeath(int index) const;
    int getAliveMonsCnt() const;
    int checkEndTouchMons(engine::Point point) const; // the one under the finger, or -1
    int getUseCoverUpEnemyIndex() const;              // the one that shields the others, or -1
    int getGetCardEnemyNo() const;                    // the one that drops a card, or -1
    int getGetItemEnemyNo() const;

    // The enemy phase: the steps call update… until it answers true.
    void initAttackTurn();
    bool updateAttackTurn();
    bool updateAfterAttackTurn();
    bool isAfterAttackSkillActting() const;
    bool isTurnOf(const PuzzleEnemyChr& striker) const;     // to land its blow
    void playEnemyAttackVoice(const PuzzleEnemyChr& enemy); // one in a phase
    void exeConcertedSkillEffect(PuzzleEnemyChr& leader);   // everybody attacks in the next phase
    void calcRestAttackTurn();
    void endTurn(bool enemiesActed);

    // Skills of the player's team on the wave
    void setSkillDefenseDown(int percent, int turns, int flag);
    bool isSkillDefenseDown() const { return getSkillDefenseDownTurn() >= 1; }
    int getDefenseFromSkillDefenseDown(int defence) const;
    void setOnceConfusedAttack(int rate);
    void actionSkillRatioDamage(int rate, int hit); // hits 1 to 3 of a gravity
    void actionSkillPoison();

    // For the tutorial
    void setAllTargetTouchFlag(bool able);
    void ableTargetTouch(int index);

    int nextRandom() { return turnRandom.next(); } // the rolls of enemy skills
    PuzzleRandom turnRandom;                       // saved with the battle

    // Set by the loading screen when it resumes after a continue: the next wave rolls anew.
    static inline bool m_isContinueRetry = false;

    PROPERTY(int, SkillDefenseDownFlag); // 0, or the icon that shows it: 1 or 2
    PROPERTY(int, SkillDefenseDownPercent);
    PROPERTY(int, SkillDefenseDownTurn);
    PROPERTY(bool, IsCatenaAttack);    // a repeating skill is between its hits
    PROPERTY(int, CatenaResultDamage); // of the chain: after the reductions, and before them
    PROPERTY(int, CatenaDamage);
    PROPERTY(bool, IsNewBattleBegin); // the next wave seeds the rolls

private:
    struct Wave; // who comes, and who drops what
    enum AttackPhase { ASKING, WAITING, ASKED_ALL };

    Wave drawWave(int wave) const;
    static Wave serverWave(const PuzzleBattleParam& param);
    std::string bossVoice(const MasterBattlePattenData& pattern) const; // the file; empty for none
    template <class Test>
    int indexOf(Test test) const; // of the first one, or -1
    void runAfterAttackSkill(PuzzleEnemyChr& enemy, float seconds);

    PuzzleManager& m_battle;
    std::vector<std::unique_ptr<PuzzleEnemyChr>> m_enemies;
    std::string m_bossVoiceFile;
    bool m_isAppearDone = false;
    bool m_attackVoicePlayed = false;
    AttackPhase m_attackPhase = ASKING;
    int m_attackIndex = 0, m_afterAttackIndex = 0; // whose turn it is
    MasterEnemySkillData m_afterAttackSkill;
};
