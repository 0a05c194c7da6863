/*
 * Shows the terms screen with three buttons and lets the player go on to the boot scene only by
 * way of OK. The buttons are dead while a timeline runs: entering switches them off, the end of
 * the scene-in timeline switches them on, and OK starts the scene-out timeline whose end opens the
 * next scene. Refusing opens a warning instead, and closing that dialog brings the buttons back.
 */
#include "ccb/scene/boot/CCBSceneAgreement.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "ccb/scene/boot/CCBSceneWebView.h"
#include "engine/core/Values.h"
#include "framework/QNResourceManager.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneAgreement);

// The strings are the names used in the layout, so they have to change together with it. The three
// buttons and the back layer are later used without a null check, so the layout must provide them.
void CCBSceneAgreement::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbButtonAgreement", m_ccbButtonAgreement);
    layout.member("_ccbButtonOK", m_ccbButtonOK);
    layout.member("_ccbButtonNG", m_ccbButtonNG);
    layout.member("_ccbLayerNGBack", m_ccbLayerNGBack);
    layout.control("pressedAgreement:", &CCBSceneAgreement::pressedAgreement);
    layout.control("pressedOK:", &CCBSceneAgreement::pressedOK);
    layout.control("pressedNG:", &CCBSceneAgreement::pressedNG);
    layout.timeline(CCB_TIMELINE_SCENEIN);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneAgreement::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    setTouchEnabled(false);
}

// Touches are passed to the buttons alone; the base version is not called.
void CCBSceneAgreement::setTouchEnabled(bool on)
{
    for (Button* const button : {m_ccbButtonAgreement.get(), m_ccbButtonOK.get(), m_ccbButtonNG.get()})
        button->setTouchEnabled(on);
}

void CCBSceneAgreement::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEIN)
        setTouchEnabled(true);
    else if (timeline == CCB_TIMELINE_SCENEOUT)
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_BOOT);
}

// The buttons are left on, since this opens another scene directly without playing the scene-out
// timeline.
void CCBSceneAgreement::pressedAgreement(Object*, unsigned)
{
    QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_TAP);
    CCBSceneManager::sharedCCBSceneManager()->openScene(
        SCENE_TERMS, {}, Integer::create(CCBSceneWebView::TERMS_OF_NEW_PLAYER));
}

void CCBSceneAgreement::pressedOK(Object*, unsigned)
{
    QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_TAP);
    getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
    // Stays off until the scene changes, so a second tap cannot restart the timeline or open the
    // warning during it.
    setTouchEnabled(false);
}

void CCBSceneAgreement::pressedNG(Object*, unsigned)
{
    QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_BACK);
    openWarning();
    // completeDialogClose() undoes this, along with the back layer that openWarning() shows.
    setTouchEnabled(false);
}

// ---- The warning

void CCBSceneAgreement::openWarning()
{
    const ScreenNotice warning{"",
        {"クオルヴェリンをプレイするには、\n「利用規約」に同意していただく必要\nがあります。"},
        ScreenNotice::ok("agreement_ok")};
    showDialog(m_warning, warning.leftAligned().build(this), Z_TOP);
    m_ccbLayerNGBack->setVisible(true);
}

void CCBSceneAgreement::answerButton(const std::string& name)
{
    if (name == ERROR_DIALOG_OK) {
        playSe(SE_TAP);
        // Replaying the scene-in timeline is what switches the buttons on again, through
        // completedAnimationSequenceNamed().
        getAnimationManager()->run(CCB_TIMELINE_SCENEIN);
    } else if (name == "agreement_ok") {
        QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_TAP);
    }
    // Reached for every button name, and m_warning may be null when the answer came from another
    // dialog.
    if (m_warning)
        m_warning->close();
}

void CCBSceneAgreement::completeDialogClose(Object* dialog)
{
    CCBSceneLayer::completeDialogClose(dialog);
    setTouchEnabled(true);
    m_ccbLayerNGBack->setVisible(false);
}
