#pragma once

#include "engine/input/Layer.h"

namespace engine {

class ScrollView;

struct ScrollViewListener {
    virtual ~ScrollViewListener() = default;
    virtual void scrollViewDidScroll(ScrollView*) {} // every change of the offset, whoever made it
    virtual void scrollViewDidStart(ScrollView*) {}
    virtual void scrollViewDidStop(ScrollView*) {}
    virtual void scrollViewDidZoom(ScrollView*) {} // never comes: views do not zoom
};

// A window over a larger container, which is its direct child and whose position is the offset. It claims touches
// inside its window and never swallows them.
class ScrollView : public Layer, public TouchWindow {
public:
    enum class Direction { horizontal = 1, vertical = 2, both = 3 };

    static ScrollView* create(Size window, Node* container = nullptr);
    ScrollView();

    void setContainer(Node* container);
    Node* container() const { return m_container; }
    using Layer::addChild;
    void addChild(Node* node, int z, int tag) override; // goes into the container

    void setDirection(Direction direction) { m_direction = direction; }
    Direction direction() const { return m_direction; }
    void setClipping(bool on) { m_clips = on; }
    void setBouncing(bool on) { m_bounces = on; }
    void setListener(ScrollViewListener* listener) { m_listener = listener; } // not kept alive
    ScrollViewListener* listener() const { return m_listener; }

    // Exact and at once, without clamping; or in so many seconds.
    virtual void setOffset(Point offset);
    void setOffset(Point offset, float seconds);
    Point offset() const;
    Point smallestOffset() const; // window - content
    Point largestOffset() const { return {0, 0}; }
    void showBeginning(); // the list's top, where a new container stands

    bool isGliding() const { return m_gliding; }         // moves on by itself after a finger
    bool isTouchMoving() const { return m_touchMoving; } // from the first move of a claimed touch to its end
    void stopScrolling();

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;

    void setTouchEnabled(bool on) override;
    void setContentSize(Size size) override;
    void enter() override;
    void exit() override;
    void visit() override;

    bool clipsTouches() const override { return m_clips; }
    bool windowContains(Point world) const override;

protected:
    void registerTouch() override;

private:
    Point beginning() const { return {largestOffset().x, smallestOffset().y}; }
    Point clamped(Point offset) const;
    Point resisted(Point pull) const;
    Point pullFor(Point offset) const;

    void dropTouch();
    void tell(void (ScrollViewListener::*event)(ScrollView*));
    void moveTo(Point offset);
    void start();
    void rest();
    void settle();
    void runTo(Point offset, float seconds);

    void step(float seconds);
    void stepRun(float seconds);
    void stepGlide(float seconds);

    Ref<Node> m_container;
    ScrollViewListener* m_listener = nullptr;
    Direction m_direction = Direction::both;
    bool m_clips = true, m_bounces = true;

    Ref<Touch> m_touch;
    Point m_finger;            // where it was at the last move that reached this view
    Point m_pull;              // where the finger wants the offset, also beyond the ends
    Point m_speed, m_measured; // points a second; the offset at the last measurement
    bool m_touchMoving = false, m_gliding = false, m_scrolling = false;

    Point m_from, m_to;
    float m_runTime = 0, m_runLength = 0; // no run while the length is 0
};

}
