#pragma once

#include "engine/core/Object.h"
#include "puzzle/view/figure/PuzzleMyHpBarFigure.h"

class PuzzleMyTeam;

// Counts the recovery of a drag, hands it to the team after the attack, and runs the time of a drag.
class PuzzleMyHpBar {
public:
    explicit PuzzleMyHpBar(PuzzleMyTeam& team);
    ~PuzzleMyHpBar();

    PuzzleMyTeam& team() const { return m_team; }
    PuzzleMyHpBarFigure& figure() const { return *m_figure; }
    void update(float seconds);

    // The recovery of a drag: one group after the other, then the combos, then the team.
    void initHpRecoverParam();
    void setRecover(int drops, int combo);
    void addAttackRecoverValueForComboCnt(int combo);
    void setCalcRecoverAction(int combo);
    bool isFinCalcRecoverAction() const { return m_recoverValue <= 0 || !m_recoverCounting; }
    bool setRecoverActionOut(); // the next update hands it out; false when there is none
    bool isRecoverActionOut() const { return m_recoverActionOut; }
    bool isFinishRecoverActionOut() const;
    float getRecoverValue() const { return m_recoverValue; }

    // The recovery of a skill. The effect is the recovery's kind, see PuzzleManager::addMyHpBarRecoverEffect().
    void skillRecover(int value, int effect);
    void skillIncreaseRecover(int value, int effect, int limit); // beyond the maximum; limit -1: none
    void skillIncreaseRecoverForLeaderSkill(int value, int effect, int limit);

    // Damage numbers add up until they are sent off.
    void setDamageAction(int damage);
    void setDamageActionOut() { m_damageOut = true; }
    bool isFinishDamageActionOut() const;

    // The time of a drag
    void startTimerGauge(float seconds);
    void endTimerGauge() { m_timerRest = 0; }
    bool isTimerGaugeMove() const { return m_timerRest > 0; }
    float timerRest() const { return m_timerRest; }
    float timerTotal() const { return m_timerTotal; }

    // The figure's count-ups have ended.
    void recoverCounted() { m_recoverCounting = false; }
    void damageCounted() { m_damageCounting = false; }

private:
    void countRecover(float from, float to); // on top of what is shown
    void handOutRecovery();
    void showSkillRecover(int value, int effect);

    PuzzleMyTeam& m_team;
    engine::Ref<PuzzleMyHpBarFigure> m_figure;
    float m_recoverValue = 0, m_shownRecover = 0;
    int m_recoverGroupCnt = 0, m_recoverExtraCnt = 0; // groups, and their drops above three
    bool m_recoverCounting = false, m_recoverActionOut = false;
    bool m_recoverZero = false; // banned, so that a 0 is handed out
    bool m_damageCounting = false, m_damageOut = false;
    float m_timerRest = 0, m_timerTotal = 0;
};
