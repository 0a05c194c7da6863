// A new board, or time for the old one.
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/skill/ActiveSkill.h"

// The length of the stop is the value in the skill's row, passed on unchanged.
static void stopTime(const ActiveSkill& skill)
{
    skill.effect().setTimeStopSkillEffect(skill.data.value);
}

static void dealNewBoard(const ActiveSkill& skill)
{
    skill.effect().setDropRefreshSkillEffect();
}

static void dealGuidedBoard(const ActiveSkill& skill)
{
    skill.effect().setGuideDropRefreshSkillEffect();
}

std::span<const ActiveSkillKind> boardSkills()
{
    // Nothing here depends on the state of the board, so isAble() holds whenever the skill has an
    // id.
    static constexpr ActiveSkillKind KINDS[] = {
        {23, always, stopTime},
        {26, always, dealNewBoard},
        {62, always, dealGuidedBoard},
    };
    return KINDS;
}
