/*
 * Collects the recovery of a drag in steps, counts it up on the figure and passes it to the team.
 * setRecover() works out the value from the groups so far, the combo methods multiply it, and
 * setRecoverActionOut() marks it for update(), which hands it over once the figure has reported
 * the end of its count. m_recoverValue is what the team will get, while m_shownRecover follows the
 * number during the combos, so the two may differ between steps. Skill recoveries skip all this
 * and reach the team at once.
 */
#include "puzzle/team/PuzzleMyHpBar.h"

#include "common/SoundNames.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"

#include <algorithm>

PuzzleMyHpBar::PuzzleMyHpBar(PuzzleMyTeam& team) : m_team(team), m_figure(team.view().hpBarFigure(*this)) {}

PuzzleMyHpBar::~PuzzleMyHpBar() = default;

void PuzzleMyHpBar::update(float seconds)
{
    m_figure->update(seconds);
    if (m_recoverActionOut && !m_recoverCounting)
        handOutRecovery();
    if (m_damageOut && !m_damageCounting) {
        m_damageOut = false;
        m_figure->hideDamage();
    }
    // The time is taken off inside the condition, so the end fires once, in the update that
    // reaches 0. endTimerGauge() sets 0 directly and so triggers nothing here.
    if (m_timerRest > 0 && (m_timerRest -= seconds) <= 0) {
        m_team.view().playSe(SE_REFUSED);
        m_team.battle().endTimerObj();
    }
}

// The recovery of a drag

void PuzzleMyHpBar::initHpRecoverParam()
{
    m_recoverValue = m_shownRecover = 0;
    m_recoverGroupCnt = m_recoverExtraCnt = 0;
    m_recoverCounting = m_recoverActionOut = m_recoverZero = false;
}

// Each value without its decimals, so that the number ends at what the team gets.
void PuzzleMyHpBar::countRecover(float from, float to)
{
    m_recoverCounting = true;
    // From 10.6 to 15.4 it counts 15 - 10 = 5.
    m_figure->countRecover(static_cast<int>(to) - static_cast<int>(from));
}

void PuzzleMyHpBar::setRecover(int drops, int combo)
{
    if (!PuzzleManager::isComboShownInFull())
        m_team.battle().setLastComboCnt(combo);
    ++m_recoverGroupCnt;
    // The value below is worked out anew from all groups, not added to the last one: drops of 3
    // and then 5 make 2 groups and 2 extra.
    m_recoverExtraCnt += drops - 3;

    float value = 0;
    if (!m_team.getIsBannedRecoverByRecoverUnit()) {
        value = raiseByDecimal(static_cast<float>(m_team.getHeal()) * dropRate(m_recoverGroupCnt, m_recoverExtraCnt));
    }
    m_recoverZero |= value <= 0;
    value = std::max(value, 0.0f);
    countRecover(m_shownRecover, value);
    m_recoverValue = m_shownRecover = value;
    m_team.view().playSe(SE_STRENGTHENED);
}

void PuzzleMyHpBar::addAttackRecoverValueForComboCnt(int combo)
{
    if (combo <= 1 || m_recoverValue <= 0) // one combo multiplies nothing, and must not raise the value again
        return;
    // Starts from the value without combos, so that a growing combo does not multiply an already
    // multiplied number.
    const float value = raiseByDecimal(m_recoverValue * comboRate(combo));
    if (m_shownRecover >= value)
        return;
    PuzzleMyChr::playDamageUpSe(m_team.view());
    countRecover(m_shownRecover, value);
    m_shownRecover = value;
}

void PuzzleMyHpBar::setCalcRecoverAction(int combo)
{
    if (m_recoverValue <= 0)
        return;
    if (!PuzzleManager::isComboShownInFull()) {
        m_recoverValue = m_shownRecover; // it has followed the combos already
        return;
    }
    const float value = raiseByDecimal(comboRate(combo) * m_shownRecover);
    countRecover(m_recoverValue, value);
    m_recoverValue = value;
}

bool PuzzleMyHpBar::setRecoverActionOut()
{
    // A recovery of 0 goes out too, so that its number is hidden and the parameters are reset,
    // though the result is then false.
    if (m_recoverValue > 0 || m_recoverZero)
        m_recoverActionOut = true;
    m_recoverZero = false;
    return m_recoverValue > 0;
}

void PuzzleMyHpBar::handOutRecovery()
{
    PuzzleManager& battle = m_team.battle();
    m_team.addRecover(static_cast<int>(m_recoverValue), true);
    battle.addMyHpBarRecoverEffect(1);
    battle.addLeaderSkillInfoFromChrFlag(m_team.getFromHealUpPercent());
    m_figure->hideRecover();
    // Comes last, since it clears the value that was handed out above.
    initHpRecoverParam();
}

bool PuzzleMyHpBar::isFinishRecoverActionOut() const
{
    return !m_recoverActionOut && !m_figure->isRecoverShown();
}

// The recovery of a skill

void PuzzleMyHpBar::showSkillRecover(int value, int effect)
{
    m_figure->showSkillRecover(value);
    m_team.battle().addMyHpBarRecoverEffect(effect);
}

void PuzzleMyHpBar::skillRecover(int value, int effect)
{
    showSkillRecover(value, effect);
    m_team.addRecover(value, false);
}

void PuzzleMyHpBar::skillIncreaseRecover(int value, int effect, int limit)
{
    // The team answers with the amount left after the limit, and that is the number shown.
    showSkillRecover(m_team.addIncreaseRecover(value, limit), effect);
}

void PuzzleMyHpBar::skillIncreaseRecoverForLeaderSkill(int value, int effect, int limit)
{
    showSkillRecover(m_team.addIncreaseRecoverForLeaderSkill(value, limit), effect);
}

// Damage

void PuzzleMyHpBar::setDamageAction(int damage)
{
    m_damageCounting = true;
    m_figure->countDamage(damage);
}

bool PuzzleMyHpBar::isFinishDamageActionOut() const
{
    return !m_damageOut && !m_figure->isDamageShown();
}

void PuzzleMyHpBar::startTimerGauge(float seconds)
{
    m_timerRest = m_timerTotal = seconds;
}
