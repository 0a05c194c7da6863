#pragma once

#include <cstdint>
#include <map>
#include <picojson.h>
#include <string>
#include <string_view>

namespace server {

using Json = picojson::value;
using JsonObject = picojson::object;

// A player as the server knows him.
struct User {
    std::string id;     // nine digits
    std::string device; // UUID of the device that may speak for him
    JsonObject state;   // "savedata", "counted" (below), and what each family of calls keeps
};

// All players, each in a file of his own.
class Accounts {
public:
    explicit Accounts(std::string folder);

    User* find(const std::string& id); // null when unknown
    User& create(const std::string& device);
    // Writes the user's file when anything in it has changed; false when that fails.
    bool store(const User& user);

private:
    struct Kept {
        User user;
        std::string stored; // the file's text
    };

    std::string fileOf(const std::string& id) const;

    std::string m_folder;
    std::map<std::string, Kept> m_users;
};

// What grows with time up to its maximum. The first two are names in the "player" block, the others in every reply.
struct Counter {
    const char *points, *maximum, *repliedPoints, *repliedTime;
    int interval; // seconds a point
};
inline constexpr Counter COUNTERS[] = {
    {"stamina", "staminaMax", "apiexecutedstamina", "staminaheal_time", 300},
    {"battle_point", "battle_pointMax", "apiexecuted_battle_point", "battle_point_heal_time", 1200},
    {"orb", "orbMax", "apiexecuted_orb", "orb_heal_time", 10800},
};

// Adds how many points each counter has, and since when the next one grows. "counted" in the user's state holds the
// moment each was last set.
void addCounters(JsonObject& reply, const User& user, int64_t now);

// The member of that name, or an empty one of the type when it is missing or of another.
template <class T>
const T& member(const JsonObject& object, const std::string& name)
{
    static const T none{};
    const auto found = object.find(name);
    return found != object.end() && found->second.is<T>() ? found->second.get<T>() : none;
}

}
