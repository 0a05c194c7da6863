#pragma once

#include "common/Property.h"
#include "engine/core/Object.h"
#include "master/MasterQuestData.h"
#include "puzzle/PuzzleAttack.h"
#include "puzzle/PuzzleBtBalance.h"
#include "puzzle/PuzzleEffect.h"
#include "puzzle/PuzzleObj.h"
#include "puzzle/board/UnitManager.h"
#include "puzzle/enemy/PuzzleEnemyTeam.h"
#include "puzzle/team/PuzzleMyTeam.h"
#include "puzzle/view/PuzzleView.h"
#include "save/SaveData.h"
#include "save/TeamParameter.h"

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Dictionary;
}

class PuzzleContinue;
class PuzzleSkillEffect;
class PuzzleTutorial;

// The engine of one battle. It owns the board, both teams, the pop-ups and the effects, and carries what one of them
// does to another. PuzzleSteps leads it from step to step; a PuzzleView shows it.
class PuzzleManager : public engine::Object, public UnitManagerDelegate, public PuzzleObjDelegate {
public:
    static PuzzleManager* getInstance(); // of the running battle, for screens

    PuzzleManager();
    ~PuzzleManager() override;
    virtual void releaseBefore(); // lets go of everything while the battle can still be reached

    // Set-up, in this order. The battle screen does one a frame.
    void initGame(std::unique_ptr<PuzzleView> view, int tutorialNo); // 0 outside the tutorial
    void initGameMyTeam();
    void initGameEnemyTeam();
    void initGameDungeon();
    void initGameNode();
    void initGameDrop();
    void initGameNode2(); // the deck, and a saved battle if there is one

    PuzzleView& view() const { return *m_view; }
    UnitManager* getUnitManager() const { return m_unitManager.get(); }
    PuzzleMyTeam* getMyTeam() const { return m_myTeam.get(); }
    PuzzleEnemyTeam* getEnemyTeam() const { return m_enemyTeam.get(); }
    PuzzleSkillEffect& skillEffect() const { return *m_skillEffect; }
    PuzzleTutorial& tutorial() const { return *m_tutorial; }
    PuzzleContinue& continuing() const { return *m_continue; }
    const MasterAreaData& area() const { return m_area; }
    bool isLastWave() const { return getBattleCnt() + 1 >= getBattleCntMax(); }
    bool isBossWave() const { return isLastWave() || getIsMatchlessQuest(); }
    bool isTutorial() const { return m_tutorialNo > 0; }
    int getTutorialNo() const { return m_tutorialNo; }
    static bool isComboShownInFull(); // the option: the combos are counted one by one after the drag

    // One frame
    void update(float seconds) override;
    void after(float seconds, std::function<void()> call); // stands still during a cut-in
    void pauseScene();
    void pauseResumeScene();
    void resumeApplication();

    // A wave
    void createEnemyChr();

    // Touches, in points of the 320 wide design
    void sceneTouchesBegan(engine::Point point);
    void sceneTouchesMoved(engine::Point point);
    void sceneTouchesEnded(engine::Point point);
    void sceneTouchesCancelled(); // the press is over, and nothing was tapped
    void setPuzzleTouchAble();
    void setPuzzleTouchDisable();
    bool isPuzzleTouchAble() const { return m_puzzleTouchAble; }
    void ableTouch(); // drops, members and enemies
    void disEnableTouch();

    // The enemy that the player has chosen; -1 for none
    int getTargetIndex() const { return m_targetIndex; }
    void setTargetIndex(int enemy); // with its mark

    // Drops to members, members to enemies, enemies to the team
    bool addPazToTrgEffectFromDropDeleteForVeskUnit(const UnitGroup& group, int combo); // false: nobody takes them
    void addMyMonsToEnemyMonsAttackEffect(const PuzzleAttackOrder& order);              // sends a soldier
    // At once and without a trace, on a copy of the enemies.
    void addMyMonsToEnemyMonsAttackDirect(const PuzzleAttackOrder& order, PuzzleEnemyTeam& enemies);
    void addEnemyMonsToMyHpBarEffect(int enemy); // its normal attack
    void addEnemyMonsToMyHpBarEffectWithParam(int enemy, int damage);
    void addEnemyMonsToMyHpBarEffectWithParamSpecialFile(int enemy, int damage); // with the flash of a hit team
    void initCatenaAttackAfter();                                                // a chain of hits is over
    void notificationActionEnd(PuzzleObj* obj) override;

    // Advantages. Regions are attribute masks.
    int isAffinityRegion(int attacker, int defender) const; // 1 strong, -1 weak, 0 neutral
    int getAffinityAttack(int attacker, int defender, int value) const;

    // Effects and pop-ups
    void addMyHpBarRecoverEffect(int kind); // 1 by drops, 2 between waves, others by skills
    void addCoinEffect(int enemy);
    void addEnemyMonsHitEffect(int enemy, int attri, int kind);
    void addEnemyMonsHitEffectAll(int attri, int kind);
    bool isEffectFromType(int type) const; // one of that type runs
    bool isPuzzleObjsFromType(PuzzleObj::ObjType type) const;
    void addPuzzleObj(PuzzleObj* obj, PuzzleCargo cargo = {}); // and keeps it until it is dead
    void playSoundForDeleteAlign(int groupsBefore);
    void addLeaderSkillInfoFromChrFlag(int flags); // shows them, if the player wants it

    // Waits of the steps
    bool isMyAttackWait() const; // the attack is over
    bool isEnemyAttackAfterMySkillWait() const;

    // Rewards of a wave
    void dropItem(int enemy, const std::string& itemId, const std::string& pictureId);
    void dropCard(int enemy, int rarity);
    void dropCoins(int enemy, int coins);
    bool isTreasureObj() const; // coins are on their way
    bool isGetCard() const { return m_enemyTeam->getGetCardEnemyNo() >= 0; }
    bool isGetItem() const { return m_enemyTeam->getGetItemEnemyNo() >= 0; }
    bool isFinGetCardAction() const;
    bool isFinGetItemAction() const;
    static void addQuestReleaseAreaReward(int unlockType, const std::string& rewardId, int amount);

    // The end of a turn, of a deck and of the battle
    void endTurn(bool enemiesActed, bool dragged, bool countTurn);
    void changeDeckForMatchLessQuest(bool advance);
    bool isMatchLessQuestLastDeck() const { return getMyTeamDeckIndex() > 1; }
    void setMyMonsWinEffect();
    void setClearInfo();

    // The battle save
    // The copy on which an attack was tried, while it is being saved.
    PuzzleEnemyTeam* getCalcEnemyTeam() const { return m_calcEnemyTeam; }
    void setCalcEnemyTeam(PuzzleEnemyTeam* copy) { m_calcEnemyTeam = copy; }
    void setSaving(bool save) { m_isSaving = save; } // off for simulations
    bool isSaving() const;                           // a tutorial battle begins anew instead
    void localSave(int state);                       // see PuzzleSaveManager
    void saveTouchEnd();
    void initUnitTouch(); // a turn of dragging begins

    // Drags, from the board
    void startUnitMove(Unit* unit, bool free) override;
    void cancelUnitMove(Unit* unit) override;
    bool isRecoverBanned() const override { return m_myTeam->getIsBannedRecoverByRecoverUnit(); }
    void endTimerObj(); // the time is up

    void playPuzzleBgm(); // the wave's: one of these
    void playAreaBGM();
    void playBossBGM();

    // Shared with the quest screens. With both bits set the enemies drop orbs in place of coins.
    enum Transition { FROM_TOWER = 1, BOSS_WAVE_BEGUN = 2 };
    static inline int m_TransitionFlag = 0;

    std::array<int, 3> deckLostWave{-1, -1, -1}; // of each deck of a three-team quest; -1: not lost

    PROPERTY(int, BattleCnt); // the wave, from 0
    PROPERTY(int, BattleCntMax);
    PROPERTY(int64_t, RetryTime); // when the last continue was chosen
    PROPERTY(int, BattleTurn);
    PROPERTY(std::string, LastSkill); // the last one that a member used
    PROPERTY(int, MyTeamDeckIndex);   // of a three-team quest
    PROPERTY(bool, IsMatchlessQuest);
    PROPERTY(int, ComboCnt);
    PROPERTY(int, ComboStockCnt); // of a saved attack
    PROPERTY(bool, TargetTouchAbleFlag);
    PROPERTY(int, SaveState, -1);          // that the battle was resumed from
    PROPERTY(bool, CheckAddAttackRecover); // the numbers follow the combos during the drag
    PROPERTY(int, LastComboCnt);
    PROPERTY(bool, IsEnemyTurnProgress);
    PROPERTY(bool, IsAddBattleTurn);

private:
    struct Timer {
        float rest;
        std::function<void()> call;
    };

    SaveTeamData currentTeam() const;
    const engine::Dictionary* getGuestData() const;
    void setMyTeamDeck(bool resetHp);
    void restoreSavedBattle();
    bool isFirstComplete() const;
    void hitEnemies(const PuzzleAttackOrder& order);
    void hitEnemy(PuzzleEnemyChr& enemy, const PuzzleAttackOrder& order, const PuzzleAttackParam& hit, int earlierHits);
    void getItem(const PuzzleItemGet& item);
    void getCoins(const PuzzleCoinGet& coins);
    int balance(int attacker, int defender) const; // percent
    PuzzleEffect& addEffect(int type);
    bool isTargetFree() const;
    void pressMember(engine::Point point);
    void checkSetTargetMakerToEnemyMons(engine::Point point, bool atTouchEnd);
    void keepTarget();
    void updateEffects();
    void updateObjs(float seconds);
    void updateTimers(float seconds);
    void updateLongPress(float seconds);

    std::unique_ptr<PuzzleView> m_view;
    std::unique_ptr<UnitManager> m_unitManager;
    std::unique_ptr<PuzzleMyTeam> m_myTeam;
    std::unique_ptr<PuzzleEnemyTeam> m_enemyTeam;
    PuzzleEnemyTeam* m_calcEnemyTeam = nullptr;
    std::unique_ptr<PuzzleSkillEffect> m_skillEffect;
    std::unique_ptr<PuzzleTutorial> m_tutorial;
    std::unique_ptr<PuzzleContinue> m_continue;
    std::vector<engine::Ref<PuzzleObj>> m_puzzleObjs;
    std::vector<engine::Ref<PuzzleEffect>> m_puzzleEffects;
    std::vector<Timer> m_timers;
    std::array<PuzzleBtBalance, 5> m_balances; // by the attacker's attribute
    MasterAreaData m_area;
    engine::Ref<TeamParameter> m_teamParameter;
    int m_tutorialNo = 0;
    bool m_isSaving = true;
    bool m_scenePaused = false;
    bool m_catenaAttack = false; // the team has been hit by a chain that is not yet settled

    // Touches
    bool m_puzzleTouchAble = false, m_touchBegan = false;
    bool m_touchHoldsDrop = false; // also after the drop was taken from it: such a touch taps nothing
    int m_targetIndex = -1, m_targetIndexAtTouchEnd = -1, m_targetIndexOfTouch = -1;
    int m_statusMemberIndex = -1; // the member under a long press
    float m_longPressTime = 0;    // left until its status opens
};
