/*
 * Runs the coming and going of a pop-up by the names of its timelines. open() arms it, the end of
 * "ScenePopIn_2" stores the 2 and frees the close button, and popOut() runs "ScenePopOut_2" to
 * match. When that has ended, the pop-up disarms itself and tells its delegate. A static pointer
 * to the newest instance lets closeDialog() work without a reference.
 */
#include "ccb/parts/battle/CCBScenePartsPopMission.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "engine/core/Text.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsPopMission);

CCBScenePartsPopMission::CCBScenePartsPopMission()
{
    m_CCBScenePartsPopMission = this;
}

CCBScenePartsPopMission::~CCBScenePartsPopMission()
{
    // An older instance that dies after a newer one was made must leave the newer one's pointer
    // alone.
    if (m_CCBScenePartsPopMission == this)
        m_CCBScenePartsPopMission = nullptr;
}

void CCBScenePartsPopMission::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbButtonClose", m_ccbButtonClose);
    layout.member("_ccbBlackBackNode", m_ccbBlackBackNode);
    int number = 0;
    for (Slot& slot : m_slots) {
        ++number;
        layout.member(format("_ccbCleared_%d", number), slot.cleared);
        layout.member(format("_ccbIcon_%d", number), slot.icon);
        layout.member(format("_ccbMissionName_%d", number), slot.name);
        layout.member(format("_ccbMissionText_%d", number), slot.text);
        layout.member(format("_ccbRrewardName_%d", number), slot.rewardName);
    }
    layout.control("pressedButtonClose:", &CCBScenePartsPopMission::pressedButtonClose);
}

void CCBScenePartsPopMission::enter()
{
    ScenePart::enter();
    // Locked until a pop-in has ended.
    enableClose(false);
}

void CCBScenePartsPopMission::open(const char*, bool keepBackHidden)
{
    m_enabled = true;
    m_popIndex = 0;
    enableClose(false);
    if (m_ccbBlackBackNode && !keepBackHidden)
        m_ccbBlackBackNode->setVisible(true);
}

void CCBScenePartsPopMission::completedAnimationSequenceNamed(std::string_view timeline)
{
    // Timelines that end while the pop-up is not armed change nothing.
    for (int index = 1; m_enabled && index <= MISSIONS; ++index) {
        if (timeline == format("ScenePopIn_%d", index)) {
            m_popIndex = index;
            enableClose(true);
        } else if (timeline == format("ScenePopOut_%d", index)) {
            // Disarmed before the delegate hears of it, so an open() from within that call keeps
            // its effect.
            m_enabled = false;
            if (m_delegate)
                m_delegate->completePopClose(this);
            return;
        }
    }
}

void CCBScenePartsPopMission::pressedButtonClose(Object*, unsigned)
{
    playSe(SE_BACK);
    popOut();
}

bool CCBScenePartsPopMission::closeDialog()
{
    if (!m_CCBScenePartsPopMission || !m_CCBScenePartsPopMission->m_enabled)
        return false;
    m_CCBScenePartsPopMission->popOut();
    return true;
}

void CCBScenePartsPopMission::popOut()
{
    // Locked at once, so the button cannot start the way out twice.
    enableClose(false);
    if (m_popIndex > 0)
        Timelines::of(this)->run(format("ScenePopOut_%d", m_popIndex));
}

void CCBScenePartsPopMission::enableClose(bool enabled)
{
    if (!m_ccbButtonClose)
        return;
    m_ccbButtonClose->setEnabled(enabled);
    m_ccbButtonClose->setTouchEnabled(enabled);
}
