// Which skill an enemy uses, and when. What it does stands in enemyskill/.
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/enemy/PuzzleEnemyChr.h"
#include "puzzle/enemyskill/EnemySkill.h"

#include <utility>

static constexpr float BETWEEN_HITS = 0.5666667f; // seconds: where the waiting for the next hit begins
static constexpr int ROLLS = FULL_RATE + 1;

// With a useTurn of 3 the counter runs 1, 2, 3 and back to 1, and effectiveRate gives the slot its
// chance only at 3. A skill taken sets it to 0, so the next count gives 1.
void EnemySkillSlot::countTurn()
{
    ++turnCounter;
    if (useTurn != ANY_TURN && turnCounter > useTurn)
        turnCounter = 1;
}

// The chance of a slot in this attack turn
int PuzzleEnemyChr::effectiveRate(const EnemySkillSlot& slot)
{
    if (slot.id == NO_ID || (slot.useTurn != EnemySkillSlot::ANY_TURN && slot.useTurn != slot.turnCounter))
        return 0;
    const double hp = static_cast<double>(getHp()) / getHpMax(), rate = slot.rate / double{FULL_RATE};
    switch (slot.condition) {
    case EnemySkillSlot::ALWAYS:
        return slot.probability;
    case EnemySkillSlot::HP_AT_MOST:
        return hp <= rate ? slot.probability : 0;
    case EnemySkillSlot::HP_AT_LEAST:
        return hp >= rate ? slot.probability : 0;
    // Draws a number of its own, apart from the roll in setEnemySkillData, so it shifts the draws
    // that follow.
    case EnemySkillSlot::RANDOM:
        return m_team.nextRandom() % ROLLS > slot.rate ? 0 : slot.probability;
    default:
        return 0;
    }
}

// Takes the skill of a slot, unless it would do nothing.
bool PuzzleEnemyChr::takeSkill(const EnemySkillSlot& slot)
{
    // m_skill is overwritten even if the slot is then refused, so it counts only after a true
    // answer.
    master().getEnemySkillData(slot.id, &m_skill);
    const EnemySkillKind* kind = EnemySkillKind::find(m_skill.kind);
    if (kind && kind->isEffective && !kind->isEffective({*this, m_skill}))
        return false;
    setUseSkillID(slot.id);
    // Zero marks the first hit: updateSkill then goes through voice, animation and name, and
    // skillAttack notes the player's hp.
    setSkillRefrainCount(0);
    setNextBindingIndex(0);
    return true;
}

// Tries the slots in order and takes the first that passes its roll. False also comes back for a
// concerted attack, which is taken but runs after the other attacks.
bool PuzzleEnemyChr::setEnemySkillData()
{
    std::array<int, SKILLS> rates;
    std::ranges::transform(
        skillSlots, rates.begin(), [this](const EnemySkillSlot& slot) { return effectiveRate(slot); });

    m_skillTurn = false;
    int roll = m_team.nextRandom() % ROLLS;
    for (int i = 0; i < SKILLS; ++i) {
        EnemySkillSlot& slot = skillSlots[i];
        if (slot.id == NO_ID)
            continue;
        // takeSkill is asked only after a passed roll. A slot that fails or is refused costs a new
        // draw, an empty one costs none.
        if (roll > rates[i] || !takeSkill(slot)) {
            roll = m_team.nextRandom() % ROLLS;
            continue;
        }
        slot.turnCounter = 0;
        if (m_skill.kind == EnemySkillKind::CONCERTED_ATTACK) {
            // The team performs it when all others have attacked.
            setState(IDLE);
            setAfterAttackSkillKind(m_skill.kind);
            setAfterAttackSkillState(AFTER_DUE);
            setIsConcertedAttackOn(true);
            setSkillIDAfterAttckSkillConcertedAttack(slot.id);
            return false;
        }
        m_skillTurn = true;
        return true;
    }
    return false;
}

// Gives an APPEARANCE slot its chance while m_isFirstTurn is still set; the first such slot uses
// that up, whether its roll passes or not.
bool PuzzleEnemyChr::setEnemySkillDataTurnBegin(int order)
{
    bool waits = std::exchange(m_isFirstTurn, false); // for the first skill of its kind
    m_skillTurn = false;
    int roll = m_team.nextRandom() % ROLLS;
    for (const EnemySkillSlot& slot : skillSlots) {
        if (slot.id == NO_ID)
            continue;
        const bool appears = waits && slot.condition == EnemySkillSlot::APPEARANCE;
        waits &= !appears;
        if (roll <= (appears ? slot.probability : 0)) {
            // Unlike in setEnemySkillData, a refusal ends the search.
            if (!takeSkill(slot))
                return false;
            m_skillTurn = true;
            begin(SKILL, order);
            return true;
        }
        roll = m_team.nextRandom() % ROLLS;
    }
    return false;
}

// SKILL_WAIT counts waitTime down to 0; the other stages count it up through hasLasted, so there
// it is a head start.
void PuzzleEnemyChr::enterSkillStage(SkillStage stage, float waitTime)
{
    setSubState(stage);
    setWaitTime(waitTime);
}

// Adds the time at each call, so call it once per frame. With length 1 and steps of 0.5 from 0 it
// answers true at the third call, since 1.0 is not above 1.
bool PuzzleEnemyChr::hasLasted(float length, float seconds)
{
    setWaitTime(getWaitTime() + seconds);
    return getWaitTime() > length;
}

// The skill runs: it waits for its turn, the enemy moves, its name shows, it acts, and the enemy rests.
void PuzzleEnemyChr::updateSkill(float seconds)
{
    switch (getSubState()) {
    case SKILL_WAIT:
        // Only the first hit is called off when the player has no hp left; later hits of a
        // repeated skill go on.
        if (getSkillRefrainCount() == 0 && battle().getMyTeam()->getHp() <= 0) {
            enterSkillStage(SKILL_CLOSE, 1);
            return;
        }
        setWaitTime(getWaitTime() - seconds);
        if (getWaitTime() > 0 || (prevSkillUseEnemy && prevSkillUseEnemy->getState() != IDLE))
            return;
        // A later hit skips voice, animation and name, and enters SKILL_ACT with part of its time
        // already counted.
        if (getSkillRefrainCount() > 0) {
            enterSkillStage(SKILL_ACT, BETWEEN_HITS);
            return;
        }
        if (isNamed(m_skill.skill_voice))
            view().playVoice(QNCommon::getVoiceFileName(m_skill.skill_voice));
        m_figure->play("SKILL");
        enterSkillStage(SKILL_ANIMATION, 0);
        return;
    case SKILL_ANIMATION:
        if (!hasLasted(TO_WORD, seconds))
            return;
        view().showEnemySkill(m_skill.text);
        enterSkillStage(SKILL_ACT, 0);
        return;
    case SKILL_ACT:
        if (!hasLasted(TO_ACT, seconds))
            return;
        // Set before skillAttack, because repeatSkill puts the stage back to SKILL_WAIT and must
        // have the last word.
        enterSkillStage(SKILL_CLOSE, nextSkillUseEnemy ? TO_WORD : TO_ACT);
        skillAttack(); // which may ask for another hit
        return;
    default:
        if (!hasLasted(TO_END, seconds))
            return;
        setState(IDLE);
        leaveSkillChain();
    }
}

// Cuts only the link to the enemy before. The one behind still points here, finds this enemy IDLE
// and starts; it cuts that link when it ends itself.
void PuzzleEnemyChr::leaveSkillChain()
{
    if (prevSkillUseEnemy)
        prevSkillUseEnemy->nextSkillUseEnemy = nullptr;
    prevSkillUseEnemy = nullptr;
}

void PuzzleEnemyChr::repeatSkill(float waitTime)
{
    setSkillRefrainCount(getSkillRefrainCount() + 1);
    enterSkillStage(SKILL_WAIT, waitTime);
}

void PuzzleEnemyChr::skillAttack()
{
    setSkillSpendTrun(0);
    skillSlots[0].turnCounter = 0;
    m_production = {-1, -1};
    master().getEnemyProductionData(m_skill.production_id_2, &m_production);
    // Noted at the first hit only, so a repeated skill keeps the hp from before all its hits.
    if (getSkillRefrainCount() == 0)
        battle().getMyTeam()->setEnemySkillBeforeHp(battle().getMyTeam()->getHp());
    const EnemySkillKind* kind = EnemySkillKind::find(m_skill.kind);
    if (kind && kind->act)
        kind->act({*this, m_skill});
    // These show themselves, the first one on the members.
    if (m_skill.kind != EnemySkillKind::BIND && m_skill.kind != EnemySkillKind::CONCERTED_ATTACK)
        view().decorate({getMonsIndex(), m_production.type, m_production.variation});
}

// With a rest of 2 the first call only sets the flag, the second leaves 1, and the third reaches 0
// and answers true. The kind set then makes runAfterAttackSkill discharge the attack.
bool PuzzleEnemyChr::countCharge()
{
    if (getAddedAttackRestTrun() <= 0)
        return false;
    // The phase in which it began to charge does not count.
    if (!getIsAddedAttack()) {
        setIsAddedAttack(true);
        return false;
    }
    setAddedAttackRestTrun(getAddedAttackRestTrun() - 1);
    if (getAddedAttackRestTrun() > 0)
        return false;
    setIsAddedAttack(false);
    setAfterAttackSkillKind(EnemySkillKind::CHARGED_ATTACK);
    return true;
}

void PuzzleEnemyChr::dischargeAttack()
{
    const int damage = rateOf(calcAttack(), getAddedAttackMagnification());
    setAddedAttackMagnification(0);
    setSkillIDAfterAttckSkillSkillAddedAttack(NO_ID);
    battle().addEnemyMonsToMyHpBarEffectWithParam(getMonsIndex(), damage);
}
