/*
 * Plays touches into the dispatcher and lets the stage's frames pass between them. Taps and holds
 * are drags that stay in place, so all timed gestures run through one loop.
 */
#include "tests/support/Fingers.h"

#include "engine/draw/View.h"

#include <cmath>

namespace engine {

void Fingers::send(TouchPhase phase, int finger)
{
    // Ends and cancels carry no place of their own: they happen where the finger was last, so a
    // down has to come first.
    TouchDispatcher::shared().touch(phase, finger, View::shared().toPixels(m_places[finger]));
}

void Fingers::down(Point place, int finger)
{
    m_places.resize(std::max<size_t>(m_places.size(), finger + 1));
    m_places[finger] = place;
    send(TouchPhase::began, finger);
}

void Fingers::move(Point place, int finger)
{
    m_places[finger] = place;
    send(TouchPhase::moved, finger);
}

void Fingers::up(int finger)
{
    send(TouchPhase::ended, finger);
}

void Fingers::cancel(int finger)
{
    send(TouchPhase::cancelled, finger);
}

void Fingers::tap(Point place)
{
    hold(place, 0.05);
}

void Fingers::hold(Point place, double seconds)
{
    drag({{place, place}}, seconds);
}

void Fingers::drag(Point from, Point to, double seconds)
{
    drag({{from, to}}, seconds);
}

void Fingers::drag(const std::vector<Way>& ways, double seconds)
{
    const int fingers = static_cast<int>(ways.size());
    for (int finger = 0; finger < fingers; ++finger)
        down(ways[finger].from, finger);
    // The touch arrives in a frame of its own, before the first move.
    m_stage.frames();
    // At least one step, so a drag of 0 seconds still reaches its end; 0.05 s make 3 steps.
    const int steps = std::max(1, static_cast<int>(std::lround(seconds * 60)));
    for (int step = 1; step <= steps; ++step) {
        for (int finger = 0; finger < fingers; ++finger) {
            const auto [from, to] = ways[finger];
            // Reckoned from the start each time, so no rounding adds up and the last step, with a
            // share of 1, lands on the end.
            move(from + (to - from) * (static_cast<float>(step) / steps), finger);
        }
        m_stage.frames();
    }
    for (int finger = 0; finger < fingers; ++finger)
        up(finger);
    m_stage.frames();
}

Point Fingers::middle(const Node* node)
{
    return node->toWorld({node->contentSize().width / 2, node->contentSize().height / 2});
}

}
