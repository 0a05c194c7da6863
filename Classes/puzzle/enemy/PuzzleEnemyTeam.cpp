/*
 * Leads a wave of enemies through its appearance, its attacks and the end of a turn. After
 * initAttackTurn, updateAttackTurn asks the living enemies in order and starts their attacks,
 * stopping at each one that uses a skill until the field is quiet. updateAfterAttackTurn then
 * releases charged and concerted attacks one by one, while update plays them stage by stage
 * through runAfterAttackSkill. The two meet in the enemy's after-attack state: one sets it to
 * AFTER_TAKEN, the other carries it on from there.
 */
#include "puzzle/enemy/PuzzleEnemyTeam.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Clock.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/enemyskill/EnemySkill.h"
#include "records/DungeonSelect.h"

#include <algorithm>
#include <utility>

static constexpr float AFTER_ATTACK_DELAY = 0.5f; // seconds

PuzzleEnemyTeam::PuzzleEnemyTeam(PuzzleManager& battle) : m_battle(battle)
{
    const auto& seeds = DungeonSelect::stageRandomSeed;
    // Without stage seeds the clock gives the start, so the rolls cannot be repeated from the
    // stage.
    turnRandom.setSeed(seeds.empty() ? engine::wallSeconds() : seeds.front());
}

PuzzleEnemyTeam::~PuzzleEnemyTeam() = default;

PuzzleView& PuzzleEnemyTeam::view() const
{
    return m_battle.view();
}

void PuzzleEnemyTeam::update(float seconds, bool paused)
{
    for (const auto& enemy : m_enemies) {
        if (!enemy->getIsFlag())
            continue;
        enemy->update(seconds, paused);
        if (!paused)
            runAfterAttackSkill(*enemy, seconds);
    }
}

// The wave

void PuzzleEnemyTeam::loadEnemyMonsterTexture()
{
    for (const auto& enemy : m_enemies)
        enemy->figure().load();
}

bool PuzzleEnemyTeam::isLoadedEnemyMonsterTexture() const
{
    return std::ranges::all_of(m_enemies, [](const auto& enemy) { return enemy->figure().isLoaded(); });
}

void PuzzleEnemyTeam::setEnemyMonsterTexture()
{
    for (const auto& enemy : m_enemies)
        enemy->figure().build();
}

void PuzzleEnemyTeam::apper()
{
    for (const auto& enemy : m_enemies) {
        if (enemy->isAlive())
            enemy->figure().appear();
    }
}

bool PuzzleEnemyTeam::initAppear()
{
    // Runs once per wave; checkAllIsNone arms it again.
    if (std::exchange(m_isAppearDone, true))
        return false;
    PuzzleEnemyChr* last = nullptr;
    int order = 0;
    for (const auto& enemy : m_enemies) {
        // order counts only those who use a skill. They are linked in both directions, and in
        // updateSkill each waits for the one before it to be IDLE.
        if (!enemy->isAlive() || !enemy->setEnemySkillDataTurnBegin(order))
            continue;
        ++order;
        enemy->prevSkillUseEnemy = last;
        if (last)
            last->nextSkillUseEnemy = enemy.get();
        last = enemy.get();
    }
    return order > 0;
}

// Dead enemies are copied too, so positions stay the same. The copy has its own turnRandom, so
// rolls on it leave those of the battle alone.
std::unique_ptr<PuzzleEnemyTeam> PuzzleEnemyTeam::copyTeamForSimulation() const
{
    auto copy = std::make_unique<PuzzleEnemyTeam>(m_battle);
    copy->setSkillDefenseDownTurn(getSkillDefenseDownTurn());
    copy->setSkillDefenseDownPercent(getSkillDefenseDownPercent());
    for (const auto& enemy : m_enemies) {
        copy->m_enemies.push_back(std::make_unique<PuzzleEnemyChr>(*copy, enemy->getMonsIndex()));
        enemy->copyEnemyChrParameterForPreDamageCalculate(copy->m_enemies.back().get());
    }
    return copy;
}

// Queries

PuzzleEnemyChr* PuzzleEnemyTeam::getEnemyMonsFromIndex(int index) const
{
    return index >= 0 && index < count() ? m_enemies[index].get() : nullptr;
}

bool PuzzleEnemyTeam::checkAllHpZero() const
{
    return std::ranges::none_of(m_enemies, [](const auto& enemy) { return enemy->getHp() > 0; });
}

bool PuzzleEnemyTeam::checkAllIsNone()
{
    if (std::ranges::any_of(m_enemies, [](const auto& enemy) { return enemy->getIsFlag(); }))
        return false;
    // Not a mere question: this lets initAppear run for the next wave.
    m_isAppearDone = false;
    return true;
}

bool PuzzleEnemyTeam::isAllState(int state) const
{
    // Enemies out of play pass, so a wave with nobody left answers true.
    return std::ranges::all_of(
        m_enemies, [&](const auto& enemy) { return !enemy->getIsFlag() || enemy->getState() == state; });
}

bool PuzzleEnemyTeam::isAttack() const
{
    return std::ranges::any_of(m_enemies,
        [](const auto& enemy) { return enemy->getState() == PuzzleEnemyChr::ATTACK && enemy->getSubState() == 0; });
}

bool PuzzleEnemyTeam::isDeath(int index) const
{
    const PuzzleEnemyChr* enemy = getEnemyMonsFromIndex(index);
    return !enemy || !enemy->getIsFlag();
}

int PuzzleEnemyTeam::getAliveMonsCnt() const
{
    return static_cast<int>(std::ranges::count_if(m_enemies, [](const auto& enemy) { return enemy->isAlive(); }));
}

// Takes the first match by position, dead or alive; a test that minds the difference must ask for
// it.
template <class Test>
int PuzzleEnemyTeam::indexOf(Test test) const
{
    const auto found = std::ranges::find_if(m_enemies, [&](const auto& enemy) { return test(*enemy); });
    return found == m_enemies.end() ? -1 : (*found)->getMonsIndex();
}

int PuzzleEnemyTeam::checkEndTouchMons(engine::Point point) const
{
    return indexOf([&](const PuzzleEnemyChr& enemy) { return enemy.getIsFlag() && enemy.isInRectMonsSprite(point); });
}

// Of several shields the last one wins: with positions 1 and 3 the answer is 3, where indexOf
// would give 1.
int PuzzleEnemyTeam::getUseCoverUpEnemyIndex() const
{
    int last = -1;
    for (const auto& enemy : m_enemies) {
        if (enemy->isAlive() && enemy->getCoverUpTrun() > 0)
            last = enemy->getMonsIndex();
    }
    return last;
}

int PuzzleEnemyTeam::getGetCardEnemyNo() const
{
    return indexOf([](const PuzzleEnemyChr& enemy) { return enemy.drops().card; });
}

int PuzzleEnemyTeam::getGetItemEnemyNo() const
{
    return indexOf([](const PuzzleEnemyChr& enemy) { return enemy.drops().item; });
}

// The enemy phase. Enemies attack together, but one that uses a skill acts alone.

void PuzzleEnemyTeam::initAttackTurn()
{
    // Must be reset before each enemy phase: left at ASKED_ALL, updateAttackTurn would answer true
    // at once and nobody would attack.
    m_attackPhase = ASKING;
    m_attackIndex = m_afterAttackIndex = 0;
    setCatenaDamage(0);
    setCatenaResultDamage(0);
    setIsCatenaAttack(false);
    // The generator is seeded with its own next number, so the rolls of this phase follow from
    // that one seed.
    turnRandom.setSeed(turnRandom.next());
    m_attackVoicePlayed = false;
}

// With attackers at 0, 1 and 3 and a skill user at 2, one call starts 0 and 1, a later one starts
// 2 alone, and after that comes 3. True means that all have been asked, not that their attacks are
// over.
bool PuzzleEnemyTeam::updateAttackTurn()
{
    if (m_attackPhase == ASKED_ALL)
        return true;
    if (m_attackPhase == WAITING) {
        // SOLDIER objects still on the field hold the phase up as much as busy enemies do.
        if (isAllState(PuzzleEnemyChr::IDLE) && !m_battle.isPuzzleObjsFromType(PuzzleObj::SOLDIER))
            m_attackPhase = ASKING;
        return false;
    }

    int together = 0;
    for (; m_attackIndex < count(); ++m_attackIndex) {
        PuzzleEnemyChr& enemy = *m_enemies[m_attackIndex];
        if (!enemy.isAlive())
            continue;
        const PuzzleEnemyChr::Turn turn = enemy.isAttackTurn();
        if (turn == PuzzleEnemyChr::ATTACK_TURN)
            enemy.attackTurn(together++);
        if (turn != PuzzleEnemyChr::SKILL_TURN)
            continue;
        m_attackPhase = WAITING;
        // Alone, it starts now and the index moves on. Otherwise the index stays, so the same
        // enemy is the first to be asked after the wait, when together is 0 again.
        if (together == 0) {
            enemy.attackTurn(0);
            ++m_attackIndex;
        } else {
            enemy.setRestAttackTurn(1); // and is asked again once the others are done
        }
        return false;
    }
    m_attackPhase = ASKED_ALL;
    return true;
}

// Blows land in the enemies' order, each after what the one before has brought on, however long their animations take.
bool PuzzleEnemyTeam::isTurnOf(const PuzzleEnemyChr& striker) const
{
    const auto isBefore = [&](const auto& enemy) {
        return enemy->isAlive() && enemy->getState() == PuzzleEnemyChr::ATTACK
               && enemy->getMonsIndex() < striker.getMonsIndex();
    };
    return std::ranges::none_of(m_enemies, isBefore) && !m_battle.isPuzzleObjsFromType(PuzzleObj::SOLDIER);
}

void PuzzleEnemyTeam::playEnemyAttackVoice(const PuzzleEnemyChr& enemy)
{
    // The order matters: a dead enemy does not use up the one voice of the phase. A living one
    // without a named voice does.
    if (!enemy.isAlive() || std::exchange(m_attackVoicePlayed, true))
        return;
    const std::string& voice = enemy.data().attack_voice;
    if (isNamed(voice))
        view().playVoice(QNCommon::getVoiceFileName(voice));
}

// After all attacks: charged ones count down and go off, concerted ones are called.

bool PuzzleEnemyTeam::updateAfterAttackTurn()
{
    // One at a time, because the whole team shares m_afterAttackSkill. The states are compared by
    // size, so their order in the enum matters.
    const auto runs = [](const auto& enemy) {
        return enemy->isAlive() && enemy->getAfterAttackSkillState() >= PuzzleEnemyChr::AFTER_TAKEN;
    };
    if (std::ranges::any_of(m_enemies, runs))
        return false;
    for (; m_afterAttackIndex < count(); ++m_afterAttackIndex) {
        PuzzleEnemyChr& enemy = *m_enemies[m_afterAttackIndex];
        if (!enemy.isAlive())
            enemy.setAfterAttackSkillState(PuzzleEnemyChr::AFTER_NONE);
        // countCharge changes the count, so it is called only for an enemy that is charging, after
        // its state has been checked.
        const bool goesOff = enemy.getAfterAttackSkillState() == PuzzleEnemyChr::AFTER_CHARGING && enemy.countCharge();
        if (!goesOff && enemy.getAfterAttackSkillState() != PuzzleEnemyChr::AFTER_DUE)
            continue;
        // For a concerted attack the index stays here: runAfterAttackSkill may put the enemy back
        // to AFTER_CHARGING when it ends, and its charge is then counted in the same phase.
        enemy.setAfterAttackSkillState(PuzzleEnemyChr::AFTER_TAKEN);
        // Who called the others may have a charge to count as well.
        if (goesOff)
            ++m_afterAttackIndex;
        return false;
    }
    return true;
}

bool PuzzleEnemyTeam::isAfterAttackSkillActting() const
{
    return std::ranges::any_of(m_enemies, [](const auto& enemy) {
        // An attack that is due counts as well as one that runs; mere charging does not.
        return enemy->isAlive() && enemy->getAfterAttackSkillState() > PuzzleEnemyChr::AFTER_CHARGING;
    });
}

void PuzzleEnemyTeam::runAfterAttackSkill(PuzzleEnemyChr& enemy, float seconds)
{
    using Enemy = PuzzleEnemyChr;
    // Both kinds go through the same stages; the kind picks the skill id, the length of the
    // animation and the effect.
    const bool isCharged = enemy.getAfterAttackSkillKind() == EnemySkillKind::CHARGED_ATTACK;
    switch (enemy.getAfterAttackSkillState()) {
    case Enemy::AFTER_TAKEN:
        master().getEnemySkillData(isCharged ? enemy.getSkillIDAfterAttckSkillSkillAddedAttack()
                                             : enemy.getSkillIDAfterAttckSkillConcertedAttack(),
            &m_afterAttackSkill);
        enemy.setWaitTime(AFTER_ATTACK_DELAY);
        enemy.setAfterAttackSkillState(Enemy::AFTER_DELAY);
        return;
    case Enemy::AFTER_DELAY:
        // Asked in each frame of the delay, before anything is shown. The closing then starts with
        // 1 second already counted.
        if (m_battle.getMyTeam()->getHp() <= 0) { // nobody is left to act on
            enemy.setAfterAttackSkillState(Enemy::AFTER_CLOSE);
            enemy.setWaitTime(1);
            return;
        }
        enemy.setWaitTime(enemy.getWaitTime() - seconds);
        if (enemy.getWaitTime() > 0)
            return;
        enemy.figure().play("SKILL");
        enemy.setAfterAttackSkillState(Enemy::AFTER_ANIMATION);
        // From -TO_WORD the timer has to climb through twice TO_WORD, so a charged attack leaves
        // more time before its name shows.
        enemy.setWaitTime(isCharged ? -Enemy::TO_WORD : 0);
        return;
    case Enemy::AFTER_ANIMATION:
        if (!enemy.hasLasted(Enemy::TO_WORD, seconds))
            return;
        view().showEnemySkill(m_afterAttackSkill.text);
        enemy.setAfterAttackSkillState(Enemy::AFTER_ACT);
        enemy.setWaitTime(0);
        return;
    case Enemy::AFTER_ACT:
        if (!enemy.hasLasted(Enemy::TO_ACT, seconds))
            return;
        enemy.setAfterAttackSkillState(Enemy::AFTER_CLOSE);
        // The closing counts on from TO_ACT, so it lasts only TO_END less TO_ACT.
        enemy.setWaitTime(Enemy::TO_ACT);
        if (isCharged)
            enemy.dischargeAttack();
        else
            exeConcertedSkillEffect(enemy);
        return;
    case Enemy::AFTER_CLOSE:
        if (!enemy.hasLasted(Enemy::TO_END, seconds))
            return;
        enemy.setAfterAttackSkillKind(-1);
        // A charge still running goes back to updateAfterAttackTurn, which counts it down.
        enemy.setAfterAttackSkillState(enemy.getAddedAttackRestTrun() > 0 ? Enemy::AFTER_CHARGING : Enemy::AFTER_NONE);
        return;
    default:
        return;
    }
}

void PuzzleEnemyTeam::exeConcertedSkillEffect(PuzzleEnemyChr& leader)
{
    view().decorate({.enemy = leader.getMonsIndex(), .type = SkillDecoration::CONCERTED_ATTACK});
    for (const auto& enemy : m_enemies) {
        if (enemy->isAlive())
            enemy->concertedAttack();
    }
    leader.setSkillIDAfterAttckSkillConcertedAttack(NO_ID);
    leader.setIsConcertedAttackOn(false);
}

// The end of a turn

void PuzzleEnemyTeam::calcRestAttackTurn()
{
    for (const auto& enemy : m_enemies) {
        if (enemy->isAlive())
            enemy->calcRestAttackTurn();
    }
}

void PuzzleEnemyTeam::endTurn(bool enemiesActed)
{
    for (const auto& enemy : m_enemies) {
        if (enemy->isAlive())
            enemy->endTurn(enemiesActed);
    }
    // The weakened defence is counted only in turns where the enemies acted: 2 falls to 1, then to
    // 0. At 0 the icon goes too; the percent stays, but isSkillDefenseDown no longer lets it
    // count.
    if (!enemiesActed || getSkillDefenseDownTurn() <= 0)
        return;
    setSkillDefenseDownTurn(getSkillDefenseDownTurn() - 1);
    if (getSkillDefenseDownTurn() == 0)
        setSkillDefenseDownFlag(0);
}

// Skills of the player's team

void PuzzleEnemyTeam::setSkillDefenseDown(int percent, int turns, int flag)
{
    // A new effect replaces the old one; neither percent nor turns add up.
    setSkillDefenseDownPercent(percent);
    setSkillDefenseDownTurn(turns);
    setSkillDefenseDownFlag(flag);
}

int PuzzleEnemyTeam::getDefenseFromSkillDefenseDown(int defence) const
{
    // The percent is the share of the defence that stays, not the share taken off.
    return isSkillDefenseDown() ? rateOf(defence, getSkillDefenseDownPercent()) : defence;
}

void PuzzleEnemyTeam::setOnceConfusedAttack(int rate)
{
    // Counts the living only, so dead enemies leave no gap in the order.
    int order = 0;
    for (const auto& enemy : m_enemies) {
        if (enemy->isAlive())
            enemy->setOnceConfusedAttack(order++, rate);
    }
}

void PuzzleEnemyTeam::actionSkillRatioDamage(int rate, int hit)
{
    for (const auto& enemy : m_enemies) {
        if (!enemy->isAlive())
            continue;
        const int whole = rateOf(enemy->getMyTeamGravitySkillEffectValue(), rate);
        // The third hit takes what the division leaves: 100 falls as 33, 33 and 34, and 2 as 0, 0
        // and 2. The last hit is at least 1, even from 0. The parts add up only if the gravity
        // value stays the same over the three hits.
        enemy->actionDamageEffect(hit < 3 ? whole / 3 : std::max(whole / 3 + whole % 3, 1));
    }
}

void PuzzleEnemyTeam::actionSkillPoison()
{
    for (const auto& enemy : m_enemies) {
        if (enemy->isAlive())
            enemy->actionSkillPoison();
    }
}

// The tutorial

void PuzzleEnemyTeam::setAllTargetTouchFlag(bool able)
{
    for (const auto& enemy : m_enemies)
        enemy->setTargetTouchFlag(able);
}

void PuzzleEnemyTeam::ableTargetTouch(int index)
{
    // The other enemies keep their flags, so call setAllTargetTouchFlag(false) first if this is to
    // be the only one. An index outside the wave does nothing.
    if (PuzzleEnemyChr* enemy = getEnemyMonsFromIndex(index))
        enemy->setTargetTouchFlag(true);
}
