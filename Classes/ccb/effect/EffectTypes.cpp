/*
 * Builds, at the first question, one table from an effect's type number to the parts it shows, and
 * hands out views into it. Types that stand alone come from a written list; runs of types whose
 * file names differ only by a number are filled in by loops. Both write straight to the type's
 * index, so EFFECT_TYPES, the table's size, has to cover the highest number used. A type that
 * nothing fills keeps an empty list, which a caller can't tell from an unknown type.
 */
#include "ccb/effect/EffectTypes.h"

#include "engine/core/Text.h"
#include "puzzle/PuzzleEffect.h"

#include <utility>
#include <vector>

using engine::format;
using enum EffectStatus::Placement;

namespace {

using Table = std::vector<std::vector<EffectStatus>>;

EffectStatus spark()
{
    return {EffectStatus::PICTURE, "images/effect/attackPT.png"};
}

// Takes the bare name: "fire00" becomes "effect/fire00.plist".
EffectStatus particles(const std::string& name, float delay = 0, EffectStatus::Placement placement = OWN_PLACE)
{
    return {EffectStatus::PARTICLES, "effect/" + name + ".plist", delay, placement};
}

// The name keeps its subfolder: "obj/CCBPuzzleCoin" becomes "interface/obj/CCBPuzzleCoin.ccbi".
EffectStatus layout(const std::string& name, float delay = 0, EffectStatus::Placement placement = OWN_PLACE)
{
    return {EffectStatus::LAYOUT, "interface/" + name + ".ccbi", delay, placement};
}

struct SingleType {
    int type;
    std::vector<EffectStatus> parts;
};

// Each entry carries its own number, so the order of the list has no effect on the table.
std::vector<SingleType> singleTypes()
{
    using enum PuzzleEffect::Type;
    const EffectStatus tree = layout("effect/CCBEffectTree_01", 0.2f), recovery = layout("effect/CCBHitEffect701");
    return {
        {RECOVERY_DROP, {spark()}},
        {MEMBER_TO_ENEMY, {spark()}},
        {2, {spark()}}, // an enemy to the bar
        {3, {particles("fire00", 0, SECOND_POINT), particles("fire01", 0.5f, SECOND_POINT)}},
        {4, {particles("water00", 0, SECOND_POINT), particles("water01", 0.5f, THIRD_POINT),
                particles("CCBEffectWater_01", 0.5f, THIRD_POINT)}},
        {5, {particles("tree00", 0, SECOND_POINT), tree, tree}},
        {6, {layout("effect/CCBEffectLight_00", 0, THIRD_POINT), particles("light01", 0.2f, THIRD_POINT)}},
        {7, {particles("dark", 0, SECOND_POINT)}},
        {RECOVER_NORMAL, {recovery}},
        {RECOVER_SMALL, {recovery}},
        {RECOVER_BIG, {recovery}},
        {11, {particles("puzzleclear")}},
        {COIN, {layout("obj/CCBPuzzleCoin")}},
        {ORB, {layout("obj/CCBPuzzleOrb")}},
        {14, {layout("effect/CCBEffectTreasureBox")}},
        {15, {particles("skillStart")}},
        {16, {layout("effect/CCBEffectChangeDrop_00"), particles("dropChange")}},
        {17, {particles("cardPlusLight")}},
        {18, {particles("enemyMonsLight")}},
        {19, {particles("cutIn", 1.86f)}},
        {20, {particles("linePopEff")}},
        {21, {particles("LuckyStar")}},
        {22, {layout("effect/CCBEffectChangeDrop_01")}},
        {ARROW, {layout("effect/CCBEffectArrow_00")}},
        {ENEMY_ATTACK, {spark()}},
        {MAGICIAN, {layout("effect/CCBEffectMagician")}},
        {SHINOBI, {layout("effect/CCBEffectShinobi")}},
        {SPEAR, {layout("effect/CCBEffectSpear")}},
        {SWORD, {layout("effect/CCBEffectSword")}},
        {29, {layout("effect/CCBEffectSmoke_00")}},
        {30, {particles("skill_poison00")}},
        {31, {particles("skill_poison01")}},
        {110, {layout("obj/CCBPuzzleSoulMoveNomal")}},
        {111, {layout("obj/CCBPuzzleSoulMoveRare")}},
        {112, {layout("obj/CCBPuzzleComboChangeEffect")}},
        {113, {particles("poison")}},
    };
}

Table allTypes()
{
    // By the weapon's type: bow, sword, two spears, two kinds of magic, strike
    static constexpr int HIT_FAMILIES[] = {4, 1, 3, 3, 6, 6, 2};

    Table table(EFFECT_TYPES);
    // The list is a temporary made for this loop, so its parts can be moved out of it.
    for (SingleType& single : singleTypes())
        table[single.type] = std::move(single.parts);

    // Families of files whose numbers go up with the type
    const auto addLayouts = [&](int type, const std::string& name, int first, int last) {
        for (int number = first; number <= last; ++number)
            table[type++] = {layout(name + format("%02d", number))};
    };
    // Takes a list instead of a range because the numbers may have gaps: types 32 to 39 show 000,
    // 002, 003, 005, 006, 010, 011 and 012.
    const auto addParticles = [&](int type, const char* pattern, std::initializer_list<int> numbers) {
        for (const int number : numbers)
            table[type++] = {particles(format(pattern, number))};
    };
    addParticles(32, "PTCSkill%03d", {0, 2, 3, 5, 6, 10, 11, 12});
    // Each weapon owns five types in a row in both ranges. Weapon 2, the first spear, is of family
    // 3: HIT + 10 to HIT + 14 show CCBHitEffect301 to 305, HIT_ALL + 10 to HIT_ALL + 14 show 311
    // to 315. Weapon 3 shows the same files under the next five types.
    for (int weapon = 0; weapon < static_cast<int>(std::size(HIT_FAMILIES)); ++weapon) {
        const std::string name = format("effect/CCBHitEffect%d", HIT_FAMILIES[weapon]);
        addLayouts(PuzzleEffect::HIT + 5 * weapon, name, 1, 5);
        addLayouts(PuzzleEffect::HIT_ALL + 5 * weapon, name, 11, 15);
    }
    addLayouts(114, "obj/CCBEnemySkill00", 40, 48);
    addParticles(123, "CCBEnemySkill%04d", {40, 41, 42, 43, 44, 45, 46, 47, 48});
    addLayouts(132, "effect/CCBMusicNote", 0, 6);
    addLayouts(139, "effect/CCBMusicNoteSp", 0, 2);
    // Ends at type 144, the last one that fits. Another family after it needs a larger
    // EFFECT_TYPES first.
    addLayouts(142, "effect/CCBMusicNoteSpFlash", 0, 2);
    return table;
}

}

std::span<const EffectStatus> effectParts(int type)
{
    // Built once and unchanged until the program ends, so a returned span stays valid after the
    // call.
    static const Table TYPES = allTypes();
    if (type < 0 || type >= EFFECT_TYPES)
        return {};
    return TYPES[type];
}
