/*
 * Builds a large JSON document in memory, with 16,000 cards and a limit break record for each, and
 * measures how it is loaded and read. Loading is set against a plain picojson parse of the same
 * text, and looking up cards against merely copying the same records. Building the parameters of a
 * full box is set against a frame. The benchmarks share the one master data manager, and those
 * that read it go through a helper that loads the document if the table is empty.
 */
#include "bench/support/Ratios.h"
#include "engine/core/Text.h"
#include "framework/QNMasterDataManager.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"

// What loading and reading the game's static tables costs.

namespace {

constexpr int CARDS = 16000; // some 20 MB
constexpr int SHOWN = 500;   // cards of a full box

std::string cardId(int index)
{
    return engine::format("CH%08d", index);
}

// Writes one number under every key, from 3 to 99 by the card's index: index 100 gives 100 % 97 +
// 3 = 6. The text ends in a comma, so the caller must put another key after it.
std::string numbers(std::initializer_list<const char*> keys, int index)
{
    std::string text;
    for (const char* key : keys)
        text += engine::format("\"%s\": %d, ", key, index % 97 + 3);
    return text;
}

std::string document()
{
    std::string cards, limitBreaks;
    for (int i = 0; i < CARDS; ++i) {
        // The comma goes before each entry but the first, as JSON allows none at the end. The key
        // already opens the record's brace and serves both tables, so a card and its limit break
        // data have the same id.
        const std::string comma = i ? ", " : "", key = comma + "\"" + cardId(i) + "\": {";
        cards += key + "\"name\": \"水辺の守り手\", \"crown_word\": \"静かな\", \"hiragana\": \"みずべのまもりて\", "
                 + numbers({"no", "library_flag", "enemy_only", "category", "rarity", "max_rarity", "type_1", "type_2",
                               "grow_type", "cost", "region_1", "region_2", "size", "gauge", "price", "exp",
                               "skill_exp", "hp_grow_type", "atk_grow_type", "heal_grow_type", "max_level",
                               "default_hp", "default_atk", "default_heal", "max_hp", "max_atk", "max_heal",
                               "offset_position_x", "offset_position_y", "state_type"},
                     i)
                 + "\"skill_id\": \"SK000001\", \"leader_skill_id\": \"LS000001\", \"voice\": \"vo_00001\", "
                   "\"composition_voice\": \"vo_00002\", \"greet_voice\": \"vo_00003\", \"get_item\": \"null\", "
                   "\"words\": \"ここは通しません。\", \"skill_words\": \"流れよ！\", \"text\": \"湖の村に生まれ、"
                   "水の声を聞いて育った。村を出た今も、朝には必ず水面に挨拶をする。\"}";
        limitBreaks += key + numbers({"limit_break_flag", "hp_up_value", "atk_up_value", "heal_up_value"}, i)
                       + "\"limit_count\": 4}";
    }
    return "{\"character\": {\"character_data\": {" + cards + "}, \"limit_break_data\": {" + limitBreaks
           + "}, \"skill_data\": {\"SK000001\": {\"name\": \"水の刃\", \"text\": \"敵全体に水属性の攻撃\"}}, "
             "\"leader_skill_data\": {\"LS000001\": {\"name\": \"水の導き\", \"text\": \"水属性の攻撃力が上がる\"}}}}";
}

// The document is made at the first call and kept, so all callers get a reference to the same
// string.
const std::string& text()
{
    static const std::string TEXT = document();
    return TEXT;
}

// Loads only if there are no cards yet, so a benchmark that reads the tables also works when it is
// run alone.
const QNMasterDataManager* loaded()
{
    QNMasterDataManager* master = QNMasterDataManager::sharedMasterDataManager();
    if (!master->getCharacterDataSize())
        master->loadMasterData(text());
    return master;
}

// As at the start of the game: there is no older document to take down.
void load(benchmark::State& state)
{
    QNMasterDataManager* master = QNMasterDataManager::sharedMasterDataManager();
    for (auto _ : state) {
        // Puts an empty document in place of what an earlier round or benchmark has loaded.
        master->loadMasterData("{}");
        const TimedRound round(state);
        master->loadMasterData(text());
    }
}

void picojsonParse(benchmark::State& state)
{
    for (auto _ : state) {
        // Declared before the round, so it is destroyed after it and taking down the parsed tree
        // is not timed.
        picojson::value document;
        const TimedRound round(state);
        picojson::parse(document, text());
    }
}

void lookUpCards(benchmark::State& state)
{
    const QNMasterDataManager* master = loaded();
    std::vector<std::string> ids;
    for (int i = 0; i < SHOWN; ++i)
        ids.push_back(cardId(i * 7));
    MasterCharacterData card;
    for (auto _ : state) {
        for (const std::string& id : ids)
            master->getCharacterData(id, &card);
        benchmark::DoNotOptimize(card);
    }
}

// The yardstick for lookUpCards: the same 500 records in the same order, but already at hand, so
// that only the copying is left.
void copyRecords(benchmark::State& state)
{
    std::vector<MasterCharacterData> records(SHOWN);
    for (int i = 0; i < SHOWN; ++i)
        loaded()->getCharacterData(cardId(i * 7), &records[i]);
    MasterCharacterData card;
    for (auto _ : state) {
        for (const MasterCharacterData& record : records)
            card = record;
        benchmark::DoNotOptimize(card);
    }
}

void buildFullBox(benchmark::State& state)
{
    loaded();
    for (auto _ : state) {
        // Made anew in each round, so constructing and destroying the 500 parameters counts as
        // well.
        std::vector<CharacterParameter> cards(SHOWN);
        for (int i = 0; i < SHOWN; ++i)
            cards[i].getCharacterParameterFromSaveData({.serialid = cardId(i * 7), .lv = 30, .skill_lv = 2});
    }
}

BENCHMARK(load)->Iterations(1)->UseManualTime();
BENCHMARK(picojsonParse)->Iterations(1)->UseManualTime();
BENCHMARK(lookUpCards);
BENCHMARK(copyRecords);
BENCHMARK(buildFullBox);

}

int main(int argc, char** argv)
{
    const Ratios ratios(argc, argv);
    ratios.tell("load", "picojsonParse", 1.3);
    ratios.tell("lookUpCards", "copyRecords", 3);
    ratios.tell("buildFullBox", "frame", 0.2);
}
