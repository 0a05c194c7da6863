#include "puzzle/PuzzleBtBalance.h"

#include <cstdlib>
#include <string>

PuzzleBtBalance::PuzzleBtBalance(int attribute, std::string_view text)
{
    // A text with fewer numbers repeats its last one. The own attribute's number is there, but does not count.
    for (int other = 1; other <= 5; ++other) {
        const size_t end = text.find('-');
        if (other != attribute)
            m_percent[other - 1] = std::atoi(std::string(text.substr(0, end)).c_str());
        if (end != std::string_view::npos)
            text.remove_prefix(end + 1);
    }
}

int PuzzleBtBalance::against(int attribute) const
{
    return attribute >= 1 && attribute <= 5 ? m_percent[attribute - 1] : 100;
}
