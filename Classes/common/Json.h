#pragma once

#include <cstdint>
#include <optional>
#include <picojson.h>
#include <string>
#include <string_view>
#include <utility>

// Reading JSON that somebody else wrote: replies, the save document, master data, downloads. What is missing or has
// another type reads as 0, false or empty, so no document can stop the game.
namespace json {

// Nothing when the text is no JSON, or nests deeper than any document of the game. Text after the value is ignored.
std::optional<picojson::value> parse(std::string_view text);

// A JSON text that was downloaded packed: its length in 4 bytes, the lowest first, then a zlib stream. Nothing when it
// is damaged or of another length.
std::optional<std::string> unpack(std::string_view file);

// One value. Numbers are truncated toward zero and kept within the type.
int integer(const picojson::value& value, int missing = 0);
int64_t integer64(const picojson::value& value, int64_t missing = 0); // times
bool boolean(const picojson::value& value);
const std::string& text(const picojson::value& value);
const picojson::object& object(const picojson::value& value);
const picojson::array& array(const picojson::value& value);

// A member of an object.
const picojson::value& find(const picojson::object& object, const std::string& key); // null when missing
bool has(const picojson::object& object, const std::string& key);
bool isTrue(const picojson::object& object, const std::string& key); // neither missing, null, false, 0 nor empty text
inline int integer(const picojson::object& object, const std::string& key, int missing = 0)
{
    return integer(find(object, key), missing);
}
inline int64_t integer64(const picojson::object& object, const std::string& key, int64_t missing = 0)
{
    return integer64(find(object, key), missing);
}
inline bool boolean(const picojson::object& object, const std::string& key)
{
    return boolean(find(object, key));
}
inline const std::string& text(const picojson::object& object, const std::string& key)
{
    return text(find(object, key));
}
inline const picojson::object& object(const picojson::object& parent, const std::string& key)
{
    return object(find(parent, key));
}
inline const picojson::array& array(const picojson::object& parent, const std::string& key)
{
    return array(find(parent, key));
}

// Whole numbers are JSON numbers, flags are the numbers 0 and 1.
inline picojson::value value(int64_t number)
{
    return picojson::value(static_cast<double>(number));
}
inline picojson::value value(int number)
{
    return value(static_cast<int64_t>(number));
}
inline picojson::value value(bool flag)
{
    return value(flag ? 1 : 0);
}
inline picojson::value value(const std::string& text)
{
    return picojson::value(text);
}
inline picojson::value value(const char* text) // else it would be a flag
{
    return picojson::value(text);
}

// A record names its keys once, in a function fields(visitor, record) that calls visitor(key, field) for each, and is
// filled from a row by a Reader and turned into one by a Writer.

// What the row lacks, or has as another type, leaves its field as it is: records carry their defaults.
class Reader {
public:
    explicit Reader(const picojson::object& row) : m_row(row) {}

    void operator()(const std::string& key, int& field) const { field = integer(m_row, key, field); }
    void operator()(const std::string& key, int64_t& field) const { field = integer64(m_row, key, field); }
    void operator()(const std::string& key, bool& flag) const { flag = integer(m_row, key, flag) == 1; }
    void operator()(const std::string& key, std::string& field) const
    {
        if (const picojson::value& value = find(m_row, key); value.is<std::string>())
            field = value.get<std::string>();
    }

private:
    const picojson::object& m_row;
};

class Writer {
public:
    template <class T>
    void operator()(const char* key, const T& field)
    {
        m_row[key] = value(field);
    }
    picojson::object row() { return std::move(m_row); }

private:
    picojson::object m_row;
};

}
