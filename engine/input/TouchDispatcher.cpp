/*
 * Queues touches, back presses and text events as they arrive and deals them out in that order on
 * deliver. A new touch goes through begin, which asks the reachable handlers and records on the
 * finger who claimed or hears it; later events go through follow to those on record. Single-touch
 * owners are called finger by finger, the hearers afterwards with the whole group. Callbacks may
 * remove handlers or cancel touches, so the loops walk copies and look things up again before they
 * call.
 */
#include "engine/input/TouchDispatcher.h"

#include "engine/core/Threads.h"
#include "engine/draw/View.h"

#include <algorithm>
#include <utility>

namespace engine {

// Never destroyed: nodes that go at the end of the program still take their handlers out.
TouchDispatcher& TouchDispatcher::shared()
{
    static TouchDispatcher& dispatcher = *new TouchDispatcher;
    return dispatcher;
}

TouchDispatcher::TouchDispatcher()
{
    // The first call of shared() is thus what hooks the dispatcher up to the director.
    Director::shared().setInput(this);
}

// ---- Handlers

// The object that an interface belongs to, whichever interface is asked.
template <class T>
static const void* whole(const T* handler)
{
    // A dynamic cast to a void pointer gives the address of the complete object. The two touch
    // interfaces of a layer lie at different addresses, yet both lead to the same result here.
    return dynamic_cast<const void*>(handler);
}

void TouchDispatcher::add(Node* node, TouchHandler* handler, int priority, bool swallows)
{
    enlist({node, whole(handler), handler, nullptr, priority, swallows});
}

void TouchDispatcher::add(Node* node, TouchesHandler* handler)
{
    enlist({node, whole(handler), nullptr, handler, 0, false});
}

void TouchDispatcher::enlist(const Handler& handler)
{
    // There is one entry for an object, so a layer that changes its mode overwrites its entry in
    // place and cannot be listed in both modes.
    for (Handler& known : m_handlers) {
        if (known.object == handler.object) {
            known = handler;
            return;
        }
    }
    m_handlers.push_back(handler);
}

void TouchDispatcher::remove(TouchHandler* handler)
{
    remove(whole(handler));
}

void TouchDispatcher::remove(TouchesHandler* handler)
{
    remove(whole(handler));
}

void TouchDispatcher::remove(const void* object)
{
    std::erase_if(m_handlers, [&](const Handler& known) { return known.object == object; });
    // Touches under way lose the object too, or a finger would keep a pointer to a handler that
    // may soon be gone. The comparison casts the listed handlers, so they must still be alive
    // here.
    for (Finger& finger : m_fingers) {
        std::erase_if(finger.owners, [&](const TouchHandler* owner) { return whole(owner) == object; });
        std::erase_if(finger.hearers, [&](const TouchesHandler* hearer) { return whole(hearer) == object; });
    }
}

bool TouchDispatcher::isRegistered(const void* object) const
{
    return std::any_of(
        m_handlers.begin(), m_handlers.end(), [&](const Handler& known) { return known.object == object; });
}

void TouchDispatcher::addKeys(Node* node, KeyHandler* handler)
{
    // Taking the handler out first avoids a double entry and moves it to the end of the line,
    // unlike a touch handler that registers again.
    removeKeys(handler);
    m_keys.emplace_back(node, handler);
}

void TouchDispatcher::removeKeys(KeyHandler* handler)
{
    std::erase_if(m_keys, [&](const auto& known) { return known.second == handler; });
}

// ---- Who is asked

static bool isReachable(const Node* node, Point world)
{
    // Climbs to the topmost parent: one hidden ancestor, or one clipping window that misses the
    // point, rules the node out. A node's own window is not tested, so a window handler can be
    // asked about touches outside itself.
    for (const Node* at = node; at; at = at->parent()) {
        if (!at->isVisible())
            return false;
        const auto* window = at == node ? nullptr : as<const TouchWindow>(at);
        if (window && window->clipsTouches() && !window->windowContains(world))
            return false;
    }
    return node->isOnStage();
}

static bool isInside(const Node* node, const Node* outer)
{
    // Stops at outer or runs past the root to null, so the pointer is true just when outer was
    // met. A node counts as inside itself.
    while (node && node != outer)
        node = node->parent();
    return node;
}

std::vector<TouchDispatcher::Handler> TouchDispatcher::asked(Point world) const
{
    std::vector<Handler> asked;
    std::copy_if(m_handlers.begin(), m_handlers.end(), std::back_inserter(asked),
        [&](const Handler& handler) { return isReachable(handler.node, world); });
    // Single-touch handlers go to the front and are then sorted by priority. Both steps are
    // stable, so equal priorities, and the hearers behind them, keep their order of registration.
    const auto hearers = std::stable_partition(
        asked.begin(), asked.end(), [](const Handler& handler) { return handler.one != nullptr; });
    std::stable_sort(
        asked.begin(), hearers, [](const Handler& a, const Handler& b) { return a.priority < b.priority; });

    // A window comes before everything inside it.
    for (auto window = asked.begin(); window != hearers; ++window) {
        if (!as<const TouchWindow>(window->node))
            continue;
        // If a button and a list inside a window stand before it, [button, list, window] becomes
        // [window, button, list]. The loop then goes on behind the shifted ones. With nothing
        // inside standing earlier, first equals window and the rotation changes nothing.
        const auto first = std::find_if(
            asked.begin(), window, [&](const Handler& handler) { return isInside(handler.node, window->node); });
        std::rotate(first, window, window + 1);
    }
    return asked;
}

std::vector<Node*> TouchDispatcher::askedAt(Point world) const
{
    std::vector<Node*> nodes;
    for (const Handler& handler : asked(world))
        nodes.push_back(handler.node);
    return nodes;
}

// ---- Dealing out

TouchDispatcher::Finger* TouchDispatcher::find(const Touch* touch)
{
    const auto found = std::find_if(
        m_fingers.begin(), m_fingers.end(), [&](const Finger& finger) { return finger.touch.get() == touch; });
    return found == m_fingers.end() ? nullptr : &*found;
}

TouchDispatcher::Finger* TouchDispatcher::find(int finger)
{
    const auto found = std::find_if(
        m_fingers.begin(), m_fingers.end(), [&](const Finger& known) { return known.touch->finger() == finger; });
    return found == m_fingers.end() ? nullptr : &*found;
}

void TouchDispatcher::touch(TouchPhase phase, int finger, Point pixels)
{
    checkGlThread();
    // Touches that come while input is blocked are dropped, not kept for later.
    if (!m_blocked)
        m_events.push_back({phase, finger, pixels, nullptr});
}

void TouchDispatcher::back()
{
    if (!m_blocked)
        post([this] { pressBack(); });
}

void TouchDispatcher::post(std::function<void()> event)
{
    checkGlThread();
    // Phase and finger are fillers here; the call is what marks the event as no touch.
    m_events.push_back({TouchPhase::began, 0, {}, std::move(event)});
}

// Fingers go down and up one by one, but the platform reports the moves of all of them together.
template <class Events>
static Events endOfReport(Events first, Events last)
{
    // Moves of fingers 1, 2, 1 make two groups, {1, 2} and {1}, because a finger may stand in a
    // group once. Cancelled touches are grouped the same way.
    Events end = first + 1;
    if (first->call || first->phase == TouchPhase::began || first->phase == TouchPhase::ended)
        return end;
    const auto isNew = [&](int finger) {
        return std::none_of(first, end, [&](const auto& event) { return event.finger == finger; });
    };
    while (end != last && !end->call && end->phase == first->phase && isNew(end->finger))
        ++end;
    return end;
}

void TouchDispatcher::deliver()
{
    // Taken out in one go, so that events posted by a callback wait for the next deliver and do
    // not change the vector under the loop.
    const std::vector<Event> events = std::exchange(m_events, {});
    for (auto event = events.begin(); event != events.end();) {
        const auto next = endOfReport(event, events.end());
        if (event->call)
            event->call();
        else
            deal({event, next});
        event = next;
    }
}

void TouchDispatcher::deal(std::span<const Event> events)
{
    const TouchPhase phase = events.front().phase;
    Touches touches;
    for (const Event& event : events) {
        if (const Ref<Touch> touch = phase == TouchPhase::began ? begin(event) : follow(event))
            touches.push_back(touch);
    }
    // The hearers come before the lifting, because tellHearers finds them through the finger's
    // record.
    tellHearers(touches, phase);
    if (phase == TouchPhase::ended || phase == TouchPhase::cancelled) {
        for (const Ref<Touch>& touch : touches)
            lift(touch);
    }
}

void TouchDispatcher::lift(const Touch* touch)
{
    std::erase_if(m_fingers, [&](const Finger& finger) { return finger.touch.get() == touch; });
}

Ref<Touch> TouchDispatcher::begin(const Event& event)
{
    if (const Finger* known = find(event.finger))
        interrupt(known->touch); // The platform lost the end of this finger's last touch.

    const Ref<Touch> touch = create<Touch>();
    touch->m_finger = event.finger;
    // All three points start out equal, so the first move is measured from where the finger went
    // down.
    touch->m_start = touch->m_previous = touch->m_point = View::shared().toDesign(event.pixels);
    if (m_touchWatcher)
        m_touchWatcher(touch->point());
    // Recorded before anybody is asked, so that a handler can already cancel or claim the touch
    // from within touchBegan.
    m_fingers.push_back({touch, {}, {}});

    // Settled here: what appears or is hidden while the touch is dealt out counts from the next one on.
    for (const Handler& handler : asked(touch->point())) {
        // Tested before the node is used: the list is a copy, and an earlier callback may have
        // taken this handler off the stage.
        if (!isRegistered(handler.object))
            continue;
        // Keeps the node alive through its own callback, even if that removes it from its parent.
        const Ref<Node> hold(handler.node);
        // A handler of all touches is not called here, just noted below; its touchesBegan follows
        // from deal.
        if (handler.one && !handler.one->touchBegan(touch))
            continue;
        // Looked up afresh, since the callback may have lifted the finger or moved the entries of
        // m_fingers. A handler that took itself out is not recorded, but its claim still swallows
        // the touch.
        if (Finger* finger = find(touch); finger && isRegistered(handler.object)) {
            if (handler.one)
                finger->owners.push_back(handler.one);
            else
                finger->hearers.push_back(handler.all);
        }
        if (handler.swallows)
            break;
    }
    return touch;
}

// Null when nobody knows the finger any more, or it has not moved.
Ref<Touch> TouchDispatcher::follow(const Event& event)
{
    const Finger* finger = find(event.finger);
    if (!finger)
        return nullptr;
    // A reference of its own, because a callback may erase the finger's entry.
    const Ref<Touch> touch = finger->touch;
    const Point point = View::shared().toDesign(event.pixels);
    // This applies to moves alone. An end at the same point must get through, or the finger would
    // stay down.
    if (event.phase == TouchPhase::moved && point == touch->point())
        return nullptr;
    touch->m_previous = std::exchange(touch->m_point, point);
    tellOwners(touch, event.phase);
    return touch;
}

template <class T>
static bool contains(const std::vector<T*>& handlers, const T* handler)
{
    return std::find(handlers.begin(), handlers.end(), handler) != handlers.end();
}

void TouchDispatcher::tellOwners(const Ref<Touch>& touch, TouchPhase phase)
{
    // Indexed by phase. Began has no call here, since begin asks the handlers itself.
    static constexpr void (TouchHandler::*CALLS[])(Touch*) = {
        nullptr, &TouchHandler::touchMoved, &TouchHandler::touchEnded, &TouchHandler::touchCancelled};

    // The touch must be known at this point; both callers have just looked it up.
    const std::vector<TouchHandler*> owners = find(touch)->owners;
    for (TouchHandler* owner : owners) {
        const Finger* finger = find(touch);
        if (!finger || !contains(finger->owners, owner))
            continue; // An earlier one switched it off or took the touch.
        const Ref<Object> hold(as<Object>(owner));
        (owner->*CALLS[static_cast<int>(phase)])(touch);
    }
}

void TouchDispatcher::tellHearers(const Touches& touches, TouchPhase phase)
{
    static constexpr void (TouchesHandler::*CALLS[])(const Touches&) = {&TouchesHandler::touchesBegan,
        &TouchesHandler::touchesMoved, &TouchesHandler::touchesEnded, &TouchesHandler::touchesCancelled};

    // Collected without repeats, so that a hearer gets one call for the group: if A hears fingers
    // 1 and 2 and B hears 2, A gets both at once and B gets the second.
    std::vector<TouchesHandler*> hearers;
    for (const Ref<Touch>& touch : touches) {
        if (const Finger* finger = find(touch)) {
            std::copy_if(finger->hearers.begin(), finger->hearers.end(), std::back_inserter(hearers),
                [&](const TouchesHandler* hearer) { return !contains(hearers, hearer); });
        }
    }
    for (TouchesHandler* hearer : hearers) {
        Touches heard;
        // Filtered again just before the call, because an earlier hearer may have cancelled a
        // touch or taken this one out. With nothing left it is not called.
        std::copy_if(touches.begin(), touches.end(), std::back_inserter(heard), [&](const Ref<Touch>& touch) {
            const Finger* finger = find(touch);
            return finger && contains(finger->hearers, hearer);
        });
        if (heard.empty())
            continue;
        const Ref<Object> hold(as<Object>(hearer));
        (hearer->*CALLS[static_cast<int>(phase)])(heard);
    }
}

void TouchDispatcher::cancel(Touch* touch)
{
    const Ref<Touch> hold(touch);
    if (!find(touch))
        return;
    tellOwners(touch, TouchPhase::cancelled);
    tellHearers({touch}, TouchPhase::cancelled);
    // Emptied after both rounds, which read these lists. A claim made inside the cancel callbacks
    // is wiped with the rest. The finger itself stays known, so claim can give the touch a new
    // owner and its end still lifts it.
    if (Finger* finger = find(touch)) {
        finger->owners.clear();
        finger->hearers.clear();
    }
}

void TouchDispatcher::claim(TouchHandler* handler, Touch* touch)
{
    Finger* finger = find(touch);
    // Does nothing for a lifted finger, an unregistered handler or an owner already listed. Other
    // owners are left in place, so sole ownership needs a cancel first.
    if (finger && isRegistered(whole(handler)) && !contains(finger->owners, handler))
        finger->owners.push_back(handler);
}

void TouchDispatcher::cancelBehind(int priority)
{
    const auto isAhead = [&](const TouchHandler* owner) {
        return std::any_of(m_handlers.begin(), m_handlers.end(),
            [&](const Handler& known) { return known.one == owner && known.priority <= priority; });
    };
    // Walks a copy, because the callbacks may change m_fingers.
    for (const Finger& held : std::vector(m_fingers)) {
        Finger* const finger = find(held.touch);
        if (!finger)
            continue;
        // Those ahead are taken off the finger before the cancel, so they hear nothing of it, and
        // claim it back afterwards. For priority 0 an owner at -64 or 0 keeps its touch and one at
        // 1 loses it. Handlers of all touches have no single-touch entry and so always lose it.
        std::vector<TouchHandler*> ahead = finger->owners;
        std::erase_if(ahead, std::not_fn(isAhead));
        std::erase_if(finger->owners, isAhead);
        cancel(held.touch);
        for (TouchHandler* owner : ahead)
            claim(owner, held.touch);
    }
}

// The touch is taken by value: callers pass the reference stored in m_fingers, which lift
// destroys.
void TouchDispatcher::interrupt(Ref<Touch> touch)
{
    cancel(touch);
    lift(touch);
}

void TouchDispatcher::cancelAll()
{
    // Touches still waiting are dropped, while key and text events keep their place.
    std::erase_if(m_events, [](const Event& event) { return !event.call; });
    while (!m_fingers.empty())
        interrupt(m_fingers.back().touch);
}

void TouchDispatcher::forget()
{
    // Unlike cancelAll this calls nobody, and handlers and waiting events stay.
    m_fingers.clear();
}

void TouchDispatcher::abandon()
{
    // Drops the handlers and all waiting events as well, without callbacks. The back filter, the
    // touch watcher and the blocked flag stay as they are.
    m_fingers.clear();
    m_handlers.clear();
    m_keys.clear();
    m_events.clear();
}

void TouchDispatcher::pressBack()
{
    if (m_backFilter && m_backFilter())
        return;
    // A handler cannot swallow the key: those still registered are called in turn. The copy allows
    // changes during a call, and the search skips a handler that an earlier one removed.
    const auto keys = m_keys;
    for (const auto& [node, handler] : keys) {
        if (std::find(m_keys.begin(), m_keys.end(), std::pair(node, handler)) == m_keys.end())
            continue;
        const Ref<Node> hold(node);
        handler->keyBack();
    }
}

}
