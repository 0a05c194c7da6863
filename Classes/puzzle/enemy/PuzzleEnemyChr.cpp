/*
 * Leads one enemy from its master row to its death. In an enemy phase isAttackTurn() counts down
 * and chooses, attackTurn() sets a state, and update() works that state off frame by frame. The
 * ends of the figure's timelines carry it further: a strike follows ATTACK, and death follows the
 * damage timeline once HP is 0. calcRestAttackTurn() must come after attackTurn(), which does
 * nothing while the countdown is above 0. Predicted damage has a path of its own, without rewards
 * or timelines.
 */
#include "puzzle/enemy/PuzzleEnemyChr.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "common/SoundNames.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"

#include <algorithm>
#include <utility>

static constexpr float ATTACK_INTERVAL = 0.2f; // seconds between enemies that attack together

PuzzleEnemyChr::PuzzleEnemyChr(PuzzleEnemyTeam& team, int index)
    : m_team(team),
      m_figure(team.view().enemyFigure(*this))
{
    setMonsIndex(index);
}

PuzzleEnemyChr::~PuzzleEnemyChr() = default;

PuzzleManager& PuzzleEnemyChr::battle() const
{
    return m_team.battle();
}

PuzzleView& PuzzleEnemyChr::view() const
{
    return m_team.view();
}

void PuzzleEnemyChr::createEnemyMonsterObj(const PuzzleEnemyData& data, engine::Point home, Drops drops, bool fixedTurn)
{
    m_data = data;
    m_home = home;
    master().getCharacterData(data.base_id, &m_card);
    setCharactorRegion(m_card.region);
    setHpMax(data.hp);
    setHp(data.hp);
    const int variation = fixedTurn ? 0 : QNCommon::getRandValue(0, 2) - 1;
    // With attack_turn 1 and a variation of -1 the sum is 0; the floor makes it 1, so an enemy
    // never enters with a countdown that has already run out.
    setRestAttackTurn(std::max(data.attack_turn + variation, 1));

    m_drops = drops;
    // The caller's wish for a drop holds only if the data names something to drop.
    m_drops.item &= isNamed(m_card.get_item);
    m_drops.card &= data.drop_character != NO_ID;

    for (int i = 0; i < SKILLS; ++i) {
        const MasterEnemyData::Skill& skill = data.skill[i];
        MasterEnemySkillData row;
        if (!isNamed(skill.id) || !master().getEnemySkillData(skill.id, &row))
            continue;
        // Filled by position: the condition and its rate come from the enemy's row, but the
        // probability comes from the conditions of the skill's row. A slot skipped above keeps
        // NO_ID.
        skillSlots[i] = {skill.id, skill.conditions, skill.rate, row.conditions, row.use_turn, 0};
        MasterProductionData production;
        master().getEnemyProductionData(row.production_id_2, &production);
        view().loadDecoration(production.type, production.variation);
    }
}

// Takes along what calcDamage() and addDamageDirect() read. If either comes to use another value,
// it must be copied here too, or the prediction departs from the real hit.
void PuzzleEnemyChr::copyEnemyChrParameterForPreDamageCalculate(PuzzleEnemyChr* to) const
{
    to->m_data = m_data;
    to->m_card = m_card;
    to->setIsFlag(getIsFlag());
    to->setHp(getHp());
    to->setHpMax(getHpMax());
    to->setCharactorRegion(getCharactorRegion());
    to->setRestAttackTurn(getRestAttackTurn());
    to->setAttackDownTurn(getAttackDownTurn());
    to->setAttackDownPercent(getAttackDownPercent());
    to->setDefenceUpTurn(getDefenceUpTurn());
    to->setDefenceUpPercent(getDefenceUpPercent());
    to->setCoverUpTrun(getCoverUpTrun());
    to->setCoverUpMagnification(getCoverUpMagnification());
}

int PuzzleEnemyChr::getMainAttri() const
{
    return QNCommon::getMainAttribute(getCharactorRegion());
}

int PuzzleEnemyChr::getSubAttri() const
{
    return QNCommon::getSubAttribute(getCharactorRegion());
}

// Expects a single bit, or 0 for recovery: 8 gives UNIT_KAN. Everything not listed, a mask of
// several bits such as 6 included, ends as UNIT_GI.
int PuzzleEnemyChr::getRegionIndexFromRegionValue(int bit)
{
    switch (bit) {
    case 0:
        return UNIT_RECOVER;
    case 2:
        return UNIT_GO;
    case 4:
        return UNIT_SYOKU;
    case 8:
        return UNIT_KAN;
    case 16:
        return UNIT_GUN;
    default:
        return UNIT_GI;
    }
}

void PuzzleEnemyChr::addSimulationDamage(int damage)
{
    m_simulationHp = std::max(m_simulationHp - damage, 0);
    // Once off, the flag stays off until resetSimulationParam().
    m_simulationIsFlag &= m_simulationHp > 0;
}

// Damage

int PuzzleEnemyChr::calcAttack() const
{
    int attack = m_data.atk;
    if (getAttackDownTurn() > 0)
        attack = rateOf(attack, getAttackDownPercent());
    // Goes by the flag, not by the turns: attackTurn() may already have counted the last turn down
    // to 0, and the attack of that turn must still be strengthened.
    if (getIsAtkUp())
        attack = rateOf(attack, getAtkUpPercent());
    return std::max(attack, 1);
}

int PuzzleEnemyChr::calcDamage(const Hit& hit) const
{
    Hit affected = hit;
    // The advantage is applied before the defence is subtracted. If it turns 100 into 200, a
    // defence of 50 leaves 150, not 100.
    affected.attack = battle().getAffinityAttack(hit.attribute, getCharactorRegion(), hit.attack);
    return calcDamageWithDefense(affected);
}

int PuzzleEnemyChr::calcDamageWithDefense(const Hit& hit) const
{
    int damage = hit.attack;
    // Ignoring the defence also skips the changes to it, up and down, but not the shield below.
    if (!hit.ignoreDefence) {
        // A rate of 0 is valid and leaves no defence; only a negative one means the full value.
        int defence = hit.defenceRate >= 0 ? rateOf(m_data.def, hit.defenceRate) : m_data.def;
        defence = m_team.getDefenseFromSkillDefenseDown(defence);
        if (getDefenceUpTurn() > 0 && getDefenceUpPercent() != 0)
            defence = rateOf(defence, getDefenceUpPercent());
        damage -= defence;
    }
    // The product is formed in 64 bits, since damage times rate may exceed an int.
    if (getCoverUpTrun() > 0)
        damage = static_cast<int>(raiseByDecimal(int64_t{damage} * getCoverUpMagnification() / double{FULL_RATE}));
    // An attack of 30 against a defence of 50 gives -20, which becomes 1, or 0 where the hit
    // allows it.
    return std::max(damage, hit.allowZero ? 0 : 1);
}

void PuzzleEnemyChr::addDamage(int damage, int downPercent, int downTurns)
{
    // Further hits on a fallen enemy stop here, so experience and coins are given once.
    if (getHp() <= 0)
        return;
    // Records the whole hit, even beyond the HP that was left: 100 against 30 HP counts as 100.
    DungeonClearInfo::addDamage(damage);
    setHp(std::max(getHp() - damage, 0));
    // A living enemy that acts goes on with it: the battle waits for the end of that.
    if (getHp() == 0 || getState() == IDLE)
        m_figure->play(m_card.category == 3 || m_card.category == 5 ? "DAMAGEtansy" : "DAMAGE");
    if (getHp() > 0) {
        setAttackDown(downPercent, downTurns);
        return;
    }
    // A charged or concerted attack still pending ends with the enemy.
    setAfterAttackSkillState(AFTER_NONE);
    view().playSe(SE_ENEMY_FALLS);
    battle().getMyTeam()->addExp(m_data.exp);
    battle().getMyTeam()->addCoin(rateOf(m_data.drop_coin, DungeonSelect::getCoinPer));
}

void PuzzleEnemyChr::addDamageDirect(int damage, int downPercent, int downTurns)
{
    if (getHp() <= 0)
        return;
    setHp(std::max(getHp() - damage, 0));
    if (getHp() > 0)
        setAttackDown(downPercent, downTurns);
    else
        setIsFlag(false);
}

void PuzzleEnemyChr::actionDamageEffect(int damage)
{
    m_figure->showDamage(damage);
    addDamage(damage);
}

void PuzzleEnemyChr::addHeal(int amount)
{
    if (getHp() >= 1)
        setHp(getHp() + amount);
}

void PuzzleEnemyChr::setAttackDown(int percent, int turns)
{
    // The defaults of addDamage() are -1 and end here, so a plain hit leaves a running attack-down
    // as it is.
    if (percent < 0 || turns < 0)
        return;
    setAttackDownPercent(percent);
    setAttackDownTurn(turns);
}

void PuzzleEnemyChr::actionSkillPoison()
{
    if (isSkillPoison())
        actionDamageEffect(getSkillPoisonDamage());
}

void PuzzleEnemyChr::setSkillTurnDelay(int turns)
{
    setRestAttackTurn(getRestAttackTurn() + turns);
    setSkillSkillTurnDelayFlag(true);
}

// The countdown

void PuzzleEnemyChr::calcRestAttackTurn()
{
    if (getRestAttackTurn() > 0)
        return;
    // Used up even when the forced countdown below wins, so an old shift cannot reach a later
    // countdown.
    const int shift = std::exchange(m_turnShift, 0);
    // Shared by all enemies: the first whose countdown has run out takes it and resets it to -1.
    if (m_compulsionAttackTurn > 0)
        setRestAttackTurn(std::exchange(m_compulsionAttackTurn, -1));
    else
        setRestAttackTurn(std::max(m_data.attack_turn + shift, 1));
}

void PuzzleEnemyChr::shiftCountdown(int turns)
{
    // A running countdown stays at 1 or more: 3 shifted by -5 gives 1. One that has run out keeps
    // the shift for calcRestAttackTurn().
    if (getRestAttackTurn() > 0)
        setRestAttackTurn(std::max(getRestAttackTurn() + turns, 1));
    else
        m_turnShift = turns;
}

// Changes the countdown with each call, so call it once per enemy in a phase.
PuzzleEnemyChr::Turn PuzzleEnemyChr::isAttackTurn()
{
    if (getIsConcertedAttackOn())
        return NO_TURN;
    setRestAttackTurn(getRestAttackTurn() - 1);
    if (getRestAttackTurn() >= 1)
        return NO_TURN;
    // The counters advance before the choice, so that it already includes this attack turn.
    setSkillSpendTrun(getSkillSpendTrun() + 1);
    for (EnemySkillSlot& slot : skillSlots)
        slot.countTurn();
    return setEnemySkillData() ? SKILL_TURN : ATTACK_TURN;
}

void PuzzleEnemyChr::attackTurn(int order)
{
    // Counted before the return below, so the attack-up also runs down in turns without an attack.
    if (getIsAtkUp())
        setAtkUpTurn(getAtkUpTurn() - 1);
    if (getRestAttackTurn() > 0 || getIsConcertedAttackOn())
        return;
    setSkillSkillTurnDelayFlag(false);
    begin(m_skillTurn ? SKILL : ATTACK, order);
}

void PuzzleEnemyChr::begin(State state, int order)
{
    setState(state);
    // Sub-state 0 means waiting; one left over from the last action would skip the wait. An enemy
    // of order 2 waits 0.4 seconds.
    setSubState(0);
    setWaitTime(static_cast<float>(order) * ATTACK_INTERVAL);
}

// Runs as an ordinary attack up to strike(), which then turns to CONFUSED instead of hitting the
// player.
void PuzzleEnemyChr::setOnceConfusedAttack(int order, int rate)
{
    begin(ATTACK, order);
    m_confused = true;
    m_confusedRate = rate;
}

void PuzzleEnemyChr::attackNormal()
{
    battle().addEnemyMonsToMyHpBarEffect(getMonsIndex());
}

void PuzzleEnemyChr::endTurn(bool enemiesActed)
{
    setUseSkillID(NO_ID);
    if (getAtkUpTurn() < 1) {
        setAtkUpTurn(0);
        setAtkUpPercent(0);
        setIsAtkUp(false);
        setSkillEffectAtkUpVariation(-1);
    }
    if (enemiesActed) {
        setAttackDownTurn(std::max(getAttackDownTurn() - 1, 0));
        // The turn in which the enemy strengthened itself does not count.
        setDefenceUpTurn(getDefenceUpTurn() - getIsDefenceUp());
        setIsDefenceUp(getDefenceUpTurn() > 0);
        setCoverUpTrun(getCoverUpTrun() - getIsCoverUp());
        if (getIsCoverUp() && getCoverUpTrun() == 0)
            endCoverUp();
        setIsCoverUp(getCoverUpTrun() > 0);
    }
    setIsConcertedAttackOn(false);
}

// Also runs at death, shield or not. The values are cleared first, so the team picks the next
// target with this shield already gone.
void PuzzleEnemyChr::endCoverUp()
{
    setCoverUpTrun(0);
    setCoverUpMagnification(0);
    setIsCoverUp(false);
    view().removeDecoration({.enemy = getMonsIndex(), .type = SkillDecoration::SHIELD});
    if (battle().getTargetIndex() == getMonsIndex())
        battle().setTargetIndex(m_team.getUseCoverUpEnemyIndex());
}

// Rewards

void PuzzleEnemyChr::dropGetObject()
{
    // One reward per call: a card goes before a treasure, a treasure before an item. What has been
    // collected is passed over.
    if (m_drops.card && !getChrGetIn()) {
        MasterCharacterData card;
        master().getCharacterData(m_data.drop_character, &card);
        battle().dropCard(getMonsIndex(), card.rarity);
    } else if (m_drops.treasure && !getTreasureGetIn()) {
        MasterQuestTreasureData treasure;
        master().getTreasureData(m_data.drop_treasure, &treasure);
        battle().dropCoins(getMonsIndex(), rateOf(treasure.coin, DungeonSelect::getCoinPer));
    } else if (m_drops.item && !getItemGetIn()) {
        battle().dropItem(getMonsIndex(), m_card.get_item, m_data.base_id);
    }
}

void PuzzleEnemyChr::getCard()
{
    setChrGetIn(true);
    battle().getMyTeam()->addTreasureCnt(1);
    battle().getMyTeam()->addGetCharacter(m_data.drop_character, m_data.drop_level, m_card.grow_type);
}

// Frames

void PuzzleEnemyChr::update(float seconds, bool paused)
{
    if (paused) {
        m_figure->pausedUpdate(seconds);
        return;
    }
    m_figure->update(seconds);
    if (getHp() <= 0 && getState() != DEATH) // it falls; then it dies
        return;
    switch (getState()) {
    case ATTACK:
        updateAttack(seconds);
        break;
    case CONFUSED:
        m_confused = false;
        // Must precede the damage: addDamage() shows the blow to a surviving enemy only in IDLE.
        setState(IDLE);
        actionDamageEffect(rateOf(m_data.atk, m_confusedRate));
        break;
    case SKILL:
        updateSkill(seconds);
        break;
    case DEATH:
        // Leaving DEATH at once makes the rewards below come once; with HP at 0, later frames
        // return before the switch.
        setState(IDLE);
        m_figure->die(m_drops.card && !getChrGetIn() ? "SOUL" : "OUT");
        dropGetObject();
        if (m_data.drop_coin > 0)
            battle().addCoinEffect(getMonsIndex());
        endCoverUp();
        break;
    default:
        break;
    }
}

// Sub-states of an attack after its wait
static constexpr int STRIKING = 1, STRUCK = 2;

void PuzzleEnemyChr::updateAttack(float seconds)
{
    // With the player's team beaten, a waiting or running attack is dropped without a hit.
    if (battle().getMyTeam()->getHp() < 1) {
        setState(IDLE);
        return;
    }
    // The timeline may be over before this enemy's turn; it then stays in STRUCK and asks again
    // each frame.
    if (getSubState() == STRUCK && m_team.isTurnOf(*this))
        strike();
    if (getSubState() != 0)
        return;
    setWaitTime(getWaitTime() - seconds);
    if (getWaitTime() > 0)
        return;
    m_team.playEnemyAttackVoice(*this);
    setSubState(STRIKING);
    m_figure->play("ATTACK");
}

void PuzzleEnemyChr::strike()
{
    if (m_confused) {
        setState(CONFUSED);
        return;
    }
    setState(IDLE);
    // While a skill still charges, the plain attack goes on. From AFTER_DUE on it gives way to the
    // after-attack skill.
    if (getAfterAttackSkillState() <= AFTER_CHARGING && !getIsConcertedAttackOn())
        attackNormal();
}

void PuzzleEnemyChr::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline == "DAMAGE" || timeline == "DAMAGEtansy") {
        if (getHp() <= 0)
            setState(DEATH);
    } else if (timeline == "ATTACK") {
        setSubState(STRUCK);
    } else if (timeline == "OUT" || timeline == "SOUL") {
        // Until this timeline ends the flag stays set although HP is 0; isAlive() therefore tests
        // both.
        setIsFlag(false);
    }
}
