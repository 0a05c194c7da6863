// Whether a new player can come to all that the packed world holds.
#include "server/Calendar.h"
#include "server/gacha/Pool.h"
#include "server/quest/Dungeon.h"
#include "tests/server/Visit.h"

using namespace server;
using testing::IsEmpty;

namespace {

// Works out what a player can get by letting a set of ids grow. A trip starts from the savedata
// the server gives a new player, then applies rewards, gacha pools, awakening and the opening of
// areas to the world's tables, round after round, until a round adds nothing. The finds, and how
// often they come, are kept in m_found, which take() fills and comes() reads, so a test has to
// call travel() before it asks.
class Reach : public Visit {
protected:
    // Whether something comes once in a player's life or again and again.
    enum Often { NEVER, ONCE, AGAIN };

    // The document of a new player.
    JsonObject start(bool tutorial)
    {
        open(tutorial);
        if (tutorial)
            ask("update/new_player");
        return member<JsonObject>(ask("load", "{'cmd': ['savedata']}"), "savedata");
    }

    // From there after whatever the server gives, until nothing new turns up.
    void travel(bool tutorial)
    {
        // A test may travel twice, and finds of the first trip would hide what the second one
        // misses.
        m_found.clear();
        begin(start(tutorial));
        // Ids are not removed on the way, so an unchanged size means a round without a find. A
        // rise from ONCE to AGAIN does not show in the size, and need not: the rules just ask
        // whether an id was found at all.
        for (size_t before = 0; before != m_found.size();) {
            before = m_found.size();
            collectRewards();
            drawFromGachas();
            awakenCards();
            openAreas();
        }
    }

    Often comes(const std::string& id) const
    {
        const auto found = m_found.find(id);
        return found == m_found.end() ? NEVER : found->second;
    }

    bool isNeeded(const std::string& spirit) const
    {
        // A recipe counts if its own card can be had, so a spirit wanted just by unreachable cards
        // is not needed.
        return std::ranges::any_of(world.table("composition"),
            [&](const auto& recipe) { return comes(recipe.first) && materialsOf(recipe.second).contains(spirit); });
    }

    const World world{inContent("world.json")};

private:
    void take(const std::string& id, Often often = AGAIN)
    {
        // A new entry starts as NEVER and max keeps the better value, so the order of the enum
        // matters: ONCE after AGAIN stays AGAIN.
        if (isNamed(id))
            m_found[id] = std::max(m_found[id], often);
    }

    void begin(const JsonObject& document)
    {
        for (const char* block : {"character", "item"}) {
            for (const auto& [key, owned] : member<JsonObject>(document, block))
                take(member<std::string>(owned.get<JsonObject>(), "serialid"), ONCE);
        }
        for (const auto& [id, area] : member<JsonObject>(document, "areas"))
            clear(id);
    }

    void collectRewards()
    {
        static constexpr std::pair<const char*, Often> TABLES[] = {{"login_bonus", AGAIN}, {"total_bonus", ONCE},
            {"quest_ticket", AGAIN}, {"invitation", ONCE}, {"contest_reward", AGAIN}, {"knight_rank", ONCE},
            {"place_reward", AGAIN}, {"tower_reward", AGAIN}, {"tower_offer", AGAIN}, {"ring_offer", AGAIN},
            {"gacha", AGAIN}};

        for (const auto& [table, often] : TABLES) {
            // Conditions in a row are not looked at: its prize counts as given from the first
            // round on.
            for (const auto& [id, row] : world.table(table)) {
                for (const char* column : {"character", "item", "prize", "serialid", "gift"})
                    take(member<std::string>(row, column), often);
            }
        }
    }

    void drawFromGachas()
    {
        static constexpr std::pair<const char*, const char*> POOLS[] = {{"gacha", "pool"}, {"gacha_step", "last_pool"}};

        for (const auto& [table, column] : POOLS) {
            for (const auto& [id, row] : world.table(table)) {
                const Pool pool(world, member<std::string>(row, column));
                for (const Pool::Prize& prize : pool.prizes())
                    take(prize.serialId);
            }
        }
    }

    static std::set<std::string> materialsOf(const JsonObject& recipe)
    {
        // A set, so the amounts are lost: materials A, A, null, null become just A.
        std::set<std::string> materials;
        for (const char* column : {"material_1", "material_2", "material_3", "material_4"})
            materials.insert(member<std::string>(recipe, column));
        materials.erase("null");
        return materials;
    }

    void awakenCards()
    {
        for (const auto& [card, recipe] : world.table("composition")) {
            const auto isFound = [&](const std::string& id) { return comes(id) != NEVER; };
            // One find is enough, even of a material that comes ONCE. A recipe without materials
            // needs just the card.
            if (isFound(card) && std::ranges::all_of(materialsOf(recipe), isFound))
                take(member<std::string>(recipe, "evo_character_id"));
        }
    }

    void openAreas()
    {
        for (const auto& [id, card] : world.table("character_data")) {
            if (comes(id))
                clear(member<std::string>(card, "area_id"));
        }
        // The rank itself is not checked: these areas count as open from the first round.
        for (const auto& [id, release] : world.table("rank_release_area"))
            clear(member<std::string>(release, "area_id"));
        for (const auto& [id, release] : world.table("quest_release_area")) {
            const auto isMet = [&](const char* column) {
                const std::string& area = member<std::string>(release, column);
                return !isNamed(area) || comes(area);
            };
            if (isMet("conditions_1") && isMet("conditions_2") && isMet("conditions_3"))
                clear(member<std::string>(release, "area_id"));
        }
        for (const auto& [id, area] : world.table("special_area_data")) {
            // Later areas of a quest are reached through clear(), which follows release_area_id
            // from the first.
            if (isFirstOfQuest(id) && opensInAWeek(member<std::string>(area, "quest_id")))
                clear(id);
        }
    }

    bool isFirstOfQuest(const std::string& areaId) const
    {
        return std::ranges::none_of(world.table("special_area_data"),
            [&](const auto& area) { return member<std::string>(area.second, "release_area_id") == areaId; });
    }

    // With a key when he has one.
    bool opensInAWeek(const std::string& questId) const
    {
        User holder;
        // The key lasts until the end of the week tried below, so it holds at each hour of it.
        if (comes(questId))
            part(holder.state, OPENED_QUESTS)[questId] = json(MONDAY + 7 * DAY);
        // Tries 168 hours, one by one; an opening that falls wholly between two full hours would
        // be missed.
        for (int64_t now = MONDAY; now < MONDAY + 7 * DAY; now += HOUR) {
            if (isQuestOpen(world, holder, questId, now))
                return true;
        }
        return false;
    }

    // So often that every drop turns up, and on to the area behind.
    void clear(const std::string& areaId)
    {
        // A drop with a chance of 1 in 100 is missed in all 500 tries with a chance of 0.99^500,
        // about 0.7 percent.
        static constexpr int TIMES = 500, ALL_WAVES = 99;

        if (!isNamed(areaId) || comes(areaId))
            return;
        // Taken before the recursion below, so that areas releasing each other in a circle end at
        // the check above.
        take(areaId);
        // Seeded alike for each area, so the rolls do not depend on which areas came before.
        std::mt19937 random;
        for (int time = 0; time < TIMES; ++time) {
            const JsonObject battles = rollBattles(world, areaId, NO_CAMPAIGN, random);
            for (const Spoils::Drop& drop : spoilsOf(world, areaId, battles, NO_CAMPAIGN, ALL_WAVES).drops)
                take(drop.serialId);
        }
        clear(member<std::string>(world.area(areaId), "release_area_id"));
    }

    std::map<std::string, Often> m_found; // cards, spirits, areas, and quests as their keys
};

}

TEST_F(Reach, EveryAreaSpiritAndCardCanBeReached)
{
    for (const bool tutorial : {false, true}) {
        travel(tutorial);
        for (const char* table :
            {"area_data", "advanced_area_data", "special_area_data", "item_data", "character_data"}) {
            std::vector<std::string> missed;
            for (const auto& [id, row] : world.table(table)) {
                if (!comes(id) && number(row, "enemy_only") == 0)
                    missed.push_back(titleOf(row));
            }
            EXPECT_THAT(missed, IsEmpty()) << table << (tutorial ? " with" : " without") << " the tutorial";
        }
    }
}

TEST_F(Reach, EverySpiritComesAgainAndAgainAndAwakensSomebody)
{
    travel(true);
    for (const auto& [id, spirit] : world.table("item_data")) {
        EXPECT_EQ(AGAIN, comes(id)) << titleOf(spirit);
        EXPECT_TRUE(isNeeded(id)) << titleOf(spirit);
    }
}

// She never awakens, so the menu would count a recipe for her that no list shows.
TEST_F(Reach, TheFirstCardHasNoRecipe)
{
    for (const bool tutorial : {false, true}) {
        const std::string first = at(start(tutorial), "character.0000.serialid").get<std::string>();
        // The card has to exist, or the missing recipe below would prove nothing.
        EXPECT_FALSE(world.row("character_data", first).empty());
        EXPECT_TRUE(world.row("composition", first).empty()) << first;
    }
}

// Else their doors would stand open already, and the reward of opening them would never come.
TEST_F(Reach, AreasThatWaitForOthersAreOpenedByNoneAlone)
{
    for (const char* releases : {"rank_release_area", "quest_release_area"}) {
        for (const auto& [id, release] : world.table(releases)) {
            // Clearing an area opens the one in its release_area_id, so naming one of these there
            // would open it without its own conditions.
            for (const auto& [before, area] : world.table("area_data"))
                EXPECT_NE(release.at("area_id"), area.at("release_area_id")) << titleOf(area);
        }
    }
}
