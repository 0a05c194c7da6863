/*
 * Turns JSON text into a tree of picojson values and reads it with a fallback for values of the
 * wrong type. parse() runs a Context over the text, which makes a nested one for each item. Text,
 * objects, arrays and find() come back as references into the tree or to a shared constant, so the
 * tree must outlive them.
 */
#include "common/Json.h"

#include "engine/io/Archive.h"

#include <cctype>
#include <cmath>
#include <limits>

namespace json {
namespace {

    constexpr size_t DEEPEST = 100;

    // picojson's own context lets objects nest until the stack ends and throws for numbers beyond a double.
    class Context : public picojson::default_parse_context {
    public:
        explicit Context(picojson::value* out, size_t depth = DEEPEST) : default_parse_context(out, depth) {}

        bool set_number(double number)
        {
            // set_null() succeeds, so 1e999 becomes null and the rest of the document is still
            // read.
            return std::isfinite(number) ? default_parse_context::set_number(number) : set_null();
        }
        template <class Iterator>
        bool parse_array_item(picojson::input<Iterator>& in, size_t)
        {
            // picojson has already taken a level off depths_ at the start of the array.
            Context item(&out_->get<picojson::array>().emplace_back(), depths_);
            return item.parse(in);
        }
        template <class Iterator>
        bool parse_object_item(picojson::input<Iterator>& in, const std::string& key)
        {
            // Objects lose their level here instead. A repeated key lands on the same value, so
            // the last one wins.
            Context item(&out_->get<picojson::object>()[key], depths_ - 1);
            return item.parse(in);
        }

        // Most values are short whole numbers. picojson would make a text of each.
        template <class Iterator>
        bool parse(picojson::input<Iterator>& in)
        {
            in.skip_ws();
            picojson::input<Iterator> ahead = in;
            int number = 0, digits = 0, next;
            // Nine digits at most, so the largest is 999999999, which fits an int. Only the copy
            // moves: a tenth digit, fraction or minus sign leaves the number whole for picojson.
            for (; std::isdigit(next = ahead.getc()) && digits < 9; ++digits)
                number = number * 10 + next - '0';
            if (digits == 0 || std::isdigit(next) || next == '.' || next == 'e' || next == 'E')
                return picojson::_parse(*this, in);
            // The caller needs the character behind the number, such as the comma in "[12,7]".
            ahead.ungetc();
            in = ahead;
            return set_number(number);
        }
    };

    template <class T>
    T truncate(double number)
    {
        // HIGH is one above the maximum, since the largest int64_t has no exact double. Casting a
        // number out of range is undefined; as an int, 3e9 gives 2147483647.
        constexpr double LOW = std::numeric_limits<T>::min(), HIGH = -LOW;
        if (number <= LOW)
            return std::numeric_limits<T>::min();
        return number >= HIGH ? std::numeric_limits<T>::max() : static_cast<T>(number);
    }

    template <class T>
    const T& valueOrEmpty(const picojson::value& value)
    {
        static const T EMPTY{};
        return value.is<T>() ? value.get<T>() : EMPTY;
    }

}

std::optional<picojson::value> parse(std::string_view text)
{
    picojson::value document;
    Context context(&document);
    picojson::input<const char*> in(text.data(), text.data() + text.size());
    if (!context.parse(in))
        return std::nullopt;
    return document;
}

std::optional<std::string> unpack(std::string_view file)
{
    constexpr size_t HEADER = 4;
    if (file.size() < HEADER)
        return std::nullopt;
    size_t length = 0;
    // From the last byte down: 05 01 00 00 gives 261. A signed char from 0x80 up would spoil the
    // higher bits.
    for (size_t i = HEADER; i-- > 0;)
        length = length << 8 | static_cast<unsigned char>(file[i]);
    auto text = engine::inflate(file.substr(HEADER), length);
    if (!text || text->size() != length)
        return std::nullopt;
    return text;
}

int integer(const picojson::value& value, int missing)
{
    return value.is<double>() ? truncate<int>(value.get<double>()) : missing;
}

int64_t integer64(const picojson::value& value, int64_t missing)
{
    return value.is<double>() ? truncate<int64_t>(value.get<double>()) : missing;
}

bool boolean(const picojson::value& value)
{
    // The number 1, which value(bool) writes for a set flag, is false here.
    return value.is<bool>() && value.get<bool>();
}

const std::string& text(const picojson::value& value)
{
    return valueOrEmpty<std::string>(value);
}

const picojson::object& object(const picojson::value& value)
{
    return valueOrEmpty<picojson::object>(value);
}

const picojson::array& array(const picojson::value& value)
{
    return valueOrEmpty<picojson::array>(value);
}

const picojson::value& find(const picojson::object& object, const std::string& key)
{
    static const picojson::value MISSING;
    const auto found = object.find(key);
    return found == object.end() ? MISSING : found->second;
}

bool has(const picojson::object& object, const std::string& key)
{
    return object.contains(key);
}

bool isTrue(const picojson::object& object, const std::string& key)
{
    // Arrays and objects count as true, even empty ones.
    return find(object, key).evaluate_as_boolean();
}

}
