// How a member's attack grows with the drops and combos of a drag, and how it sets out.
#include "common/QNCommon.h"
#include "common/SoundNames.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/team/PuzzleMyChr.h"
#include "save/CharacterParameter.h"

#include <algorithm>
#include <utility>

// An attack with the number 3 leaves 0.6 seconds after the first.
static constexpr float LAUNCH_INTERVAL = 0.2f; // seconds between the members
static constexpr int DROPS_FOR_ALL = 5;        // in one group: the attack hits every enemy

void PuzzleMyChrParam::reset()
{
    // The leader rates, the flags of the count-up, the target and attackNum are left alone.
    // startAttack relies on this when it reads the finisher's flags after the reset.
    groupCnt = extraDropCnt = dropCnt = addAttackDamage = 0;
    shownDamage = 0;
    allAttack = false;
    attackParams.clear();
}

void PuzzleMyChr::playDamageUpSe(PuzzleView& view)
{
    // The flag is shared by all members, so the first rise silences the others until countUp or
    // setDamageUpSePlayFlag sets it again.
    if (std::exchange(m_damageUpSePlayFlag, false))
        view.playSe(SE_STRENGTHENED);
}

void PuzzleMyChr::count(PuzzleMyChrParam& param, int added)
{
    param.counting = true;
    // Main and sub are told apart by address, so param must be one of this member's own two, never
    // a copy.
    m_figure->countDamage(&param == &subParam, added);
}

void PuzzleMyChr::damageCounted(bool sub)
{
    PuzzleMyChrParam& param = sub ? subParam : mainParam;
    param.counting = false;
    // A skill's number goes away once it has been counted; the total of a drag stays until
    // actionOutDamageNum.
    if (std::exchange(param.skillNumShown, false))
        m_figure->hideDamage(sub);
}

void PuzzleMyChr::actionOutDamageNum()
{
    m_figure->hideDamage(false);
    m_figure->hideDamage(true);
}

// The drag

void PuzzleMyChr::addAttackDamage(int region, int drops, int combo)
{
    // The sound and the combo count come before the test of the attribute, so they also follow a
    // group that adds nothing to this member.
    playDamageUpSe(view());
    if (!PuzzleManager::isComboShownInFull() && combo > 0)
        battle().setLastComboCnt(combo);
    if (!QNCommon::isContainAttribute(m_card->getRegion(), region))
        return;
    // The form of the bit decides: a region in main form feeds the main attack, one in sub form
    // the sub attack.
    const bool isMain = QNCommon::getMainAttribute(region) != 0;
    PuzzleMyChrParam& param = isMain ? mainParam : subParam;
    ++param.groupCnt;
    // Three drops are the plain group: 3 add nothing here, 5 add 2.
    param.extraDropCnt += drops - 3;
    param.dropCnt += drops;
    // Once set it stays for the whole drag, even if smaller groups follow.
    param.allAttack |= drops >= DROPS_FOR_ALL;

    // The attack is worked out anew from the totals of all groups so far. It replaces the old
    // value below and isn't added to it.
    const float base = static_cast<float>(getAtk()) * dropRate(param.groupCnt, param.extraDropCnt);
    double raised = raiseByDecimal(static_cast<double>(base));
    if (isSkillAttackUp())
        raised = raised * getSkillAttackUpPercent() / FULL_RATE;
    int attack = static_cast<int>(raised);
    // Each grant works on the result of the one before, so two that raise by half make 2.25 times
    // the attack, not twice.
    for (const AtkUpWithSerialIDParam& grant : skillAtkUpWithSerialIds)
        attack = rateOf(attack, grant.percent);
    attack = m_team.getDamageFromSkillRegionDamageUp(region, attack);

    // With the short presentation the main number follows the combos as well, see below.
    if (!isMain || PuzzleManager::isComboShownInFull()) {
        // The figure gets only the difference: from 1000 to 1500 it counts 500.
        count(param, attack - param.addAttackDamage);
        param.shownDamage = static_cast<float>(attack);
    }
    // Stored even when nothing is shown yet. addAttackRecoverValueForComboCnt starts from this
    // value.
    param.addAttackDamage = attack;
}

void PuzzleMyChr::addAttackRecoverValueForComboCnt(int combo)
{
    if (combo <= 0 || mainParam.addAttackDamage <= 0)
        return;
    // The combo rate goes on the attack without combos, not on the number shown, so the rates of
    // successive combos don't multiply.
    const float attack = raiseByDecimal(static_cast<float>(mainParam.addAttackDamage) * comboRate(combo));
    // The number only rises; a call that brings nothing new makes no sound and starts no count.
    if (mainParam.shownDamage >= attack)
        return;
    playDamageUpSe(view());
    count(mainParam, static_cast<int>(attack - mainParam.shownDamage));
    mainParam.shownDamage = attack;
}

// The count-up after the drag: by the combos, then by the leaders

void PuzzleMyChr::setCalcAttack(int combo)
{
    // One combo raises nothing, and a member without an attack has nothing to count.
    if (combo < 2 || (mainParam.addAttackDamage < 1 && subParam.addAttackDamage < 1))
        return;
    setState(COUNT_COMBO);
    // 0 means that the count-up hasn't started. countUp sets 1 and from then on only waits.
    setSubState(0);
    m_comboCnt = combo;
    m_figure->play("combo");
}

void PuzzleMyChr::setCalcSkillAttack()
{
    if (!mainParam.leaderAtkUp && !subParam.leaderAtkUp)
        return;
    setState(COUNT_LEADER);
    setSubState(0);
}

void PuzzleMyChr::countUp()
{
    if (getSubState() == 0) {
        setSubState(1);
        // Remembered to find out whether either number moves. If none does, the figure makes its
        // gesture only when a leader skill forces it.
        const std::pair before(mainParam.addAttackDamage, subParam.addAttackDamage);
        countUp(mainParam);
        countUp(subParam);
        const bool shows =
            m_leaderSkillForceShow || before != std::pair(mainParam.addAttackDamage, subParam.addAttackDamage);
        if (shows && ((getState() == COUNT_LEADER && m_leaderSkillActed) || mainParam.leaderAtkUp))
            m_figure->play("combo");
    } else if (isStopDamageNum()) {
        // Reached once both counts of the figure have ended. The sound is armed again for the next
        // count-up, such as that of the leaders after that of the combos.
        m_damageUpSePlayFlag = true;
        setState(TO_IDLE);
    }
}

void PuzzleMyChr::countUp(PuzzleMyChrParam& param)
{
    if (param.addAttackDamage <= 0)
        return;
    float attack;
    if (getState() == COUNT_LEADER) {
        if (!param.leaderAtkUp)
            return;
        // The leaders are noted per attack, so main and sub may name different ones.
        battle().addLeaderSkillInfoFromChrFlag(param.leaderAtkUpChrFlags);
        attack = static_cast<float>(param.addAttackDamage) * param.leaderAtkUpRate;
    } else if (&param == &mainParam && !PuzzleManager::isComboShownInFull()) {
        // If 1000 has been shown rising to 1500, the attack becomes 1500 here. Applying the combo
        // rate once more would count the combos twice.
        param.addAttackDamage = static_cast<int>(param.shownDamage); // it has followed the combos already
        return;
    } else {
        // In this branch shownDamage holds the attack without combos, as addAttackDamage left it.
        attack = comboRate(m_comboCnt) * param.shownDamage;
    }
    const int raised = static_cast<int>(raiseByDecimal(attack));
    if (&param == &mainParam)
        playDamageUpSe(view());
    count(param, raised - param.addAttackDamage);
    param.addAttackDamage = raised;
}

// The attack

void PuzzleMyChr::initAttackNum()
{
    mainParam.attackNum = subParam.attackNum = -1;
}

static int takeNumber(PuzzleMyChrParam& param, int next)
{
    // An attack of 0 takes no number and hands the same one on, so the launch has no gaps: with
    // next at 4, an attack takes 4 and returns 5.
    const bool attacks = param.addAttackDamage > 0;
    param.attackNum = attacks ? next : -1;
    return attacks ? next + 1 : next;
}

int PuzzleMyChr::setMainAttackNum(int next)
{
    return takeNumber(mainParam, next);
}

int PuzzleMyChr::setSubAttackNum(int next)
{
    return takeNumber(subParam, next);
}

static bool isWaiting(const PuzzleMyChrParam& param)
{
    // Both are needed: damage without a number isn't launched, and a number alone stops counting
    // once the damage is used up.
    return param.addAttackDamage > 0 && param.attackNum >= 0;
}

void PuzzleMyChr::setOut()
{
    if (!isWaiting(mainParam) && !isWaiting(subParam))
        return;
    setState(LAUNCH);
    // The numbers are counted in time from this moment.
    m_attackTimer = 0;
}

void PuzzleMyChr::launch(float seconds)
{
    // The timer stands still meanwhile, so the intervals are kept when the launch goes on.
    if (battle().isPuzzleObjsFromType(PuzzleObj::MATERIAL)) // the shares of a finisher are on their way
        return;
    const auto isDue = [this](const PuzzleMyChrParam& param) {
        return isWaiting(param) && m_attackTimer >= static_cast<float>(param.attackNum) * LAUNCH_INTERVAL;
    };
    // Starting an attack resets its damage, so it isn't due again at the next update.
    if (isDue(mainParam))
        startMainAttack(*battle().getEnemyTeam(), false);
    if (isDue(subParam))
        startSubAttack(*battle().getEnemyTeam(), false);
    // Added after the tests, so the attack with number 0 leaves at the first update.
    m_attackTimer += seconds;
    if (!isWaiting(mainParam) && !isWaiting(subParam))
        setState(TO_IDLE);
}

void PuzzleMyChr::startMainAttack(PuzzleEnemyTeam& enemies, bool direct)
{
    startAttack(mainParam, getMainAttri(), enemies, direct);
}

void PuzzleMyChr::startSubAttack(PuzzleEnemyTeam& enemies, bool direct)
{
    startAttack(subParam, getSubAttri(), enemies, direct);
}

void PuzzleMyChr::startAttack(PuzzleMyChrParam& param, int attribute, PuzzleEnemyTeam& enemies, bool direct)
{
    if (!isWaiting(param))
        return;
    PuzzleAttackOrder order;
    order.member = getMonsIndex();
    // The number of enemies, one past the last index, stands for all of them: with three enemies
    // the indices are 0 to 2, and 3 means everyone.
    order.target = param.allAttack ? enemies.count() : param.attackEnemyNo;
    order.value = param.addAttackDamage;
    order.attri = attribute;
    order.kind = m_card->getCharType1();
    // Moved out before the reset below, which empties the list.
    order.extra = std::move(param.attackParams);
    // Only a main attack leads a finisher. Level 0 gives 1, a plain attack, and anything above 1
    // is treated as a finisher further down.
    if (&param == &mainParam)
        order.count = finisherLevel + 1;
    // The order already holds all it needs, so the drag's values can go before it is sent. A
    // second call then finds nothing waiting.
    param.reset();
    if (direct) {
        battle().addMyMonsToEnemyMonsAttackDirect(order, enemies);
        return;
    }
    if (order.count > 1) {
        battle().addLeaderSkillInfoFromChrFlag(param.specialAtkUpChrFlags);
        m_figure->leadFinisher(false);
    }
    battle().addMyMonsToEnemyMonsAttackEffect(order);
}

int PuzzleMyChr::getWazaAttackScale(int level)
{
    static constexpr int SCALES[] = {100, 120, 150, 200};
    // Levels outside 0 to 3 take the nearest entry instead of reading past the table.
    return SCALES[std::clamp(level, 0, 3)];
}

void PuzzleMyChr::stockOtherMyChrAttack(PuzzleMyChr& other)
{
    PuzzleMyChrParam& theirs = other.mainParam;
    int attack = theirs.addAttackDamage;
    if (theirs.specialAtkUpRate > 1)
        attack = static_cast<int>(static_cast<float>(attack) * mainParam.specialAtkUpRate);
    // At level 2, 1000 becomes 1500. The product is made in 64 bits, since at 200 percent an int
    // would overflow from about 10.7 million.
    attack = static_cast<int>(int64_t{attack} * getWazaAttackScale(finisherLevel) / 100);
    // The leader's own share replaces its attack. It must not reach the reset at the end, which
    // would wipe the finisher and the shares gathered so far.
    if (&other == this) {
        mainParam.addAttackDamage = attack;
        return;
    }
    mainParam.attackParams.push_back({.attack = attack,
        .region = other.getMainAttri(),
        .targetEnemyNo = theirs.allAttack ? battle().getEnemyTeam()->count() : theirs.attackEnemyNo,
        .chrNo = other.getMonsIndex()});
    // The share now belongs to the finisher. With its damage at 0 the other member gets no number
    // in the order and doesn't attack by itself.
    other.resetMainAttack();
}

void PuzzleMyChr::hitAttackToEnemyMons(const PuzzleHitNumber& hit)
{
    PuzzleHitNumber own = hit;
    own.byRandomSkill = getIsUseRandomSkill();
    m_figure->showHit(own);
}

// Skills

PuzzleAttackOrder PuzzleMyChr::skillOrder(const SkillAttack& attack, int target) const
{
    PuzzleAttackOrder order;
    order.member = getMonsIndex();
    order.target = target;
    order.value = attack.attack;
    order.attri = attack.region;
    order.ignoreDefence = attack.ignoreDefense;
    order.kind = m_card->getCharType1();
    order.zeroAllowed = attack.zeroAllowed;
    return order;
}

static void addHits(PuzzleAttackOrder& order, int enemy, int hits)
{
    // Begins at 1 because the order itself is the first hit; a single hit adds nothing.
    for (int i = 1; i < hits; ++i) {
        order.extra.push_back(
            {.attack = order.value, .region = order.attri, .targetEnemyNo = enemy, .chrNo = order.member});
    }
}

bool PuzzleMyChr::skillAttack(const SkillAttack& attack)
{
    // The target is chosen before anything is sent or shown, so without one the call leaves no
    // trace but its false.
    const int target =
        m_team.getEnemyChrNoForAttackOneTarget(attack.region, attack.attack, false, *battle().getEnemyTeam());
    if (target < 0)
        return false;
    PuzzleAttackOrder order = skillOrder(attack, target);
    addHits(order, target, attack.hits);
    battle().addMyMonsToEnemyMonsAttackEffect(order);
    // The figure shows the sum of all hits, while the order keeps them apart.
    count(mainParam, attack.attack * attack.hits);
    mainParam.skillNumShown = true;
    battle().skillEffect().setAttackSkillEffect();
    return true;
}

void PuzzleMyChr::skillAllAttack(const SkillAttack& attack)
{
    // The strength meant for the shielded enemies goes into one attack: with two of them, 500
    // becomes a single attack of 1000.
    if (const int shielded = PuzzleMyTeam::countShielded(*battle().getEnemyTeam())) {
        SkillAttack together = attack;
        together.attack *= shielded;
        skillAttack(together);
        return;
    }
    skillAllAttackPastShield(attack);
}

void PuzzleMyChr::skillAllAttackPastShield(const SkillAttack& attack)
{
    const PuzzleEnemyTeam& enemies = *battle().getEnemyTeam();
    PuzzleAttackOrder order = skillOrder(attack, enemies.count());
    // The order hits everyone once, and the loop adds the further hits for each enemy: three
    // enemies and two hits give three extra entries. Unlike skillAttack, this counts no number on
    // the member.
    for (int enemy = 0; enemy < enemies.count(); ++enemy)
        addHits(order, enemy, attack.hits);
    battle().addMyMonsToEnemyMonsAttackEffect(order);
    battle().skillEffect().setAttackSkillEffect();
}

void PuzzleMyChr::attackCounter(int attack, int enemy)
{
    // Goes straight to the given enemy, without the choice of a target, the member's number or the
    // skill effect.
    battle().addMyMonsToEnemyMonsAttackEffect(skillOrder({.region = getMainAttri(), .attack = attack}, enemy));
}
