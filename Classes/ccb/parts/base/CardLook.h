#pragma once

#include "master/MasterCharacterData.h"
#include "protocol/Ids.h"

#include <algorithm>
#include <cctype>
#include <string>
#include <string_view>

namespace engine {
class Node;
}

// What players read as a card's name: the crown word, where it has one, and the name.
inline std::string cardTitle(const std::string& crownWord, const std::string& name, const char* between = "")
{
    return crownWord == NO_ID ? name : crownWord + between + name;
}
inline std::string cardTitle(const MasterCharacterData& card, const char* between = "")
{
    return cardTitle(card.crown_word, card.name, between);
}

// Whether a name that a reply has brought may become part of a path: it cannot leave its folder.
inline bool isPlainName(std::string_view name)
{
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == '.'; };
    return !name.empty() && name.find("..") == std::string_view::npos && std::ranges::all_of(name, isPlain);
}

// Files carry the ids of cards and items without their two letters. Empty for an id that is too short or not plain.
std::string withoutLetters(const std::string& serialId);

// A card's pictures: "main" the large one, "icon", "unit", "enemy", or "card" the whole card with its backdrop.
inline std::string cardPicture(const std::string& serialId, const std::string& kind = "main")
{
    return "character/" + kind + "/ch_" + withoutLetters(serialId) + "_" + kind + (kind == "card" ? ".jpg" : ".png");
}

inline std::string itemPicture(const std::string& serialId)
{
    return "item/icon/it_" + withoutLetters(serialId) + "_icon.png";
}

// A body that breathes. Not every card has one.
inline std::string idleFigureFile(const std::string& serialId)
{
    return "idle/ccb/ch_" + withoutLetters(serialId) + "_idle.ccbi";
}

engine::Node* createIdleFigure(const std::string& serialId);           // already moving; null for a card that has none
void fitShadow(engine::Node* shadow, const MasterCharacterData& card); // from its place in the layout
engine::Node* createRarityParticles(int rarity);                       // behind a card that makes its entrance
