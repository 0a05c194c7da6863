#pragma once

#include "engine/core/Text.h"

#include <map>
#include <string>

// Numbers of a battle under the names that a test gives them.
using Readings = std::map<std::string, int>;

// "HP +50, enemy 0 -90"
inline std::string changesBetween(const Readings& before, const Readings& after)
{
    std::string changes;
    for (const auto& [name, value] : after) {
        if (const int change = value - before.at(name); change != 0)
            changes += engine::format("%s%s %+d", changes.empty() ? "" : ", ", name.c_str(), change);
    }
    return changes;
}
