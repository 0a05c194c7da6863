#pragma once

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <picojson.h>
#include <string>
#include <utility>

namespace server {

using Json = picojson::value;
using JsonObject = picojson::object;

// The member of that name, or an empty one of the type when it is missing or of another.
template <class T>
const T& member(const JsonObject& object, const std::string& name)
{
    static const T none{};
    const auto found = object.find(name);
    return found != object.end() && found->second.is<T>() ? found->second.get<T>() : none;
}

// A whole number, 0 when it is missing; whatever a client sends stays one.
inline int64_t number(const JsonObject& object, const std::string& name)
{
    constexpr double MOST = 1e15;
    return static_cast<int64_t>(std::clamp(member<double>(object, name), -MOST, MOST));
}

inline Json json(int64_t number)
{
    return Json(static_cast<double>(number));
}

inline JsonObject numbers(std::initializer_list<std::pair<const char*, int64_t>> fields)
{
    JsonObject object;
    for (const auto& [name, value] : fields)
        object[name] = json(value);
    return object;
}

// Answers the sum.
inline int64_t add(JsonObject& object, const std::string& name, int64_t amount)
{
    const int64_t sum = number(object, name) + amount;
    object[name] = json(sum);
    return sum;
}

// The member object, made when it is missing.
inline JsonObject& part(JsonObject& object, const std::string& name)
{
    Json& value = object[name];
    if (!value.is<JsonObject>())
        value = Json(JsonObject());
    return value.get<JsonObject>();
}

// To the member list, made when it is missing.
inline void append(JsonObject& object, const std::string& name, const std::string& text)
{
    object.try_emplace(name, Json::array()).first->second.get<Json::array>().emplace_back(text);
}

}
