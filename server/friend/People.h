#pragma once

#include "server/Calls.h"

#include <optional>
#include <vector>

namespace server {

// Somebody whom a player can meet, as others see him: a resident of the world, or a player of this server.
struct Person {
    std::string id, name;
    int64_t region = 1, rank = 1;
    int64_t friendCount = 0, friendMax = 0;
    int64_t lastSeen = 0; // seconds since 1970
    JsonObject leader;    // a card
    User* user = nullptr; // null for a resident; valid while the call works
};

// A player is nobody until he has finished the tutorial.
std::optional<Person> findPerson(const Call& call, const std::string& id);
std::vector<Person> residents(const Call& call);
std::vector<Person> players(const Call& call, size_t most); // the newest accounts

void markSeen(User& user, int64_t now);

}
