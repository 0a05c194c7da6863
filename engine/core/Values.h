#pragma once

#include "engine/core/Object.h"

#include <algorithm>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A text as an object, for containers, scene parameters and notifications.
class String : public Object {
public:
    explicit String(std::string text = {}) : m_text(std::move(text)) {}
    static String* create(std::string text);
    [[gnu::format(printf, 1, 2)]] static String* format(const char* format, ...);

    const std::string& text() const { return m_text; }
    const char* c_str() const { return m_text.c_str(); }
    void setText(std::string text) { m_text = std::move(text); }

private:
    std::string m_text;
};

// A number, truth value or whole number as an object.
template <class T>
class Boxed : public Object {
public:
    explicit Boxed(T value = {}) : m_value(value) {}
    static Boxed* create(T value) { return engine::create<Boxed>(value); }

    T value() const { return m_value; }

private:
    T m_value;
};
using Integer = Boxed<int>;
using Number = Boxed<double>;
using Boolean = Boxed<bool>;

// A list of objects in order. It keeps its members, may hold null, and may grow and shrink during a walk by index.
class Array : public Object {
public:
    static Array* create();

    int count() const { return static_cast<int>(m_items.size()); }
    // Null past either end.
    Object* at(int index) const;
    template <class T>
    T* at(int index) const
    {
        return as<T>(at(index));
    }
    int indexOf(const Object* object) const; // -1 when absent
    void append(Object* object);
    void insert(Object* object, int index);
    void set(int index, Object* object);
    void remove(const Object* object);
    void removeAt(int index);
    void clear();
    template <class Before>
    void sort(Before before);

private:
    std::vector<Ref<Object>> m_items;
};

// Objects by name, shared by reference: every holder sees the others' changes. A key with null does not exist.
class Dictionary : public Object {
public:
    static Dictionary* create();

    int count() const { return static_cast<int>(m_items.size()); }
    std::vector<std::string> keys() const; // in ascending order
    Object* get(std::string_view key) const;
    template <class T>
    T* get(std::string_view key) const
    {
        return as<T>(get(key));
    }
    void set(std::string_view key, Object* value); // null removes
    void set(std::string_view key, const char* text);
    void set(std::string_view key, const std::string& text);
    void set(std::string_view key, int value);
    void set(std::string_view key, double value);
    void set(std::string_view key, bool value);
    void remove(std::string_view key);
    void clear();

    // Typed reads. Whole numbers, numbers and texts stand in for each other where they can.
    int integer(std::string_view key, int missing = 0) const;
    double number(std::string_view key, double missing = 0) const;
    std::string text(std::string_view key, std::string_view missing = {}) const;
    bool boolean(std::string_view key, bool missing = false) const;
    Dictionary* dictionary(std::string_view key) const;
    Array* array(std::string_view key) const;

private:
    std::map<std::string, Ref<Object>, std::less<>> m_items;
};

template <class Before>
void Array::sort(Before before)
{
    std::stable_sort(m_items.begin(), m_items.end(),
        [&](const Ref<Object>& a, const Ref<Object>& b) { return before(a.get(), b.get()); });
}

}
