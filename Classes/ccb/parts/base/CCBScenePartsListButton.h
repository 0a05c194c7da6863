#pragma once

#include "engine/core/Values.h"
#include "engine/layout/LayoutBindings.h"
#include "util/Delegating.h"

#include <string_view>

class CCBScenePartsListButton;

// The list or screen that a row belongs to.
class CCBScenePartsListButtonDelegate {
public:
    virtual ~CCBScenePartsListButtonDelegate() = default;
    // Also comes at the end of a drag that began on the row: the scroll view's move flag tells.
    virtual void pressedListButton(CCBScenePartsListButton* button) = 0;
    virtual void pressedListButton(engine::Dictionary* row) {} // from rows that report what they show
};

// The base of all rows of lists and of many single buttons: read from a layout of its own, it reports its press.
class CCBScenePartsListButton : public engine::Node,
                                public engine::LayoutBound,
                                public Delegating<CCBScenePartsListButtonDelegate> {
public:
    void setUserTag(int tag) { m_userTag = tag; } // its place in the list or its meaning; -1 until set
    int getUserTag() const { return m_userTag; }
    void setUserInfo(engine::Dictionary* row) { m_userInfo = row; } // kept alive by the list
    engine::Dictionary* getUserInfo() const { return m_userInfo; }

    void runAnimationsForSequenceNamed(std::string_view timeline, float tween = 0);

protected:
    void pressedButton(engine::Object* sender, unsigned event);

private:
    int m_userTag = -1;
    engine::Dictionary* m_userInfo = nullptr;
};
