#pragma once

#include <array>
#include <cstring>
#include <functional>

namespace engine {

class Object;

// Keeps a receiver alive while it is being called.
class ReceiverHold {
public:
    explicit ReceiverHold(Object* receiver);
    ~ReceiverHold();
    ReceiverHold(const ReceiverHold&) = delete;
    ReceiverHold& operator=(const ReceiverHold&) = delete;

private:
    Object* m_receiver;
};

// A receiver and the member function to call on it. It does not own the receiver, but holds it during the call,
// so that the call may remove the receiver, its parent or the whole screen.
template <class... A>
class Selector {
public:
    Selector() = default;
    Selector(std::nullptr_t) {}
    template <class T, class M>
    Selector(T* target, void (M::*member)(A...)) : m_target(static_cast<M*>(target))
    {
        static_assert(sizeof(member) <= sizeof(m_member));
        std::memcpy(m_member.data(), &member, sizeof(member));
        m_call = [](const Selector& self, A... args) {
            void (M::*function)(A...);
            std::memcpy(&function, self.m_member.data(), sizeof(function));
            (static_cast<M*>(self.m_target)->*function)(std::forward<A>(args)...);
        };
    }

    void operator()(A... args) const
    {
        if (!m_call || !m_target)
            return;
        const Selector copy = *this; // The call may replace or destroy the place this selector stands in.
        const ReceiverHold hold(copy.m_target);
        copy.m_call(copy, std::forward<A>(args)...);
    }

    Object* target() const { return m_target; }
    explicit operator bool() const { return m_call && m_target; }
    friend bool operator==(const Selector& a, const Selector& b)
    {
        return a.m_target == b.m_target && a.m_member == b.m_member;
    }

private:
    Object* m_target = nullptr;
    std::array<char, 2 * sizeof(void*)> m_member{};
    void (*m_call)(const Selector&, A...) = nullptr;
};

}
