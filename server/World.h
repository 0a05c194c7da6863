#pragma once

#include "server/Accounts.h"

#include <map>
#include <string>

namespace server {

// The tables that the game downloads as "master.bin", and those that only the server knows. They do not change.
class World {
public:
    explicit World(const std::string& file); // without it all tables are empty

    const JsonObject& table(const std::string& name) const;
    const JsonObject& row(const std::string& table, const std::string& id) const; // empty when missing

private:
    std::map<std::string, JsonObject> m_tables;
};

// Quests of one family and their areas, enemies and battles have tables of their own.
std::string familyOf(const std::string& questOrAreaId); // "", "advanced_" or "special_"

}
