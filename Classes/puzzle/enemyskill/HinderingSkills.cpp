// Enemy skills that hinder the player: drops, binds and forbidden recovery.
#include "common/QNCommon.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/enemyskill/EnemySkill.h"
#include "save/CharacterParameter.h"

static constexpr float NEXT_MEMBER = -0.1f; // seconds: at once

// The colour that a field names, or the enemy's own
static int colour(const EnemySkill& skill, int field)
{
    // The fields count colours from 1 and the result counts from 0, so a field of 3 gives 2. A
    // field of 0 or less falls back to the user's main attribute.
    return field > 0 ? field - 1 : PuzzleEnemyChr::getRegionIndexFromRegionValue(skill.user.getMainAttri());
}

static bool hasDrops(const EnemySkill& skill)
{
    return skill.battle().getUnitManager()->isAUnitTypeExist(colour(skill, skill.data.region_1));
}

static void changeDrops(const EnemySkill& skill)
{
    skill.battle().getUnitManager()->changeUnitFromSkill(
        {{colour(skill, skill.data.region_1), colour(skill, skill.data.region_2)}});
}

// Members with a skill, by their attribute or weapon. A first attribute of 1 and a first type of -1 take everybody.
static bool isBindable(const PuzzleMyChr& member, const MasterEnemySkillData& data)
{
    if (!member.getIsFlag() || member.getSkillId() == NO_ID)
        return false;
    const CharacterParameter& card = *member.getCharaParam();
    // Raised by one to match the data, which counts from 1. Index 0 becomes 1, and as region_1
    // that already takes everybody, so only region_2 can single it out.
    const int attribute = PuzzleEnemyChr::getRegionIndexFromRegionValue(card.getRegion()) + 1;
    return data.region_1 == 1 || attribute == data.region_1 || attribute == data.region_2 || data.type_1 == -1
           || card.getCharType1() == data.type_1 || card.getCharType1() == data.type_2;
}

static bool chooseBound(const EnemySkill& skill)
{
    // Kept on the user, because bindNext() walks the same list over several calls. What an earlier
    // use left is cleared first.
    std::vector<int>& candidates = skill.user.bindCandidates;
    candidates.clear();
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i) {
        if (isBindable(*skill.team().getMyChr(i), skill.data))
            candidates.push_back(i);
    }
    // Tested before the trimming below: a value of 0 empties the list and still returns true, and
    // bindNext() then binds nobody.
    if (candidates.empty())
        return false;
    // Drops random members until at most `value` are left. With five candidates and a value of 2,
    // three go and the other two keep their team order.
    while (static_cast<int>(candidates.size()) > std::max(skill.data.value, 0))
        candidates.erase(candidates.begin() + QNCommon::getRandom(0, static_cast<int>(candidates.size()) - 1));
    return true;
}

static void bindNext(const EnemySkill& skill)
{
    // Binds one member per call and asks for a repeat. With two candidates the third call finds
    // index 2 past the end and returns without a repeat, which ends the chain.
    const int next = skill.user.getNextBindingIndex();
    if (next >= static_cast<int>(skill.user.bindCandidates.size()))
        return;
    skill.team().getMyChr(skill.user.bindCandidates[next])->bind(skill.data.turn);
    skill.user.setNextBindingIndex(next + 1);
    skill.user.repeatSkill(NEXT_MEMBER);
}

static bool isRecoverFree(const EnemySkill& skill)
{
    return !skill.team().getIsPreBannedRecoverByRecoverUnitedTrun();
}

static void banRecover(const EnemySkill& skill)
{
    // This is the flag that isRecoverFree() reads, so another ban is refused while it stands.
    skill.team().setIsPreBannedRecoverByRecoverUnitedTrun(true);
    skill.team().setBannedTrun(skill.data.turn);
    skill.battle().getUnitManager()->banRecover(true);
}

std::span<const EnemySkillKind> hinderingEnemySkills()
{
    static constexpr EnemySkillKind KINDS[] = {
        {4, hasDrops, changeDrops},
        {EnemySkillKind::BIND, chooseBound, bindNext},
        {EnemySkillKind::BAN_RECOVER, isRecoverFree, banRecover},
    };
    return KINDS;
}
