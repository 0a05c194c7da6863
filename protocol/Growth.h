#pragma once

#include <cmath>
#include <cstdint>
#include <iterator>

// How cards grow, what that costs, and what a sold one brings. The game shows these numbers and the server takes them.
// Halves are rounded away from zero. Which steps are single and which double precision decides the last point of a
// number that players compare, so it is part of each formula.

// The "type_1" of cards that only feed others, and the "type_2" of those that raise any skill or break any limit.
inline constexpr int MATERIAL_CARD = 7, MATERIAL_FOR_SKILLS = 1, MATERIAL_FOR_LIMITS = 2;
inline constexpr int LEVELS_A_BREAK = 10; // that each limit break adds to a card's highest

inline int64_t experienceAtLevel(int64_t level, int64_t growType)
{
    const double curve = std::pow(static_cast<double>(level - 1) * 0.7851174618551707, 2.6508875739644973);
    return std::llround(curve * static_cast<double>(growType));
}

inline int64_t skillExperienceAtLevel(int64_t level, int64_t topLevel, int64_t growType)
{
    const auto square = [](int64_t n) { return static_cast<float>(n * n); };
    const float steps = square(topLevel - 1) * 0.5f;
    return std::llround(static_cast<float>(growType) / steps * square(level - 1) * 0.5f);
}

// What a material gives of its experience, for the card or for its skill: half as much again to one of its attribute.
inline int64_t nourishment(int64_t experience, bool isOfSameAttribute)
{
    return isOfSameAttribute ? std::llround(static_cast<double>(experience) * 1.5) : experience;
}

constexpr int64_t powerUpPrice(int64_t level, int64_t plus, int64_t materials)
{
    return materials * (100 * level + 1000 * plus);
}

constexpr int64_t awakeningPrice(int64_t materials, int64_t topLevel)
{
    return materials * topLevel * 100;
}

constexpr int64_t salePrice(int64_t price, int64_t level, int64_t plus)
{
    return price * level + 10'000 * plus;
}

constexpr int ringsForSale(int64_t rarity)
{
    constexpr int RINGS[] = {0, 0, 3, 3, 5, 5, 7, 7};
    return rarity >= 0 && rarity < std::ssize(RINGS) ? RINGS[rarity] : 0;
}
