#pragma once

#include "engine/draw/FrameCache.h"
#include "engine/node/Action.h"

#include <algorithm>
#include <vector>

namespace engine {

// Actions are made by name and run on one node: node->run(sequence({moveTo(0.3f, {10, 20}), fadeOut(0.2f)})).
// All come back autoreleased. An action runs once; make a new one for each node.

// An action with a length. Subclasses place the node for a progress from 0 to 1.
class TimedAction : public Action {
public:
    explicit TimedAction(float seconds) : m_seconds(std::max(seconds, 0.0f)) {}

    float seconds() const { return m_seconds; }
    void begin(Node* node) override;
    float step(float seconds) override;
    // Before the first progress: looks where the node stands by then.
    virtual void start() {}
    virtual void progress(float part) = 0;

private:
    float m_seconds;
    bool m_started = false;
};

// Ways add up: several may lead one node side by side.
TimedAction* moveTo(float seconds, Point place);
TimedAction* moveBy(float seconds, Point way);
TimedAction* scaleTo(float seconds, float scale);
TimedAction* scaleTo(float seconds, float x, float y);
TimedAction* scaleBy(float seconds, float x, float y);
TimedAction* rotateTo(float seconds, float degrees); // the short way
// On nodes without an opacity they only take time. In and out go from clear to opaque and back, whatever was before.
TimedAction* fadeTo(float seconds, uint8_t opacity);
TimedAction* fadeIn(float seconds);
TimedAction* fadeOut(float seconds);
TimedAction* jumpTo(float seconds, Point place, float height, int jumps);
TimedAction* bezierTo(float seconds, Point control1, Point control2, Point end);
// Visible again at its end; a stopped one leaves the node as it is.
TimedAction* blink(float seconds, int times);
TimedAction* showFrames(std::vector<Ref<SpriteFrame>> frames, float secondsEach);
TimedAction* delay(float seconds);

// The progress t of the inner action is bent.
TimedAction* easeIn(TimedAction* inner, float rate);  // t ^ rate
TimedAction* easeOut(TimedAction* inner, float rate); // t ^ (1 / rate)
TimedAction* easeBackOut(TimedAction* inner);
TimedAction* easeBounceOut(TimedAction* inner);

// Each part takes over the time that the one before it left; parts without length complete in one step.
Action* sequence(std::vector<Action*> parts);
Action* together(std::vector<Action*> parts);

// The receiver and the data are kept until the call has run or is dropped.
Action* call(Selector<> function);
Action* call(Selector<Node*> function);
Action* call(Selector<Node*, Object*> function, Object* data);
template <class T, class M>
Action* call(T* target, void (M::*function)())
{
    return call(Selector<>(target, function));
}

// Starts its inner action anew each time it ends.
class RepeatForever : public Action {
public:
    explicit RepeatForever(Action* inner) : m_inner(inner) {}

    Action* inner() const { return m_inner; }
    void begin(Node* node) override;
    float step(float seconds) override;
    void stop() override;

private:
    Ref<Action> m_inner;
};
RepeatForever* repeatForever(Action* inner);

}
