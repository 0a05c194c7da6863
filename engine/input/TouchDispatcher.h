#pragma once

#include "engine/input/Touch.h"
#include "engine/node/Director.h"
#include "engine/node/Node.h"

#include <climits>
#include <functional>
#include <span>
#include <vector>

namespace engine {

// Lower numbers are asked first.
inline constexpr int PRIORITY_MODAL_BUTTON = INT_MIN;
inline constexpr int PRIORITY_MODAL_LAYER = INT_MIN + 1;
inline constexpr int PRIORITY_MENU = -64;
inline constexpr int PRIORITY_LAYER = 0;
inline constexpr int PRIORITY_CONTROL = 1;

enum class TouchPhase { began = 0, moved = 1, ended = 2, cancelled = 3 };

// A window that its content is cut to. It is asked before anything inside it, and nothing inside hears a touch that
// begins outside its window.
struct TouchWindow {
    virtual ~TouchWindow() = default;
    virtual bool clipsTouches() const = 0;
    virtual bool windowContains(Point world) const = 0;
};

// Deals touches and keys out to the handlers on the stage.
//
// For each new touch the single-touch handlers are asked by rising priority, then in order of registration. True claims
// the touch; a claim that swallows ends the asking. Screens then hear what nobody swallowed. Nobody on a hidden branch
// is asked. A handler that leaves the stage or is switched off loses its touches without a callback.
class TouchDispatcher : public InputSource {
public:
    static TouchDispatcher& shared();

    // The node tells where the handler stands. Registering again changes priority, swallowing and mode from the next
    // touch on and keeps the order.
    void add(Node* node, TouchHandler* handler, int priority, bool swallows);
    void add(Node* node, TouchesHandler* handler);
    void addKeys(Node* node, KeyHandler* handler);
    void remove(TouchHandler* handler);
    void remove(TouchesHandler* handler);
    void removeKeys(KeyHandler* handler);

    // Stealing from inside a move: everybody who has the touch, the caller too, hears that it is cancelled ...
    void cancel(Touch* touch);
    // ... then it belongs to one handler alone, from the rest of this very pass on.
    void claim(TouchHandler* handler, Touch* touch);
    // For what begins to take all touches while fingers are down: whoever is asked behind this priority hears that the
    // touches he has are cancelled.
    void cancelBehind(int priority);
    // Every finger is taken to be lifted, as when a call comes in.
    void cancelAll();

    // From the platform, in pixels with y down; dealt out in the next frame. GL thread.
    void touch(TouchPhase phase, int finger, Point pixels);
    void back();
    // The text entry takes the back key first while it is open: it answers true.
    void setBackFilter(std::function<bool()> filter) { m_backFilter = std::move(filter); }
    // It also hears where a new touch begins before anybody is asked for it.
    void setTouchWatcher(std::function<void(Point)> watcher) { m_touchWatcher = std::move(watcher); }
    void post(std::function<void()> event); // a text event, in its place among the touches

    void deliver() override;
    void forget() override;
    void setBlocked(bool blocked) override { m_blocked = blocked; }
    void abandon() override;

    // Who would be asked for a new touch there, in order, for tests.
    std::vector<Node*> askedAt(Point world) const;

private:
    struct Handler {
        Node* node;
        const void* object; // behind the interface, of which one of the two is set
        TouchHandler* one;
        TouchesHandler* all;
        int priority;
        bool swallows;
    };
    struct Finger {
        Ref<Touch> touch;
        std::vector<TouchHandler*> owners;    // claimed it
        std::vector<TouchesHandler*> hearers; // heard it begin
    };
    struct Event {
        TouchPhase phase;
        int finger;
        Point pixels;
        std::function<void()> call; // a key or text event
    };

    TouchDispatcher();

    void enlist(const Handler& handler);
    void remove(const void* object);
    bool isRegistered(const void* object) const;
    std::vector<Handler> asked(Point world) const;
    Finger* find(const Touch* touch);
    Finger* find(int finger);

    void deal(std::span<const Event> events);
    Ref<Touch> begin(const Event& event);
    Ref<Touch> follow(const Event& event);
    void lift(const Touch* touch);
    void interrupt(Ref<Touch> touch);
    void tellOwners(const Ref<Touch>& touch, TouchPhase phase);
    void tellHearers(const Touches& touches, TouchPhase phase);
    void pressBack();

    std::vector<Handler> m_handlers; // in order of registration
    std::vector<std::pair<Node*, KeyHandler*>> m_keys;
    std::vector<Finger> m_fingers;
    std::vector<Event> m_events;
    std::function<bool()> m_backFilter;
    std::function<void(Point)> m_touchWatcher;
    bool m_blocked = false;
};

}
