// Drops that change their colour.
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/skill/ActiveSkill.h"

#include <algorithm>
#include <utility>

using Changes = std::vector<PuzzleChangeAttri>;

static bool isAbleToChange(const ActiveSkill& skill, const Changes& changes)
{
    return skill.battle().getUnitManager()->isAbleChangeUnitFromSkill(changes);
}

template <int FROM, int TO>
static constexpr ActiveSkillKind change(int kind)
{
    return {kind,
        [](const ActiveSkill& skill) {
            return isAbleToChange(skill, {{FROM, TO}});
        },
        [](const ActiveSkill& skill) {
            skill.effect().changeDropFromSkill({{FROM, TO}});
        }};
}

// Up to three changes that the skill's fields name. Attributes count from 1 there; 0 names none.
static Changes namedChanges(const ActiveSkill& skill)
{
    const MasterSkillData& data = skill.data;
    Changes changes;
    for (const auto& [from, to] : {std::pair(data.region_1, data.value), std::pair(data.region_2, data.value_2),
             std::pair(data.region_3, data.value_3)}) {
        if (from > 0 && to > 0)
            changes.push_back({from - 1, to - 1});
    }
    return changes;
}

// The colours that are left on the board
static std::vector<int> namedColours(const ActiveSkill& skill)
{
    std::vector<int> colours;
    for (const int field : {skill.data.value, skill.data.value_2, skill.data.value_3}) {
        if (field > 0)
            colours.push_back(field - 1);
    }
    return colours;
}

std::span<const ActiveSkillKind> dropChangeSkills()
{
    using Skill = const ActiveSkill&;
    static constexpr int R = UNIT_RECOVER;
    static constexpr ActiveSkillKind KINDS[] = {
        change<R, 0>(28),
        change<R, 1>(29),
        change<R, 2>(30),
        change<R, 3>(31),
        change<R, 4>(32),
        change<0, 1>(33),
        change<0, 2>(34),
        change<0, 3>(35),
        change<0, 4>(36),
        change<1, 0>(37),
        change<1, 2>(38),
        change<1, 3>(39),
        change<1, 4>(40),
        change<2, 0>(41),
        change<2, 1>(42),
        change<2, 3>(43),
        change<2, 4>(44),
        change<3, 0>(45),
        change<3, 1>(46),
        change<3, 2>(47),
        change<3, 4>(48),
        change<4, 0>(49),
        change<4, 1>(50),
        change<4, 2>(51),
        change<4, 3>(52),
        change<0, R>(55),
        change<1, R>(56),
        change<2, R>(57),
        change<3, R>(58),
        change<4, R>(59),
        {83, [](Skill skill) { return isAbleToChange(skill, namedChanges(skill)); },
            [](Skill skill) { skill.effect().changeDropFromSkill(namedChanges(skill)); }},
        {84,
            [](Skill skill) {
                return skill.battle().getUnitManager()->isAbleChangeUnitFromUnitPatternArray(namedColours(skill));
            },
            [](Skill skill) { skill.effect().changeDropForAssignedRegion(namedColours(skill)); }},
    };
    return KINDS;
}
