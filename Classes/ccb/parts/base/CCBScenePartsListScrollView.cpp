#include "ccb/parts/base/CCBScenePartsListScrollView.h"

#include "ccb/LayoutClass.h"

#include <cstdlib>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListScrollView);

static constexpr int WOBBLE = 1; // points that a tap may move up or down

bool CCBScenePartsListScrollView::touchBegan(Touch* touch)
{
    if (!isGliding() && !isTouchMoving())
        m_moveFlag = false;
    return !m_touchLockFlag && ScrollView::touchBegan(touch);
}

void CCBScenePartsListScrollView::touchMoved(Touch* touch)
{
    const int way = static_cast<int>(touch->point().y - touch->start().y);
    if (!m_moveFlag && std::abs(way) <= WOBBLE)
        return;
    m_moveFlag = true;
    if (!m_touchLockFlag)
        ScrollView::touchMoved(touch);
}

// A list that is locked under the finger lets go of it, and stands still.
void CCBScenePartsListScrollView::touchEnded(Touch* touch)
{
    if (m_touchLockFlag)
        ScrollView::touchCancelled(touch);
    else
        ScrollView::touchEnded(touch);
}
