#pragma once

#include "server/World.h"

#include <random>
#include <vector>

namespace server {

// What a gacha can bring and how often. Draws and the rates that players read both come from here.
class Pool {
public:
    struct Prize {
        std::string serialId, name;
        bool isItem;
        int64_t rarity, attribute; // the latter from 1; 0 for an item
        double percent;
    };

    Pool(const World& world, const std::string& name);

    const std::vector<Prize>& prizes() const { return m_prizes; } // the rarest first
    double percentOf(int64_t rarity) const;
    const Prize& draw(std::mt19937& random) const; // of a pool that has some

private:
    std::vector<Prize> m_prizes;
};

}
