#include "server/World.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"

namespace server {

World::World(const std::string& file)
{
    const auto text = engine::files::read(file);
    Json document;
    if (!text || !picojson::parse(document, *text).empty() || !document.is<JsonObject>()) {
        if (!file.empty())
            engine::log(engine::LogLevel::error, "server", "%s holds no world", file.c_str());
        return;
    }
    for (const auto& [section, tables] : document.get<JsonObject>()) {
        for (const auto& [name, rows] : tables.get<JsonObject>()) {
            if (rows.is<JsonObject>())
                m_tables[name] = rows.get<JsonObject>();
        }
    }
}

const JsonObject& World::table(const std::string& name) const
{
    static const JsonObject none;
    const auto found = m_tables.find(name);
    return found == m_tables.end() ? none : found->second;
}

const JsonObject& World::row(const std::string& tableName, const std::string& id) const
{
    return member<JsonObject>(table(tableName), id);
}

std::string familyOf(const std::string& questOrAreaId)
{
    if (questOrAreaId.starts_with("AQ") || questOrAreaId.starts_with("AA"))
        return "advanced_";
    return questOrAreaId.starts_with("S") ? "special_" : "";
}

}
