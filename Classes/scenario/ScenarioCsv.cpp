/*
 * Cuts cells off the front of the remaining bytes and converts them to numbers where asked.
 */
#include "scenario/ScenarioCsv.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <cstdlib>

std::string ScenarioCsv::getCellString()
{
    std::string cell;
    bool isQuoted = false;
    while (!m_rest.empty()) {
        const char byte = m_rest.front();
        m_rest.remove_prefix(1);
        // Grouping quotes are dropped from the cell and only switch the state.
        if (byte == '"' && m_quotes == Quotes::group)
            isQuoted = !isQuoted;
        else if (isQuoted || (byte != ',' && byte != '\n'))
            cell += byte;
        else if (byte == ',' || !cell.empty())
            break;
    }
    return cell;
}

int ScenarioCsv::getParamInt()
{
    // Too large numbers stop at the limits of int: 3000000000 gives 2147483647.
    return static_cast<int>(
        std::clamp<long long>(std::strtoll(getCellString().c_str(), nullptr, 10), INT_MIN, INT_MAX));
}

float ScenarioCsv::getParamFloat()
{
    const float number = std::strtof(getCellString().c_str(), nullptr);
    // strtof also yields infinity and NaN, which become 0.
    return std::isfinite(number) ? number : 0;
}
