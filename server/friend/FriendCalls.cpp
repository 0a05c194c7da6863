/*
 * Answers the game's calls about friends: it checks the ids and replies, and leaves requests and
 * new friendships to the functions of Friends.h. A friendship with another player stands in both
 * users' states, one with a resident only in the user's own. Several calls may be repeated without
 * harm, because what is already done gets the same answer as before.
 */
#include "protocol/ResultCodes.h"
#include "server/friend/Friends.h"

namespace server {

static const std::string& asked(const Call& call, const char* key)
{
    return member<std::string>(member<JsonObject>(call.body, "friend"), key);
}

static JsonObject search(User& user, const Call& call)
{
    const std::string& id = asked(call, "usrId");
    if (id == user.id)
        return refusal(RESULT_OWN_ID);
    const std::optional<Person> person = findPerson(call, id);
    return person ? JsonObject{{"friend", Json(describe(*person, user, call.now))}} : refusal(RESULT_UNKNOWN_ID);
}

static JsonObject requestFriendship(User& user, const Call& call)
{
    const std::string& id = asked(call, "usrId");
    if (id == user.id)
        return refusal(RESULT_OWN_ID);
    const std::optional<Person> other = findPerson(call, id);
    if (!other)
        return refusal(RESULT_UNKNOWN_ID);
    // Success can mean a waiting request or a friendship made at once; askForFriendship decides
    // which.
    return numbers({{"result_code", askForFriendship(user, call, *other)}});
}

// An answer that has been given already holds again.
static JsonObject answerRequest(User& user, const Call& call)
{
    const std::string &id = asked(call, "usrId"), &answer = asked(call, "reply");
    // Declining a request that is already gone changes nothing and gets the same empty answer.
    if (answer == "2") {
        requestsTo(user, call.now).erase(id);
        return {};
    }
    if (answer != "1")
        return refusal(RESULT_BAD_REQUEST);
    // Must come before the search for the request, which befriend has removed: a repeated
    // acceptance would otherwise be refused.
    if (isFriend(user, id))
        return {};
    const std::optional<Person> other = findPerson(call, id);
    // requestsTo drops expired requests first, so these can no longer be accepted.
    if (!other || !requestsTo(user, call.now).contains(id))
        return refusal(RESULT_NO_SUCH_FRIEND);
    return numbers({{"result_code", befriend(user, call, *other)}});
}

static JsonObject markFavourites(User& user, const Call& call)
{
    for (const auto& [id, mark] : member<JsonObject>(call.body, "friend")) {
        // Without this check, part would create an entry for a stranger, and an entry is all that
        // makes a friend.
        if (!isFriend(user, id))
            return refusal(RESULT_NO_SUCH_FRIEND);
        part(part(user.state, FRIENDS), id)["favorite"] = json(mark == Json("1"));
    }
    return {};
}

static JsonObject endFriendship(User& user, const Call& call)
{
    const std::string& id = asked(call, "usrId");
    if (!part(user.state, FRIENDS).erase(id))
        return {};
    // A resident has no account, so there is no other side to clear.
    if (User* const other = call.accounts.findOther(id))
        part(other->state, FRIENDS).erase(user.id);
    return {};
}

static const CallFamily friendCalls{
    {"friend/idsearch", search},
    {"friend/request", requestFriendship},
    {"friend/reply", answerRequest},
    {"friend/favorite", markFavourites},
    {"friend/delete", endFriendship},
};

}
