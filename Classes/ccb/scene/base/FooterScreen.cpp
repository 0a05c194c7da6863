/*
 * Takes a menu screen from its entry to its departure, driven by the ends of timelines. enter()
 * sets it up, or resumes it after a visit; completedAnimationSequenceNamed() then makes it ready
 * or, while it is leaving, opens the next screen. updateInput() works out from the shared flags
 * whether touches count and tells the footer and the screen, so whatever changes a flag has to
 * call it. A departure for good and a visit share setSceneOut() and differ only in m_backTimeline,
 * which openNextScene() turns into m_isCovered for exit() and the next enter().
 */
#include "ccb/scene/base/FooterScreen.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/DialogShade.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"
#include "engine/ui/Control.h"

#include <algorithm>

using namespace engine;

static constexpr char GENERAL_TIP[] = "MQ000011";                // for screens without news of their own
static constexpr int SHIELD_PRIORITY = PRIORITY_MODAL_LAYER + 1; // behind the navigator's button

// Takes the touches that the buttons of modal dialogs have left, while the screen must not hear them.
class FooterScreen::Shield : public Layer {
public:
    Shield()
    {
        setOneTouchMode(true);
        setTouchPriority(SHIELD_PRIORITY);
        setTouchEnabled(true);
    }
    bool touchBegan(Touch*) override { return isRaisedShield(this); }
};

// False for a node of another class. The parent is cast without a test because enter() adds the
// shield straight to its screen.
bool FooterScreen::isRaisedShield(const Node* node)
{
    return as<const Shield>(node) && static_cast<const FooterScreen*>(node->parent())->isShielded();
}

FooterScreen::FooterScreen() = default;

FooterScreen::FooterScreen(Style style) : m_style(std::move(style)) {}

void FooterScreen::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.control("pressedBack:", &FooterScreen::pressedBack);
}

// ---- Coming

void FooterScreen::enter()
{
    CCBSceneLayer::enter();
    if (m_ccbFooter)
        m_ccbFooter->registerObserver({this, &CCBSceneLayer::pressedFooterMenu});
    m_isLeaving = false;
    // A covered screen has kept its shield, timelines and requests, so it skips the setup below
    // and onEntry().
    if (std::exchange(m_isCovered, false)) {
        // The screen was ready when it left for the visit. Unless that is taken back, the end of
        // m_backTimeline would not count and onReady() would not be called.
        setReady(false);
        run(m_backTimeline);
        onReturn();
        return;
    }
    addChild(engine::create<Shield>());
    setAnimationManager(Timelines::of(this), this);
    if (m_ccbFooter)
        m_ccbFooter->setMarqueeText(m_style.marquee ? m_style.marquee : GENERAL_TIP);
    if (m_ccbSpriteBg && m_style.background)
        QNCommon::reloadSpritePixelFormat(m_ccbSpriteBg, m_style.background, PixelFormat::rgb565);
    // With an empty list the screen is ready at once, and onReady() is not called for the entry.
    m_isReady = m_style.readyAfter.empty();
    onEntry();
    updateInput();
}

void FooterScreen::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    // While the screen leaves, only the end of its out timeline matters; an entry timeline that
    // ends late can no longer make it ready.
    if (m_isLeaving) {
        if (timeline == m_way.out)
            openNextScene();
    } else if (!m_isReady && (timeline == m_backTimeline || std::ranges::count(m_style.readyAfter, timeline))) {
        // Cleared before onReady(), since that hook may start another visit, whose own back
        // timeline must survive.
        m_backTimeline.clear();
        setReady(true);
        onReady(timeline);
    }
}

void FooterScreen::run(std::string_view timeline)
{
    if (getAnimationManager())
        getAnimationManager()->run(timeline);
}

// ---- Input

void FooterScreen::setReady(bool ready)
{
    m_isReady = ready;
    updateInput();
}

void FooterScreen::holdInput(bool hold)
{
    m_isHeld = hold;
    updateInput();
}

void FooterScreen::lockFooter(bool lock)
{
    m_isFooterLocked = lock;
    updateInput();
}

// All that can be pressed in it.
static void giveTouchPriority(const Node& dialog, int priority)
{
    for (const Ref<Node>& part : dialog.children()) {
        if (auto* const control = as<Control>(part))
            control->setTouchPriority(priority);
        giveTouchPriority(*part, priority);
    }
}

void FooterScreen::openOwnDialog(const ScreenNotice& notice, std::string backButton)
{
    openOwnDialog(notice.build(this), std::move(backButton));
}

void FooterScreen::openOwnDialog(DialogObj* dialog, std::string backButton)
{
    static constexpr int ABOVE_SCREEN = PRIORITY_MODAL_LAYER + 2; // but below the base's dialogs and the shield

    m_isOwnDialogOpen = true;
    m_backButton = std::move(backButton);
    // Sets the controls at every depth of the dialog. They lie behind the shield, so they hear
    // nothing while the screen waits for a request or leaves.
    giveTouchPriority(*dialog, ABOVE_SCREEN);
    if (m_ccbFooter) // Without one it is a presentation, and the dialog speaks of what it shows.
        shadeScreenBehind(*dialog);
    showDialog(m_ownDialog, dialog, 1);
    updateInput();
}

void FooterScreen::closeOwnDialog()
{
    // The flag, not the reference, says whether a dialog is open: m_ownDialog is left set, and a
    // second call closes nothing.
    if (std::exchange(m_isOwnDialogOpen, false))
        m_ownDialog->close();
    updateInput();
}

void FooterScreen::updateInput()
{
    // m_tookInput starts empty, which equals neither true nor false, so the first call always
    // reaches setInputEnabled().
    const bool on = takesInput(), hasChanged = std::exchange(m_tookInput, on) != on;
    // Fingers that are down already let go of it. A covered screen, which still hears of its requests, has none.
    if (isOnStage() && (isShielded() || (hasChanged && !on)))
        TouchDispatcher::shared().cancelBehind(SHIELD_PRIORITY);
    if (m_ccbFooter) {
        m_ccbFooter->setMenuItemEnabled(on && !m_isFooterLocked);
        // During entry and departure the footer's items are disabled but its shadow stays as it
        // was. It turns grey for a request, a hold, an own dialog or a lock.
        if (m_isReady && !m_isLeaving)
            m_ccbFooter->setMenuItemShadowVisible(!on || m_isFooterLocked);
    }
    if (hasChanged)
        setInputEnabled(on);
}

bool FooterScreen::isAbleKeyBackClicked() const
{
    return CCBSceneLayer::isAbleKeyBackClicked() && !isShielded();
}

// Buttons of modal dialogs lie above the shield.
void FooterScreen::pressedDialogButtonName(std::string name)
{
    // answerDialogButton() is asked first, even while the screen leaves or waits. Names it does
    // not take reach answerButton() only when neither is the case.
    if (!answerDialogButton(name) && !m_isLeaving && !isWaiting())
        answerButton(name);
}

void FooterScreen::pressedFooterMenu(Object* sender)
{
    // The footer sends the next screen's file as a String; a sender of another type is ignored.
    if (const auto* const file = as<String>(sender))
        setSceneOut(file->text());
}

void FooterScreen::pressedBack(Object*, unsigned)
{
    if (hasOwnDialog() && !m_backButton.empty()) {
        answerButton(std::string(m_backButton)); // a copy, for it may open the next dialog
    } else if (m_style.backTo && !isShielded() && !m_isHeld) {
        playSe(SE_BACK);
        closeOwnDialog();
        setSceneOut(m_style.backTo);
    }
}

// ---- Leaving

std::string FooterScreen::outTimeline(std::string_view file) const
{
    return file == SCENE_QUEST ? CCB_TIMELINE_SCENEOUTQUEST : CCB_TIMELINE_SCENEOUT;
}

void FooterScreen::setSceneOut(std::string_view file)
{
    setSceneOut(file, {});
}

void FooterScreen::setSceneOut(std::string_view file, Way way)
{
    if (m_isLeaving)
        return;
    m_isLeaving = true;
    // If the screen leaves while it is still coming back from a visit, the old name would make
    // openNextScene() push the next screen instead of opening it.
    m_backTimeline.clear();
    m_nextSceneFile = file;
    m_way = std::move(way);
    if (m_way.out.empty())
        m_way.out = outTimeline(file);
    updateInput();
    run(m_way.out);
    onLeaving();
}

void FooterScreen::visit(std::string_view file, Way way, std::string_view back)
{
    // Without this test a visit asked for during a departure for good would still set
    // m_backTimeline and turn that departure into a visit.
    if (m_isLeaving)
        return;
    setSceneOut(file, std::move(way));
    // Set last because setSceneOut() clears it. onLeaving() has already run by then and finds it
    // empty, for a visit too.
    m_backTimeline = back;
}

void FooterScreen::visitStatus(Dictionary* parameter, std::string_view back, bool isHeard)
{
    if (isHeard)
        playSe(SE_TAP);
    visit(SCENE_STATUS, {.out = CCB_TIMELINE_SCENETOSTATUS, .parameter = CCBSceneStatus::poppingBack(parameter)}, back);
}

ScreenRequest::GivesUp FooterScreen::thenLeaveFor(std::string file, std::string out)
{
    // The names are captured by value, as the failure comes long after this call. Returning true
    // keeps the request from being repeated.
    return [=, this](int) {
        setSceneOut(file, {.out = out});
        return true;
    };
}

// Lets setSceneOut() work again and forgets a planned visit. It starts no timeline, so what the
// out timeline has moved stays where it is.
void FooterScreen::stay()
{
    m_isLeaving = false;
    m_backTimeline.clear();
    updateInput();
}

void FooterScreen::openNextScene()
{
    CCBSceneManager* const scenes = CCBSceneManager::sharedCCBSceneManager();
    m_isCovered = !m_backTimeline.empty();
    if (m_isCovered && m_ccbHeader)
        m_ccbHeader->setReEnterFlag(true);
    if (m_isCovered)
        scenes->pushScene(m_nextSceneFile, m_way.in, m_way.parameter);
    else
        scenes->openScene(m_nextSceneFile, m_way.in, m_way.parameter);
}

void FooterScreen::exit()
{
    // Done for a covered screen too; enter() registers again on both of its paths.
    if (m_ccbFooter)
        m_ccbFooter->unregisterObserver(this);
    if (m_isCovered) {
        // Passes over CCBSceneLayer::exit() and onExit(), which are for a screen that is gone for
        // good.
        Layer::exit(); // It keeps its timelines and its requests.
        return;
    }
    onExit();
    CCBSceneLayer::exit();
}
