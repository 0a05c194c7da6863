#pragma once

#include "engine/input/TouchDispatcher.h"
#include "tests/support/Stage.h"

#include <vector>

namespace engine {

// A player's fingers on the screen, in design points. They take the platform's road: pixels, dealt out in frames.
class Fingers {
public:
    explicit Fingers(Stage& stage) : m_stage(stage) {}

    // These arrive with the next frame.
    void down(Point place, int finger = 0);
    void move(Point place, int finger = 0);
    void up(int finger = 0);
    void cancel(int finger = 0);

    // These take the frames they need.
    void tap(Point place);
    void tap(const Node* node) { tap(middle(node)); }
    void hold(Point place, double seconds);
    void drag(Point from, Point to, double seconds);
    struct Way {
        Point from, to;
    };
    void drag(const std::vector<Way>& ways, double seconds); // a finger each

    static Point middle(const Node* node);

private:
    void send(TouchPhase phase, int finger);

    Stage& m_stage;
    std::vector<Point> m_places; // by finger
};

}
