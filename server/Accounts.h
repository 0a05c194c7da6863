#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <picojson.h>
#include <string>
#include <string_view>
#include <vector>

namespace SQLite {
class Database;
}

namespace server {

using Json = picojson::value;
using JsonObject = picojson::object;

// A player as the server knows him.
struct User {
    std::string id;     // nine digits
    std::string device; // UUID of the device that may speak for him
    JsonObject state;   // "savedata", "counted" (below), and what each family of calls keeps
};

// All players, in one SQLite file that several servers may share. They are read and changed inside a transaction only.
class Accounts {
public:
    explicit Accounts(std::string folder);
    ~Accounts();

    // What `work` does to the users that it finds is written whole when it answers true, else not at all. False, with
    // nothing written, when it throws or the file cannot be used.
    bool transact(const std::function<bool()>& work);

    User* find(const std::string& id); // null when unknown; valid until the transaction ends
    User& create(const std::string& device);
    std::vector<std::string> ids(); // the oldest first

private:
    struct Kept {
        User user;
        std::string device, state; // as they are stored
    };

    void open();
    void takeOverFiles(SQLite::Database& database) const;
    void store(const Kept& kept);

    std::string m_folder;
    std::unique_ptr<SQLite::Database> m_database; // null until it could be opened
    std::map<std::string, Kept> m_users;          // of the running transaction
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
