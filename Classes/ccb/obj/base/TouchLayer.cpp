/*
 * Turns touches that begin inside the layer's own rectangle into delegate calls with screen
 * points. A touch that leaves the rectangle is reported as ended, just like a lifted one.
 */
#include "ccb/obj/base/TouchLayer.h"

#include "ccb/LayoutClass.h"

using namespace engine;

LAYOUT_CLASS(TouchLayer);

// Children are asked first, unlike those of other layers.
void TouchLayer::enter()
{
    Node::enter();
    setOneTouchMode(true);
    setTouchEnabled(true);
}

Rect TouchLayer::rectInPixels() const
{
    const auto [width, height] = contentSize();
    // A size of 100 by 40 spans -50 to 50 and -20 to 20, matching the anchor-relative point tested
    // below.
    return {-width / 2, -height / 2, width, height};
}

bool TouchLayer::containsTouchLocation(const Touch* touch) const
{
    return rectInPixels().contains(toNodeFromAnchor(touch->point()));
}

bool TouchLayer::touchBegan(Touch* touch)
{
    if (!containsTouchLocation(touch))
        return false;
    if (m_delegate)
        m_delegate->touchLayerBegin(touch->point());
    // The touch is taken even when no delegate listens.
    return true;
}

void TouchLayer::touchMoved(Touch* touch)
{
    if (!containsTouchLocation(touch))
        touchEnded(touch);
    else if (m_delegate)
        m_delegate->touchLayerMove(touch->point());
}

void TouchLayer::touchEnded(Touch* touch)
{
    if (m_delegate)
        m_delegate->touchLayerEnd(touch->point());
}

void TouchLayer::touchCancelled(Touch*)
{
    if (m_delegate)
        m_delegate->touchLayerCancel();
}
