#pragma once

#include <algorithm>
#include <cstdint>
#include <picojson.h>
#include <stdexcept>
#include <string>

// JSON as tests write it and look into it.

// Single quotes stand for double ones.
inline picojson::object parsed(std::string text)
{
    std::ranges::replace(text, '\'', '"');
    picojson::value value;
    if (!picojson::parse(value, text).empty() || !value.is<picojson::object>())
        throw std::invalid_argument("no JSON object: " + text);
    return value.get<picojson::object>();
}

// A value in the document or below, null when it is missing: at(reply, "savedata.player.coin").
inline const picojson::value& at(const picojson::object& document, const std::string& way)
{
    static const picojson::value none;
    const size_t dot = way.find('.');
    const auto found = document.find(way.substr(0, dot));
    if (found == document.end() || dot == std::string::npos)
        return found == document.end() ? none : found->second;
    return found->second.is<picojson::object>() ? at(found->second.get<picojson::object>(), way.substr(dot + 1)) : none;
}

// -1 when there is none.
inline int64_t numberAt(const picojson::object& document, const std::string& way)
{
    const picojson::value& value = at(document, way);
    return value.is<double>() ? static_cast<int64_t>(value.get<double>()) : -1;
}
