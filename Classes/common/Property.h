#pragma once

#include <utility>

// A value of a record class with its virtual getter and setter: PROPERTY(int, Cost) declares getCost() and setCost().
// What follows the name is the value it starts with. The section after it is private.
#define PROPERTY(type, name, ...)                                                                                      \
public:                                                                                                                \
    virtual const type& get##name() const                                                                              \
    {                                                                                                                  \
        return m_##name;                                                                                               \
    }                                                                                                                  \
    virtual void set##name(type value)                                                                                 \
    {                                                                                                                  \
        m_##name = std::move(value);                                                                                   \
    }                                                                                                                  \
                                                                                                                       \
private:                                                                                                               \
    type m_##name                                                                                                      \
    {                                                                                                                  \
        __VA_ARGS__                                                                                                    \
    }
