#include "common/Json.h"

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
            return std::isfinite(number) ? default_parse_context::set_number(number) : set_null();
        }
        template <class Iterator>
        bool parse_array_item(picojson::input<Iterator>& in, size_t)
        {
            Context item(&out_->get<picojson::array>().emplace_back(), depths_);
            return picojson::_parse(item, in);
        }
        template <class Iterator>
        bool parse_object_item(picojson::input<Iterator>& in, const std::string& key)
        {
            Context item(&out_->get<picojson::object>()[key], depths_ - 1);
            return picojson::_parse(item, in);
        }
    };

    template <class T>
    T truncate(double number)
    {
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
    if (!picojson::_parse(context, in))
        return std::nullopt;
    return document;
}

int integer(const picojson::value& value, int missing)
{
    return value.is<double>() ? truncate<int>(value.get<double>()) : missing;
}

int64_t integer64(const picojson::value& value, int64_t missing)
{
    return value.is<double>() ? truncate<int64_t>(value.get<double>()) : missing;
}

double number(const picojson::value& value, double missing)
{
    return value.is<double>() ? value.get<double>() : missing;
}

bool boolean(const picojson::value& value)
{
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
    return find(object, key).evaluate_as_boolean();
}

}
