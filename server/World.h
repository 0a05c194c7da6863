#pragma once

#include "protocol/Ids.h"
#include "server/Values.h"

#include <map>
#include <string>

namespace server {

// The tables that the game downloads as "master.bin", and those that only the server knows. They do not change.
class World {
public:
    using Table = std::map<std::string, JsonObject>; // rows by id

    explicit World(const std::string& file); // without it all tables are empty
    bool isEmpty() const { return m_tables.empty(); }

    const Table& table(const std::string& name) const;
    std::map<int64_t, const JsonObject*> numberedRows(const std::string& table) const; // of one whose ids are numbers

    // Each is empty when it is missing.
    const JsonObject& row(const std::string& table, const std::string& id) const;
    const JsonObject& quest(const std::string& id) const;
    const JsonObject& area(const std::string& id) const;
    const JsonObject& rank(int64_t number) const;
    const JsonObject& kindOf(const JsonObject& card) const; // of a card that somebody has

private:
    std::map<std::string, Table> m_tables;
};

// Quests of one family and their areas, enemies and battles have tables of their own.
std::string familyOf(const std::string& questOrAreaId); // "", "advanced_" or "special_"

std::string titleOf(const JsonObject& kind); // the name of a card or item, behind its crown word

}
