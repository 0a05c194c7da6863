/*
 * Shows a page by moving the whole layer: page i stands i steps to the right, so the layer goes i
 * steps to the left. A touch passes from touchBegan through touchMoved, which drags the layer or
 * counts strokes, to touchEnded, where pageAfter picks the page. Animated moves all go through
 * leaveFor, which names the new current page, replaces a running move and closes with
 * moveToPageEnded. Meanwhile m_moving turns new touches away; a fade leaves it unset, so a touch
 * can cut the fade short through finishMove.
 */
#include "paged_scroll/PagedScrollLayer.h"

#include "engine/action/Actions.h"
#include "engine/core/Log.h"

#include <cmath>

using namespace engine;

// Before menus and buttons, which hear a touch too until it becomes a slide.
static constexpr int TOUCH_PRIORITY = -129;
static constexpr int PAGE_MOVE = 0x9A6E; // tag of the action

PagedScrollLayer* PagedScrollLayer::nodeWithLayers(Pages pages, int widthOffset)
{
    auto* layer = engine::create<PagedScrollLayer>();
    return layer->initWithLayers(std::move(pages), widthOffset) ? layer : nullptr;
}

bool PagedScrollLayer::initWithLayers(Pages pages, int widthOffset)
{
    if (pages.empty())
        log(LogLevel::error, "PagedScrollLayer", "initWithLayers: there are no pages");
    setTouchEnabled(true);
    // As wide as the screen, the margin gives no resistance; it matters only when
    // OverSlideEnableFlag is off.
    setMarginOffset(contentSize().width);
    setPagesWidthOffset(static_cast<float>(widthOffset));
    m_pages = std::move(pages);
    updatePages();
    return true;
}

void PagedScrollLayer::updatePages()
{
    for (int i = 0; i < getTotalScreens(); i++) {
        Layer* page = m_pages[i];
        page->setAnchor({0, 0});
        page->setContentSize(Director::shared().size());
        // With a width of 640 and an offset of 40 the step is 600, so page 2 stands at 1200. Pages
        // already in the tree are only moved, which lets this run again after each change of the
        // list.
        page->setPosition(pageStep() * i, 0);
        if (!page->parent())
            addChild(page);
    }
}

void PagedScrollLayer::addPage(Layer* page, int index)
{
    // A negative index puts the page first, one that is too large puts it last.
    m_pages.insert(m_pages.begin() + std::clamp(index, 0, getTotalScreens()), page);
    updatePages();
    settle();
}

void PagedScrollLayer::removePage(Layer* page)
{
    const auto found = std::find(m_pages.begin(), m_pages.end(), page);
    if (found != m_pages.end())
        removePageWithNumber(static_cast<int>(found - m_pages.begin()));
}

void PagedScrollLayer::removePageWithNumber(int index)
{
    if (!isPage(index))
        return;
    // The list still holds the page while it leaves the tree, so it has to be erased after this.
    removeChild(m_pages[index]);
    m_pages.erase(m_pages.begin() + index);
    updatePages();
    // Without the last of three pages, a current index of 2 becomes 1, and settle slides there.
    m_currentScreen = std::min(m_currentScreen, lastPage());
    settle();
}

Point PagedScrollLayer::positionForPageWithNumber(int index) const
{
    return {-pageStep() * index, 0};
}

int PagedScrollLayer::pageNumberForPosition() const
{
    // Rounds to the nearest page, and an exact half down: with a step of 640, x = -320 still gives
    // page 0 and x = -321 gives page 1. Positions past the ends count as the first or last page.
    return std::clamp(static_cast<int>(std::ceil(-x() / pageStep() - 0.5f)), 0, lastPage());
}

void PagedScrollLayer::selectPage(int index)
{
    if (!isPage(index))
        return;
    setPosition(positionForPageWithNumber(index));
    m_currentScreen = index;
}

void PagedScrollLayer::moveToPage(int index)
{
    // Does not ask m_moving, so it may replace a move under way. A slide that was too short comes
    // back through settle.
    if (index == m_currentScreen)
        settle();
    else
        slideToPage(index, index > m_currentScreen);
}

void PagedScrollLayer::moveToPageWithNextPageAction(int index)
{
    // The caller names the direction, whatever the order of the indexes; it decides on which side
    // of the page the slow stretch lies.
    if (!m_moving)
        slideToPage(index, true);
}

void PagedScrollLayer::moveToPageWithPreviousPageAction(int index)
{
    if (!m_moving)
        slideToPage(index, false);
}

// The last stretch goes slower. A flick has pages that stand still; they pause in its place.
void PagedScrollLayer::slideToPage(int index, bool toNext)
{
    if (!isPage(index))
        return;
    const float stretch = getSwipeType() == SWIPE_DRAG ? 30 : 0;
    const Point place = positionForPageWithNumber(index);
    m_moving = true;
    // From page 0 to page 1 with a step of 640, a drag goes to -610 first and then takes as long
    // again for the last 30 points.
    leaveFor(index, {moveTo(0.2f, place + Point{toNext ? stretch : -stretch, 0}), moveTo(0.2f, place)});
    if (m_delegate)
        m_delegate->scrollLayerScrollingMoved(this);
}

void PagedScrollLayer::settle()
{
    if (!isPage(m_currentScreen))
        return;
    m_moving = true;
    leaveFor(m_currentScreen, {moveTo(0.3f, positionForPageWithNumber(m_currentScreen))});
}

void PagedScrollLayer::autoMoveToPage(int index)
{
    // Leaves m_moving as it is, so that a finger can still interrupt the fade.
    if (!m_moving && isPage(index))
        leaveFor(index, {fadeOut(0.8f), moveTo(0.3f, positionForPageWithNumber(index)), fadeIn(0.8f)});
}

void PagedScrollLayer::leaveFor(int index, std::vector<Action*> way)
{
    m_currentScreen = index;
    way.push_back(delay(0.01f)); // the last step of the way is drawn before the screen goes on
    way.push_back(call(this, &PagedScrollLayer::moveToPageEnded));
    // The old move goes together with its closing call, so the delegate hears only the end of the
    // new one.
    stopAction(PAGE_MOVE);
    Action* move = sequence(std::move(way));
    move->setTag(PAGE_MOVE);
    run(move);
}

void PagedScrollLayer::moveToPageEnded()
{
    m_moving = false;
    if (m_delegate)
        m_delegate->scrollLayerScrolledToPageNumber(this, m_currentScreen);
}

// A finger may come down during a fade, and on a move that the app's pause left unfinished.
void PagedScrollLayer::finishMove()
{
    if (!action(PAGE_MOVE))
        return;
    stopAction(PAGE_MOVE);
    // The current page is already the one the move was going to, so this jumps to its end. A fade
    // may have stopped halfway, hence the full opacity after it.
    selectPage(m_currentScreen);
    setOpacity(255);
    moveToPageEnded();
}

bool PagedScrollLayer::isMoveScroll()
{
    // The flag is shared by all these layers, and the first one found moving uses it up.
    if (m_moving && m_bApplicationResume)
        m_moving = m_bApplicationResume = false;
    return m_moving;
}

void PagedScrollLayer::selectPageVisible(int index, bool visible)
{
    for (int i = 0; i < getTotalScreens(); i++) {
        if (i != index)
            m_pages[i]->setVisible(visible);
    }
}

void PagedScrollLayer::allPageVisible(bool visible)
{
    // No page has the index -1, so none is left out.
    selectPageVisible(-1, visible);
}

void PagedScrollLayer::setPageOpacity(int index, uint8_t opacity)
{
    if (auto* page = as<Tinted>(getPage(index)))
        page->setOpacity(opacity);
}

void PagedScrollLayer::allPageOpacity(uint8_t opacity)
{
    for (int i = 0; i < getTotalScreens(); i++)
        setPageOpacity(i, opacity);
}

void PagedScrollLayer::update(float seconds)
{
    static constexpr float FORGOTTEN = 100; // points a second
    // Slow strokes fade from the count: 80 points are down to 50 after 0.3 s, which no longer
    // passes for a flick.
    m_flickAmount = std::max(m_flickAmount - FORGOTTEN * seconds, 0.0f);
}

void PagedScrollLayer::enter()
{
    BannerLayer::enter();
    scheduleUpdate();
}

void PagedScrollLayer::exit()
{
    // Unlike breakOff this does not tell the delegate, even if a slide was under way.
    dropTouch();
    BannerLayer::exit();
}

void PagedScrollLayer::registerTouch()
{
    TouchDispatcher::shared().add(this, this, TOUCH_PRIORITY, false);
}

// Whoever is switched off during a touch never hears its end.
void PagedScrollLayer::setTouchEnabled(bool on)
{
    if (!on)
        breakOff();
    BannerLayer::setTouchEnabled(on);
}

static bool isInside(const Rect& rect, Point point)
{
    return point.x > rect.minX() && point.x < rect.maxX() && point.y > rect.minY() && point.y < rect.maxY();
}

bool PagedScrollLayer::touchBegan(Touch* touch)
{
    // isMoveScroll comes last because it can clear flags, which a touch refused for other reasons
    // must not do.
    if (m_touch || !isInside(m_touchRect, touch->point()) || isMoveScroll())
        return false;
    m_bApplicationResume = false;
    finishMove();
    m_touch = touch;
    m_startX = m_lastX = touch->point().x;
    m_isSliding = false;
    m_flickAmount = 0;
    if (getFastMoveEnableFlag() && !m_isFast) {
        m_isFast = true;
        scheduleOnce({this, &PagedScrollLayer::scheduleCallBack}, 0.2f);
    }
    return true;
}

void PagedScrollLayer::touchMoved(Touch* touch)
{
    if (touch != m_touch)
        return;
    // Set from the first move on, even before the slide begins; touchEnded clears it again for a
    // tap.
    m_moving = true;
    const float x = touch->point().x, way = x - m_startX;
    if (!m_isSliding && std::abs(way) >= getMinimumTouchLengthToSlide()) {
        m_isSliding = true;
        // Counting starts afresh here, or the pages would jump by the distance that the finger
        // needed to begin the slide.
        m_startX = m_lastX = x;
        if (getStealTouches())
            cancelAndStoleTouch(touch);
        if (m_delegate)
            m_delegate->scrollLayerScrollingStarted(this);
    }
    if (!m_isSliding)
        return;
    if (getSwipeType() == SWIPE_FLICK) {
        addStroke(x);
        return;
    }
    if (getLayerType() == LAYER_FADING)
        allPageOpacity(static_cast<uint8_t>(std::max(255 - 2 * std::abs(way), 0.0f)));
    drag(x - m_startX);
}

void PagedScrollLayer::touchEnded(Touch* touch)
{
    if (touch != m_touch)
        return;
    m_touch = nullptr;
    if (m_isSliding) {
        // m_moving stays set here until the move to the page has ended.
        moveToPage(pageAfter(touch->point().x - m_startX));
        return;
    }
    m_moving = false;
    if (m_delegate)
        m_delegate->scrollLayerPressed(this, m_currentScreen);
}

void PagedScrollLayer::touchCancelled(Touch* touch)
{
    // While this layer steals the touch, a cancel that reaches it is its own doing and must not
    // end the slide.
    if (touch == m_touch && !m_isStealing)
        breakOff();
}

// The pages stand as before the touch.
bool PagedScrollLayer::dropTouch()
{
    if (!m_touch)
        return false;
    // Cleared before anything else, so a second call finds no touch and returns false.
    m_touch = nullptr;
    m_moving = false;
    selectPage(m_currentScreen);
    if (getLayerType() == LAYER_FADING)
        allPageOpacity(255);
    return std::exchange(m_isSliding, false);
}

// Who heard that a slide began hears that it is over.
void PagedScrollLayer::breakOff()
{
    if (dropTouch())
        moveToPageEnded();
}

void PagedScrollLayer::cancelAndStoleTouch(Touch* touch)
{
    m_isStealing = true;
    TouchDispatcher::shared().cancel(touch);
    m_isStealing = false;
    claimTouch(touch);
}

void PagedScrollLayer::claimTouch(Touch* touch)
{
    TouchDispatcher::shared().claim(this, touch);
}

// Past the first and last page the layer follows at half speed, or resists as far as the margin says.
void PagedScrollLayer::drag(float way)
{
    const float wanted = positionForPageWithNumber(m_currentScreen).x + way;
    const int nearest = pageNumberForPosition();
    const float nearestX = positionForPageWithNumber(nearest).x;
    const bool isPastEnd = (m_currentScreen == 0 && way > 0) || (m_currentScreen == lastPage() && way < 0);
    if (getOverSlideEnableFlag() && isPastEnd) {
        // On the first page a way of 80 moves the layer by 40.
        setPosition(nearestX + way / 2, 0);
        return;
    }
    const float off = wanted - nearestX;
    const bool resists = (nearest == 0 && off > 0) || (nearest == lastPage() && off < 0);
    // With a margin of 160 on a width of 640, 80 points past the end become 20.
    setPosition(resists ? nearestX + off * getMarginOffset() / contentSize().width : wanted, 0);
}

// A stroke that turns begins a new count.
void PagedScrollLayer::addStroke(float x)
{
    const float stroke = x - m_lastX;
    const bool toNext = stroke < 0;
    m_lastX = x;
    // The stroke that turns counts for nothing itself: after a turn of 15 points, one of 60 more
    // the same way makes 60.
    m_flickAmount = toNext == m_isFlickToNext ? m_flickAmount + std::abs(stroke) : 0;
    m_isFlickToNext = toNext;
}

// Where a slide of this length leads.
int PagedScrollLayer::pageAfter(float way) const
{
    static constexpr float SHORTEST_FLICK = 50;

    const bool isFlick = getSwipeType() == SWIPE_FLICK;
    const float needed = m_isFast ? static_cast<float>(getChangePageMoveSize()) : getMinimumTouchLengthToChangePage();
    // The way counts from where the slide began. With the default distances, 85 points turn the
    // page only while m_isFast is set, 105 in either case. A flick also needs enough strokes left
    // in its count.
    if (std::abs(way) < needed || (isFlick && m_flickAmount <= SHORTEST_FLICK))
        return m_currentScreen;
    // A flick goes by its last stroke, not by the whole way. Beyond the first or last page the
    // clamp gives the current one, and the layer settles back.
    const bool toNext = isFlick ? m_isFlickToNext : way < 0;
    return std::clamp(m_currentScreen + (toNext ? 1 : -1), 0, lastPage());
}
