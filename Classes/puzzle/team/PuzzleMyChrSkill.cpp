// A member's active skill: its charge and its use. What the skills do stands in skill/.
#include "common/MasterRows.h"
#include "common/SoundNames.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/skill/ActiveSkill.h"
#include "puzzle/team/PuzzleMyChr.h"
#include "save/CharacterParameter.h"

#include <algorithm>
#include <utility>

// The charge

int PuzzleMyChr::getSkillCondition() const
{
    // Each skill level saves a turn, down to 1: a use_turn of 10 takes 10 turns at level 1 and 7
    // at level 4.
    return std::max(m_skillData.use_turn - m_card->getSkillLv() + 1, 1);
}

bool PuzzleMyChr::isAbleExeSkill() const
{
    return m_skillId != NO_ID;
}

void PuzzleMyChr::setRestSkillTurnByCondition()
{
    if (m_card && m_skillData.use_turn >= 0)
        setRestSkillTurn(getSkillCondition());
}

// A skill whose rest is already 0 but that is not marked usable gets through even without a combo,
// so that checkRestSkillTurn() can make it ready.
void PuzzleMyChr::calcSkillTurn(int combo)
{
    // A turn without a combo charges nothing.
    if ((combo > 0 || getRestSkillTurn() <= 0) && !getUseAbleSkill() && isAbleExeSkill() && m_skillData.use_turn >= 0)
        reduceSkillTurn();
}

void PuzzleMyChr::reduceSkillTurn()
{
    // With the flag off the count stands still, but the check below still runs.
    if (getRestSkillTurnReduceFlag())
        setRestSkillTurn(getRestSkillTurn() - 1);
    checkRestSkillTurn();
}

void PuzzleMyChr::checkRestSkillTurn()
{
    if (getRestSkillTurn() > 0)
        return;
    setRestSkillTurn(0);
    setUseAbleSkill(true);
    view().playSe(SE_SKILL_READY);
    m_figure->playPlate("pl_skill_back");
}

void PuzzleMyChr::useSkillEnd()
{
    // The charge is set back even when the skill was not ready; just the plate depends on that.
    setRestSkillTurnByCondition();
    if (!getUseAbleSkill())
        return;
    setUseAbleSkill(false);
    m_figure->playPlate("pl_wait");
}

void PuzzleMyChr::startDeleteSkillAnimation()
{
    // Read before the flag is cleared below. The team's isEndDeleteSkillAnimation() waits until no
    // member has this set, so one without a ready skill holds nothing up.
    setDeleteSkillEnd(getUseAbleSkill());
    if (!getUseAbleSkill())
        return;
    setUseAbleSkill(false);
    m_figure->playPlate("pl_out");
}

// Its use

// By weight among those that can act now; "null" when none can.
std::string PuzzleMyChr::drawRandomSkill()
{
    // Seeded anew for each draw, so that the same seed, candidates and battle state give the same
    // skill again.
    m_random.setSeed(getMyChrTurnSeed());
    MasterRandomSkillTable table;
    master().getRandomSkillData(m_skillId, &table);
    auto& candidates = table.elements;
    while (!candidates.empty()) {
        int sum = 0;
        for (const auto& candidate : candidates)
            sum += candidate.ratio;
        // The added 1 keeps the divisor above 0. With ratios 3 and 1 the roll is 0 to 4: 0 to 3
        // take the first, 4 the second.
        const int roll = m_random.next() % (std::max(sum, 0) + 1);
        int reached = 0;
        const auto drawn = std::ranges::find_if(
            candidates, [&](const auto& candidate) { return (reached += candidate.ratio) >= roll; });
        // Only negative ratios can leave the roll unreached; then the first is taken, so that
        // erase() below has a valid element.
        const auto chosen = drawn == candidates.end() ? candidates.begin() : drawn;
        if (ActiveSkill(*this, chosen->value_1).isAble())
            return chosen->value_1;
        // Drawn again among the rest, with a new sum. The list shrinks each round, so the loop
        // ends.
        candidates.erase(chosen);
    }
    return NO_ID;
}

bool PuzzleMyChr::exeSkill(bool check)
{
    const bool isRandom = m_skillData.kind == ActiveSkillKind::RANDOM;
    // Only the check draws. The use that follows takes the kept id, so it acts with the skill that
    // was tested.
    if (isRandom && check)
        m_randomSkillId = drawRandomSkill();
    setIsUseRandomSkill(isRandom);
    const ActiveSkill skill(*this, isRandom ? m_randomSkillId : m_skillId);
    const bool able = skill.isAble();
    if (check)
        return able;

    // From here on it is a real use: the effect starts and the charge is spent even when the skill
    // turns out unable to act.
    battle().skillEffect().startSkillEffect();
    if (able) {
        skill.act();
        if (skill.data.kind != ActiveSkillKind::CURE_AND_MORE)
            view().showTeamSkillOnEnemies(skill.data, skill.production.type, skill.production.variation);
    }
    useSkillEnd();
    return able;
}

MasterSkillData PuzzleMyChr::skillInUse()
{
    return getIsUseRandomSkill() ? ActiveSkill(*this, m_randomSkillId).data : m_skillData;
}

// A recovery after each attack

// It may have come with a cure.
static const MasterSkillData* recoveryOf(const std::string& skillId)
{
    const MasterSkillData* skill = master().findSkill(skillId);
    if (skill && skill->kind == ActiveSkillKind::CURE_AND_MORE)
        skill = master().findSkill(skill->skill_id);
    return skill && skill->kind == ActiveSkillKind::RECOVER_EVERY_TURN ? skill : nullptr;
}

void PuzzleMyChr::startRecoverEveryTurn()
{
    setIsUseRecoverEveryTurn(true);
    // Kept by id, because the random flag is cleared when the next turn begins, while the recovery
    // goes on for several turns.
    m_recoverySkillId = getIsUseRandomSkill() ? m_randomSkillId : m_skillId;
}

const MasterSkillData* PuzzleMyChr::recoveryInUse() const
{
    if (!m_recoverySkillId.empty())
        return recoveryOf(m_recoverySkillId);
    if (m_skillData.kind != ActiveSkillKind::RANDOM)
        return recoveryOf(m_skillId);
    // Saves keep no drawn skills: it is the first recovery that could have been drawn.
    MasterRandomSkillTable table;
    master().getRandomSkillData(m_skillId, &table);
    for (const auto& candidate : table.elements) {
        if (const MasterSkillData* recovery = recoveryOf(candidate.value_1))
            return recovery;
    }
    return nullptr;
}

bool PuzzleMyChr::exeAttackAfterSkill(bool attacked, bool check)
{
    const MasterSkillData* recovery = getIsUseRecoverEveryTurn() ? recoveryInUse() : nullptr;
    if (!recovery)
        return false;
    // The check tells the team that a recovery is coming, without healing or counting; the call
    // without check does both.
    if (check) {
        if (attacked)
            m_team.setIsAttackAfterRecover(true);
        return true;
    }
    if (attacked)
        m_team.getMyHpBar()->skillRecover(rateOf(m_card->getHeal(), recovery->magnification_1), 1);
    // The turn counts even when nothing was recovered, and at 0 the effect ends for all members.
    m_team.setRestTurnRecoverEveryTurn(std::max(m_team.getRestTurnRecoverEveryTurn() - 1, 0));
    if (m_team.getRestTurnRecoverEveryTurn() == 0)
        m_team.resetRecoverEveryTurn();
    return true;
}

// A stronger attack for some turns

void PuzzleMyChr::setSkillAttackUp(int percent, int turns)
{
    setSkillAttackUpPercent(percent);
    setSkillAttackUpTurn(turns);
}

void PuzzleMyChr::setSkillAttackUpSerialIdWithIndex(int member, int percent, int turns)
{
    // The entry holds turns before percent, the other way round than the parameters.
    skillAtkUpWithSerialIds.push_back({member, turns, percent});
}

void PuzzleMyChr::resetSkillAttackUp()
{
    setSkillAttackUp(0, 0);
    skillAtkUpWithSerialIds.clear();
}
