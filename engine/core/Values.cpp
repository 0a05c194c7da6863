/*
 * Implements the objects that hold values and the two containers for them, a list and a map by
 * name. Containers hold their members through Ref and give out plain pointers. Whatever takes a
 * member out first brings the container into its final state and only then lets the reference go,
 * because a member's destructor may come back to the same container. The typed reads of Dictionary
 * build on get() and convert between kinds of value.
 */
#include "engine/core/Values.h"

#include "engine/core/Text.h"

#include <cmath>

namespace engine {

String* String::create(std::string text)
{
    return engine::create<String>(std::move(text));
}

String* String::format(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    std::string text = formatList(format, arguments);
    va_end(arguments);
    return create(std::move(text));
}

Array* Array::create()
{
    return engine::create<Array>();
}

Object* Array::at(int index) const
{
    return index >= 0 && index < count() ? m_items[index].get() : nullptr;
}

int Array::indexOf(const Object* object) const
{
    // Compares addresses, not contents: two Strings with equal text are different members. Null
    // finds the first null member.
    const auto found =
        std::find_if(m_items.begin(), m_items.end(), [&](const Ref<Object>& item) { return item.get() == object; });
    return found == m_items.end() ? -1 : static_cast<int>(found - m_items.begin());
}

void Array::append(Object* object)
{
    m_items.emplace_back(object);
}

void Array::insert(Object* object, int index)
{
    // An index out of range moves to the nearer end: in a list of three, 9 appends and -1 puts the
    // object first.
    m_items.insert(m_items.begin() + std::clamp(index, 0, count()), Ref<Object>(object));
}

void Array::set(int index, Object* object)
{
    if (index >= 0 && index < count())
        m_items[index] = object;
}

void Array::remove(const Object* object)
{
    // Takes out the first occurrence only. An absent object gives -1, which removeAt() ignores.
    removeAt(indexOf(object));
}

void Array::removeAt(int index)
{
    if (index < 0 || index >= count())
        return;
    const Ref<Object> removed = m_items[index]; // Goes last, when the list is whole again.
    m_items.erase(m_items.begin() + index);
}

void Array::clear()
{
    // The members go when `removed` does, at the return. By then the list is empty, and anything a
    // destructor appends stays in it.
    std::vector<Ref<Object>> removed;
    removed.swap(m_items);
}

Dictionary* Dictionary::create()
{
    return engine::create<Dictionary>();
}

// The names are copies, so the caller may change the dictionary while walking through them.
std::vector<std::string> Dictionary::keys() const
{
    std::vector<std::string> keys;
    for (const auto& [key, value] : m_items)
        keys.push_back(key);
    return keys;
}

Object* Dictionary::get(std::string_view key) const
{
    const auto found = m_items.find(key);
    return found == m_items.end() ? nullptr : found->second.get();
}

void Dictionary::set(std::string_view key, Object* value)
{
    if (!value) {
        remove(key);
        return;
    }
    // Holds the new value before the map is touched, so setting the value that is already there
    // cannot destroy it.
    Ref<Object> kept(value);
    const auto found = m_items.find(key);
    if (found == m_items.end())
        m_items.emplace(key, std::move(kept));
    else
        std::swap(found->second, kept); // The old value goes after the new one is in place.
}

// Without this overload a literal would become a Boolean, since C++ prefers the conversion from
// pointer to bool over the one to std::string.
void Dictionary::set(std::string_view key, const char* text)
{
    set(key, String::create(text));
}

void Dictionary::set(std::string_view key, const std::string& text)
{
    set(key, String::create(text));
}

void Dictionary::set(std::string_view key, int value)
{
    set(key, Integer::create(value));
}

void Dictionary::set(std::string_view key, double value)
{
    set(key, Number::create(value));
}

void Dictionary::set(std::string_view key, bool value)
{
    set(key, Boolean::create(value));
}

void Dictionary::remove(std::string_view key)
{
    const auto found = m_items.find(key);
    if (found == m_items.end())
        return;
    // Keeps the value alive until the entry has left the map.
    const Ref<Object> removed = found->second;
    m_items.erase(found);
}

void Dictionary::clear()
{
    std::map<std::string, Ref<Object>, std::less<>> removed;
    removed.swap(m_items);
}

int Dictionary::integer(std::string_view key, int missing) const
{
    const double value = number(key, missing);
    // A text such as "nan" can bring this in. clamp() would let it through, and converting it to
    // int is undefined.
    if (std::isnan(value))
        return missing;
    // Cuts off the fraction and stops at the limits: 2.9 gives 2, and 3000000000 gives 2147483647.
    return static_cast<int>(std::clamp<double>(value, INT32_MIN, INT32_MAX));
}

double Dictionary::number(std::string_view key, double missing) const
{
    const Object* value = get(key);
    if (const auto* integer = as<const Integer>(value))
        return integer->value();
    if (const auto* number = as<const Number>(value))
        return number->value();
    if (const auto* boolean = as<const Boolean>(value))
        return boolean->value();
    // Only a text that begins with a number counts, "7 days" as 7; others give `missing`, as do
    // containers.
    if (const auto* text = as<const String>(value))
        return parseNumber(text->text()).value_or(missing);
    return missing;
}

// Whole numbers and numbers are written out, but a truth value has no text here and gives
// `missing`.
std::string Dictionary::text(std::string_view key, std::string_view missing) const
{
    const Object* value = get(key);
    if (const auto* text = as<const String>(value))
        return text->text();
    if (const auto* integer = as<const Integer>(value))
        return std::to_string(integer->value());
    if (const auto* number = as<const Number>(value))
        return numberText(number->value());
    return std::string(missing);
}

bool Dictionary::boolean(std::string_view key, bool missing) const
{
    const Object* value = get(key);
    // Texts are matched exactly, not read as numbers: "2" is false, although the Integer 2 is
    // true.
    if (const auto* text = as<const String>(value))
        return text->text() == "true" || text->text() == "1";
    // An object that is no number, such as an Array, comes back from number() as `missing` and so
    // keeps the default.
    return value ? number(key, missing) != 0 : missing;
}

Dictionary* Dictionary::dictionary(std::string_view key) const
{
    return get<Dictionary>(key);
}

Array* Dictionary::array(std::string_view key) const
{
    return get<Array>(key);
}

}
