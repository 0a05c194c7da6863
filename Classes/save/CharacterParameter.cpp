/*
 * Builds the full view of one card by joining its master row with the player's record. Loading by
 * inventory id or by serial id ends in getCharacterParameterFromSaveData(), which sets the plain
 * fields first, then the values derived from them, and finally both skills. An object can be
 * loaded again for another card, since that function overwrites the fields of the previous one.
 * The free functions at the end wrap this for callers who want a card by value.
 */
#include "save/CharacterParameter.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"
#include "save/SaveData.h"
#include "save/StoredPlayer.h"

#include <bit>

// A row that is missing counts as an empty one.
template <class Record>
static const Record& rowOrEmpty(const Record* row)
{
    // Static, so the returned reference stays valid after the call; there is one empty row for
    // each record type.
    static const Record EMPTY;
    return row ? *row : EMPTY;
}

bool CharacterParameter::getCharacterParameterFromInventoryId(int inventoryId)
{
    SaveCharacterData card;
    if (!saveStore().getCharacterDataFromInventoryId(inventoryId, &card))
        return false;
    getCharacterParameterFromSaveData(card);
    // Set after the load, which resets the number to -1.
    m_InventoryId = inventoryId;
    return true;
}

bool CharacterParameter::getCharacterParameterFromSerialId(const std::string& serialId)
{
    // The record's other fields keep their defaults, so it stands for a card without progress.
    return getCharacterParameterFromSaveData({.serialid = serialId, .lv = 1, .skill_lv = 1});
}

bool CharacterParameter::getCharacterParameterFromSaveData(const SaveCharacterData& card)
{
    // An unknown serial id still loads, with empty master data, and the function returns true all
    // the same.
    const MasterCharacterData& row = rowOrEmpty(master().findCharacter(card.serialid));

    m_InventoryId = -1;
    m_SerialId = card.serialid;
    m_Name = row.name;
    m_CrownWord = row.crown_word;
    m_Furigana = row.hiragana;
    m_No = row.no;
    m_LibraryFlag = row.library_flag;
    m_Rarity = row.rarity;
    m_RarityMax = row.max_rarity;
    m_Region = row.region;
    m_CharType1 = row.type_1;
    m_CharType2 = row.type_2;
    m_GrowType = row.grow_type;
    m_Price = row.price;
    m_Cost = row.cost;
    m_FlavorText = row.text;
    m_Words = row.words;
    m_Favorite = card.favorite;
    m_GetNew = card.getnew;
    m_GetTime = card.gettime;

    m_LimitBreak = card.limit_break;
    m_LimitBreakMax = QNCommon::getLimitBreakCount(card.serialid);
    m_IsLimitBreakAbleFlag = QNCommon::getLimitBreakFlag(card.serialid);

    m_Lv = card.lv;
    m_LvMax = row.max_level;
    m_Exp = card.exp;
    m_BaseExp = row.exp;
    // The total needed minus what the card has: 1000 needed and 700 held leave 300. The level,
    // rarity and limit break fields must already be set.
    m_NextExp = QNCommon::calcNextLvNeedTotalExp(m_Lv, m_LvMax, m_Rarity, m_GrowType, m_LimitBreakMax) - m_Exp;

    m_HpPlus = card.hpPlus;
    m_AtkPlus = card.atkPlus;
    m_HealPlus = card.healPlus;
    m_HpTotalPlus = QNCommon::getPlusHpValue(m_HpPlus);
    m_AtkTotalPlus = QNCommon::getPlusAtkValue(m_AtkPlus);
    m_HealTotalPlus = QNCommon::getPlusHealValue(m_HealPlus);
    // Reads the members rather than the record, so it may only be called once they are filled.
    const auto status = [&](int kind) {
        return QNCommon::calcStatusParameter(m_SerialId, m_Lv, m_LimitBreakMax, kind);
    };
    m_Hp = status(QNCommon::STATUS_HP) + m_HpTotalPlus;
    m_Atk = status(QNCommon::STATUS_ATK) + m_AtkTotalPlus;
    m_Heal = status(QNCommon::STATUS_HEAL) + m_HealTotalPlus;

    takeSkill(row.skill_id, card);
    takeLeaderSkill(row.leader_skill_id);
    return true;
}

void CharacterParameter::takeSkill(const std::string& id, const SaveCharacterData& card)
{
    if (!QNCommon::isNormalSkill(id)) {
        // Every skill field is reset here, or a reloaded object would keep values of the card
        // before it.
        m_SkillName = m_SkillText = SKILL_NONE_TEXT;
        m_SkillTurn = m_SkillLv = m_SkillLvMax = m_SkillExp = m_SkillNextExp = m_SkillGrowType = 0;
        m_SkillCompositionKind = -1;
        return;
    }
    const MasterSkillData& skill = rowOrEmpty(master().findSkill(id));
    m_SkillName = skill.name;
    m_SkillText = skill.text;
    // Each skill level above the first saves a turn: a base of 10 at skill level 3 gives 10 - 3 +
    // 1 = 8.
    m_SkillTurn = skill.use_turn - card.skill_lv + 1;
    m_SkillLv = card.skill_lv;
    m_SkillLvMax = skill.max_level;
    m_SkillExp = card.skill_exp;
    m_SkillGrowType = skill.skill_grow_type;
    m_SkillCompositionKind = skill.composition_kind;
    // Stays 0 at the highest skill level, where no experience is missing.
    m_SkillNextExp = 0;
    if (m_SkillLv < m_SkillLvMax)
        m_SkillNextExp = QNCommon::calcNextSkillLvNeedTotalExp(m_SkillLv, m_SkillLvMax, m_SkillGrowType) - m_SkillExp;
}

void CharacterParameter::takeLeaderSkill(const std::string& id)
{
    if (!QNCommon::isLeaderSkill(id)) {
        m_LeaderSkillName = m_LeaderSkillText = SKILL_NONE_TEXT;
        return;
    }
    const auto& skill = rowOrEmpty(master().findLeaderSkill(id));
    m_LeaderSkillName = skill.name;
    m_LeaderSkillText = skill.text;
}

int CharacterParameter::getAttributeDueToCalcSortOrder() const
{
    // Indexed by the position of the attribute's bit. A main attribute of 4 has bit 2 set and
    // ranks 3; no attribute shares rank 1 with bit 1.
    static constexpr int ORDER[] = {2, 1, 3, 5, 4}, NONE = 1;
    const unsigned main = QNCommon::getMainAttribute(m_Region);
    return main ? ORDER[std::countr_zero(main)] : NONE;
}

int CharacterParameter::getAttributeOnWayfernSpec() const
{
    const unsigned main = QNCommon::getMainAttribute(m_Region);
    // Bit positions count from 0 and these numbers from 1, so a value of 4 gives 3. No attribute
    // gives the same 1 as the lowest bit.
    return main ? std::countr_zero(main) + 1 : 1;
}

CharacterParameter cardOf(const SaveCharacterData& record)
{
    CharacterParameter card;
    card.getCharacterParameterFromSaveData(record);
    return card;
}

CharacterParameter ownedCard(int inventoryId)
{
    CharacterParameter card;
    // The result can be ignored: on failure the new card keeps its defaults.
    card.getCharacterParameterFromInventoryId(inventoryId);
    return card;
}

CharacterParameter leaderOf(const engine::Dictionary& player)
{
    // The player must carry a "leader" dictionary, as its pointer is followed directly.
    return cardOf(QNCommon::leaderCard(*player.dictionary("leader")));
}
