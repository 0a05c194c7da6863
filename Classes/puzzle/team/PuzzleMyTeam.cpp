/*
 * Holds what the five members share in a battle: HP and heal, the effects that skills leave on the
 * team, and the turns these still last. Set-up lets the leaders act and then sums up the members;
 * each turn clears the old leader effects before the leaders act again, and endTurn() counts the
 * lasting effects down. Enemy damage runs through getReduceDamage() into takeDamage(), after which
 * the leaders may answer if the team still stands. Work on the battle goes over present(), while
 * resets go over all places, so that an empty one keeps nothing old. Rewards are gathered in
 * DungeonClearInfo, and a change of deck is played step by step from updateChangeAnimation().
 */
#include "puzzle/team/PuzzleMyTeam.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "common/SoundNames.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "protocol/ProgressStates.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/enemy/PuzzleEnemyTeam.h"
#include "puzzle/enemyskill/EnemySkill.h"
#include "puzzle/leaderskill/LeaderSkill.h"
#include "records/DungeonClearInfo.h"
#include "records/PuzzleReward.h"
#include "save/CharacterParameter.h"
#include "save/TeamParameter.h"

#include <algorithm>
#include <limits>

// Their draws for the turn seeds follow the order in which they stand.
static constexpr int SET_UP_ORDER[] = {1, 0, 2, 4, 3};

static constexpr float CHANGE_INTERVAL = 0.2f; // seconds between the members of the next deck
static constexpr int REWARDS_MAX = 10;         // cards and items of a battle

PuzzleMyTeam::PuzzleMyTeam(PuzzleManager& battle) : m_battle(battle)
{
    // Binds a pointer to the master data manager, not a copy, so the manager has to outlive every
    // use of the table.
    finisherTable = std::bind_front(&QNMasterDataManager::getFinisherData, &master());
    for (int i = 0; i < MEMBERS; ++i)
        m_members[i] = std::make_unique<PuzzleMyChr>(*this, i);
    // The bar's constructor already calls view() on this team. That works because m_battle is set
    // in the initialiser list.
    m_hpBar = std::make_unique<PuzzleMyHpBar>(*this);
}

PuzzleMyTeam::~PuzzleMyTeam() = default;

PuzzleView& PuzzleMyTeam::view() const
{
    return m_battle.view();
}

void PuzzleMyTeam::update(float seconds)
{
    m_hpBar->update(seconds);
    for (PuzzleMyChr* member : present())
        member->update(seconds);
}

// Set-up

void PuzzleMyTeam::setTeamParameter(TeamParameter* team, bool resetHp)
{
    // The leaders act before the sums are made, so that what they change in a member's HP or heal
    // counts in the totals.
    m_teamParameter = team;
    for (PuzzleMyChr* leader : leaders())
        leader->exePuzzleSceneInLeaderSkill();

    int hp = 0, heal = 0, fromHealUp = getFromHealUpPercent();
    for (const PuzzleMyChr* member : present()) {
        hp += member->getHp();
        heal += member->getHeal();
        fromHealUp |= member->getFromHealUpPercent();
    }
    setHeal(heal);
    setFromHealUpPercent(fromHealUp);
    // Without resetHp both the HP and their maximum stay as they were; heal and its flags are
    // replaced in either case.
    if (resetHp) {
        setHpMax(hp);
        setHp(hp);
    }
}

void PuzzleMyTeam::setInitGameParam(int voiceMember)
{
    setPlayVoiceChrIndex(voiceMember);
    setInitGameParamForMyChr(true);
}

void PuzzleMyTeam::setInitGameParamForMyChr(bool withFigures)
{
    for (const int index : SET_UP_ORDER) {
        PuzzleMyChr& member = *getMyChr(index);
        if (withFigures)
            member.figure().showCard();
        // An empty place still shows its card, but has no parameters to set up.
        if (member.getIsFlag())
            member.setInitParam();
    }
}

void PuzzleMyTeam::resetSkillForChangeDeck()
{
    resetRecoverEveryTurn();
    for (const auto& member : m_members)
        member->resetSkillAttackUp();
}

// Has to come before the leaders act for a battle again: move time is added up and the flags are
// or-ed, so old values would pile up under the new ones. The percentages are factors, hence 1 as
// the neutral value.
void PuzzleMyTeam::resetPuzzleSceneInLeaderSkill()
{
    for (const auto& member : m_members) {
        member->setHpUpPercent(1);
        member->setHealUpPercent(1);
        member->setFromHealUpPercent(0);
    }
    setFromHealUpPercent(0);
    setLeaderSkillUnitMoveTimeAddValue(0);
    setLeaderSkillUnitMoveTimeAddValueFromChr(0);
    m_nature = {};
}

// Turns

void PuzzleMyTeam::initTurnBegin(int turn, bool atWaveStart)
{
    setHpRecoverRemain(0);
    setComboEndHealStock(0);
    exeTurnBeginLeaderSkill(turn, atWaveStart);
    // Works the board's units out anew from the turns left, so an effect that endTurn() counted
    // down to 0 ends here.
    refrectSkillSpecificAddUnit();
    for (const auto& member : m_members) {
        // A recovery for several turns is not lost by this, as startRecoverEveryTurn() has kept
        // the id of the drawn skill.
        member->setIsUseRandomSkill(false);
        member->initTurnBegin();
    }
    m_turnAttackSeed = QNCommon::getRandValueArc4(0, std::numeric_limits<int>::max());
    setIsTurnEndRecover(false);
    setIsAttackAfterRecover(false);
}

void PuzzleMyTeam::initPuzzleAlignCheck()
{
    for (const auto& member : m_members) {
        member->setIsUseRandomSkill(false);
        member->initForMovePuzzleActionStateAlignCheck();
    }
}

void PuzzleMyTeam::calcSkillTurn(int combo)
{
    for (PuzzleMyChr* member : present())
        member->calcSkillTurn(combo);
}

// Three clocks run here: the members end each turn, the damage reduction counts only turns in
// which enemies acted, and the rest counts only turns with a drag.
void PuzzleMyTeam::endTurn(int combo, bool enemiesActed, bool dragged)
{
    for (PuzzleMyChr* member : present())
        member->endTurn();
    if (enemiesActed)
        setSkillDamageDownTurn(std::max(getSkillDamageDownTurn() - 1, 0));
    if (!dragged)
        return;
    exeTurnEndLeaderSkill(combo, false);
    setSkillRegionDamageUpTurn(std::max(getSkillRegionDamageUpTurn() - 1, 0));
    setSkillInvalidDamageTurn(std::max(getSkillInvalidDamageTurn() - 1, 0));
    setSkillSpecificAddUnitTurn(std::max(getSkillSpecificAddUnitTurn() - 1, 0));

    // The count may be set while the ban is not yet in force. With 2 turns, the first turn end
    // puts the ban in force, the second leaves 1, and the third reaches 0 and lifts it.
    if (getBannedTrun() < 1)
        return;
    // The turn in which an enemy forbade it does not count.
    if (!getIsBannedRecoverByRecoverUnit()) {
        setIsBannedRecoverByRecoverUnit(true);
        m_battle.getUnitManager()->followBan();
        return;
    }
    setBannedTrun(getBannedTrun() - 1);
    if (getBannedTrun() <= 0)
        endBannedRecover();
}

void PuzzleMyTeam::endBannedRecover()
{
    setIsBannedRecoverByRecoverUnit(false);
    setIsPreBannedRecoverByRecoverUnitedTrun(false);
    setBannedTrun(0);
    m_battle.getUnitManager()->banRecover(false);
}

// HP

void PuzzleMyTeam::addRecover(int amount, bool trackOverflow)
{
    view().playSe(SE_RECOVERY);
    // Measured before the HP change: at 900 of 1000, a recovery of 300 leaves 200 over and HP of
    // 1000. The leader skills after the attack are told this rest.
    if (trackOverflow)
        setHpRecoverRemain(std::max(getHp() + amount - getHpMax(), 0));
    // HP that a skill has raised beyond the maximum are left alone; the min() would otherwise pull
    // them down.
    if (getHp() <= getHpMax())
        setHp(std::min(getHp() + std::max(amount, 0), getHpMax()));
}

// Judged by the share of the maximum: of 1000, a recovery of 290 gives 0, 400 gives 1, and 500 or
// more gives 2.
int PuzzleMyTeam::getHealEffectKind(int amount) const
{
    const float part = static_cast<float>(amount) / static_cast<float>(getHpMax());
    return part < 0.3f ? 0 : part < 0.5f ? 1 : 2;
}

int PuzzleMyTeam::addIncreaseRecover(int amount, int cap)
{
    // The flag stands once a recovery has gone beyond the maximum. Until
    // checkIncreaseRecoverStatus() clears it, a further one ends at the maximum at most.
    if (!getIncreaseRecoverMaxOver())
        return addIncreaseRecoverForLeaderSkill(amount, cap);
    view().playSe(SE_RECOVERY);
    setHp(std::min(getHp() + amount, getHpMax()));
    return std::max(amount, 0);
}

int PuzzleMyTeam::addIncreaseRecoverForLeaderSkill(int amount, int cap)
{
    view().playSe(SE_RECOVERY);
    if (getHp() + amount > getHpMax()) {
        setIncreaseRecoverMaxOver(true);
        // With 900 of 1000 HP, an amount of 500 and a cap of 1200, 300 are added. A cap of 800
        // still lets the HP reach 1000, and taking the present HP into the max() keeps the
        // difference from going below 0.
        if (cap >= 0) // it limits only what goes beyond the maximum
            amount = std::min(amount, std::max({cap, getHpMax(), getHp()}) - getHp());
    }
    setHp(getHp() + amount);
    return std::max(amount, 0);
}

// Runs after damage, so that going beyond the maximum is possible again as soon as the HP are back
// within it.
void PuzzleMyTeam::checkIncreaseRecoverStatus()
{
    if (getHp() <= getHpMax())
        setIncreaseRecoverMaxOver(false);
}

int PuzzleMyTeam::getHpRate() const
{
    // Widened to 64 bits before the multiplication, which could overflow an int, and multiplied
    // before the division, which would otherwise drop the fraction. A maximum of 0 counts as 0.
    return getHpMax() > 0 ? static_cast<int>(int64_t{getHp()} * FULL_RATE / getHpMax()) : 0;
}

void PuzzleMyTeam::setDamageReduce(const ReduceDamage& reduce)
{
    m_reduceDamages.push_back(reduce);
}

// Order matters: the leaders' reductions come first, one on the result of the other, then the
// skill's percentage, then the chance to take nothing.
int PuzzleMyTeam::getReduceDamage(int attri, int damage, bool catena)
{
    for (PuzzleMyChr* leader : leaders())
        leader->exeActionDamageReduceLeaderSkillWithHPMaginification();
    // An attack with several main attributes is judged by its lowest bit alone: main 6 gives 2.
    // Without a main attribute this is 0, and no reduction applies.
    const int main = QNCommon::getMainAttribute(attri), lowest = main & -main;
    for (const ReduceDamage& reduce : m_reduceDamages) {
        if (!(reduce.regionMask & lowest))
            continue;
        // Each step drops the decimals and passes its result on: 1000 with two factors of 0.5
        // becomes 500 and then 250.
        const int reduced = static_cast<int>(static_cast<float>(damage) * reduce.factor);
        // The player is told of a skill only when it changed the number, so not for a hit of 0.
        if (reduced != damage)
            m_battle.addLeaderSkillInfoFromChrFlag(reduce.infoFlags);
        damage = reduced;
    }
    // Those that depend on the team's HP are worked out for each hit.
    std::erase_if(m_reduceDamages, [](const ReduceDamage& reduce) { return reduce.onlyThisHit; });

    if (isSkillDamageDown())
        damage = rateOf(damage, getSkillDamageDownPercent());
    if (isSkillInvalidDamage()) {
        // One roll decides about a whole chain.
        if (!catena || getIsFirstAttackOfCatenaAttack())
            setReduceDamageRandValue(QNCommon::getRandValue(1, FULL_RATE));
        // The later hits of the chain then reuse the kept roll. Whoever starts a chain has to set
        // the flag again.
        if (catena)
            setIsFirstAttackOfCatenaAttack(false);
        // The roll starts at 1, so a percentage of 0 never succeeds and one of FULL_RATE always
        // does.
        if (getSkillInvalidDamagePercent() >= getReduceDamageRandValue())
            damage = 0;
    }
    return damage;
}

void PuzzleMyTeam::showDamage(int damage)
{
    view().shake(0.5f, {4, 12}, {0.15f, 0.05f});
    // The number is only added up here and stays until setDamageActionOut() is called on the bar.
    m_hpBar->setDamageAction(damage);
}

// The HP may go below 0.
void PuzzleMyTeam::takeDamage(int damage)
{
    // The HP before the hit must reach the threshold and the hit must be deadly. Then the team
    // keeps hpLeft, however large the damage is.
    const bool survives = m_nature.active && getHpRate() >= m_nature.threshold && getHp() - damage <= 0;
    if (survives)
        m_battle.addLeaderSkillInfoFromChrFlag(m_nature.infoFlags);
    setHp(survives ? m_nature.hpLeft : getHp() - damage);
    checkIncreaseRecoverStatus();
}

void PuzzleMyTeam::addDamage(int attri, int damage, int enemy)
{
    const int before = getHp(), reduced = getReduceDamage(attri, damage, false);
    // A team that is already down shows no further number, though the hit is still worked out.
    if (before > 0)
        showDamage(reduced);
    takeDamage(reduced);
    // The leaders answer only when the team has survived. Otherwise the HP are brought up to 0,
    // since takeDamage() may have left them below.
    if (getHp() > 0)
        exeDamageAfterLeaderSkill(enemy, reduced);
    else
        setHp(0);
    addDamageHistory(before, damage, reduced);
}

// One hit of a chain. The enemy team keeps two sums, before and after reduction, and they have to
// be cleared before a new chain. Leaders and history wait for the last hit and then see the chain
// as a single attack.
void PuzzleMyTeam::addDamageCatenaAttack(int attri, int damage, int enemy, bool last)
{
    PuzzleEnemyTeam& enemies = *m_battle.getEnemyTeam();
    const int reduced = getReduceDamage(attri, damage, true);
    enemies.setCatenaDamage(enemies.getCatenaDamage() + damage);
    enemies.setCatenaResultDamage(enemies.getCatenaResultDamage() + reduced);
    showDamage(reduced); // all hits of the chain, also those after the deadly one
    takeDamage(reduced);
    // Done after each hit, as takeDamage() may go below 0 and the next hit starts from this value.
    setHp(std::max(getHp(), 0));
    if (!last)
        return;
    if (getHp() > 0)
        exeDamageAfterLeaderSkill(enemy, enemies.getCatenaResultDamage());
    // The HP here are those from before the whole chain, so getEnemySkillBeforeHp() must have been
    // set before its first hit.
    addDamageHistory(getEnemySkillBeforeHp(), enemies.getCatenaDamage(), enemies.getCatenaResultDamage());
}

// Damage by a member's own skill bypasses the reductions, the leaders' answer and the history. No
// later hit is awaited, so the number is sent off at once.
void PuzzleMyTeam::addDamageFromMyChrSkill(int damage)
{
    view().playSe(SE_DAMAGE);
    if (getHp() > 0) {
        m_hpBar->setDamageAction(damage);
        m_hpBar->setDamageActionOut();
    }
    setHp(std::max(getHp() - damage, 0));
    checkIncreaseRecoverStatus();
}

// Splits the damage over three hits, and the third takes the remainder: 100 becomes 33, 33 and 34.
// The HP are not touched here; the effect is started with the damage it carries.
void PuzzleMyTeam::actionSkillRatioDamage(int ratio, int hit, int base, int enemy)
{
    const int whole = rateOf(base, ratio);
    const int damage = std::max(whole / 3 + (hit == 3 ? whole % 3 : 0), 0);
    view().playSe(SE_DAMAGE);
    if (getHp() > 0 && damage > 0)
        m_battle.addEnemyMonsToMyHpBarEffectWithParam(enemy, damage);
}

void PuzzleMyTeam::addDamageHistory(int before, int attack, int damage)
{
    // Needs the HP after the hit. The first deadly attack is kept, and later ones do not overwrite
    // it.
    if (getHp() <= 0 && !damageHistory.isHistory)
        damageHistory = {true, before, damage, attack};
}

// What skills leave on the team

void PuzzleMyTeam::setSkillDamageDown(int percent, int turns, int variation)
{
    setSkillDamageDownPercent(percent);
    setSkillDamageDownTurn(turns);
    setSkillDamageDownVariation(variation);
}

void PuzzleMyTeam::setSkillInvalidDamage(int percent, int turns)
{
    setSkillInvalidDamagePercent(percent);
    setSkillInvalidDamageTurn(turns);
}

void PuzzleMyTeam::setSkillRegionDamageUp(int region, int percent, int turns)
{
    setSkillRegionDamageUpRegion(region);
    setSkillRegionDamageUpPercent(percent);
    setSkillRegionDamageUpTurn(turns);
    // The board is told at once, so the units change within the running turn.
    m_battle.getUnitManager()->changeSkillRegionDamageUpUnit(region);
}

void PuzzleMyTeam::setSkillSpecificAddUnit(int region, int turns)
{
    setSkillSpecificAddUnitRegion(region);
    setSkillSpecificAddUnitTurn(turns);
    refrectSkillSpecificAddUnit();
}

void PuzzleMyTeam::refrectSkillSpecificAddUnit()
{
    UnitManager& board = *m_battle.getUnitManager();
    // The default comes first, so that the units of an earlier region do not stay when the effect
    // has ended or changed.
    board.setDefaultUseUnit();
    if (isSkillSpecificAddUnit())
        board.setUseUnitFromRegion(getSkillSpecificAddUnitRegion());
}

int PuzzleMyTeam::getDamageFromSkillRegionDamageUp(int region, int damage) const
{
    const bool applies =
        isSkillRegionDamageUp() && QNCommon::isContainAttribute(region, getSkillRegionDamageUpRegion());
    return applies ? rateOf(damage, getSkillRegionDamageUpPercent()) : damage;
}

bool PuzzleMyTeam::getIsUsetRecoverEveryTurn() const
{
    return std::ranges::any_of(present(), [](const PuzzleMyChr* member) { return member->getIsUseRecoverEveryTurn(); });
}

// The members keep their own marks beside the team's count, so both have to be cleared together.
void PuzzleMyTeam::resetRecoverEveryTurn()
{
    setRestTurnRecoverEveryTurn(0);
    for (const auto& member : m_members)
        member->setIsUseRecoverEveryTurn(false);
}

// Takes turns off each listed kind. A ban that still waits for the end of its turn is not
// shortened, as it is not yet in force.
void PuzzleMyTeam::recoverStatusAbnormity(const std::vector<int>& kinds, int turns)
{
    for (const int kind : kinds) {
        if (kind == EnemySkillKind::BIND) {
            for (PuzzleMyChr* member : present())
                member->shortenBind(turns);
        } else if (kind == EnemySkillKind::BAN_RECOVER && getIsBannedRecoverByRecoverUnit()) {
            setBannedTrun(getBannedTrun() - turns);
            if (getBannedTrun() <= 0)
                endBannedRecover();
        }
    }
}

// Asks the same conditions as recoverStatusAbnormity(), so change both together; otherwise a cure
// could be offered that does nothing.
bool PuzzleMyTeam::isExtistRecoverableStatusAbnormity(const std::vector<int>& kinds) const
{
    const bool bound = std::ranges::any_of(present(), [](const PuzzleMyChr* member) { return member->getIsBind(); });
    return std::any_of(kinds.begin(), kinds.end(), [&](int kind) {
        return (kind == EnemySkillKind::BIND && bound)
               || (kind == EnemySkillKind::BAN_RECOVER && getIsBannedRecoverByRecoverUnit());
    });
}

// All members

std::vector<PuzzleMyChr*> PuzzleMyTeam::companions(const std::string& skillId) const
{
    // The random skill table serves as a plain list here: value_1 holds the serial ids of cards,
    // and the ratios are not used.
    MasterRandomSkillTable named;
    master().getRandomSkillData(skillId, &named);
    std::vector<PuzzleMyChr*> members;
    for (PuzzleMyChr* member : present()) {
        const std::string& card = member->getCharaParam()->getSerialId();
        if (std::ranges::find(named.elements, card, &MasterRandomSkillTableElment::value_1) != named.elements.end())
            members.push_back(member);
    }
    return members;
}

// Also true when no member is present, as all_of() is for an empty range.
bool PuzzleMyTeam::isAllState(int state) const
{
    return std::ranges::all_of(present(), [&](const PuzzleMyChr* member) { return member->getState() == state; });
}

void PuzzleMyTeam::setAllChrFade(bool faded)
{
    for (PuzzleMyChr* member : present())
        member->figure().setFaded(faded);
}

void PuzzleMyTeam::setChrPriority(int z)
{
    for (const int index : SET_UP_ORDER)
        getMyChr(index)->figure().setZ(z);
}

void PuzzleMyTeam::setMyIconAnim(std::string_view timeline)
{
    for (PuzzleMyChr* member : present())
        member->setMyIconAnim(timeline);
}

void PuzzleMyTeam::setRestSkillTurnReduceFlag(bool reduce)
{
    for (PuzzleMyChr* member : present())
        member->setRestSkillTurnReduceFlag(reduce);
}

bool PuzzleMyTeam::isStopAllDamageNumMove() const
{
    return std::ranges::all_of(present(), [](const PuzzleMyChr* member) { return member->isStopDamageNum(); });
}

// When figures overlap, the first in the order of present() wins; -1 means that none was hit.
int PuzzleMyTeam::checkEndTouchMons(engine::Point point) const
{
    for (const PuzzleMyChr* member : present()) {
        if (member->isInRectMonsSprite(point))
            return member->getMonsIndex();
    }
    return -1;
}

// The count-up and what comes after the attack

void PuzzleMyTeam::setAllCalcAttack(int combo)
{
    for (PuzzleMyChr* member : present())
        member->setCalcAttack(combo);
}

void PuzzleMyTeam::setAllSkillCalcAttack()
{
    for (PuzzleMyChr* member : present())
        member->setCalcSkillAttack();
}

// Members and bar get the same combo, so that attack and recovery numbers grow side by side.
void PuzzleMyTeam::addAttackRecoverValueForComboCnt(int combo)
{
    for (PuzzleMyChr* member : present())
        member->addAttackRecoverValueForComboCnt(combo);
    m_hpBar->addAttackRecoverValueForComboCnt(combo);
}

bool PuzzleMyTeam::exeAttackAfterSkill(bool check)
{
    bool acted = false;
    // The call stands on the right of |=, so every member has its turn; with || the first success
    // would stop the others. isAbleRecover() is asked anew for each, as an earlier recovery may
    // have changed the answer.
    for (PuzzleMyChr* member : present())
        acted |= member->exeAttackAfterSkill(isAbleRecover(), check);
    return acted;
}

bool PuzzleMyTeam::isMyAttackWait() const
{
    return isAllState(PuzzleMyChr::REST) && (!getIsAttackAfterRecover() || m_hpBar->isFinishDamageActionOut());
}

// Without a recovery at the end of the turn there is nothing to wait for; with one, both numbers
// on the bar must have gone.
bool PuzzleMyTeam::isEnemyAttackAfterMySkillWait() const
{
    return !getIsTurnEndRecover() || (m_hpBar->isFinishDamageActionOut() && m_hpBar->isFinishRecoverActionOut());
}

// Leader skills

std::vector<PuzzleMyChr*> PuzzleMyTeam::leaders() const
{
    // The leader always stands first. The helper counts only when the place is filled and the
    // helper is a friend, so the result has one or two entries.
    std::vector<PuzzleMyChr*> leaders{getMyChr(LEADER)};
    if (getMyChr(HELPER)->getIsFlag() && getHelperFriend())
        leaders.push_back(getMyChr(HELPER));
    return leaders;
}

void PuzzleMyTeam::exeTurnBeginLeaderSkill(int turn, bool atWaveStart)
{
    // The old reductions and rates must be gone for all members before the first leader acts: a
    // leader's skill can raise other members, and a later reset would wipe that out.
    m_reduceDamages.clear();
    for (PuzzleMyChr* member : present())
        member->initLeaderSkill();
    for (PuzzleMyChr* leader : leaders())
        leader->exeTurnBeginLeaderSkill(turn, atWaveStart);
}

void PuzzleMyTeam::exeAttackBeforeLeaderSkill(int combo)
{
    // Shared by the leaders of this one moment and fresh for the next.
    bool voiced = false;
    for (PuzzleMyChr* leader : leaders())
        leader->exeAttackBeforeLeaderSkill(combo, voiced);
}

// A recovery after each attack comes first when the helper brings it and the leader only recovers when HP are low.
static bool isHelperFirst(const std::vector<PuzzleMyChr*>& leaders)
{
    // Without a second leader, or when either has no leader skill, there is nothing to swap.
    if (leaders.size() < 2)
        return false;
    const MasterLeaderSkillData *leader = leaders[0]->getLeaderSkillData(), *helper = leaders[1]->getLeaderSkillData();
    if (!leader || !helper)
        return false;
    const bool leaderWaits =
        leader->kind == LeaderSkill::RECOVER_FOR_TURN || leader->kind == LeaderSkill::RECOVER_FOR_TURN_ALOUD;
    return leaderWaits
           && (helper->kind == LeaderSkill::RECOVER_AFTER_ATTACK || helper->kind == LeaderSkill::RECOVER_BY_COMPANION);
}

bool PuzzleMyTeam::exeAttackAfterLeaderSkill()
{
    std::vector<PuzzleMyChr*> order = leaders();
    if (isHelperFirst(order))
        std::swap(order[0], order[1]);
    bool acted = false;
    // isAbleRecover() and the rest of the recovery are read again for each leader, so the one who
    // goes first can change what the second finds. That is why the order matters.
    for (PuzzleMyChr* leader : order)
        acted |= leader->exeAttackAfterLeaderSkill(isAbleRecover(), getHpRecoverRemain());
    return acted;
}

bool PuzzleMyTeam::exeDamageAfterLeaderSkill(int enemy, int damage)
{
    bool acted = false;
    for (PuzzleMyChr* leader : leaders())
        acted |= leader->exeDamageAfterLeaderSkill(enemy, damage);
    return acted;
}

bool PuzzleMyTeam::exeAdvanceLeaderSkill(int wave, bool lastWave)
{
    bool acted = false, voiced = false;
    // The first wave is not reached by an advance, so nothing acts before wave 1.
    if (wave < 1)
        return false;
    for (PuzzleMyChr* leader : leaders())
        acted |= leader->exeAdvanceLeaderSkill(voiced, lastWave);
    return acted;
}

void PuzzleMyTeam::exeTurnEndLeaderSkill(int combo, bool check)
{
    bool voiced = false;
    for (PuzzleMyChr* leader : leaders())
        leader->exeTurnEndLeaderSkill(combo, voiced, check);
}

// Leaders add up: 2 seconds from one and 3 from the other make 5, and the flags name both.
void PuzzleMyTeam::setLeaderSkillUnitMoveTimeAdd(int seconds, int infoFlags)
{
    setLeaderSkillUnitMoveTimeAddValue(getLeaderSkillUnitMoveTimeAddValue() + seconds);
    setLeaderSkillUnitMoveTimeAddValueFromChr(getLeaderSkillUnitMoveTimeAddValueFromChr() | infoFlags);
}

void PuzzleMyTeam::setLeaderSkillNature(int threshold, int hpLeft, int infoFlags)
{
    // Of two such skills the later one sets threshold and remaining HP, while the flags of both
    // are kept for the message.
    m_nature = {true, threshold, hpLeft, m_nature.infoFlags | infoFlags};
}

// Rewards

void PuzzleMyTeam::addExp(int exp)
{
    DungeonClearInfo::getExp += exp;
}

void PuzzleMyTeam::addCoin(int coins)
{
    DungeonClearInfo::getCoin += coins;
}

static bool hasRoomForReward()
{
    // Cards and items share the limit: 7 cards and 3 items leave no room, and further rewards are
    // dropped without notice.
    return DungeonClearInfo::getCharacterData.size() + DungeonClearInfo::getItemData.size() < REWARDS_MAX;
}

template <class Reward>
static bool isWon(const std::vector<engine::Ref<Reward>>& rewards, const std::string& serialId)
{
    return std::any_of(
        rewards.begin(), rewards.end(), [&](const Reward* reward) { return reward->getSerialId() == serialId; });
}

void PuzzleMyTeam::addGetCharacter(const std::string& serialId, int level, int growType)
{
    if (!hasRoomForReward())
        return;
    SaveCharacterLibraryData seen;
    QNSaveDataManager::sharedSaveDataManager()->getCharacterLibraryData(serialId, &seen);
    MasterCharacterData card;
    master().getCharacterData(serialId, &card);

    engine::Ref<PuzzleAddCharacter> won = PuzzleAddCharacter::create();
    won->setSerialId(serialId);
    won->setLevel(level);
    won->setGetTime(QNCommon::getServerClock());
    // New means neither owned before nor already won in this battle. The test has to come before
    // the push_back() below, or the card would find itself.
    won->setGetNew(seen.state < LIBRARY_OWNED && !isWon(DungeonClearInfo::getCharacterData, serialId));
    won->setExp(QNCommon::calcNowLvNeedTotalExp(
        level, card.max_level, card.rarity, growType, QNCommon::getLimitBreakCount(serialId)));
    won->setSkillLevel(1);
    DungeonClearInfo::getCharacterData.push_back(won);
}

void PuzzleMyTeam::addGetItem(const std::string& serialId)
{
    if (!hasRoomForReward())
        return;
    SaveItemLibraryData seen;
    QNSaveDataManager::sharedSaveDataManager()->getItemLibraryData(serialId, &seen);
    engine::Ref<PuzzleAddItem> won = PuzzleAddItem::create();
    won->setSerialId(serialId);
    won->setGetTime(QNCommon::getServerClock());
    // The same rule as for cards: of two equal items won in one battle, only the first can be new.
    won->setGetNew(seen.state < LIBRARY_OWNED && !isWon(DungeonClearInfo::getItemData, serialId));
    DungeonClearInfo::getItemData.push_back(won);
}

// The next deck. Its members run in one after the other.

void PuzzleMyTeam::startDeleteSkillAnimation()
{
    for (PuzzleMyChr* member : present())
        member->startDeleteSkillAnimation();
}

// Waits for the marks that startDeleteSkillAnimation() left on members with a ready skill; if
// there were none, it is true at once.
bool PuzzleMyTeam::isEndDeleteSkillAnimation() const
{
    return std::ranges::none_of(present(), [](const PuzzleMyChr* member) { return member->getDeleteSkillEnd(); });
}

// Must run before the first updateChangeAnimation(), since marks left from an earlier change would
// let the members finish too soon.
void PuzzleMyTeam::initChangeInAnimation()
{
    m_changeElapsed = 0;
    m_changeNextIn = m_changeNextOut = 0;
    for (const auto& member : m_members)
        member->setChangeTeamEnd(false);
}

bool PuzzleMyTeam::updateChangeAnimation(float seconds)
{
    if (m_changeNextIn < MEMBERS) {
        m_changeElapsed += seconds;
        if (m_changeElapsed >= CHANGE_INTERVAL) {
            // Starts again from 0 and does not carry the surplus over, so even a long frame starts
            // one member at most.
            m_changeElapsed = 0;
            getMyChr(m_changeNextIn++)->figure().play("run_start");
        }
    }
    // All five places, also those that the new deck leaves empty.
    for (const auto& member : m_members) {
        // Present members get their time from update(); the empty places are not reached there, so
        // their run would stand still.
        if (!member->getIsFlag())
            member->figure().update(seconds);
    }
    // Members finish in the order in which they started, one for each call. One who ends early
    // waits until those before have been shown.
    if (m_changeNextOut < m_changeNextIn && getMyChr(m_changeNextOut)->getChangeTeamEnd()) {
        PuzzleMyChr& member = *getMyChr(m_changeNextOut++);
        member.figure().showCard();
        member.setMyIconAnim("run_end");
    }
    // True once all places have gone through, so the change cannot end while a member is still
    // running in.
    return m_changeNextOut == MEMBERS;
}
