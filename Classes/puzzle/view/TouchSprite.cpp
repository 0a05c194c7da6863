/*
 * Turns raw touches on a sprite into calls on its delegate. The sprite registers with the
 * dispatcher on enter() and leaves it on exit(), and it takes the touches that begin inside its
 * area. Begin and end go to the delegate at once, while moves are held in m_latestMove and sent by
 * a timer.
 */
#include "puzzle/view/TouchSprite.h"

#include "ccb/LayoutClass.h"
#include "engine/input/TouchDispatcher.h"

LAYOUT_CLASS(TouchSprite);

static constexpr float MOVE_INTERVAL = 0.013f;

TouchSprite* TouchSprite::create(const std::string& file)
{
    TouchSprite* sprite = create();
    return sprite->setFile(file) ? sprite : nullptr;
}

TouchSprite* TouchSprite::createWithSpriteFrame(engine::SpriteFrame* frame)
{
    if (!frame)
        return nullptr;
    TouchSprite* sprite = create();
    sprite->setFrame(frame);
    return sprite;
}

void TouchSprite::enter()
{
    Sprite::enter();
    engine::TouchDispatcher::shared().add(this, this, engine::PRIORITY_LAYER, false);
}

void TouchSprite::exit()
{
    engine::TouchDispatcher::shared().remove(static_cast<engine::TouchHandler*>(this));
    Sprite::exit();
}

bool TouchSprite::containsTouchLocation(const engine::Touch* touch) const
{
    // The touch is measured from the anchor, so the area reaches half a size to each side of it: a
    // 60 by 40 picture takes x from -30 to 30 and y from -20 to 20.
    const engine::Size size = contentSize();
    const engine::Rect area(-size.width / 2, -size.height / 2, size.width, size.height);
    return area.contains(toNodeFromAnchor(touch->point()));
}

bool TouchSprite::touchBegan(engine::Touch* touch)
{
    if (!containsTouchLocation(touch))
        return false;
    if (m_delegate)
        m_delegate->touchBegin(touch->point());
    return true;
}

void TouchSprite::touchMoved(engine::Touch* touch)
{
    // Moves that come while one is pending only overwrite the point, so the delegate gets the
    // newest place and not the one that started the timer.
    m_latestMove = touch->point();
    scheduleOnce({this, &TouchSprite::deliverMove}, MOVE_INTERVAL); // a pending one stays as it is
}

void TouchSprite::deliverMove(float)
{
    if (m_delegate)
        m_delegate->touchMove(m_latestMove);
}

void TouchSprite::touchEnded(engine::Touch* touch)
{
    // A pending move is not cancelled here and may reach the delegate after the end.
    // clearPendingMove() drops it.
    if (m_delegate)
        m_delegate->touchEnd(touch->point());
}

void TouchSprite::clearPendingMove()
{
    unschedule({this, &TouchSprite::deliverMove});
}
