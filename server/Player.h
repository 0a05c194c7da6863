#pragma once

#include "server/Values.h"
#include "server/World.h"

#include <string>
#include <vector>

namespace server {

enum class Points { stamina, battle, orb }; // in the order of COUNTERS

// A user's save document, with the rules of what it may hold. Looks at the user only while a call works.
class Player {
public:
    Player(User& user, const World& world, int64_t now);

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
    int64_t countOfItem(const std::string& serialId);
    int64_t roomForItem(const std::string& serialId); // on its stack
    // A card takes one place, and so does a stack. Below 0 when battles and draws have overfilled the box.
    int64_t roomInBox();
    bool isInTeam(const std::string& cardKey);
    int64_t costOf(const JsonObject& team);
    bool isNew(const char* library, const std::string& serialId); // never owned
    void meet(const char* library, const std::string& serialId);  // it was seen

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

inline constexpr int TUTORIAL_BEGUN = 10, TUTORIAL_DONE = 90;
inline constexpr int64_t MOST_GEMS = 9'999'999;
// In the user's state: how many of his gems he has paid for. They are spent last.
inline constexpr char BOUGHT_GEMS[] = "boughtgems";

inline constexpr char CARDS[] = "character", ITEMS[] = "item", TEAMS[] = "team", AREAS[] = "areas";
inline constexpr const char* TEAM_PLACES[] = {"leader", "member1", "member2", "member3", "member4"}; // -1: nobody
inline constexpr char CARD_LIBRARY[] = "charLibrary", ITEM_LIBRARY[] = "itemLibrary";

JsonObject cardAt(const World& world, const std::string& serialId, int64_t level, int64_t skillLevel); // nobody's yet
std::string boxKey(int64_t number);                                                                    // "0007"
// What a card has when it reaches a level. The game draws the same curve.
int64_t experienceAt(int64_t level, int64_t growType);

// The reply's "areas" names the stories that opened.
void tellStories(JsonObject& reply, const Player& player);

}
