#pragma once

// The base of a widget or list that reports to one other object, which it does not keep alive.
template <class Delegate>
class Delegating {
public:
    void setDelegate(Delegate* delegate) { m_delegate = delegate; }
    Delegate* getDelegate() const { return m_delegate; }

protected:
    Delegate* m_delegate = nullptr;
};
