/*
 * Builds the list of helpers for a player: his friends and up to eight guests. Strangers are
 * sorted by how far their rank is from his and drawn at random from the nearest. The call also
 * changes the user: his friends stop being new, and he is marked as seen.
 */
#include "server/Player.h"
#include "server/friend/Friends.h"

namespace server {

// Strangers of about the player's rank, others every time. Real players come before residents, but leave them room.
static std::vector<Person> chooseGuests(User& user, const Call& call)
{
    static constexpr size_t GUESTS = 8, MOST_PLAYERS = 3, NEAREST = 12, LOOKED_AT = 50;

    const int64_t rank = Player(user, call).get("rank");
    std::vector<Person> guests;
    const auto draw = [&](std::vector<Person> people, size_t count) {
        // Friends and the user himself go before the cut to NEAREST, or they would take up places
        // among the twelve.
        std::erase_if(people, [&](const Person& person) { return person.id == user.id || isFriend(user, person.id); });
        std::ranges::stable_sort(people, {}, [&](const Person& person) { return std::abs(person.rank - rank); });
        people.resize(std::min(people.size(), NEAREST));
        std::ranges::sample(people, std::back_inserter(guests), static_cast<std::ptrdiff_t>(count), call.random);
    };
    draw(players(call, LOOKED_AT), MOST_PLAYERS);
    // Residents fill what the players left open: after two players, six of them are drawn.
    draw(residents(call), GUESTS - guests.size());
    return guests;
}

static JsonObject userFriendList(User& user, const Call& call)
{
    static constexpr int64_t RELOAD_REST = 10; // seconds

    JsonObject friends;
    for (const auto& [id, friendship] : friendsOf(user)) {
        if (const std::optional<Person> person = findPerson(call, id))
            friends[id] = Json(describe(*person, user, call.now));
    }
    JsonObject helpers = friends;
    for (const Person& guest : chooseGuests(user, call))
        helpers[guest.id] = Json(describe(guest, user, call.now));
    // newCounts adds up these flags, so its number of new friends falls to 0 here, even for a
    // friend who could not be found above.
    for (auto& [id, friendship] : part(user.state, FRIENDS))
        friendship.get<JsonObject>()["new"] = json(0);
    markSeen(user, call.now);
    return withAssets(
        call, {{"userlist", Json(helpers)}, {"friendlist", Json(friends)}, {"update_interval", json(RELOAD_REST)}});
}

static const CallFamily helperCalls{{"load/userfriendlist", userFriendList}};

}
