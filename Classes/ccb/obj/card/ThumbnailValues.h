#pragma once

#include "common/Property.h"

#include <cstdint>
#include <string>

class CharacterParameter;

// What a thumbnail knows of its card or item, so that a list of hundreds sorts and filters without asking the stores,
// and what the list's owner has to say of it.
class ThumbnailValues {
public:
    virtual ~ThumbnailValues() = default;

    void takeCard(const CharacterParameter& card);
    void takeMasterCard(const std::string& serialId); // what all cards of that kind share
    void takeItem(const std::string& serialId);
    void takeOwnedItem(int inventoryId);

    PROPERTY(std::string, SerialId);
    PROPERTY(int, InventoryId, -1); // -1 when the player does not own it, -2 for a free place
    PROPERTY(int, No, -1);          // in the library
    PROPERTY(bool, IsItem);
    PROPERTY(bool, Favorite);
    PROPERTY(bool, GetNew); // not yet seen in the box
    PROPERTY(int64_t, GetTime);
    PROPERTY(int, Price);

    // Cards
    PROPERTY(int, Rarity);
    PROPERTY(int, Region); // attribute bits
    PROPERTY(int, CharType1, -1);
    PROPERTY(int, CharType2, -1);
    PROPERTY(int, Lv);
    PROPERTY(int, LvMax); // before limit breaks
    PROPERTY(int, LvMaxWithLimitBreak);
    PROPERTY(bool, IsOverBaseLvMax); // has reached LvMax
    PROPERTY(int, LimitBreak);       // breaks done
    PROPERTY(int, LimitBreakMax);
    PROPERTY(bool, IsLimitBreakAbleFlag, true);
    PROPERTY(int, SkillLv);
    PROPERTY(int, SkillLvMax);
    PROPERTY(int, Hp);
    PROPERTY(int, Atk);
    PROPERTY(int, Heal);
    PROPERTY(int, HpPlus);
    PROPERTY(int, AtkPlus);
    PROPERTY(int, HealPlus);
    PROPERTY(int, TotalPlus);
    PROPERTY(int, Cost);
    PROPERTY(int, BaseExp); // what it gives as a material

    // Items
    PROPERTY(int, HavingNumber); // in the stack
    PROPERTY(int, Week);

    // Said by the owner
    PROPERTY(bool, Using); // in the current team
    PROPERTY(bool, IsUsingByMatchlessTeam0);
    PROPERTY(bool, IsUsingByMatchlessTeam1);
    PROPERTY(bool, IsUsingByMatchlessTeam2);
    PROPERTY(bool, OverCost);   // does not fit into the team any more
    PROPERTY(bool, BaseSelect); // what the chosen materials will change
    PROPERTY(bool, SkillUp);    // would raise the base card's skill
    PROPERTY(int, DealExp);     // what it would give the base card
    PROPERTY(int64_t, SellCoin);
    PROPERTY(bool, IsSelectedSellItem);
    PROPERTY(int, ItemSellCount, 1); // of the stack
    // Not shown; free for the owner
    PROPERTY(bool, Unselected);
    PROPERTY(bool, IsAlreadyGet);
    PROPERTY(bool, IsLimitBreakMat);
};
