/*
 * Turns the shares in a world table into prizes with percentages, and draws one by them. The
 * constructor gathers, scales and sorts once; draw() and percentOf() only read the finished list.
 */
#include "server/gacha/Pool.h"

namespace server {

static Pool::Prize describe(const World& world, const std::string& serialId)
{
    const JsonObject& card = world.row("character_data", serialId);
    // An item is looked up only when no card has the id; the empty card row then marks it as an
    // item.
    const JsonObject& master = card.empty() ? world.row("item_data", serialId) : card;
    return {serialId, titleOf(master), card.empty(), number(master, "rarity"), number(card, "region_1"), 0};
}

Pool::Pool(const World& world, const std::string& name)
{
    double whole = 0;
    for (const auto& [id, row] : world.table("gacha_share")) {
        if (member<std::string>(row, "pool") != name)
            continue;
        const size_t first = m_prizes.size();
        for (const auto& [column, prize] : row) {
            if (column.starts_with("prize_") && isNamed(prize.get<std::string>()))
                m_prizes.push_back(describe(world, prize.get<std::string>()));
        }
        // A row's share is split evenly among its named prizes: share 3 with two prizes gives 1.5
        // each.
        for (size_t i = first; i < m_prizes.size(); ++i)
            whole += m_prizes[i].percent = member<double>(row, "share") / static_cast<double>(m_prizes.size() - first);
    }
    // Scaled so that all add up to 100: with a whole of 20, 1.5 becomes 7.5.
    for (Prize& prize : m_prizes)
        prize.percent *= 100 / whole;
    std::ranges::stable_sort(m_prizes, std::greater(), &Prize::rarity);
}

double Pool::percentOf(int64_t rarity) const
{
    double percent = 0;
    for (const Prize& prize : m_prizes)
        percent += prize.rarity == rarity ? prize.percent : 0;
    return percent;
}

const Pool::Prize& Pool::draw(std::mt19937& random) const
{
    double left = std::uniform_real_distribution<double>(0, 100)(random);
    for (const Prize& prize : m_prizes) {
        // Each prize takes its slice off: with slices 60 and 40, a 75 goes to 15, then to -25, and
        // the second is drawn.
        if ((left -= prize.percent) < 0)
            return prize;
    }
    // Reached only when rounding leaves the slices a little short of the number drawn.
    return m_prizes.back();
}

}
