/*
 * Builds the actions that change a node over time, and those that chain, join or repeat others. An
 * action is begun on a node and stepped with the seconds of each frame; step answers RUNNING or,
 * once done, the seconds it did not need. Combining actions hand this rest on, so that chains lose
 * no time between frames. The plain timed ones are Tweens: a prepare function looks at the node at
 * the first step and returns the function that sets it for each progress.
 */
#include "engine/action/Actions.h"

#include "engine/action/Easing.h"
#include "engine/node/Sprite.h"

#include <cmath>
#include <functional>
#include <optional>
#include <utility>

namespace engine {

void TimedAction::begin(Node* node)
{
    Action::begin(node);
    // The start is put off to the first step, so values are read from the node as it stands then,
    // not when the action was begun.
    m_started = false;
}

float TimedAction::step(float seconds)
{
    if (!std::exchange(m_started, true))
        start();
    m_elapsed += seconds;
    // The tolerance lets an action end on the frame that misses its time by a rounding error. With
    // 0 seconds this test fails at once, so nothing is divided by zero.
    if (m_elapsed + TIME_TOLERANCE < m_seconds) {
        progress(static_cast<float>(m_elapsed / m_seconds));
        return RUNNING;
    }
    // The last call gets exactly 1, so the node reaches its end value however the frames fell.
    progress(1);
    // An action of 0.5 seconds that has reached 0.53 gives back 0.03. The maximum keeps an end
    // reached within the tolerance from giving a negative rest.
    return static_cast<float>(std::max(0.0, m_elapsed - m_seconds));
}

namespace {

    // Places the node for a progress from 0 to 1.
    using Placing = std::function<void(float part)>;

    // An action in one function: it is called at the first step, looks where the node stands, and answers how to go on
    // from there.
    class Tween : public TimedAction {
    public:
        Tween(float seconds, std::function<Placing(Node*)> prepare)
            : TimedAction(seconds),
              m_prepare(std::move(prepare))
        {}

        // Prepares anew at each start, so a repeated moveBy goes on from where the last turn
        // ended.
        void start() override { m_place = m_prepare(m_node); }
        void progress(float part) override { m_place(part); }

    private:
        std::function<Placing(Node*)> m_prepare;
        Placing m_place;
    };

    TimedAction* tween(float seconds, std::function<Placing(Node*)> prepare)
    {
        return create<Tween>(seconds, std::move(prepare));
    }

    float between(float from, float to, float part)
    {
        return from + (to - from) * part;
    }

    uint8_t between(uint8_t from, uint8_t to, float part)
    {
        // Calculated in float and rounded, not cut off: half way from 255 to 0 is 127.5 and gives
        // 128.
        return static_cast<uint8_t>(std::lround(between(static_cast<float>(from), static_cast<float>(to), part)));
    }

    // Leads a node along a way that is counted from where it stands. What others move meanwhile is kept.
    Placing along(Node* node, std::function<Point(float part)> way)
    {
        return [node, way = std::move(way), from = node->position(), last = node->position()](float part) mutable {
            // Whatever moved the node since the last call shifts the start of the way. If this one
            // left it at (50, 0) and it now stands at (50, 10), from rises by 10 and the rest of
            // the way runs 10 higher. So two moves on one node add up, and moveTo ends beside its
            // place by as much as others moved the node.
            from = from + (node->position() - last);
            last = from + way(part);
            node->setPosition(last);
        };
    }

}

TimedAction* moveTo(float seconds, Point place)
{
    return tween(seconds, [=](Node* node) {
        const Point way = place - node->position();
        return along(node, [=](float part) { return way * part; });
    });
}

TimedAction* moveBy(float seconds, Point way)
{
    return tween(seconds, [=](Node* node) { return along(node, [=](float part) { return way * part; }); });
}

TimedAction* jumpTo(float seconds, Point place, float height, int jumps)
{
    return tween(seconds, [=](Node* node) {
        const Point way = place - node->position();
        return along(node, [=](float part) {
            // Counts each jump from 0 to 1: with two jumps, part 0.25 is the middle of the first.
            // At part 1 it is back at 0, so the node lands exactly on its place.
            const float jump = std::fmod(part * static_cast<float>(jumps), 1.0f);
            // 4 * jump * (1 - jump) is a parabola that is 0 at both ends and 1 in the middle,
            // where the full height is reached.
            return way * part + Point{0, height * 4 * jump * (1 - jump)};
        });
    });
}

TimedAction* bezierTo(float seconds, Point control1, Point control2, Point end)
{
    return tween(seconds, [=](Node* node) {
        // Control points and end are given as places, like the target of moveTo, but along needs
        // ways from the start. The curve's first point thereby becomes zero, and its term is
        // missing from the sum below.
        const Point from = node->position(), a = control1 - from, b = control2 - from, c = end - from;
        return along(node, [=](float t) {
            const float rest = 1 - t;
            return a * (3 * t * rest * rest) + b * (3 * t * t * rest) + c * (t * t * t);
        });
    });
}

TimedAction* scaleTo(float seconds, float scale)
{
    return scaleTo(seconds, scale, scale);
}

TimedAction* scaleTo(float seconds, float x, float y)
{
    return tween(seconds, [=](Node* node) {
        return [=, fromX = node->scaleX(), fromY = node->scaleY()](
                   float part) { node->setScale(between(fromX, x, part), between(fromY, y, part)); };
    });
}

TimedAction* scaleBy(float seconds, float x, float y)
{
    return tween(seconds, [=](Node* node) {
        // The factor grows from 1 to x and multiplies the scale found at the start: from 2 by 1.5
        // it is 2.5 half way and 3 at the end.
        return [=, fromX = node->scaleX(), fromY = node->scaleY()](
                   float part) { node->setScale(fromX * between(1, x, part), fromY * between(1, y, part)); };
    });
}

static Placing turning(Node* node, float degrees)
{
    // Sets the angle outright, so unlike a move it overwrites what others turn meanwhile.
    return [=, from = node->rotation()](float part) { node->setRotation(from + degrees * part); };
}

TimedAction* rotateTo(float seconds, float degrees)
{
    return tween(
        seconds, [=](Node* node) { return turning(node, std::remainder(degrees - node->rotation(), 360.0f)); });
}

static Placing fading(Node* node, std::optional<uint8_t> from, uint8_t to)
{
    auto* tinted = as<Tinted>(node);
    // A node without a tint is left alone, but the action still takes its time, so a sequence
    // around it keeps its rhythm.
    if (!tinted)
        return [](float) {};
    return
        [=, start = from.value_or(tinted->getOpacity())](float part) { tinted->setOpacity(between(start, to, part)); };
}

TimedAction* fadeTo(float seconds, uint8_t opacity)
{
    return tween(seconds, [=](Node* node) { return fading(node, std::nullopt, opacity); });
}

TimedAction* fadeIn(float seconds)
{
    // Starts from 0 whatever the opacity was, where fadeTo starts from the present one; fadeOut
    // likewise starts from 255.
    return tween(seconds, [](Node* node) { return fading(node, 0, 255); });
}

TimedAction* fadeOut(float seconds)
{
    return tween(seconds, [](Node* node) { return fading(node, 255, 0); });
}

TimedAction* blink(float seconds, int times)
{
    // Each turn is dark first.
    return tween(seconds, [=](Node* node) {
        return [=](float part) {
            // With two turns the node is dark up to 0.25, shown up to 0.5, and so on. The test for
            // the end leaves it visible, as the remainder there is 0 and would hide it.
            node->setVisible(part >= 1 || std::fmod(part * static_cast<float>(times), 1.0f) > 0.5f);
        };
    });
}

TimedAction* showFrames(std::vector<Ref<SpriteFrame>> frames, float secondsEach)
{
    // Taken before the frames are moved into the function below, which leaves this vector without
    // them.
    const auto count = static_cast<float>(frames.size());
    return tween(secondsEach * count, [=, frames = std::move(frames)](Node* node) -> Placing {
        auto* sprite = as<Sprite>(node);
        if (!sprite || frames.empty())
            return [](float) {};
        // Begins with an index that no frame has, so the first call sets a frame; later ones do so
        // only when the index changes.
        return [=, shown = frames.size()](float part) mutable {
            // Of four frames, part 0.6 gives 2.4 and so the third. At part 1 the product is the
            // count itself, one too many, hence the minimum.
            const auto next = std::min(static_cast<size_t>(part * count), frames.size() - 1);
            if (next != std::exchange(shown, next))
                sprite->setFrame(frames[next]);
        };
    });
}

TimedAction* delay(float seconds)
{
    return tween(seconds, [](Node*) { return [](float) {}; });
}

namespace {

    class Eased : public TimedAction {
    public:
        Eased(TimedAction* inner, Easing easing, float rate)
            : TimedAction(inner->seconds()),
              m_inner(inner),
              m_easing(easing),
              m_rate(rate)
        {}

        void begin(Node* node) override
        {
            TimedAction::begin(node);
            // The inner action needs its node, but its own step is not called: this one keeps the
            // time and passes on only start and the eased progress.
            m_inner->begin(node);
        }
        void start() override { m_inner->start(); }
        void progress(float part) override { m_inner->progress(ease(m_easing, part, m_rate)); }

    private:
        Ref<TimedAction> m_inner;
        Easing m_easing;
        float m_rate;
    };

}

TimedAction* easeIn(TimedAction* inner, float rate)
{
    return create<Eased>(inner, Easing::in, rate);
}

TimedAction* easeOut(TimedAction* inner, float rate)
{
    return create<Eased>(inner, Easing::out, rate);
}

TimedAction* easeBackOut(TimedAction* inner)
{
    return create<Eased>(inner, Easing::backOut, 1.0f);
}

TimedAction* easeBounceOut(TimedAction* inner)
{
    return create<Eased>(inner, Easing::bounceOut, 1.0f);
}

namespace {

    class Sequence : public Action {
    public:
        explicit Sequence(const std::vector<Action*>& parts) : m_parts(parts.begin(), parts.end()) {}

        void begin(Node* node) override
        {
            Action::begin(node);
            m_current = 0;
            beginPart();
        }

        float step(float seconds) override
        {
            m_elapsed += seconds;
            while (m_current < m_parts.size()) {
                // The rest of one part goes to the next within the same frame: after 0.5 seconds
                // of a 0.6 second step, the next part gets 0.1. Parts that take no time, such as
                // calls, all run in one frame.
                seconds = m_parts[m_current]->step(seconds);
                // A part may run outside code that stops this sequence. Without a node there is
                // nothing to begin the next part on.
                if (seconds == RUNNING || !m_node)
                    return RUNNING;
                ++m_current;
                beginPart();
            }
            return seconds;
        }

        void stop() override
        {
            Action::stop();
            // Only the current part is under way: those before it have ended, those behind it have
            // not begun.
            if (m_current < m_parts.size())
                m_parts[m_current]->stop();
        }

    private:
        void beginPart()
        {
            if (m_current < m_parts.size())
                m_parts[m_current]->begin(m_node);
        }

        std::vector<Ref<Action>> m_parts;
        size_t m_current = 0;
    };

    class Together : public Action {
    public:
        explicit Together(const std::vector<Action*>& parts) : m_parts(parts.begin(), parts.end()) {}

        void begin(Node* node) override
        {
            Action::begin(node);
            // Works on a copy, since the list shrinks as parts end, while m_parts is needed whole
            // for the next begin.
            m_running = m_parts;
            for (const Ref<Action>& part : m_parts)
                part->begin(node);
        }

        // The longest part gives the time that is left.
        float step(float seconds) override
        {
            m_elapsed += seconds;
            float left = seconds;
            for (Ref<Action>& part : m_running) {
                const float rest = part->step(seconds);
                if (!m_node)
                    return RUNNING;
                if (rest == RUNNING)
                    continue;
                // Parts that end in this step with 0.4 and 0.1 left give 0.1. With no parts at all
                // the whole time is handed back.
                left = std::min(left, rest);
                // Only emptied here and erased after the loop, because erasing at once would upset
                // the iteration.
                part = nullptr;
            }
            std::erase(m_running, nullptr);
            return m_running.empty() ? left : RUNNING;
        }

        void stop() override
        {
            Action::stop();
            for (const Ref<Action>& part : m_parts)
                part->stop();
        }

    private:
        std::vector<Ref<Action>> m_parts, m_running;
    };

    class Call : public Action {
    public:
        Call(Object* target, std::function<void(Node*)> function) : m_target(target), m_function(std::move(function)) {}

        float step(float seconds) override
        {
            m_function(m_node);
            // Takes no time, so the next part of a sequence gets all of it.
            return seconds;
        }

    private:
        // Keeps the target alive as long as the action exists, even if nothing else holds it by
        // the time of the call.
        Ref<Object> m_target;
        std::function<void(Node*)> m_function;
    };

}

Action* sequence(std::vector<Action*> parts)
{
    return create<Sequence>(parts);
}

Action* together(std::vector<Action*> parts)
{
    return create<Together>(parts);
}

Action* call(Selector<> function)
{
    return create<Call>(function.target(), [=](Node*) { function(); });
}

Action* call(Selector<Node*> function)
{
    return create<Call>(function.target(), function);
}

Action* call(Selector<Node*, Object*> function, Object* data)
{
    // The data is held by a Ref for the same reason: a bare pointer could be dangling when the
    // call comes.
    return create<Call>(function.target(), [function, data = Ref<Object>(data)](Node* node) { function(node, data); });
}

void RepeatForever::begin(Node* node)
{
    Action::begin(node);
    m_inner->begin(node);
}

float RepeatForever::step(float seconds)
{
    m_elapsed += seconds;
    for (;;) {
        const float left = m_inner->step(seconds);
        if (left == RUNNING || !m_node)
            return RUNNING;
        // Begun again before returning, so that the next frame finds the inner action ready. With
        // turns of 0.2 seconds a step of 0.5 completes two and leaves 0.1 for the third.
        m_inner->begin(m_node);
        // Without this, an inner action that uses no time would keep the loop going forever.
        if (left >= seconds)
            return RUNNING; // A turn that takes no time comes once a frame.
        seconds = left;
    }
}

void RepeatForever::stop()
{
    Action::stop();
    m_inner->stop();
}

RepeatForever* repeatForever(Action* inner)
{
    return create<RepeatForever>(inner);
}

}
