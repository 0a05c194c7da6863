#include "server/Accounts.h"

#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

namespace server {

// Sorting by name sorts by age.
static constexpr int FIRST_ID = 100'000'001;

Accounts::Accounts(std::string folder) : m_folder(std::move(folder)) {}

std::string Accounts::fileOf(const std::string& id) const
{
    return m_folder + "/" + id + ".json";
}

static bool isId(const std::string& text)
{
    return text.size() == 9 && text.find_first_not_of("0123456789") == text.npos;
}

User* Accounts::find(const std::string& id)
{
    const auto known = m_users.find(id);
    if (known != m_users.end())
        return &known->second.user;
    const auto text = isId(id) ? engine::files::read(fileOf(id)) : std::nullopt;
    Json file;
    if (!text || !picojson::parse(file, *text).empty() || !file.is<JsonObject>())
        return nullptr;
    const JsonObject& fields = file.get<JsonObject>();
    Kept& kept = m_users[id];
    kept = {{id, member<std::string>(fields, "device"), member<JsonObject>(fields, "state")}, *text};
    return &kept.user;
}

User& Accounts::create(const std::string& device)
{
    int id = FIRST_ID;
    while (std::filesystem::exists(fileOf(std::to_string(id))))
        ++id;
    User& user = m_users[std::to_string(id)].user;
    user = {std::to_string(id), device, {}};
    store(user);
    return user;
}

bool Accounts::store(const User& user)
{
    const JsonObject fields{{"device", Json(user.device)}, {"state", Json(user.state)}};
    std::string text = Json(fields).serialize(true);
    Kept& kept = m_users.at(user.id);
    if (text == kept.stored)
        return true;
    if (!engine::files::write(fileOf(user.id), text))
        return false;
    kept.stored = std::move(text);
    return true;
}

void addCounters(JsonObject& reply, const User& user, int64_t now)
{
    const JsonObject& player = member<JsonObject>(member<JsonObject>(user.state, "savedata"), "player");
    const JsonObject& counted = member<JsonObject>(user.state, "counted");
    for (const Counter& counter : COUNTERS) {
        const double maximum = member<double>(player, counter.maximum);
        double points = member<double>(player, counter.points);
        double since = member<double>(counted, counter.points);
        if (points < maximum) {
            const double grown = std::min(std::floor((now - since) / counter.interval), maximum - points);
            points += grown;
            since += grown * counter.interval;
        }
        reply[counter.repliedPoints] = Json(points);
        reply[counter.repliedTime] = Json(points < maximum ? since : static_cast<double>(now));
    }
}

}
