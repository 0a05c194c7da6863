#include "engine/ui/ScrollView.h"

#include "engine/draw/Renderer.h"

#include <cmath>

namespace engine {

static constexpr float BEYOND_AN_END = 0.5f; // how much of the finger's way the content goes there
static constexpr float RETURN_SECONDS = 0.3f;
// Speeds are points a second; the drags say by how many times e a second a glide gets slower.
static constexpr float SLOWEST_FLICK = 60, SLOWEST_GLIDE = 12;
static constexpr float GLIDE_DRAG = 3, DRAG_BEYOND_AN_END = 30;
static constexpr float SPEED_MEMORY = 0.05f; // seconds of a drag that count for the flick

ScrollView* ScrollView::create(Size window, Node* container)
{
    auto* view = engine::create<ScrollView>();
    view->setContentSize(window);
    if (container)
        view->setContainer(container);
    return view;
}

ScrollView::ScrollView()
{
    Layer::setTouchPriority(PRIORITY_CONTROL);
    Layer::setTouchEnabled(true);
}

void ScrollView::setContainer(Node* container)
{
    removeChild(m_container);
    m_container = container;
    if (!container)
        return;
    Layer::addChild(container, 0, container->tag());
    showBeginning();
}

void ScrollView::addChild(Node* node, int z, int tag)
{
    if (!m_container || m_container->parent() != this) { // It may have been removed like any child.
        setContainer(Layer::create());
        m_container->setContentSize(contentSize());
        showBeginning();
    }
    m_container->addChild(node, z, tag);
}

void ScrollView::setContentSize(Size size)
{
    const bool atBeginning = m_container && offset() == beginning();
    Layer::setContentSize(size);
    if (atBeginning)
        showBeginning();
}

void ScrollView::registerTouch()
{
    TouchDispatcher::shared().add(this, this, touchPriority(), false);
}

bool ScrollView::windowContains(Point world) const
{
    return Rect({}, contentSize()).contains(toNode(world));
}

void ScrollView::visit()
{
    if (!isVisible())
        return;
    updateDrawTransform();
    if (m_clips)
        Renderer::shared().pushClip(drawTransform().apply(Rect({}, contentSize())));
    Layer::visit();
    if (m_clips)
        Renderer::shared().popClip();
}

// ---- The offset

Point ScrollView::offset() const
{
    return m_container ? m_container->position() : Point();
}

Point ScrollView::smallestOffset() const
{
    const Size content = m_container ? m_container->contentSize() : contentSize();
    return {contentSize().width - content.width, contentSize().height - content.height};
}

void ScrollView::setOffset(Point offset)
{
    m_runLength = 0;
    m_gliding = false;
    m_pull = pullFor(offset);
    moveTo(offset);
    if (!m_touch)
        rest();
}

void ScrollView::setOffset(Point offset, float seconds)
{
    if (seconds <= 0) {
        setOffset(offset);
        return;
    }
    m_gliding = false;
    runTo(offset, seconds);
}

void ScrollView::showBeginning()
{
    setOffset(beginning());
}

void ScrollView::tell(void (ScrollViewListener::*event)(ScrollView*))
{
    if (!m_listener)
        return;
    const Ref<Object> hold(as<Object>(m_listener));
    (m_listener->*event)(this);
}

void ScrollView::moveTo(Point offset)
{
    if (!m_container || offset == this->offset())
        return;
    m_container->setPosition(offset);
    tell(&ScrollViewListener::scrollViewDidScroll);
}

// Inside the ends, in the directions that a finger can move. Content that is smaller than the window rests at the
// smallest offset.
Point ScrollView::clamped(Point offset) const
{
    const Point smallest = smallestOffset(), largest = largestOffset();
    if (m_direction != Direction::vertical)
        offset.x = std::max(smallest.x, std::min(offset.x, largest.x));
    if (m_direction != Direction::horizontal)
        offset.y = std::max(smallest.y, std::min(offset.y, largest.y));
    return offset;
}

Point ScrollView::resisted(Point pull) const
{
    const Point end = clamped(pull);
    return m_bounces ? end + (pull - end) * BEYOND_AN_END : end;
}

Point ScrollView::pullFor(Point offset) const
{
    const Point end = clamped(offset);
    return m_bounces ? end + (offset - end) * (1 / BEYOND_AN_END) : end;
}

// ---- The finger

bool ScrollView::touchBegan(Touch* touch)
{
    if (m_touch || !windowContains(touch->point()))
        return false;
    m_touch = touch;
    m_finger = touch->point();
    m_runLength = 0;
    m_gliding = false;
    return true;
}

void ScrollView::touchMoved(Touch* touch)
{
    if (touch != m_touch)
        return;
    if (!std::exchange(m_touchMoving, true) || m_runLength > 0) {
        m_runLength = 0; // The finger wins over code that moves the content meanwhile.
        m_pull = pullFor(offset());
        m_measured = offset();
        m_speed = {};
        start();
    }
    Point way = touch->point() - m_finger;
    m_finger = touch->point();
    if (m_direction == Direction::vertical)
        way.x = 0;
    if (m_direction == Direction::horizontal)
        way.y = 0;
    m_pull = m_pull + way;
    moveTo(resisted(m_pull));
}

void ScrollView::touchEnded(Touch* touch)
{
    if (touch != m_touch)
        return;
    m_touch = nullptr;
    m_gliding = std::exchange(m_touchMoving, false) && m_speed.length() >= SLOWEST_FLICK;
    if (!m_gliding)
        settle();
}

void ScrollView::touchCancelled(Touch* touch)
{
    if (touch != m_touch)
        return;
    dropTouch();
    settle();
}

// ---- Moving by itself

void ScrollView::start()
{
    scheduleEvery({this, &ScrollView::step}, 0);
    if (!std::exchange(m_scrolling, true))
        tell(&ScrollViewListener::scrollViewDidStart);
}

void ScrollView::rest()
{
    unschedule({this, &ScrollView::step});
    m_gliding = false;
    if (std::exchange(m_scrolling, false))
        tell(&ScrollViewListener::scrollViewDidStop);
}

// Comes back from beyond an end.
void ScrollView::settle()
{
    const Point end = clamped(offset());
    if (end == offset()) {
        rest();
        return;
    }
    m_gliding = true;
    runTo(end, RETURN_SECONDS);
}

void ScrollView::runTo(Point offset, float seconds)
{
    m_from = this->offset();
    m_to = offset;
    m_runTime = 0;
    m_runLength = seconds;
    start();
}

void ScrollView::step(float seconds)
{
    if (m_runLength > 0)
        stepRun(seconds);
    else if (m_gliding)
        stepGlide(seconds);
    else if (m_touch && seconds > 0) {
        const Point speed = (offset() - m_measured) * (1 / seconds);
        m_measured = offset();
        m_speed = m_speed + (speed - m_speed) * std::min(1.0f, seconds / SPEED_MEMORY);
    }
}

void ScrollView::stepRun(float seconds)
{
    m_runTime += seconds;
    if (m_runTime < m_runLength) {
        const float left = 1 - m_runTime / m_runLength; // Slows down towards the end.
        moveTo(m_to + (m_from - m_to) * (left * left));
        return;
    }
    m_runLength = 0;
    moveTo(m_to);
    if (m_runLength == 0 && !m_touch)
        rest();
}

void ScrollView::stepGlide(float seconds)
{
    const Point next = offset() + m_speed * seconds;
    const bool beyond = clamped(next) != next;
    m_speed = m_speed * std::exp(-(beyond ? DRAG_BEYOND_AN_END : GLIDE_DRAG) * seconds);
    moveTo(m_bounces ? next : clamped(next));
    if (m_gliding && (m_speed.length() < SLOWEST_GLIDE || (beyond && !m_bounces)))
        settle();
}

void ScrollView::stopScrolling()
{
    if (!m_scrolling || m_touch)
        return;
    m_runLength = 0;
    if (m_gliding)
        moveTo(clamped(offset()));
    rest();
}

// ---- Coming and going

// What stood still off the stage goes on; content that a finger left beyond an end comes back.
void ScrollView::enter()
{
    Layer::enter();
    if (!m_scrolling)
        return;
    start();
    if (m_runLength == 0 && !m_gliding)
        settle();
}

void ScrollView::exit()
{
    dropTouch();
    Layer::exit();
}

void ScrollView::setTouchEnabled(bool on)
{
    if (!on && m_touch) {
        dropTouch();
        settle();
    }
    Layer::setTouchEnabled(on);
}

void ScrollView::dropTouch()
{
    m_touch = nullptr;
    m_touchMoving = false;
}

}
