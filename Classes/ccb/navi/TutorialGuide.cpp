/*
 * Leads a lesson with a talking navigator and a pointing finger. The navigator is made at the
 * first message and kept for the later ones; the finger is found again in its holder by its tag.
 */
#include "ccb/navi/TutorialGuide.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/scene/base/CCBSceneLayer.h"

using namespace engine;

static constexpr int FINGER_TAG = -101;

void showFinger(Node* holder, Point at)
{
    if (!holder)
        return;
    // Removes the earlier finger, so a second call moves it instead of adding another.
    hideFinger(holder);
    Node* const finger = CCBSceneManager::readCCBFromFile("interface/obj/CCBTutorialFingerArrowObj.ccbi");
    if (!finger)
        return;
    finger->setPosition(at);
    holder->addChild(finger, Z_TOP, FINGER_TAG);
    holder->setZ(Z_TOP);
}

void hideFinger(Node* holder)
{
    if (holder)
        holder->removeChild(FINGER_TAG);
}

void TutorialGuide::say(
    CCBSceneLayer* screen, CCBNaviCharaControlerDelegate* listener, const char* text, int face, int key)
{
    // Only the call that creates her uses the screen, which then hears her button. If creation
    // fails, the next message tries again.
    if (!m_navigator)
        m_navigator = CCBNaviCharaControler::tutorialNaviWithFrameNode(screen->getEtoENode(), screen, BUTTON);
    if (!m_navigator)
        return;
    m_navigator->setDelegate(listener);
    m_navigator->setMessage(text, face, key);
}

void TutorialGuide::close()
{
    if (m_navigator)
        m_navigator->close();
}

bool TutorialGuide::closeAt(const std::string& button)
{
    // False leaves the button to the screen's own handling.
    if (button != BUTTON || !m_navigator)
        return false;
    playSe(SE_TAP);
    m_navigator->close();
    return true;
}

void TutorialGuide::pointAt(Node* holder)
{
    // Only the last holder is remembered, so stopPointing() has to come before pointing at another
    // one if the first finger should go.
    m_pointedAt = holder;
    showFinger(holder);
}
