#pragma once

#include <array>
#include <string_view>

// What the attacks of one attribute do to each attribute, in percent.
class PuzzleBtBalance {
public:
    PuzzleBtBalance() = default;
    // From master data: five numbers joined by "-". The own attribute is always neutral.
    PuzzleBtBalance(int attribute, std::string_view text);

    int against(int attribute) const; // 1 to 5; 100 for others

private:
    std::array<int, 5> m_percent{100, 100, 100, 100, 100};
};
