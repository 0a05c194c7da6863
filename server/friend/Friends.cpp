/*
 * Keeps friendships, requests and the points for helping, all in the users' states. A request goes
 * through askForFriendship, which either delivers it or makes the two friends at once through
 * befriend, the place where entries are written on both sides. A Person without a user is a
 * resident: he has no state to write to and never has to be asked. For helping, takeHelper pays
 * the one who takes someone along and saves up the helper's share until collectHelperPoints pays
 * it out.
 */
#include "server/friend/Friends.h"

#include "protocol/ResultCodes.h"
#include "server/Calendar.h"
#include "server/Player.h"
#include "server/friend/Mail.h"

namespace server {

static constexpr char HELPERS[] = "helpers"; // the game day on which he last took each along
static constexpr char HELPED[] = "helped";   // how often he was taken along, and what that has earned

const JsonObject& friendsOf(const User& user)
{
    return member<JsonObject>(user.state, FRIENDS);
}

bool isFriend(const User& user, const std::string& id)
{
    return friendsOf(user).contains(id);
}

// ---- Becoming friends

JsonObject& requestsTo(User& user, int64_t now)
{
    JsonObject& requests = part(user.state, FRIEND_REQUESTS);
    // Requests expire whenever they are read, so go through here before testing or counting them.
    // One is gone as soon as its age equals MAIL_KEPT.
    std::erase_if(requests,
        [&](const JsonObject::value_type& request) { return now >= number(requests, request.first) + MAIL_KEPT; });
    return requests;
}

void deliverRequest(User& to, const std::string& fromId, int64_t now)
{
    // A second request from the same person replaces the first and starts its time anew.
    requestsTo(to, now)[fromId] = json(now);
    sendFriendRequest(to, now, fromId);
}

// RESULT_SUCCESS while both have room for another friend.
static int checkRoom(User& user, const Call& call, const Person& other)
{
    // The user's own list is checked first, so its code wins when both are full.
    if (std::ssize(friendsOf(user)) >= Player(user, call).get("friendMax"))
        return RESULT_OWN_FRIENDS_FULL;
    return other.friendCount >= other.friendMax ? RESULT_OTHERS_FRIENDS_FULL : RESULT_SUCCESS;
}

int befriend(User& user, const Call& call, const Person& other)
{
    // Both sides are checked before either is written, so that no friendship stands on one side
    // only.
    if (const int code = checkRoom(user, call, other); code != RESULT_SUCCESS)
        return code;
    const auto add = [&](User& to, const std::string& id) {
        part(to.state, FRIENDS)[id] = Json(numbers({{"since", call.now}, {"favorite", 0}, {"new", 1}}));
        // Runs for both sides, so requests that have crossed both vanish.
        part(to.state, FRIEND_REQUESTS).erase(id);
    };
    add(user, other.id);
    if (other.user)
        add(*other.user, user.id);
    return RESULT_SUCCESS;
}

int askForFriendship(User& user, const Call& call, const Person& other)
{
    static constexpr size_t MOST_WAITING = 30;

    if (isFriend(user, other.id))
        return RESULT_ALREADY_ASKED;
    // Residents agree at once, and someone whose own request is waiting has already agreed, so
    // neither needs a new request.
    if (!other.user || requestsTo(user, call.now).contains(other.id))
        return befriend(user, call, other);
    const JsonObject& waiting = requestsTo(*other.user, call.now);
    if (waiting.contains(user.id))
        return RESULT_ALREADY_ASKED;
    if (const int code = checkRoom(user, call, other); code != RESULT_SUCCESS)
        return code;
    // With 30 requests waiting, the next one is refused.
    if (waiting.size() >= MOST_WAITING)
        return RESULT_TOO_MANY_REQUESTS;
    deliverRequest(*other.user, user.id, call.now);
    return RESULT_SUCCESS;
}

void letResidentAsk(User& user, const Call& call)
{
    static constexpr char LAST_DAY[] = "residentasks";
    static constexpr int64_t EVERY = 3; // game days

    const int64_t today = gameDay(call.now), last = keptDay(user.state, LAST_DAY, today);
    // After a request on day 10, days 11 and 12 return here and day 13 goes on.
    if (today < last + EVERY)
        return;
    // Saved before the checks below, so a day on which no resident fits also starts the wait
    // again.
    user.state[LAST_DAY] = json(today);
    // The first call only starts the count of days.
    if (last == 0 || !findPerson(call, user.id))
        return;
    std::vector<Person> strangers = residents(call);
    // Leaves those whose request would be new and could be accepted now, with room on both sides.
    std::erase_if(strangers, [&](const Person& person) {
        return isFriend(user, person.id) || requestsTo(user, call.now).contains(person.id)
               || checkRoom(user, call, person) != RESULT_SUCCESS;
    });
    // The day picks the resident: day 20 with 7 strangers takes index 20 % 7 = 6.
    if (!strangers.empty())
        deliverRequest(user, strangers[today % strangers.size()].id, call.now);
}

// ---- Helping

static int64_t helperPoints(const User& user, const std::string& id, bool asFriend, int64_t now)
{
    static constexpr int64_t GUEST_POINTS = 5, FRIEND_POINTS = 10;
    // Each helper earns points once a game day; 0 tells takeHelper that he has been taken along
    // today.
    if (number(member<JsonObject>(user.state, HELPERS), id) == gameDay(now))
        return 0;
    return asFriend ? FRIEND_POINTS : GUEST_POINTS;
}

JsonObject describe(const Person& person, const User& user, int64_t now)
{
    static constexpr int64_t HELPS_FOR = 2 * DAY; // after he was last seen

    const JsonObject& friendship = member<JsonObject>(friendsOf(user), person.id);
    const bool areFriends = !friendship.empty();
    // befriend writes nothing on a resident's side, so this friendship is added to his count here:
    // 4 shows as 5. No such addition is made for a player.
    JsonObject shown = numbers({{"region", person.region}, {"rank", person.rank}, {"friend", areFriends},
        {"favorite", number(friendship, "favorite")}, {"newfriend", number(friendship, "new")},
        {"friend_count", person.friendCount + (areFriends && !person.user)}, {"friend_max", person.friendMax},
        {"friend_active", person.lastSeen}, {"register_time", number(friendship, "since")},
        {"finish_time", person.lastSeen + HELPS_FOR}, {"point", helperPoints(user, person.id, areFriends, now)}});
    shown["usrId"] = Json(person.id);
    shown["name"] = Json(person.name);
    shown["leader"] = Json(person.leader);
    return shown;
}

void takeHelper(User& user, const Call& call, const std::string& id, bool asFriend)
{
    const std::optional<Person> helper = findPerson(call, id);
    // The caller's word is not enough for the friend's rate of 10; without a friendship it falls
    // to the guest's 5.
    asFriend = asFriend && isFriend(user, id);
    // Must be worked out before today's entry is written below, which would make it 0.
    const int64_t points = helperPoints(user, id, asFriend, call.now);
    if (!helper || id == user.id || points == 0)
        return;
    Player(user, call).gain("friendPt", points);
    JsonObject& taken = part(user.state, HELPERS);
    const Json today = json(gameDay(call.now));
    // Entries of other days no longer matter to helperPoints, so the list holds just today's
    // helpers.
    std::erase_if(taken, [&](const auto& entry) { return entry.second != today; });
    taken[id] = today;
    if (!helper->user)
        return;
    // The helper's share waits in his own state and adds up over helps until he collects it.
    JsonObject& helped = part(helper->user->state, HELPED);
    add(helped, asFriend ? "friend" : "other", 1);
    add(helped, "getpt", points);
}

JsonObject collectHelperPoints(User& user, const Call& call)
{
    // A copy, because the next line erases the original and the reply still needs its numbers.
    // Once erased, the same points cannot be collected again.
    const JsonObject helped = member<JsonObject>(user.state, HELPED);
    user.state.erase(HELPED);
    Player player(user, call);
    player.gain("friendPt", number(helped, "getpt"));
    return numbers({{"friend", number(helped, "friend")}, {"other", number(helped, "other")},
        {"getpt", number(helped, "getpt")}, {"friendpt", player.get("friendPt")}});
}

}
