/*
 * Ties the touch and key switches of a layer to the shared dispatcher, and draws filled
 * rectangles. Off the stage the setters just store their values; entering registers what is
 * switched on, and leaving takes out both touches and keys. On the stage a change registers again
 * at once, which replaces the layer's earlier entry.
 */
#include "engine/input/Layer.h"

#include "engine/draw/Renderer.h"

namespace engine {

Layer* Layer::create()
{
    return engine::create<Layer>();
}

Layer::Layer()
{
    standByCorner();
    setAnchor({0.5f, 0.5f});
    Node::setContentSize(Director::shared().size());
}

// The layer registers before its children do, so at the same priority it is asked first.
void Layer::enter()
{
    if (m_touchOn)
        registerTouch();
    if (m_keysOn)
        TouchDispatcher::shared().addKeys(this, this);
    Node::enter();
}

void Layer::exit()
{
    // The cast picks one of two overloads that would both fit. The dispatcher compares whole
    // objects, so this takes the layer out in either touch mode.
    TouchDispatcher::shared().remove(static_cast<TouchHandler*>(this));
    TouchDispatcher::shared().removeKeys(this);
    Node::exit();
}

void Layer::setTouchEnabled(bool on)
{
    m_touchOn = on;
    refreshTouch();
}

void Layer::setOneTouchMode(bool on)
{
    m_oneTouch = on;
    refreshTouch();
}

void Layer::setTouchPriority(int priority)
{
    m_priority = priority;
    refreshTouch();
}

void Layer::refreshTouch()
{
    if (!isOnStage())
        return;
    if (m_touchOn)
        registerTouch();
    else
        TouchDispatcher::shared().remove(static_cast<TouchHandler*>(this));
}

void Layer::registerTouch()
{
    // The priority counts in one-touch mode alone; the other overload takes neither a priority nor
    // swallowing.
    if (m_oneTouch)
        TouchDispatcher::shared().add(this, this, m_priority, true);
    else
        TouchDispatcher::shared().add(this, this);
}

void Layer::setKeypadEnabled(bool on)
{
    m_keysOn = on;
    if (!isOnStage())
        return;
    if (on)
        TouchDispatcher::shared().addKeys(this, this);
    else
        TouchDispatcher::shared().removeKeys(this);
}

TintedLayer* TintedLayer::create()
{
    return engine::create<TintedLayer>();
}

ColourLayer::ColourLayer() = default;

ColourLayer* ColourLayer::create(ColourAlpha colour)
{
    const Size size = Director::shared().size();
    return create(colour, size.width, size.height);
}

ColourLayer* ColourLayer::create(ColourAlpha colour, float width, float height)
{
    auto* layer = engine::create<ColourLayer>();
    layer->setColor({colour.r, colour.g, colour.b});
    layer->setOpacity(colour.a);
    layer->setContentSize({width, height});
    return layer;
}

void ColourLayer::draw()
{
    // Corners are transformed one by one, so a rotated layer is filled as it stands and not as its
    // bounding box.
    const auto corner = [&](float x, float y) {
        const Point place = drawTransform().apply({x, y});
        return Vertex{place.x, place.y, cornerColour()};
    };
    const auto [width, height] = contentSize();
    const Quad quad{corner(0, 0), corner(width, 0), corner(0, height), corner(width, height)};
    Renderer::shared().draw(quad, nullptr, isOpacityModifyRGB() ? BLEND_PREMULTIPLIED : BLEND_STRAIGHT, Shader::colour);
}

}
