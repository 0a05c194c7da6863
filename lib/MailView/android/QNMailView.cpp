/*
 * Links the mail form to its listeners by number instead of by pointer. setDelegater enters a
 * listener under a fresh number, open hands that number to the form, and sent or cancelled looks
 * it up again; a number no longer in the map is ignored.
 */
#include "MailView/android/QNMailView.h"

#include "engine/java/Java.h"

#include <map>

// Those that live, by the number that a form knows them by.
static std::map<int64_t, QNMailViewDelegater*>& listeners()
{
    static std::map<int64_t, QNMailViewDelegater*> listeners;
    return listeners;
}

template <class Report>
static void tell(int64_t number, const Report& report)
{
    const auto found = listeners().find(number);
    if (found == listeners().end())
        return;
    QNMailViewDelegater* const listener = found->second;
    const engine::Ref<engine::Object> hold(engine::as<engine::Object>(listener)); // the screen may close itself
    report(listener);
}

QNMailViewDelegater::~QNMailViewDelegater()
{
    // Goes by pointer, as one listener may stand under several numbers.
    std::erase_if(listeners(), [this](const auto& entry) { return entry.second == this; });
}

std::string QNMailView::m_text;

QNMailView* QNMailView::sharedMailView()
{
    static const auto form = engine::Ref<QNMailView>::adopt(new QNMailView);
    return form;
}

void QNMailView::setDelegater(QNMailViewDelegater* delegater)
{
    static int64_t last = 0;
    m_listener = 0;
    if (!delegater)
        return;
    // Counting from 1 keeps 0 free for "no listener", which tell never finds.
    m_listener = ++last;
    listeners()[m_listener] = delegater;
}

void QNMailView::open(const std::string& text)
{
    engine::java::callJava("CallLocal", "mailOpen", "(SJ)V", text, m_listener);
}

void QNMailView::sent(int64_t listener, const std::string& text)
{
    // Stored first, so that getText already gives the new text inside the callback.
    m_text = text;
    tell(listener, [&](QNMailViewDelegater* found) { found->mailViewPressedSend(text); });
}

void QNMailView::cancelled(int64_t listener, int reason)
{
    tell(listener, [=](QNMailViewDelegater* found) { found->mailViewPressedCancel(reason); });
}
