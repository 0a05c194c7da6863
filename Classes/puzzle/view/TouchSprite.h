#pragma once

#include "engine/input/Touch.h"
#include "engine/node/Sprite.h"

// Points are those of the screen.
class TouchSpriteDelegate {
public:
    virtual ~TouchSpriteDelegate() = default;
    virtual void touchBegin(engine::Point point) {}
    virtual void touchMove(engine::Point point) {}
    virtual void touchEnd(engine::Point point) {}
};

// The touchable picture in the layout of a drop. It takes the touches that begin on it and passes moves on at most
// every 0.013 s.
class TouchSprite : public engine::Sprite, public engine::TouchHandler {
public:
    static TouchSprite* create();
    static TouchSprite* create(const std::string& file); // null when the picture is missing
    static TouchSprite* createWithSpriteFrame(engine::SpriteFrame* frame);

    void setDelegate(TouchSpriteDelegate* delegate) { m_delegate = delegate; }
    void clearPendingMove(); // of the touch before

    void enter() override;
    void exit() override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;

private:
    bool containsTouchLocation(const engine::Touch* touch) const;
    void deliverMove(float);

    TouchSpriteDelegate* m_delegate = nullptr; // clears itself here before it goes
    engine::Point m_latestMove;
};
