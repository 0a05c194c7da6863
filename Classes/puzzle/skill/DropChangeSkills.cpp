// Drops that change their colour.
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/skill/ActiveSkill.h"

#include <utility>

using Skill = const ActiveSkill&;
using Changes = std::vector<PuzzleChangeAttri>;

// The drops of one colour

template <int FROM, int TO>
static constexpr ActiveSkillKind change(int kind)
{
    // The entries store plain function pointers, and a lambda converts to one only without
    // captures. That is why the colours are template arguments while kind can be a normal one.
    // Both lambdas must name the same change, or the test would answer for another skill.
    return {kind,
        [](Skill skill) {
            return skill.battle().getUnitManager()->isAbleChangeUnitFromSkill({{FROM, TO}});
        },
        [](Skill skill) {
            skill.effect().changeDropFromSkill({{FROM, TO}});
        }};
}

// Colours count from 1 in a skill's fields. 0 names none, nor does a number beyond the last.
static bool namesColour(int field)
{
    return field > 0 && field <= UNIT_COLOURS;
}

// Up to three changes that the skill's fields name

static Changes namedChanges(Skill skill)
{
    const MasterSkillData& data = skill.data;
    Changes changes;
    // Each region is paired with the value of the same number. A pair counts when both sides name
    // a colour: region_1 = 1 with value = 3 gives the change {0, 2}, while region_2 = 0 drops the
    // second pair whatever value_2 holds.
    for (const auto& [from, to] : {std::pair(data.region_1, data.value), std::pair(data.region_2, data.value_2),
             std::pair(data.region_3, data.value_3)}) {
        if (namesColour(from) && namesColour(to))
            changes.push_back({from - 1, to - 1});
    }
    return changes;
}

// Builds the same list as changeNamedColours(), so the test and the act agree. The list may be
// empty when no pair is complete.
static bool isNamedColourThere(Skill skill)
{
    return skill.battle().getUnitManager()->isAbleChangeUnitFromSkill(namedChanges(skill));
}

static void changeNamedColours(Skill skill)
{
    skill.effect().changeDropFromSkill(namedChanges(skill));
}

// The whole board, into the colours that the fields name

static std::vector<int> namedColours(Skill skill)
{
    std::vector<int> colours;
    // Order and repeats are kept: 2, 2, 5 gives {1, 1, 4}, and 4, 0, 0 gives {3}.
    for (const int field : {skill.data.value, skill.data.value_2, skill.data.value_3}) {
        if (namesColour(field))
            colours.push_back(field - 1);
    }
    return colours;
}

static bool isBoardChangeable(Skill skill)
{
    return skill.battle().getUnitManager()->isAbleChangeUnitFromUnitPatternArray(namedColours(skill));
}

static void changeBoard(Skill skill)
{
    skill.effect().changeDropForAssignedRegion(namedColours(skill));
}

std::span<const ActiveSkillKind> dropChangeSkills()
{
    // Kinds 28 to 32 turn recover drops into a colour, 33 to 52 cover each ordered pair of the
    // five colours, and 55 to 59 turn a colour into recover drops. The gap matters: 53 belongs to
    // allEnemiesSkills(), and an entry here with that number would be found in its place or hidden
    // by it.
    static constexpr ActiveSkillKind KINDS[] = {
        change<UNIT_RECOVER, UNIT_GI>(28),
        change<UNIT_RECOVER, UNIT_GO>(29),
        change<UNIT_RECOVER, UNIT_SYOKU>(30),
        change<UNIT_RECOVER, UNIT_KAN>(31),
        change<UNIT_RECOVER, UNIT_GUN>(32),
        change<UNIT_GI, UNIT_GO>(33),
        change<UNIT_GI, UNIT_SYOKU>(34),
        change<UNIT_GI, UNIT_KAN>(35),
        change<UNIT_GI, UNIT_GUN>(36),
        change<UNIT_GO, UNIT_GI>(37),
        change<UNIT_GO, UNIT_SYOKU>(38),
        change<UNIT_GO, UNIT_KAN>(39),
        change<UNIT_GO, UNIT_GUN>(40),
        change<UNIT_SYOKU, UNIT_GI>(41),
        change<UNIT_SYOKU, UNIT_GO>(42),
        change<UNIT_SYOKU, UNIT_KAN>(43),
        change<UNIT_SYOKU, UNIT_GUN>(44),
        change<UNIT_KAN, UNIT_GI>(45),
        change<UNIT_KAN, UNIT_GO>(46),
        change<UNIT_KAN, UNIT_SYOKU>(47),
        change<UNIT_KAN, UNIT_GUN>(48),
        change<UNIT_GUN, UNIT_GI>(49),
        change<UNIT_GUN, UNIT_GO>(50),
        change<UNIT_GUN, UNIT_SYOKU>(51),
        change<UNIT_GUN, UNIT_KAN>(52),
        change<UNIT_GI, UNIT_RECOVER>(55),
        change<UNIT_GO, UNIT_RECOVER>(56),
        change<UNIT_SYOKU, UNIT_RECOVER>(57),
        change<UNIT_KAN, UNIT_RECOVER>(58),
        change<UNIT_GUN, UNIT_RECOVER>(59),
        {83, isNamedColourThere, changeNamedColours},
        {84, isBoardChangeable, changeBoard},
    };
    return KINDS;
}
