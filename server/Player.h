#pragma once

#include "protocol/ProgressStates.h"
#include "protocol/TutorialSteps.h"
#include "server/Calls.h"

#include <string>
#include <vector>

namespace server {

// They grow with time up to their maximum.
enum class Points { stamina, battle, orb };

// A user's save document and his bag, with the rules of what they may hold. Looks at the user only while a call works.
class Player {
public:
    Player(User& user, const Call& call);

    JsonObject& block(const std::string& name) { return part(m_document, name); }
    int64_t get(const std::string& value) { return number(m_player, value); }
    void set(const std::string& value, int64_t number) { m_player[value] = json(number); }

    // "coin", "stone" and "friendPt".
    void gain(const std::string& currency, int64_t amount);
    struct ReleaseReward {
        int64_t stones, friendPoints;
    };
    ReleaseReward gainReleaseReward(const JsonObject& release); // of a row that opens an area
    int64_t roomFor(const std::string& currency);
    bool pay(const std::string& currency, int64_t amount); // false, and nothing paid, when there is too little
    JsonObject totals();                                   // of the three, as replies name them

    int64_t points(Points kind);
    bool spend(Points kind, int64_t amount);
    void refill(Points kind);

    // Adds experience. A new rank brings its limits and full stamina and battle points, and opens areas.
    void gainExperience(int64_t amount);

    void advanceTutorial(int64_t step); // never back; the steps' order is not that of their numbers

    // The new card's number in the box. Its story opens with it.
    std::string addCard(const std::string& serialId, int64_t level = 1, int64_t skillLevel = 1);
    void ownCard(const std::string& serialId); // for a card of the box that has become one of this kind
    std::string addItem(const std::string& serialId, int64_t count = 1); // empty when no more fit
    std::string stackOf(const std::string& serialId);                    // its number; empty when he has none
    int64_t roomForItem(const std::string& serialId);                    // on its stack
    // A card takes one place, and so does a stack. Below 0 when battles and draws have overfilled the box.
    int64_t roomInBox();
    bool isInTeam(const std::string& cardKey);
    const JsonObject& cardIn(const JsonObject& team, const char* place); // empty for nobody
    int64_t costOf(const JsonObject& team);
    bool isNew(const char* library, const std::string& serialId); // never owned
    void meet(const char* library, const std::string& serialId);  // it was seen

    // The bag: tickets by their id in the table "goods", and keys by their quest. A count below 0 takes some.
    int64_t goods(const std::string& goodsId);
    void gainGoods(const std::string& goodsId, int64_t count);
    int64_t keys(const std::string& questId);
    void gainKeys(const std::string& questId, int64_t count);
    Json describeKeys(const std::string& questId);
    JsonObject describeKeys(); // of all quests

    bool isCleared(const std::string& areaId);
    bool open(const std::string& areaId); // false when it is, or there is none
    void enter(const std::string& areaId);
    void clear(const std::string& areaId);
    // Of character quests, since the player came in; replies name them.
    const std::vector<std::string>& openedStories() const { return m_openedStories; }

private:
    void own(const char* library, const std::string& serialId);
    std::string addTo(const char* blockName, JsonObject entry);

    User& m_user;
    const World& m_world;
    const int64_t m_now;
    JsonObject &m_document, &m_player;
    std::vector<std::string> m_openedStories;
};

int64_t tutorialStepIn(const Call& call); // that the request has reached; 0 when it names none
inline constexpr char FIRST_AREA[] = "AR10000011";

// In the user's state: how many of his gems he has paid for. They are spent last.
inline constexpr char BOUGHT_GEMS[] = "boughtgems";
inline constexpr char QUEST_KEYS[] = "tickets"; // in the user's state: how many, by quest

inline constexpr char CARDS[] = "character", ITEMS[] = "item", TEAMS[] = "team", AREAS[] = "areas";
inline constexpr const char* TEAM_PLACES[] = {"leader", "member1", "member2", "member3", "member4"};
inline constexpr int64_t NOBODY = -1;
inline constexpr char CARD_LIBRARY[] = "charLibrary", ITEM_LIBRARY[] = "itemLibrary";

const JsonObject& documentOf(const User& user);

JsonObject cardAt(const World& world, const std::string& serialId, int64_t level, int64_t skillLevel); // nobody's yet
std::string boxKey(int64_t number);                                                                    // "0007"
int64_t plusOf(const JsonObject& card); // of its three values together

// For every reply: how many points of each kind the user has, and since when the next one grows.
void tellCounters(JsonObject& reply, User& user, int64_t now);
// The reply's "areas" names the stories that opened.
void tellStories(JsonObject& reply, const Player& player);

}
