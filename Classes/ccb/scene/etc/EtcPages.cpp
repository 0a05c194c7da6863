/*
 * Holds four pages that lead back to SCENE_ETC. The announcement and the options both put one
 * child into the scroll container, give the container its size, and only then scroll to the
 * beginning and show the bar. The support page swaps its buttons for a privacy question and
 * remembers the choice until the answer comes. The gem page requests its counts on entry and
 * becomes ready through a timeline that it starts itself after the reply.
 */
#include "ccb/scene/etc/EtcPages.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsButtons.h"
#include "ccb/parts/etc/CCBScenePartsOptionNode.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNHttpResponseData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEtcAnnounce);
LAYOUT_CLASS(CCBSceneEtcOption);
LAYOUT_CLASS(CCBSceneEtcSupport);
LAYOUT_CLASS(CCBSceneEtcGemConfirm);

// ---- The announcement

CCBSceneEtcAnnounce::CCBSceneEtcAnnounce() : PageScreen({.backTo = SCENE_ETC}) {}

void CCBSceneEtcAnnounce::onEntry()
{
    static constexpr int PHRASES = 19, BYTES_A_LINE = 18, FONT_SIZE = 12;

    std::string text;
    for (int i = 0; i < PHRASES; ++i)
        text += "お知らせ本文 ";
    Size size = m_ccbScrollView->contentSize();
    // The division drops the remainder: 19 phrases of 19 bytes in UTF-8 are 361 bytes, which makes
    // 20 lines and a height of 240. A taller view keeps its own height, so the text never gets
    // less room than the view.
    size.height = std::max<float>(size.height, text.size() / BYTES_A_LINE * FONT_SIZE);
    TextLabel* const label = TextLabel::create(text, FONT_TEXT, FONT_SIZE, size, Align::left);
    label->setAnchor({0, 0});
    m_ccbScrollView->container()->setContentSize(size);
    m_ccbScrollView->container()->addChild(label);
    m_ccbScrollView->showBeginning();
    showScrollBar();
}

// ---- The options

CCBSceneEtcOption::CCBSceneEtcOption() : PageScreen({.marquee = "MQ002711", .backTo = SCENE_ETC}) {}

void CCBSceneEtcOption::onEntry()
{
    static constexpr float UNNEEDED = 42; // of the room above the panel, as the list ends below the title bar

    m_options = CCBScenePartsOptionNode::create();
    // The panel reports back to this page from here on; onExit takes the delegate away again, so
    // the panel keeps no pointer to a page that has gone.
    m_options->setDelegate(this);
    m_ccbScrollView->container()->addChild(m_options);
    const Size room = m_options->openOptionDialog(false, true, true, {});
    // The room is known only once the panel has been opened. A height of 500, for example, leaves
    // 458 for the container.
    m_ccbScrollView->container()->setContentSize({room.width, room.height - UNNEEDED});
    m_ccbScrollView->showBeginning();
    showScrollBar();
    // Started last, because update passes each frame on to m_options, which has to exist by then.
    scheduleUpdate();
}

// ---- The support

static constexpr char PRIVACY_OK[] = "privacy_ok", PRIVACY_RETURN[] = "privacy_return";

CCBSceneEtcSupport::CCBSceneEtcSupport() : PageScreen({.backTo = SCENE_ETC}) {}

void CCBSceneEtcSupport::bindLayout(LayoutBindings& layout)
{
    PageScreen::bindLayout(layout);
    layout.member("_menuGroup", m_menuGroup);
}

void CCBSceneEtcSupport::onEntry()
{
    static constexpr const char* CAPTIONS[] = {"お問い合わせコード", "お問い合わせ", "ゲームに関する不具合"};
    static constexpr char BUTTON[] = "interface/sceneparts/CCBScenePartsButtonBig.ccbi";
    static constexpr float FIRST = 163, PITCH = 65; // from the top

    const float middle = CCBEdgeToEdge::getEtoEResolutionCenterPostion().x;
    // The choice serves three times: as index into CAPTIONS, as the tag that pressedListButton
    // reads back, and as the row. New choices therefore need a caption at the same position.
    for (const Choice choice : {INQUIRY_CODE, INQUIRY, FAULT_REPORT}) {
        auto* const button = as<CCBScenePartsButtonBig>(LayoutReader::readOrEmpty(BUTTON));
        // Without a usable button layout the loop ends, and the page goes on without the remaining
        // buttons.
        if (!button)
            return;
        button->setString(CAPTIONS[choice]);
        button->setDelegate(this);
        button->setUserTag(choice);
        // The tags 0, 1 and 2 give 163, 228 and 293 from the top.
        button->setPosition(CCBEdgeToEdge::getEtoEResolutionPostion(1, {middle, FIRST + PITCH * button->getUserTag()}));
        m_menuGroup->addChild(button);
    }
}

void CCBSceneEtcSupport::onLeaving()
{
    // The buttons come from a layout of their own with their own timelines, so the way out is
    // started on each of them.
    for (const Ref<Node>& button : m_menuGroup->children())
        Timelines::of(button)->run(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneEtcSupport::pressedListButton(CCBScenePartsListButton* button)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    // Kept in a member, because the answer to the privacy question arrives later with only the
    // name of its button. The inquiry code needs no question and leaves at once.
    m_choice = button->getUserTag();
    if (m_choice == INQUIRY_CODE) {
        setSceneOut(SCENE_ETC_CONECT_CODE);
        return;
    }
    openPrivacyCheckDialog();
    m_menuGroup->setVisible(false);
    // The hidden menu and the held input belong together with the open question; closeQuestion
    // undoes all three.
    holdInput(true);
}

void CCBSceneEtcSupport::closeQuestion()
{
    closePrivacyCheckDialog();
    m_menuGroup->setVisible(true);
    holdInput(false);
}

void CCBSceneEtcSupport::answerButton(const std::string& name)
{
    if (name != PRIVACY_OK && name != PRIVACY_RETURN)
        return;
    playSe(name == PRIVACY_OK ? SE_TAP : SE_BACK);
    closeQuestion();
    // Only INQUIRY and FAULT_REPORT open the question, so an OK that is not for the first is for
    // the second.
    if (name == PRIVACY_OK && m_choice == INQUIRY)
        launchSupportURL1();
    else if (name == PRIVACY_OK)
        launchSupportURL2();
}

void CCBSceneEtcSupport::pressedBack(Object* sender, unsigned event)
{
    // Runs whether or not the question is open. The menu is visible and the hold lifted before the
    // base class handles the way back.
    closeQuestion();
    PageScreen::pressedBack(sender, event);
}

// ---- The gems

static constexpr char LOADED[] = "SceneLoadFinish";

CCBSceneEtcGemConfirm::CCBSceneEtcGemConfirm()
    : PageScreen({.marquee = "MQ003011", .readyAfter = {LOADED}, .backTo = SCENE_ETC})
{}

void CCBSceneEtcGemConfirm::bindLayout(LayoutBindings& layout)
{
    PageScreen::bindLayout(layout);
    layout.member("m_ccbBuyGem", m_ccbBuyGem);
    layout.member("m_ccbPresentGem", m_ccbPresentGem);
    layout.member("m_ccbTotalGem", m_ccbTotalGem);
}

void CCBSceneEtcGemConfirm::onEntry()
{
    // LOADED has not been run when the request gives up; the menu is then opened directly through
    // the scene manager.
    request({.api = "load/stonedata",
        .done = [this](QNHttpResponseData& reply) { showGems(reply); },
        .givesUp =
            [](int) {
                CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_ETC);
                return true;
            },
        .checksAssets = true});
}

void CCBSceneEtcGemConfirm::showGems(const QNHttpResponseData& reply)
{
    // The total is worked out here and not read from the reply: 1200 bought and 300 given show as
    // 1500, before the separators are put in.
    const int64_t bought = json::integer(reply.getBody(), "stone"), given = json::integer(reply.getBody(), "fstone");
    const auto show = [](BitmapLabel* label, int64_t gems) {
        label->setText(QNCommon::stringThousandsSeparator(std::to_string(gems)));
    };
    show(m_ccbBuyGem, bought);
    show(m_ccbPresentGem, given);
    show(m_ccbTotalGem, bought + given);
    // The constructor names LOADED in readyAfter, so the page waits for this run. It follows the
    // labels, which have their numbers by then.
    run(LOADED);
}
