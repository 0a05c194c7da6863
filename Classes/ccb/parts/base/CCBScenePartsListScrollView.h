#pragma once

#include "ccb/parts/base/ListTint.h"
#include "engine/ui/ScrollView.h"

// The window of every scrolling list. It tells taps from drags, so that a drag that begins on a row presses nothing,
// and can be locked.
class CCBScenePartsListScrollView : public ListTint<engine::ScrollView> {
public:
    static CCBScenePartsListScrollView* create();

    // The touch has become a drag, or has stopped the list as it glided. Who hears of a pressed row asks first.
    bool getMoveFlag() const { return m_moveFlag; }
    bool getTouchLockFlag() const { return m_touchLockFlag; }
    void setTouchLockFlag(bool locked) { m_touchLockFlag = locked; }
    engine::Size getViewContentSize() const { return contentSize(); } // the window

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;

private:
    bool m_moveFlag = false, m_touchLockFlag = false;
};
