/*
 * Drives a pause menu as a state machine that timelines move on when they end. openMainMenu() pops
 * in the main page. Its buttons for the other pages need State::mainPage, and turnTo() leaves that
 * state at once, so a second tap does nothing. The page's dialogs or option node then stand on the
 * menu until turnBack() leads to the main page again. m_openDialog names the page meanwhile and
 * steers the back key. Leaving the main page by its back button and giving up both end in a report
 * to the delegate.
 */
#include "ccb/parts/battle/CCBScenePartsPopPuzzleMenu.h"

#include "ccb/CCBEdgeToEdge.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/battle/PuzzleOptionNode.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsPopPuzzleMenu);

static constexpr char POP_IN[] = "ScenePopIn", PAGE_IN[] = "SceneMenuIn", PAGE_OUT[] = "SceneMenuOut";
static constexpr char YES[] = "yes", NO[] = "no", GAINS_BACK[] = "get_item_back";

// Defined here, where PuzzleOptionNode is a complete type; the header only declares it.
CCBScenePartsPopPuzzleMenu::~CCBScenePartsPopPuzzleMenu() = default;

void CCBScenePartsPopPuzzleMenu::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbButtonOption", m_ccbButtonOption);
    layout.member("m_ccbButtonGetItem", m_ccbButtonGetItem);
    layout.optional("m_ccbButtonMIssion", m_ccbButtonMIssion);
    layout.member("m_ccbButtonGiveup", m_ccbButtonGiveup);
    layout.optional("m_ccbButtonBack", m_ccbButtonBack);
    layout.member("m_ccbButtonBack2", m_ccbButtonBack2);
    layout.member("m_ccbDungeonName", m_ccbDungeonName);
    layout.member("m_ccbAreaName", m_ccbAreaName);
    layout.member("m_ccbBattleCount", m_ccbBattleCount);
    layout.member("m_ccbLabelMenu2", m_ccbLabelMenu2);
    layout.member("m_ccbNodeBattleCnt", m_ccbNodeBattleCnt);
    layout.control("pressedButtonOption:", &CCBScenePartsPopPuzzleMenu::pressedButtonOption);
    layout.control("pressedButtonGetItem:", &CCBScenePartsPopPuzzleMenu::pressedButtonGetItem);
    layout.control("pressedButtonGiveup:", &CCBScenePartsPopPuzzleMenu::pressedButtonGiveup);
    layout.control("pressedButtonBack:", &CCBScenePartsPopPuzzleMenu::pressedButtonBack);
    layout.control("pressedButtonBack2:", &CCBScenePartsPopPuzzleMenu::pressedButtonBack2);
    for (const char* timeline : {POP_IN, PAGE_IN, PAGE_OUT})
        layout.timeline(timeline);
}

void CCBScenePartsPopPuzzleMenu::enter()
{
    ScenePart::enter();
    scheduleUpdate();
}

void CCBScenePartsPopPuzzleMenu::update(float seconds)
{
    if (m_optionNode)
        m_optionNode->update(seconds);
}

void CCBScenePartsPopPuzzleMenu::completedAnimationSequenceNamed(std::string_view timeline)
{
    // The main page stands after the pop-in and after the way back from a page. Other timelines,
    // such as those of closing and giving up, leave the state as it is.
    if (timeline == POP_IN || timeline == PAGE_OUT)
        m_state = State::mainPage;
    else if (timeline == PAGE_IN)
        m_state = State::page;
}

// ---- The main page

void CCBScenePartsPopPuzzleMenu::openMainMenu(int battleNo, int battleCount, int getCoin, int getExp,
    const std::vector<Ref<PuzzleAddCharacter>>& characters, const std::vector<Ref<PuzzleAddItem>>& items,
    const std::string& areaId, Sprite* advSprite, bool showBattleCount, int giveupLocked)
{
    // The gains are taken over once: what is won later shows only after the next call.
    m_gains = {getCoin, getExp, characters, items};
    m_advSprite = advSprite;
    m_giveupLocked = giveupLocked != 0;

    m_state = State::poppingIn;
    m_openDialog = Page::none;
    Timelines::of(this)->run(POP_IN);
    showText(m_ccbDungeonName, chosenQuest::name());
    showText(m_ccbAreaName, QNCommon::getQuestAreaName(areaId, chosenQuest::area().name));
    showNode(m_ccbNodeBattleCnt, showBattleCount);
    showText(m_ccbBattleCount, showBattleCount ? format("%d/%d", battleNo, battleCount) : "");
}

// Tells nobody; the report to the delegate is the caller's part.
void CCBScenePartsPopPuzzleMenu::close()
{
    m_state = State::closed;
    Timelines::of(this)->run("ScenePopOut");
}

void CCBScenePartsPopPuzzleMenu::pressedButtonBack2(Object*, unsigned)
{
    if (m_state != State::mainPage)
        return;
    playSe(SE_BACK);
    close();
    if (m_delegate)
        m_delegate->closePopUp(this, false);
}

// Does what the open page's own way back does; for the question about giving up that is "no". The
// page is named as soon as it starts to come in, so the key works during that timeline. While a
// page goes, or after giving up, the key ends in pressedButtonBack2(), which drops it.
void CCBScenePartsPopPuzzleMenu::pressedButtonBack(Object* sender, unsigned event)
{
    switch (m_openDialog) {
    case Page::none:
        pressedButtonBack2(sender, event);
        break;
    case Page::options:
        closeOption(m_optionNode);
        break;
    case Page::gains:
        pressedDialogButtonName(GAINS_BACK);
        break;
    case Page::giveUp:
        pressedDialogButtonName(NO);
        break;
    }
}

// ---- The other pages

bool CCBScenePartsPopPuzzleMenu::turnTo(Page page, const char* title)
{
    // On true the caller must add the content of the page, as the timeline is already running; on
    // false it must add nothing.
    if (m_state != State::mainPage)
        return false;
    playSe(SE_TAP);
    m_openDialog = page;
    m_state = State::pageComing;
    showText(m_ccbLabelMenu2, title);
    Timelines::of(this)->run(PAGE_IN);
    return true;
}

void CCBScenePartsPopPuzzleMenu::turnBack()
{
    // Cleared at once, so isOpenDialog() is false while the page is still going. The main page's
    // buttons wait for the end of the timeline.
    m_openDialog = Page::none;
    m_state = State::pageGoing;
    Timelines::of(this)->run(PAGE_OUT);
}

void CCBScenePartsPopPuzzleMenu::pressedButtonOption(Object*, unsigned)
{
    static constexpr int Z_OPTIONS = 100;

    if (!turnTo(Page::options, "オプション"))
        return;
    m_optionNode = PuzzleOptionNode::create();
    addChild(m_optionNode, Z_OPTIONS);
    m_optionNode->openOptionDialog(true, false, false, CCBEdgeToEdge::getEtoEResolutionCenterPostion());
    m_optionNode->setAdvSprite(m_advSprite);
    m_optionNode->setDelegate(this);
}

void CCBScenePartsPopPuzzleMenu::closeOption(OptionNode*)
{
    // The menu has one option node at a time, so the argument is not needed.
    removeChild(m_optionNode);
    m_optionNode = nullptr;
    turnBack();
}

// The height is a share of the screen's: on a screen 1000 high, 0.67 gives y 670 and 0.25 gives y
// 250. The caller adds the items and then opens the dialog.
DialogObj* CCBScenePartsPopPuzzleMenu::addDialog(float height)
{
    const Size screen = CCBEdgeToEdge::getEtoEResolutionSize();
    DialogObj* const dialog = DialogObj::dialogWithFrameNode(this);
    dialog->setDelegate(this);
    dialog->setPosition(screen.width / 2, screen.height * height);
    addChild(dialog);
    return dialog;
}

DialogObj* CCBScenePartsPopPuzzleMenu::addGainsDialog(float height)
{
    DialogObj* const dialog = addDialog(height);
    m_gains.addTo(*dialog);
    return dialog;
}

void CCBScenePartsPopPuzzleMenu::pressedButtonGetItem(Object*, unsigned)
{
    if (!turnTo(Page::gains, "獲得情報"))
        return;
    m_infoDialog = addGainsDialog(0.5f);
    m_infoDialog->addItemButtonGroupSetings({{"戻る", GAINS_BACK, DIALOG_BUTTON_STRONG}}, "button");
    m_infoDialog->open();
}

void CCBScenePartsPopPuzzleMenu::pressedButtonGiveup(Object*, unsigned)
{
    // Tested before turnTo(), which would already start the page. The state is asked as well, so
    // that the refusal sounds only while the main page stands.
    if (m_state == State::mainPage && m_giveupLocked) {
        playSe(SE_REFUSED);
        return;
    }
    if (!turnTo(Page::giveUp, "撤退する"))
        return;
    // Has no buttons of its own; the answer to the question below closes both windows.
    m_backInfoWindow = addGainsDialog(0.67f);
    m_backInfoWindow->open();

    m_infoDialog = addDialog(0.25f);
    addGiveUpQuestion(*m_infoDialog, YES, NO);
    m_infoDialog->open();
}

// Takes the answers of the dialogs and those that the back key stands for. YES gives up; the other
// names lead back to the main page.
void CCBScenePartsPopPuzzleMenu::pressedDialogButtonName(std::string name)
{
    closeDialogs();
    playSe(name == GAINS_BACK ? SE_BACK : SE_TAP);
    if (name != YES) {
        turnBack();
        return;
    }
    m_openDialog = Page::none;
    m_state = State::givenUp;
    Timelines::of(this)->run("SceneMenuExit");
    // Reported last, when the dialogs are closing and the state is set, so the delegate finds
    // isOpenDialog() false.
    if (m_delegate)
        m_delegate->closePopUp(this, true);
}

// They stay as children until they have closed. The next page has dialogs of its own.
void CCBScenePartsPopPuzzleMenu::closeDialogs()
{
    for (DialogObj* const dialog : {m_infoDialog.get(), m_backInfoWindow.get()}) {
        // The page of gains has only the first of the two.
        if (dialog)
            dialog->close();
    }
    m_infoDialog = nullptr;
    m_backInfoWindow = nullptr;
}

void CCBScenePartsPopPuzzleMenu::completeDialogClose(Object* dialog)
{
    // Goes by the argument, since by now m_infoDialog may be null or hold the next page's dialog.
    removeChild(as<Node>(dialog));
}
