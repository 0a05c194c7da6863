#pragma once

#include "engine/input/Layer.h"
#include "util/Delegating.h"

// Points are those of the screen.
class TouchLayerDelegate {
public:
    virtual ~TouchLayerDelegate() = default;
    virtual void touchLayerBegin(engine::Point point) {}
    virtual void touchLayerMove(engine::Point point) {}
    virtual void touchLayerEnd(engine::Point point) {} // lifted, or moved off the layer
    virtual void touchLayerCancel() {}
};

// A part of a layout that takes the touches which begin on it.
class TouchLayer : public engine::Layer, public Delegating<TouchLayerDelegate> {
public:
    static TouchLayer* create();

    bool containsTouchLocation(const engine::Touch* touch) const;
    engine::Rect rectInPixels() const; // around the anchor

    void enter() override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;
};
