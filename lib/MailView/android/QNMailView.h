#pragma once

#include "engine/core/Object.h"

#include <atomic>
#include <cstdint>
#include <string>

// Hears what the player does with the mail form. The form forgets a listener that is destroyed.
class QNMailViewDelegater {
public:
    virtual ~QNMailViewDelegater();
    enum Reason { CANCELLED = 0, FAILED = 1 };
    virtual void mailViewPressedCancel(int reason) {}
    virtual void mailViewPressedSend(std::string text) {}
};

// The platform's form for writing a letter to a friend.
class QNMailView : public engine::Object {
public:
    static QNMailView* sharedMailView();
    // False while the form is up. The platform sets it again, on a thread of its own.
    static inline std::atomic<bool> m_touchEnabledMail = true;

    void setDelegater(QNMailViewDelegater* delegater); // null for none
    void open(const std::string& text);
    void close() {}                                          // the form closes itself
    void getText(std::string& text) const { text = m_text; } // the last one sent

    // What the form reports to the listener that it was opened for.
    static void sent(int64_t listener, const std::string& text);
    static void cancelled(int64_t listener, int reason);

private:
    // The form may outlive its listener, so it only gets a number.
    int64_t m_listener = 0;
    static std::string m_text;
};
