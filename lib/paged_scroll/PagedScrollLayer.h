#pragma once

#include "common/Property.h"
#include "paged_scroll/BannerLayer.h"

#include <algorithm>
#include <vector>

class PagedScrollLayer;
namespace engine {
class Action;
}

class PagedScrollLayerDelegate {
public:
    virtual ~PagedScrollLayerDelegate() = default;
    virtual void scrollLayerScrollingStarted(PagedScrollLayer* layer) {} // a drag turned into a slide
    virtual void scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page) {}
    virtual void scrollLayerPressed(PagedScrollLayer* layer, int page) {} // a tap
    virtual void scrollLayerScrollingMoved(PagedScrollLayer* layer) {}    // a slide goes on to its page
};

// A row of pages, each as large as the screen, which the player drags or flicks through and a screen can move itself.
// It hears touches that begin inside its touch rectangle, one finger at a time and none while a move is under way.
class PagedScrollLayer : public BannerLayer {
public:
    enum SwipeType { SWIPE_DRAG = 0, SWIPE_FLICK = 1 };   // with a flick the pages stay until it is over
    enum LayerType { LAYER_PLAIN = 0, LAYER_FADING = 1 }; // the pages fade while they are dragged
    using Pages = std::vector<engine::Ref<engine::Layer>>;

    // Pages stand so much closer than the width of the screen.
    static PagedScrollLayer* nodeWithLayers(Pages pages, int widthOffset);
    bool initWithLayers(Pages pages, int widthOffset);

    void setDelegate(PagedScrollLayerDelegate* delegate) { m_delegate = delegate; }
    PagedScrollLayerDelegate* getDelegate() const { return m_delegate; }
    void setCollisonRect(const engine::Rect& rect) { m_touchRect = rect; }

    // Pages. An index past the last one does nothing.
    const Pages& getPages() const { return m_pages; }
    int getTotalScreens() const { return static_cast<int>(m_pages.size()); }
    engine::Layer* getPage(int index) const { return m_pages.at(index); }
    engine::Layer* getPageLayer(int index) const { return getPage(index); }
    void addPage(engine::Layer* page, int index);
    void addPage(engine::Layer* page) { addPage(page, getTotalScreens()); }
    void removePage(engine::Layer* page);
    void removePageWithNumber(int index);
    void updatePages(); // lays them out
    engine::Point positionForPageWithNumber(int index) const;
    int pageNumberForPosition() const; // the nearest one

    // The current page, during a move already the one it goes to.
    int getCurrentScreen() const { return m_currentScreen; }
    void selectPage(int index); // at once, without a word to the delegate
    void moveToPage(int index);
    // These do nothing while a move is under way.
    void moveToPageWithNextPageAction(int index);
    void moveToPageWithPreviousPageAction(int index);
    void autoMoveToPage(int index); // fades out and in again; isMoveScroll() stays false
    bool isMoveScroll();

    void selectPageVisible(int index, bool visible); // all others
    void allPageVisible(bool visible);
    void setPageOpacity(int index, uint8_t opacity);
    void allPageOpacity(uint8_t opacity);

    void update(float seconds) override;
    void enter() override;
    void exit() override;
    void setTouchEnabled(bool on) override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

    // Raised when the app returns to the foreground: a move that the pause left unfinished counts as over.
    static inline bool m_bApplicationResume = false;

    // Distances of the finger, in points.
    PROPERTY(float, MinimumTouchLengthToSlide, 30);
    PROPERTY(float, MinimumTouchLengthToChangePage, 100);
    PROPERTY(int, ChangePageMoveSize, 50);     // the same for a touch shorter than 0.2 s
    PROPERTY(bool, FastMoveEnableFlag, true);  // which has that rule of its own
    PROPERTY(bool, OverSlideEnableFlag, true); // past the first and last page they follow at half speed
    PROPERTY(float, MarginOffset);             // or else resist: 0 holds them, the screen's width lets them go
    PROPERTY(bool, StealTouches, true);        // a slide takes the touch away from everybody else
    PROPERTY(float, PagesWidthOffset);
    PROPERTY(SwipeType, SwipeType, SWIPE_DRAG);
    PROPERTY(LayerType, LayerType, LAYER_PLAIN);

protected:
    void registerTouch() override;

private:
    float pageStep() const { return contentSize().width - getPagesWidthOffset(); }
    int lastPage() const { return std::max(getTotalScreens() - 1, 0); }
    bool isPage(int index) const { return index >= 0 && index < getTotalScreens(); }

    void slideToPage(int index, bool toNext);
    void settle();
    void leaveFor(int index, std::vector<engine::Action*> way);
    void moveToPageEnded();
    void finishMove();

    void cancelAndStoleTouch(engine::Touch* touch);
    void claimTouch(engine::Touch* touch);
    void drag(float way);
    void addStroke(float x);
    int pageAfter(float way) const;
    bool dropTouch(); // true when it was a slide
    void breakOff();
    void scheduleCallBack(float) { m_isFast = false; }

    PagedScrollLayerDelegate* m_delegate = nullptr;
    engine::Rect m_touchRect{{}, contentSize()}; // the whole screen, unless it is told another
    Pages m_pages;
    int m_currentScreen = 0;
    bool m_moving = false; // a drag or a page move is under way

    engine::Ref<engine::Touch> m_touch; // the one that is followed
    float m_startX = 0;                 // where it began, then where it became a slide
    bool m_isSliding = false;
    bool m_isStealing = false;
    bool m_isFast = false; // for 0.2 s after a touch began

    // A flick counts the strokes in one direction, and forgets them with time.
    float m_lastX = 0, m_flickAmount = 0;
    bool m_isFlickToNext = false;
};
