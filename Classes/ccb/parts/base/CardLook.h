#pragma once

#include "master/MasterCharacterData.h"

#include <algorithm>
#include <string>

// What players read as a card's name: the crown word, where it has one, and the name.
inline std::string cardTitle(const MasterCharacterData& card)
{
    return (card.crown_word == "null" ? "" : card.crown_word) + card.name;
}

// Files carry the ids of cards and items without their two letters.
inline std::string withoutLetters(const std::string& serialId)
{
    return serialId.substr(std::min<size_t>(serialId.size(), 2));
}

// The card's large picture.
inline std::string cardPicture(const std::string& serialId)
{
    return "character/main/ch_" + withoutLetters(serialId) + "_main.png";
}
