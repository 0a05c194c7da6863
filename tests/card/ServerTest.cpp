/*
 * Holds the server's rules for growing cards against what the game's own screens forecast. A
 * successful growth runs in a fixed order: the cards go to server and game, the scene's static
 * data names base and materials, the forecasts are taken, the request is sent, and its reply is
 * stored before the game's card is compared. The refusals need no forecast; they compare the
 * server's data before and after.
 */
#include "ccb/scene/card/growth/CCBSceneLimitBreak.h"
#include "ccb/scene/card/growth/CCBScenePowerUp.h"
#include "common/Json.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "save/Rewards.h"
#include "tests/card/Growing.h"

using server::JsonObject;

class GrowthServer : public Growing {
protected:
    GrowthServer()
    {
        // Widened to int64_t before the multiplication, because the product is far beyond 32 bits.
        server.setTime(int64_t{1'743'375'600} * 1000); // a Monday, without a campaign
    }

    // Copies the blocks out of the server, so that two moments can be compared with ==.
    JsonObject document()
    {
        JsonObject blocks;
        changeOnServer([&](server::Player& player) {
            for (const char* name : {"player", server::CARDS, server::ITEMS})
                blocks[name] = server::Json(player.block(name));
        });
        return blocks;
    }
    int coins() { return static_cast<int>(onServer("coin")); }
    // The game's copy of a card, without a reload.
    void giveBoth(int number, const std::string& serialId, int level = 1, const Values& values = {})
    {
        // The server gets the card first; then its whole card block goes through storeRewards as
        // if a reply had brought it.
        give(number, serialId, level, values);
        storeRewards({{"character", document().at(server::CARDS)}});
    }

    // The card must stand where the game's own curve puts that much more experience.
    static void expectGain(const GrowthScale& before, int gain, const GrowthScale& after)
    {
        // A card at the top gains nothing, and the others stop at the last entry of begins, so
        // surplus experience is lost.
        EXPECT_EQ(before.isAtTop() ? before.exp : std::min(before.exp + gain, before.begins.back()), after.exp);
        EXPECT_GE(after.exp, after.begins.at(after.level));
        EXPECT_TRUE(after.isAtTop() || after.missing() > 0);
    }
    // Grade 1 leaves the gain as it is, 2 adds half and 3 doubles it. Multiplying before halving
    // keeps the half: a gain of 50 at grade 2 is 50 * 3 / 2 = 75, where 3 / 2 alone would round
    // down to 1.
    static int withLuck(int gain, const JsonObject& reply) { return gain * (json::integer(reply, "success") + 1) / 2; }
};

TEST_F(GrowthServer, TheServerGivesEveryKindOfCardWhatTheScreensForecast)
{
    std::set<int> grades;
    int round = 0;
    for (const auto& [id, row] : QNMasterDataManager::sharedMasterDataManager()->getCharacterDatas()) {
        const CharacterParameter kind = cardOf({.serialid = id, .lv = 1});
        // Kinds that cannot be the base of a limit break are left out, since each round begins
        // with one.
        if (kind.getCharType1() == 7 || !kind.getIsLimitBreakAbleFlag())
            continue;
        SCOPED_TRACE(id);
        // Both requests of a round cost coins, so the purse is filled anew. The round is counted
        // here too: the first one has 9'000'001.
        setOnServer("coin", 9'000'000 + ++round);
        // Odd rounds start at level 2 and even ones at the highest level, so both branches of
        // expectGain get their turn. One limit break is already made.
        giveBoth(10, id, round % 2 ? 2 : kind.getLvMax(), {{"hpPlus", 2}, {"limit_break", 1}});
        giveBoth(11, id, 3);
        giveBoth(12, CHARM);

        // The calc functions read this static data, so it must be set before them, and they must
        // run before the request changes coins and cards.
        CCBSceneLimitBreak::m_limitbreakData = {10, {11, 12}};
        CharacterParameter before = ownedCard(10);
        int left = coins() - CCBSceneLimitBreak::calcNeedCoin(), skillExp = CCBSceneLimitBreak::calcGetSkillExp(-1);
        JsonObject reply = ask("box/limitbreak", "{'limitbreak': '0010', 'material': ['0011', '0012']}");
        storeRewards(reply);
        EXPECT_EQ(left, json::integer(reply, "coin"));
        // One break was there, and the twin and the charm add one each.
        EXPECT_EQ(3, ownedCard(10).getLimitBreak());
        expectGain(GrowthScale::skillOf(before), withLuck(skillExp, reply), GrowthScale::skillOf(ownedCard(10)));

        // Numbers 11 and 12 were materials of the limit break, so they are given again.
        giveBoth(11, id, 3);
        giveBoth(12, SCROLL);
        // In every third round a second scroll takes the dumpling's place.
        giveBoth(13, round % 3 ? DUMPLING : SCROLL, 7);
        giveBoth(14, ARCHER, 9);
        CCBScenePowerUp::m_compositeData = {10, {11, 12, 13, 14}};
        before = ownedCard(10);
        const int exp = CCBScenePowerUp::calcGetExp();
        // The coins are read again, as the limit break has already taken its price.
        left = coins() - CCBScenePowerUp::calcNeedCoin(), skillExp = CCBScenePowerUp::calcGetSkillExp(-1);
        reply = ask("box/powerup_ex", "{'powerup': '0010', 'material': ['0011', '0012', '0013', '0014']}");
        storeRewards(reply);
        EXPECT_EQ(left, json::integer(reply, "coin"));
        expectGain(GrowthScale::levelOf(before), withLuck(exp, reply), GrowthScale::levelOf(ownedCard(10)));
        // Here luck raises the level's experience but not the skill's, unlike in the limit break
        // above.
        expectGain(GrowthScale::skillOf(before), skillExp, GrowthScale::skillOf(ownedCard(10)));
        grades.insert(json::integer(reply, "success"));
    }
    EXPECT_TRUE(grades.contains(1));
    // The loop must have met at least one grade besides 1, or withLuck would have been tried with
    // the plain gain alone.
    EXPECT_GT(grades.size(), 1u) << "some were lucky";
}

TEST_F(GrowthServer, SundaysCampaignDoublesWhatCardsTeachButNotScrolls)
{
    giveBoth(10, ARCHER);
    giveBoth(11, ARCHER);
    giveBoth(12, SCROLL);
    CCBScenePowerUp::m_compositeData = {10, {11, 12}};
    // The scroll is worth the skill's whole next step; the twin teaches 50 and half as much again,
    // so 75.
    const int scroll = ownedCard(10).getSkillNextExp(), twin = 50 * 3 / 2;
    EXPECT_EQ(scroll + twin, CCBScenePowerUp::calcGetSkillExp(2));
    EXPECT_EQ(scroll + 2 * twin, CCBScenePowerUp::calcGetSkillExp(3));

    // Six days of 86400 seconds after the fixture's Monday.
    server.setTime(int64_t{1'743'375'600 + 6 * 86400} * 1000);
    storeRewards(ask("box/powerup_ex", "{'powerup': '0010', 'material': ['0011', '0012']}"));
    // The card began without skill experience, so the total equals the gain: the scroll once and
    // the twin's 75 twice.
    EXPECT_EQ(scroll + 2 * twin, ownedCard(10).getSkillExp());
}

TEST_F(GrowthServer, TheServerRefusesWhatNoScreenOffersAndChangesNothing)
{
    give(10, RIVER_GUARD, 25);
    give(11, RIVER_GUARD, 1, {{"favorite", 1}});
    // One level below card 10, for the awakening that is a level short. With three breaks made,
    // two charms would bring it to five.
    give(12, RIVER_GUARD, 24, {{"limit_break", 3}});
    give(13, CHARM);
    give(14, CHARM);
    give(15, RIVER_LANCER, 35);
    give(16, ARCHER, 1, {{"atkPlus", 99999}});
    // The same card and level as number 10, so its awakening is refused for being number 0 and not
    // for its level.
    give(0, RIVER_GUARD, 25);
    for (int number = 20; number < 29; ++number)
        give(number, DUMPLING);
    // The stacks are 0 fire, 1 water and 2 buds, three each.
    const struct {
        const char *why, *path, *body;
    } cases[] = {
        {"no material", "powerup_ex", "{'powerup': '0001', 'material': []}"},
        {"not owned", "powerup_ex", "{'powerup': '0001', 'material': ['0020', '0099']}"},
        {"no base", "powerup_ex", "{'powerup': '0099', 'material': ['0020']}"},
        {"no text", "powerup_ex", "{'powerup': '0001', 'material': [20]}"},
        {"itself", "powerup_ex", "{'powerup': '0012', 'material': ['0012']}"},
        {"twice", "powerup_ex", "{'powerup': '0001', 'material': ['0020', '0020']}"},
        {"a favourite", "powerup_ex", "{'powerup': '0001', 'material': ['0011']}"},
        {"in a team", "powerup_ex", "{'powerup': '0001', 'material': ['0002']}"},
        {"a charm", "powerup_ex", "{'powerup': '0001', 'material': ['0013']}"},
        {"food as base", "powerup_ex", "{'powerup': '0020', 'material': ['0021']}"},
        {"nothing to gain", "powerup_ex", "{'powerup': '0010', 'material': ['0020']}"},
        {"too dear", "powerup_ex", "{'powerup': '0016', 'material': ['0020']}"},
        {"nine", "powerup_ex",
            "{'powerup': '0001', 'material': ['0020', '0021', '0022', '0023', '0024', '0025', '0026', '0027', "
            "'0028']}"},
        {"another group", "limitbreak", "{'limitbreak': '0010', 'material': ['0013', '0020']}"},
        {"a fifth break", "limitbreak", "{'limitbreak': '0012', 'material': ['0013', '0014']}"},
        {"a charm as base", "limitbreak", "{'limitbreak': '0013', 'material': ['0014']}"},
        {"the first card as material", "limitbreak", "{'limitbreak': '0010', 'material': ['0000']}"},
        {"a level short", "evolution", "{'evolution': {'0012': {}}, 'material': ['0001', '0002']}"},
        {"other spirits", "evolution", "{'evolution': {'0010': {}}, 'material': ['0000', '0002']}"},
        {"too few spirits", "evolution", "{'evolution': {'0015': {}}, 'material': ['0001', '0002']}"},
        {"the first card", "evolution", "{'evolution': {'0000': {}}, 'material': ['0001', '0002']}"},
    };
    // Taken once after all the cards are given. If a case changes something, the later ones fail
    // too, so the first failure is the one to read.
    const JsonObject before = document();
    for (const auto& c : cases) {
        EXPECT_EQ(RESULT_BAD_REQUEST, resultOf(std::string("box/") + c.path, c.body)) << c.why;
        EXPECT_TRUE(before == document()) << c.why;
    }
}

TEST_F(GrowthServer, AnAwakeningIsTheRecipesWhateverTheRequestClaimsAndHappensOnce)
{
    give(15, RIVER_LANCER, 35, {{"skill_lv", 3}, {"limit_break", 2}});
    const int before = coins();
    const char body[] = "{'evolution': {'0015': {'serialid': 'CH36000003', 'lv': 80}}, 'material': ['0001', '0001', "
                        "'0002'], 'player': {'money': 1}}";
    const JsonObject reply = ask("box/evolution", body);
    // The same request again must bring the same reply. That it was not carried out twice shows in
    // the stack and the coins below.
    EXPECT_TRUE(reply == ask("box/evolution", body));

    const SaveCharacterData card = cardOfReply(json::object(json::object(reply, "evolution"), "0015"));
    // Neither the serialid nor the level 80 of the request counts. Level and skill start again at
    // 1, while the two limit breaks stay.
    EXPECT_EQ("CH13200003", card.serialid);
    EXPECT_EQ(std::tuple(1, 1, 2), std::tuple(card.lv, card.skill_lv, card.limit_break));
    // The recipe takes two of the three in stack 0001.
    EXPECT_EQ(1, json::integer(json::object(json::object(reply, "item_save"), "0001"), "count"));
    EXPECT_EQ(before - 3 * 100 * 35, coins());
}
