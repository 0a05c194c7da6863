#include "ccb/effect/EffectTypes.h"

#include "engine/core/Text.h"

#include <vector>

using engine::format;
using enum EffectStatus::Placement;

namespace {

using Table = std::vector<std::vector<EffectStatus>>;

EffectStatus spark()
{
    return {EffectStatus::PICTURE, "images/effect/attackPT.png"};
}

EffectStatus particles(const std::string& name, float delay = 0, EffectStatus::Placement placement = OWN_PLACE)
{
    return {EffectStatus::PARTICLES, "effect/" + name + ".plist", delay, placement};
}

EffectStatus layout(const std::string& name, float delay = 0, EffectStatus::Placement placement = OWN_PLACE)
{
    return {EffectStatus::LAYOUT, "interface/" + name + ".ccbi", delay, placement};
}

// Types 0 to 31
Table singleTypes()
{
    const EffectStatus tree = layout("effect/CCBEffectTree_01", 0.2f), recovery = layout("effect/CCBHitEffect701");
    return {
        {spark()}, // a recovery drop to the bar
        {spark()}, // a member to an enemy
        {spark()}, // an enemy to the bar
        {particles("fire00", 0, SECOND_POINT), particles("fire01", 0.5f, SECOND_POINT)},
        {particles("water00", 0, SECOND_POINT), particles("water01", 0.5f, THIRD_POINT),
            particles("CCBEffectWater_01", 0.5f, THIRD_POINT)},
        {particles("tree00", 0, SECOND_POINT), tree, tree},
        {layout("effect/CCBEffectLight_00", 0, THIRD_POINT), particles("light01", 0.2f, THIRD_POINT)},
        {particles("dark", 0, SECOND_POINT)},
        {recovery}, // 8: by drops
        {recovery}, // small
        {recovery}, // big
        {particles("puzzleclear")},
        {layout("obj/CCBPuzzleCoin")},
        {layout("obj/CCBPuzzleOrb")},
        {layout("effect/CCBEffectTreasureBox")},
        {particles("skillStart")},
        {layout("effect/CCBEffectChangeDrop_00"), particles("dropChange")},
        {particles("cardPlusLight")},
        {particles("enemyMonsLight")},
        {particles("cutIn", 1.86f)},
        {particles("linePopEff")},
        {particles("LuckyStar")},
        {layout("effect/CCBEffectChangeDrop_01")},
        {layout("effect/CCBEffectArrow_00")},
        {spark()}, // 24: an enemy's attack
        {layout("effect/CCBEffectMagician")},
        {layout("effect/CCBEffectShinobi")},
        {layout("effect/CCBEffectSpear")},
        {layout("effect/CCBEffectSword")},
        {layout("effect/CCBEffectSmoke_00")},
        {particles("skill_poison00")},
        {particles("skill_poison01")},
    };
}

Table allTypes()
{
    // By the weapon's type: bow, sword, two spears, two kinds of magic, strike
    static constexpr int HIT_FAMILIES[] = {4, 1, 3, 3, 6, 6, 2};

    Table table = singleTypes();
    const auto addLayouts = [&](const char* name, int first, int last) {
        for (int number = first; number <= last; ++number)
            table.push_back({layout(name + format("%02d", number))});
    };

    for (const int skill : {0, 2, 3, 5, 6, 10, 11, 12}) // from 32
        table.push_back({particles(format("PTCSkill%03d", skill))});
    for (const int onAll : {0, 10}) { // from 40 and from 75
        for (const int family : HIT_FAMILIES)
            addLayouts(format("effect/CCBHitEffect%d", family).c_str(), onAll + 1, onAll + 5);
    }
    for (const char* name : {"CCBPuzzleSoulMoveNomal", "CCBPuzzleSoulMoveRare", "CCBPuzzleComboChangeEffect"}) // 110
        table.push_back({layout(std::string("obj/") + name)});
    table.push_back({particles("poison")});
    addLayouts("obj/CCBEnemySkill00", 40, 48); // from 114
    for (int skill = 40; skill <= 48; ++skill)
        table.push_back({particles(format("CCBEnemySkill%04d", skill))});
    addLayouts("effect/CCBMusicNote", 0, 6); // from 132
    addLayouts("effect/CCBMusicNoteSp", 0, 2);
    addLayouts("effect/CCBMusicNoteSpFlash", 0, 2);
    return table;
}

}

std::span<const EffectStatus> effectParts(int type)
{
    static const Table TYPES = allTypes();
    if (type < 0 || type >= EFFECT_TYPES)
        return {};
    return TYPES[type];
}
