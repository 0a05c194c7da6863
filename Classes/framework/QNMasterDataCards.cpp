/*
 * Turns rows of the card, skill, item and voice tables into typed structs and answers lookups on
 * them. The fill() overloads copy named columns into fields and derive bit masks from attribute
 * and type numbers, while the QNMasterDataManager methods pass an id or index to the matching
 * table in m_tables. Two lookups scan strangeData instead, because there the id is a column and
 * not the key. The card library, a list sorted by card number, is built on first use and shared by
 * later calls.
 */
#include "framework/MasterTables.h"

#include <algorithm>
#include <map>

// Attribute numbers 1 to 5 become bits; any other number adds none.
static int mainBit(int attribute)
{
    // The range is tested before the shift, since a negative or too large shift count is
    // undefined. Attribute 1 gives 1, 3 gives 4 and 5 gives 16.
    return attribute >= 1 && attribute <= 5 ? 1 << (attribute - 1) : 0;
}

// Packs two attributes into ten bits, the first in the low five and the second in the next five,
// so their order survives. Attributes 2 and 5 give 2 | 16 << 5 = 514, while 5 and 2 give 16 | 2 <<
// 5 = 80.
static int region(const MasterRow& row)
{
    std::array<int, 2> attributes{};
    row("region_%d", attributes);
    return mainBit(attributes[0]) | mainBit(attributes[1]) << 5;
}

void fill(const MasterRow& row, MasterCharacterData& card)
{
    row("no", card.no);
    row("library_flag", card.library_flag);
    row("enemy_only", card.enemy_only);
    row("category", card.category);
    row("name", card.name);
    row("crown_word", card.crown_word);
    row("hiragana", card.hiragana);
    row("rarity", card.rarity);
    row("max_rarity", card.max_rarity);
    row("type_1", card.type_1);
    row("type_2", card.type_2);
    row("grow_type", card.grow_type);
    row("cost", card.cost);
    // Not a plain copy like the fields around it: the two attribute columns become one mask, so
    // compare it with masks and not with attribute numbers.
    card.region = region(row);
    row("size", card.size);
    row("gauge", card.gauge);
    row("price", card.price);
    row("exp", card.exp);
    row("skill_exp", card.skill_exp);
    row("hp_grow_type", card.hp_grow_type);
    row("atk_grow_type", card.atk_grow_type);
    row("heal_grow_type", card.heal_grow_type);
    row("max_level", card.max_level);
    row("skill_id", card.skill_id);
    row("leader_skill_id", card.leader_skill_id);
    row("default_hp", card.default_hp);
    row("default_atk", card.default_atk);
    row("default_heal", card.default_heal);
    row("max_hp", card.max_hp);
    row("max_atk", card.max_atk);
    row("max_heal", card.max_heal);
    row("text", card.text);
    row("offset_position_x", card.offset_position_x);
    row("offset_position_y", card.offset_position_y);
    row("voice", card.voice);
    row("composition_voice", card.composition_voice);
    row("greet_voice", card.greet_voice);
    row("get_item", card.get_item);
    row("group", card.group);
    row("state_type", card.state_type);
    row("words", card.words);
    row("skill_words", card.skill_words);
}

void fill(const MasterRow& row, MasterSkillBase& skill)
{
    row("name", skill.name);
    row("text", skill.text);
    row("display", skill.display);
    row("kind", skill.kind);
    row("composition_kind", skill.composition_kind);
    row("type_1", skill.type_1);
    row("type_2", skill.type_2);
    row("use_turn", skill.use_turn);
    row("max_level", skill.max_level);
    row("skill_grow_type", skill.skill_grow_type);
    row("turn", skill.turn);
    row("conditions", skill.conditions);
    row("magnification_1", skill.magnification_1);
    row("magnification_2", skill.magnification_2);
    row("value", skill.value);
}

void fill(const MasterRow& row, MasterSkillData& skill)
{
    // The cast selects the overload for the shared columns; without it the call would resolve to
    // this same function and never end.
    fill(row, static_cast<MasterSkillBase&>(skill));
    row("production_id", skill.production_id);
    skill.region = region(row);
    row("region_1", skill.region_1);
    row("region_2", skill.region_2);
    row("region_3", skill.region_3);
    // Unlike region, this mask forgets which slot an attribute came from, and repeats collapse.
    // Attributes 1, 3 and 3 give 1 | 4 | 4 = 5, while region for a first and second attribute of 1
    // and 3 is 1 | 4 << 5 = 129.
    skill.region_set = mainBit(skill.region_1) | mainBit(skill.region_2) | mainBit(skill.region_3);
    row("value_2", skill.value_2);
    row("value_3", skill.value_3);
    row("hit_effect", skill.hit_effect);
    row("skill_id", skill.skill_id);
}

void fill(const MasterRow& row, MasterLeaderSkillData& skill)
{
    fill(row, static_cast<MasterSkillBase&>(skill));
    row("production_id", skill.production_id);
    row("category", skill.category);
    skill.region = region(row);
    row("magnification_3", skill.magnification_3);
    row("value_2", skill.value_2);
    row("skill_voice_set_id", skill.skill_voice_set_id);
    row("skill_id", skill.skill_id);

    std::array<int, 5> regions{};
    row("region_%d", regions);
    for (const int attribute : regions) {
        // The set and the sum differ on repeats and on numbers above 5. Attributes 2, 2 and 3 give
        // the set 2 | 4 = 6 but the sum 2 + 2 + 4 = 8, and a 6 adds 32 to the sum and nothing to
        // the set. Both build on what the struct already holds, so it must come in with zeros.
        skill.region_set |= mainBit(attribute);
        // Attribute 32 needs the top bit of a 32-bit number, and repeats can carry past it. Adding
        // as uint32_t wraps around, where a signed addition would be undefined.
        if (attribute >= 1 && attribute <= 32)
            skill.region_sum = static_cast<int>(static_cast<uint32_t>(skill.region_sum) + (1u << (attribute - 1)));
    }
    std::array<int, 7> types;
    // Starts at -1 and not 0, so that a slot no column has written is not passed on as type 0.
    types.fill(-1);
    row("type_%d", types);
    for (const int type : types)
        skill.type_set |= QNMasterDataManager::getCharacterTypeBit(type);
}

void fill(const MasterRow& row, MasterItemData& item)
{
    row("no", item.no);
    row("name", item.name);
    row("hiragana", item.hiragana);
    row("week", item.week);
    row("rarity", item.rarity);
    row("price", item.price);
    row("text", item.text);
    row("get_text", item.get_text);
    row("direct", item.direct);
}

void fill(const MasterRow& row, MasterCompositionData& recipe)
{
    row("name", recipe.name);
    row("material_%d", recipe.material);
    row("evo_character_id", recipe.evo_character_id);
}

void fill(const MasterRow& row, MasterLimitBreakData& data)
{
    row("limit_break_flag", data.limit_break_flag);
    row("hp_up_value", data.hp_up_value);
    row("atk_up_value", data.atk_up_value);
    row("heal_up_value", data.heal_up_value);
    row("limit_count", data.limit_count);
}

void fill(const MasterRow& row, MasterLimitBreakCostData& cost)
{
    row("stage%d_cost", cost.stage_cost);
}

void fill(const MasterRow& row, MasterLimitBreakExpData& exp)
{
    row("exp_table_%d", exp.exp_table);
}

void fill(const MasterRow& row, MasterVoiceSetData& voices)
{
    row("category", voices.category);
    row("cut_voice_%d", voices.cut_voice);
    row("skill_voice_1", voices.skill_voice_1);
    row("win_voice_1", voices.win_voice_1);
    row("lose_voice_1", voices.lose_voice_1);
}

void fill(const MasterRow& row, MasterSkillVoiceSetData& voices)
{
    // The number is padded to two digits here, as in voice_03, unlike the other numbered columns
    // in these functions.
    row("voice_%02d", voices.voice);
}

void fill(const MasterRow& row, MasterProductionData& production)
{
    row("type", production.type);
    row("variation", production.variation);
}

bool QNMasterDataManager::getCharacterData(const std::string& id, MasterCharacterData* data) const
{
    return m_tables->cards.get(id, data);
}

// Hands out a const pointer that comes from the table, so the caller must not free it;
// getCharacterData() fills a struct of the caller's instead.
const MasterCharacterData* QNMasterDataManager::findCharacter(const std::string& id) const
{
    return m_tables->cards.find(id);
}

const MasterSkillData* QNMasterDataManager::findSkill(const std::string& id) const
{
    return m_tables->skills.find(id);
}

const MasterLeaderSkillData* QNMasterDataManager::findLeaderSkill(const std::string& id) const
{
    return m_tables->leaderSkills.find(id);
}

const MasterLimitBreakData* QNMasterDataManager::findLimitBreak(const std::string& id) const
{
    return m_tables->limitBreaks.find(id);
}

// Finds a card by its place in the order of card numbers, not by its place in the table. The id
// and the data stay untouched on the early returns.
bool QNMasterDataManager::getCharacterDataFromIndex(int index, MasterCharacterData* data, std::string& id) const
{
    // The limit is the number of table rows, which can exceed the length of the library, since
    // rows without a usable number or with a repeated one are left out of it.
    if (index < 0 || index >= getCharacterDataSize())
        return false;

    auto& library = m_tables->library;
    // Built when empty and then kept, so whoever replaces the card rows must also empty the
    // library, or old ids stay in it.
    if (library.empty()) {
        // The map sorts by number and drops repeats.
        std::map<int, std::string> byNumber;
        for (const auto& [key, row] : m_tables->cards.rows()) {
            // A missing number reads as -1 and is skipped like any negative one. try_emplace keeps
            // the first card met for a number, which is the one whose id sorts first as text,
            // because picojson objects are ordered maps.
            if (const int number = json::integer(json::object(row), "no", -1); number >= 0)
                byNumber.try_emplace(number, key);
        }
        library.assign(byNumber.begin(), byNumber.end());
    }
    // Without this test, size() - 1 below would wrap around on an empty library. With 90 entries
    // from 100 rows, index 95 is cut down to entry 89.
    if (library.empty())
        return false;

    // Past the last number stands the last card, and number 0 is nobody's.
    const auto& [number, key] = library[std::min<size_t>(index, library.size() - 1)];
    if (number == 0)
        return false;
    id = key;
    return getCharacterData(key, data);
}

const picojson::object& QNMasterDataManager::getCharacterDatas() const
{
    return m_tables->cards.rows();
}

int QNMasterDataManager::getCharacterDataSize() const
{
    return m_tables->cards.size();
}

bool QNMasterDataManager::isSameGroupCharacterData(const MasterCharacterData* a, const MasterCharacterData* b)
{
    // Two cards without a group do not count as related, although their empty group texts are
    // equal.
    return !a->group.empty() && a->group == b->group;
}

bool QNMasterDataManager::isSkillUpMaterialCharacter(const MasterCharacterData* card)
{
    // type_2 alone does not decide: it is compared with a material kind after the card has proved
    // to be a material.
    return isMaterialCharacter(card) && card->type_2 == MATERIAL_FOR_SKILLS;
}

bool QNMasterDataManager::isLimitBreakMaterialCharacter(const MasterCharacterData* card)
{
    return isMaterialCharacter(card) && card->type_2 == MATERIAL_FOR_LIMITS;
}

bool QNMasterDataManager::getCompositionData(const std::string& id, MasterCompositionData* data) const
{
    return m_tables->compositions.get(id, data);
}

bool QNMasterDataManager::getUltimateCompositionData(const std::string& id, MasterUltimateCompositionData* data) const
{
    return m_tables->ultimateCompositions.get(id, data);
}

bool QNMasterDataManager::getLimitBreakData(const std::string& id, MasterLimitBreakData* data) const
{
    if (!m_tables->limitBreaks.get(id, data))
        return false;
    // fill() reads no id column for this struct, so the key is added here, and only after a
    // successful lookup.
    data->id = id;
    return true;
}

bool QNMasterDataManager::getLimitBreakCostData(int rarity, MasterLimitBreakCostData* data) const
{
    // The rows are keyed by the rarity as decimal text without padding, so rarity 5 looks up "5".
    if (!m_tables->limitBreakCosts.get(std::to_string(rarity), data))
        return false;
    data->rarity = rarity;
    return true;
}

bool QNMasterDataManager::getLimitBreakExpData(int number, MasterLimitBreakExpData* data) const
{
    if (!m_tables->limitBreakExps.get(std::to_string(number), data))
        return false;
    data->number = number;
    return true;
}

bool QNMasterDataManager::getVoiceSetData(const std::string& id, MasterVoiceSetData* data) const
{
    return m_tables->voiceSets.get(id, data);
}

bool QNMasterDataManager::getSkillData(const std::string& id, MasterSkillData* data) const
{
    return m_tables->skills.get(id, data);
}

bool QNMasterDataManager::getSkillDataFromIndex(int index, MasterSkillData* data) const
{
    return m_tables->skills.getAt(index, data);
}

bool QNMasterDataManager::getLeaderSkillData(const std::string& id, MasterLeaderSkillData* data) const
{
    return m_tables->leaderSkills.get(id, data);
}

bool QNMasterDataManager::getLeaderSkillDataFromIndex(int index, MasterLeaderSkillData* data) const
{
    return m_tables->leaderSkills.getAt(index, data);
}

bool QNMasterDataManager::getLeaderSkillForSpecificQuest(
    const std::string& leaderSkillId, const std::string& questId, MasterLeaderDataForSpecificQuest* data) const
{
    // Both the id and the quest must match as text, and the first matching row wins. Its value_2
    // becomes the third field of the result.
    for (const auto& [key, entry] : m_tables->strangeData) {
        const picojson::object& row = json::object(entry);
        if (json::text(row, "id") == leaderSkillId && json::text(row, "value_1") == questId) {
            *data = {leaderSkillId, questId, json::text(row, "value_2")};
            return true;
        }
    }
    *data = {};
    // A miss clears the whole struct, so nothing from an earlier call is left in it.
    return false;
}

// Collects the rows that share this id, one element per row. Elements are appended without
// clearing the list, so pass an empty table. The result is true even when no row matches, so
// callers must look at the elements to tell.
bool QNMasterDataManager::getRandomSkillData(const std::string& id, MasterRandomSkillTable* table) const
{
    table->id = id;
    for (const auto& [key, entry] : m_tables->strangeData) {
        const picojson::object& row = json::object(entry);
        if (json::text(row, "id") == id)
            table->elements.push_back(
                {json::integer(row, "no"), json::text(row, "value_1"), json::integer(row, "ratio")});
    }
    return true;
}

bool QNMasterDataManager::getSkillVoiceSetData(const std::string& id, MasterSkillVoiceSetData* data) const
{
    return m_tables->skillVoiceSets.get(id, data);
}

bool QNMasterDataManager::getProductionData(const std::string& id, MasterProductionData* data) const
{
    return m_tables->productions.get(id, data);
}

bool QNMasterDataManager::getItemData(const std::string& id, MasterItemData* data) const
{
    return m_tables->items.get(id, data);
}

const picojson::object& QNMasterDataManager::getItemDatas() const
{
    return m_tables->items.rows();
}
