#pragma once

#include "engine/input/TouchDispatcher.h"
#include "engine/node/Node.h"
#include "engine/node/Tinted.h"

namespace engine {

// A node over the design area that can hear touches and the back key. It stands by its lower left corner.
class Layer : public Node, public TouchHandler, public TouchesHandler, public KeyHandler {
public:
    static Layer* create();
    Layer();

    void enter() override;
    void exit() override;

    // Leaves the handlers of its children alone.
    virtual void setTouchEnabled(bool on);
    bool isTouchEnabled() const { return m_touchOn; }
    // All touches (default), or one touch at a time, which it swallows.
    void setOneTouchMode(bool on);
    bool isOneTouchMode() const { return m_oneTouch; }
    virtual void setTouchPriority(int priority);
    int touchPriority() const { return m_priority; }
    void setKeypadEnabled(bool on);

protected:
    // Called on entering and when a switch changes; overridden by layers with rules of their own.
    virtual void registerTouch();

private:
    void refreshTouch();

    int m_priority = PRIORITY_LAYER;
    bool m_touchOn = false, m_oneTouch = false, m_keysOn = false;
};

// A layer with colour and opacity.
class TintedLayer : public Layer, public Tinted {
public:
    static TintedLayer* create();
};

// A filled rectangle.
class ColourLayer : public TintedLayer {
public:
    static ColourLayer* create(ColourAlpha colour = {0, 0, 0, 255});
    static ColourLayer* create(ColourAlpha colour, float width, float height);
    ColourLayer();

    void draw() override;
};

}
