#pragma once

#include <string_view>

// What a column or an entry says that names nothing. Columns may also be empty.
inline constexpr char NO_ID[] = "null";

constexpr bool isNamed(std::string_view id)
{
    return !id.empty() && id != NO_ID;
}
