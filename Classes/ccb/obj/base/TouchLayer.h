#pragma once

#include "engine/input/Layer.h"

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
class TouchLayer : public engine::Layer {
public:
    static TouchLayer* create();

    void setDelegate(TouchLayerDelegate* delegate) { m_delegate = delegate; }
    bool containsTouchLocation(const engine::Touch* touch) const;
    engine::Rect rectInPixels() const; // around the anchor

    void enter() override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

private:
    TouchLayerDelegate* m_delegate = nullptr;
};
