// A new board, or time for the old one.
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/skill/ActiveSkill.h"

std::span<const ActiveSkillKind> boardSkills()
{
    using Skill = const ActiveSkill&;
    static constexpr ActiveSkillKind KINDS[] = {
        {23, always, [](Skill skill) { skill.effect().setTimeStopSkillEffect(skill.data.value); }},
        {26, always, [](Skill skill) { skill.effect().setDropRefreshSkillEffect(); }},
        {62, always, [](Skill skill) { skill.effect().setGuideDropRefreshSkillEffect(); }},
    };
    return KINDS;
}
