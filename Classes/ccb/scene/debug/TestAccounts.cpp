/*
 * Builds fixed sets of cards and items as save records, and a single card as JSON. The four lists
 * are constants made once, before anything reads them in the running program, through the small
 * helpers card() and item(). getApiCharacterData() stands apart from them and makes a new object
 * at each call.
 */
#include "ccb/scene/debug/TestAccounts.h"

#include "common/Json.h"
#include "engine/core/Text.h"

static SaveCharacterData card(const char* serialId, int level = 1, int experience = 0)
{
    SaveCharacterData card;
    card.serialid = serialId;
    card.lv = level;
    card.exp = experience;
    card.skill_lv = 1;
    return card;
}

static SaveItemData item(int number)
{
    SaveItemData item;
    // Pads the number with zeros to six digits: 5 becomes IT000005.
    item.serialid = engine::format("IT%06d", number);
    return item;
}

// The function is called on the spot, which lets a constant be filled by loops. The list may name
// a card twice: CH23200003 comes once at level 1 and again at level 35, as two records.
const std::vector<SaveCharacterData> g_addCharaData = [] {
    std::vector<SaveCharacterData> cards;
    for (const char* id :
        {"CH55400034", "CH51400005", "CH22300020", "CH14200004", "CH21200001", "CH22200002", "CH23200003", "CH24200004",
            "CH21500005", "CH22500006", "CH23500007", "CH10100008", "CH11100009", "CH20200008", "CH21200009",
            "CH30300008", "CH31300009", "CH40200008", "CH41200009", "CH50600008", "CH51600009", "CH10500010",
            "CH11500011", "CH20600010", "CH21600011", "CH30500010", "CH31500011", "CH40600010", "CH41600011",
            "CH50200010", "CH51200011", "CH21700014", "CH22700015", "CH31300014", "CH32300015", "CH51200014",
            "CH52200015", "CH12700016", "CH13700017", "CH22700016", "CH23700017", "CH32200016", "CH33200017",
            "CH10300028", "CH11300029", "CH20300028", "CH21300029", "CH30600028", "CH31600029", "CH52600031"})
        cards.push_back(card(id));
    cards.push_back(card("CH11200001", 5, 505));
    for (const char* id :
        {"CH15400032", "CH13500019", "CH12400036", "CH13600022", "CH11600005", "CH12100020", "CH12500018"})
        cards.push_back(card(id));
    for (const char* id : {"CH13200003", "CH53200003", "CH43200003", "CH33200003", "CH23200003"})
        cards.push_back(card(id, 35, 106347));
    return cards;
}();

const std::vector<SaveItemData> g_addItemData = [] {
    std::vector<SaveItemData> items;
    // Each round repeats the items 5, 6 and 7 and adds two that change: round 0 adds 8 and 0,
    // round 4 adds 12 and 4. That makes 25 records.
    for (int group = 0; group < 5; ++group)
        items.insert(items.end(), {item(5), item(6), item(7), item(8 + group), item(group)});
    return items;
}();

// The round brackets ask for two copies of one card; the braces on the next list hold its single
// element.
const std::vector<SaveCharacterData> g_addTutorialCharaData(2, card("CH509670", 6, 660));
const std::vector<SaveItemData> g_addTutorialItemData{item(5)};

picojson::object getApiCharacterData(const std::string& serialId)
{
    picojson::object card{{"serialid", json::value(serialId)}, {"lv", json::value(1)}, {"skill_lv", json::value(1)}};
    // These fields are sent as zeros rather than left out.
    for (const char* key :
        {"exp", "skill_exp", "hpPlus", "atkPlus", "HealPlus", "gettime", "favorite", "getnew", "limit_break"})
        card[key] = json::value(0);
    return card;
}
