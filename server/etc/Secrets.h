#pragma once

#include <algorithm>
#include <cctype>
#include <string_view>

namespace server {

// What a player may choose as a transfer's password or as his inquiry code.
inline bool isWellFormedSecret(std::string_view word)
{
    constexpr size_t LEAST = 8, MOST = 16;
    return word.size() >= LEAST && word.size() <= MOST
           && std::ranges::all_of(word, [](unsigned char letter) { return std::isalnum(letter); });
}

}
