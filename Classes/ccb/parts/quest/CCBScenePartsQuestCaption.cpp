/*
 * Binds the caption's labels and its three mode nodes, and passes presses on to the delegate,
 * which has to call setMode() itself if the look is to change.
 */
#include "ccb/parts/quest/CCBScenePartsQuestCaption.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsQuestCaption);

void CCBScenePartsQuestCaption::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbStoryTitle", m_ccbStoryTitle);
    layout.member("m_ccbQuestName", m_ccbQuestName);
    // The order of these three is the numbering that setMode() takes, as the mode is used directly
    // as the index.
    layout.member("m_ccbNormalMode", m_modes[0]);
    layout.member("m_ccbAnotherMode", m_modes[1]);
    layout.member("m_ccbAreaMode", m_modes[2]);
    layout.control("pressedMode:", &CCBScenePartsQuestCaption::pressedMode);
    layout.control("pressedStory:", &CCBScenePartsQuestCaption::pressedStory);
}

void CCBScenePartsQuestCaption::setMode(int mode)
{
    showOnly(m_modes, mode);
}

void CCBScenePartsQuestCaption::pressedMode(Object*, unsigned)
{
    // Without a delegate the press is dropped.
    if (m_delegate)
        m_delegate->pressedMode(this);
}

void CCBScenePartsQuestCaption::pressedStory(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedStory(this);
}
