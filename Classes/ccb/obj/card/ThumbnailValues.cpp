/*
 * Copies the fields of a card or item out of the save and master data, so that they stay as they
 * are until the next call. Cards come from the parameters of an owned card or from the master row
 * of their kind. Owned items build on takeItem(), which knows the kind, and add what belongs to
 * the stack. Each method sets only the values it knows and leaves the rest alone.
 */
#include "ccb/obj/card/ThumbnailValues.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"

void ThumbnailValues::takeCard(const CharacterParameter& card)
{
    setSerialId(card.getSerialId());
    setInventoryId(card.getInventoryId());
    setNo(card.getNo());
    setFavorite(card.getFavorite());
    setGetNew(card.getGetNew());
    setGetTime(card.getGetTime());
    setPrice(card.getPrice());
    setRarity(card.getRarity());
    setRegion(card.getRegion());
    setCharType1(card.getCharType1());
    setCharType2(card.getCharType2());
    setLv(card.getLv());
    setLvMax(card.getLvMax());
    setLvMaxWithLimitBreak(card.getCurrentLvMaxWithLimitBreak());
    setIsOverBaseLvMax(card.isOverBaseLvMax());
    setLimitBreak(card.getLimitBreak());
    setLimitBreakMax(card.getLimitBreakMax());
    setIsLimitBreakAbleFlag(card.getIsLimitBreakAbleFlag());
    setSkillLv(card.getSkillLv());
    setSkillLvMax(card.getSkillLvMax());
    setHp(card.getHp());
    setAtk(card.getAtk());
    setHeal(card.getHeal());
    setHpPlus(card.getHpPlus());
    setAtkPlus(card.getAtkPlus());
    setHealPlus(card.getHealPlus());
    // Derived here: 3 for HP, 5 for attack and 2 for recovery make 10.
    setTotalPlus(card.getHpPlus() + card.getAtkPlus() + card.getHealPlus());
    setCost(card.getCost());
    setBaseExp(card.getBaseExp());
}

// InventoryId is not touched, so in a fresh object it stays at -1, not owned.
void ThumbnailValues::takeMasterCard(const std::string& serialId)
{
    const MasterCharacterData card = masterCard(serialId);
    setSerialId(serialId);
    setNo(card.no);
    setRarity(card.rarity);
    setRegion(card.region);
    setCharType1(card.type_1);
    setCharType2(card.type_2);
    setLimitBreakMax(QNCommon::getLimitBreakCount(serialId));
}

void ThumbnailValues::takeItem(const std::string& serialId)
{
    const MasterItemData item = masterItem(serialId);
    // Set here alone; the card methods leave the flag as it is.
    setIsItem(true);
    setSerialId(serialId);
    setNo(item.no);
    setWeek(item.week);
    setPrice(item.price);
}

void ThumbnailValues::takeOwnedItem(int inventoryId)
{
    SaveItemData stack;
    saveStore().getItemDataFromInventoryId(inventoryId, &stack);
    // The stack is read first, since it names the kind of item.
    takeItem(stack.serialid);
    setInventoryId(inventoryId);
    setFavorite(stack.favorite);
    setGetNew(stack.getnew);
    setGetTime(stack.gettime);
    setHavingNumber(stack.count);
}
