#pragma once

#include "server/friend/People.h"

namespace server {

// In a user's state, by the other's id. A friendship stands on both sides, as {"since": time, "favorite": 0 or 1,
// "new": 1 until he has seen it}; a resident's side is not kept. A request waits with the one who is asked, as its
// time.
inline constexpr char FRIENDS[] = "friends", FRIEND_REQUESTS[] = "friendrequests";

const JsonObject& friendsOf(const User& user);
bool isFriend(const User& user, const std::string& id);

JsonObject& requestsTo(User& user, int64_t now); // they wait as long as their mails
void deliverRequest(User& to, const std::string& fromId, int64_t now);
// Every few days one asks who is no friend yet.
void letResidentAsk(User& user, const Call& call);

// Both answer the result code. A resident accepts at once, and so does who has asked the user himself.
int askForFriendship(User& user, const Call& call, const Person& other);
int befriend(User& user, const Call& call, const Person& other); // settles the requests between them

// The person as the user's lists, searches and mails show him.
JsonObject describe(const Person& person, const User& user, int64_t now);

// Helping. It brings friend points to both, once a game day for the same two. A friend brings more, when the player has
// chosen him as one: his list may be older than the friendship.
void takeHelper(User& user, const Call& call, const std::string& id, bool asFriend);
// Pays what the user has earned as a helper since he last came home, and answers it as "helpcount".
JsonObject collectHelperPoints(User& user, const Call& call);

}
