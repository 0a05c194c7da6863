/*
 * Loads the world's tables from a JSON file and looks rows up by id. The constructor drops the
 * file's section level, so a table is found by its name alone. The lookups for quests, areas,
 * ranks and cards work out a table name or row id and pass it to row(), which asks table().
 * Anything missing comes back as a shared empty object. Rows are handed out without a copy, so
 * they must not outlive the World.
 */
#include "server/World.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "server/Envelope.h"

namespace server {

World::World(const std::string& file)
{
    if (file.empty())
        return;
    try {
        const JsonObject sections = parseObject(engine::files::read(file).value_or("")).value_or(JsonObject());
        for (const auto& [section, tables] : sections) {
            for (const auto& [name, rows] : tables.get<JsonObject>()) {
                if (!rows.is<JsonObject>())
                    continue;
                // Tables of one name in two sections become one; where both hold an id, the later
                // section's row stays.
                for (const auto& [id, row] : rows.get<JsonObject>())
                    m_tables[name][id] = row.get<JsonObject>();
            }
        }
    } catch (const std::runtime_error&) { // some other document
        // A section or row that is no object makes get() throw; rows already read go too, so no
        // half world stays.
        m_tables.clear();
    }
    if (isEmpty())
        engine::log(engine::LogLevel::error, "server", "%s holds no world", file.c_str());
}

const World::Table& World::table(const std::string& name) const
{
    static const Table none;
    const auto found = m_tables.find(name);
    return found == m_tables.end() ? none : found->second;
}

std::map<int64_t, const JsonObject*> World::numberedRows(const std::string& tableName) const
{
    std::map<int64_t, const JsonObject*> rows;
    // As numbers 9 comes before 10; as text it would come after.
    for (const auto& [id, row] : table(tableName))
        rows[std::stoll(id)] = &row;
    return rows;
}

const JsonObject& World::row(const std::string& tableName, const std::string& id) const
{
    static const JsonObject none;
    const Table& rows = table(tableName);
    const auto found = rows.find(id);
    return found == rows.end() ? none : found->second;
}

const JsonObject& World::quest(const std::string& id) const
{
    return row(familyOf(id) + "quest_data", id);
}

const JsonObject& World::area(const std::string& id) const
{
    return row(familyOf(id) + "area_data", id);
}

const JsonObject& World::rank(int64_t number) const
{
    // Rank 7 is row UR000007.
    return row("user_rank_exp", engine::format("UR%06d", static_cast<int>(number)));
}

const JsonObject& World::kindOf(const JsonObject& card) const
{
    return row("character_data", member<std::string>(card, "serialid"));
}

std::string familyOf(const std::string& questOrAreaId)
{
    if (questOrAreaId.starts_with("AQ") || questOrAreaId.starts_with("AA"))
        return "advanced_";
    return questOrAreaId.starts_with("S") ? "special_" : "";
}

std::string titleOf(const JsonObject& kind)
{
    const std::string& crown = member<std::string>(kind, "crown_word");
    return (isNamed(crown) ? crown : "") + member<std::string>(kind, "name");
}

}
