/*
 * Lets the player choose one helper for the chosen quest. The candidates are shown from the list
 * at hand or loaded first, and both ways meet in showCandidates. A tap opens a pop-up for the
 * helper, kept in m_shownHelper, and its top button stores the choice in DungeonSelect and leaves.
 * With g_bMatchLessFlag set, the choice belongs to one team of a three-team quest and the way
 * leads back to that quest's screen. This flag and the team index must be set before onEntry and
 * last until the destructor.
 */
#include "ccb/scene/quest/CCBSceneQuestFriendHelp.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "common/QNCommon.h"
#include "framework/VKResourceManager.h"
#include "puzzle/PuzzleManager.h"
#include "records/DungeonSelect.h"
#include "records/FriendList.h"
#include "save/CharacterParameter.h"

#include <cmath>

using namespace engine;

LAYOUT_CLASS(CCBSceneQuestFriendHelp);

static constexpr char DATA_LOAD[] = "SceneDataLoad";

void CCBSceneQuestFriendHelp::setMatchLessState(int team)
{
    g_bMatchLessFlag = true;
    g_nTeamIndex = team;
}

void CCBSceneQuestFriendHelp::clearMatchLessState()
{
    g_bMatchLessFlag = false;
    g_nTeamIndex = -1;
}

// Only the end of CCB_TIMELINE_SCENEIN makes the screen ready, not that of DATA_LOAD, which merely
// starts the request.
CCBSceneQuestFriendHelp::CCBSceneQuestFriendHelp()
    : CCBSceneButtonList({.marquee = "MQ000211", .readyAfter = {CCB_TIMELINE_SCENEIN}})
{}

// Also when an error has led away from the status screen that covered it.
CCBSceneQuestFriendHelp::~CCBSceneQuestFriendHelp()
{
    clearMatchLessState();
}

void CCBSceneQuestFriendHelp::bindLayout(LayoutBindings& layout)
{
    CCBSceneButtonList::bindLayout(layout);
    bindList(layout);
    layout.member("m_ccbScenePartsPopStatus", m_ccbScenePartsPopStatus);
    layout.member("m_ccbBackButton", m_ccbButtonBack);
    layout.member("m_ccbAreaBg", m_ccbAreaBg);
    layout.member("m_ccbAreaSpBg", m_ccbAreaSpBg);
    layout.member("_reloadButton", m_reloadButton);
    layout.member("_ccbUpdateCountNode", m_ccbUpdateCountNode);
    layout.member("_ccbUpdateCountText", m_ccbUpdateCountText);
    layout.control("pressedSoat:", &CCBSceneQuestFriendHelp::pressedSoat);
    layout.control("pressedReloadButton:", &CCBSceneQuestFriendHelp::pressedReloadButton);
    for (const char* timeline : {DATA_LOAD, CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST,
             CCB_TIMELINE_SCENETOSTATUS, CCB_TIMELINE_SCENEFROMSTATUS})
        layout.timeline(timeline);
}

void CCBSceneQuestFriendHelp::onEntry()
{
    static constexpr int FEWEST_GUESTS = 5;

    // update and setInputEnabled use m_list without a check, so it is taken before anything is
    // scheduled or held.
    m_list = as<CCBScenePartsListFriendHelp>(m_ccbScrollView->container());
    m_list->setDelegate(this);
    m_ccbScenePartsPopStatus->setDelegate(this);
    m_ccbScenePartsPopStatus->setEnabled(false);
    chosenQuest::showBackground(m_ccbAreaBg, m_ccbAreaSpBg);
    beginSorting(keepSortTarget);
    scheduleUpdate();

    m_isTutorial = getTutorialStep() == LESSON_AWAKENED;
    if (m_isTutorial || g_bMatchLessFlag)
        lockFooter(true);
    if (m_isTutorial)
        beginLesson();

    // Both conditions are needed to skip the request: with 4 guests, or with an update due, the
    // candidates are loaded even if there are some to show.
    if (FriendHelpList::getJointStruggleCount() >= FEWEST_GUESTS && !FriendListManager::isUpdate())
        showCandidates();
    else
        run(DATA_LOAD);
}

void CCBSceneQuestFriendHelp::setInputEnabled(bool on)
{
    CCBSceneButtonList::setInputEnabled(on);
    m_list->setTouchEnabled(on);
    m_reloadButton->setTouchEnabled(on);
}

// ---- The candidates

void CCBSceneQuestFriendHelp::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneButtonList::completedAnimationSequenceNamed(timeline);
    if (timeline == DATA_LOAD)
        loadCandidates();
}

void CCBSceneQuestFriendHelp::loadCandidates()
{
    request({.api = "load/userfriendlist",
        .done = [this](QNHttpResponseData& reply) { takeCandidates(reply); },
        .failed = FriendListManager::timerClear, // The server takes new friends for told.
        .givesUp =
            [this](int) {
                // Without candidates there is nothing to choose here, so giving up leads back to
                // the areas.
                backToAreas();
                return true;
            },
        .checksAssets = true});
}

void CCBSceneQuestFriendHelp::takeCandidates(QNHttpResponseData& reply)
{
    FriendListManager::reload(QNCommon::getServerClock(), &reply);
    // The waiting time starts only after a reload that the player asked for, so the first load
    // leaves the button usable.
    if (std::exchange(m_isReloading, false)) {
        m_reloadRest = static_cast<float>(FriendListManager::reloadButtonEnableAtTime);
        showReloadRest();
    }
    // Friends are taken out after reload(), which fills the lists, and before the rows are built
    // from them.
    if (m_isTutorial)
        FriendHelpList::deleteFriend();
    showCandidates();
}

void CCBSceneQuestFriendHelp::showCandidates()
{
    // The rows must exist before they can be sorted, and the scroll bar follows the finished list.
    // CCB_TIMELINE_SCENEIN comes last, because its end lets touches in.
    m_list->reloadContainer();
    m_list->callMenuSceneIn(CCBScenePartslListContainer::AT_ONCE);
    m_list->sortList(m_sortTarget);
    m_ccbScrollBar->follow(m_ccbScrollView);
    run(CCB_TIMELINE_SCENEIN);
}

void CCBSceneQuestFriendHelp::pressedReloadButton(Object*, unsigned)
{
    playSe(SE_TAP);
    m_isReloading = true;
    // Shuts input until showCandidates has run its timeline to the end. From here the path is that
    // of the first load; only m_isReloading tells them apart.
    setReady(false);
    m_list->clear();
    run(DATA_LOAD);
}

void CCBSceneQuestFriendHelp::update(float seconds)
{
    m_list->myUpdate(seconds);
    if (m_reloadRest <= 0)
        return;
    // The step that reaches zero or passes it is still shown, which enables the button. From 0.01
    // with a frame of 0.016 the rest becomes -0.006, and the next frame returns above.
    m_reloadRest -= seconds;
    showReloadRest();
}

void CCBSceneQuestFriendHelp::showReloadRest()
{
    m_reloadButton->setEnabled(m_reloadRest <= 0);
    m_ccbUpdateCountNode->setVisible(m_reloadRest > 0);
    // Rounded up, so 2.1 seconds show as 3 and the count never reads 0 while the button is shut.
    // lround makes it a whole number, since to_string would print a float with six decimals.
    m_ccbUpdateCountText->setText(std::to_string(std::lround(std::ceil(m_reloadRest))));
}

// ---- Their order

// Helpers have no date of registration.
SortTargetButtonList CCBSceneQuestFriendHelp::orderAfter(SortTargetButtonList target) const
{
    using enum SortTargetButtonList;
    static constexpr std::array STEPS{favourite, rarity, type, lastLogin, attribute, hp, attack, heal};

    // The steps form a ring of 8: heal at index 7 gives (7 + 1) % 8 = 0, favourite. A target that
    // isn't in it is found at 8 and gives 9 % 8 = 1, rarity.
    return STEPS[(std::ranges::find(STEPS, target) - STEPS.begin() + 1) % STEPS.size()];
}

void CCBSceneQuestFriendHelp::answerButton(const std::string& name)
{
    // The guide gets the button first; a name that it doesn't take is tried as a sort button.
    if (!m_guide.closeAt(name))
        answerSortButton(name);
}

// ---- The choice

void CCBSceneQuestFriendHelp::selectFriendHelp(Dictionary* helper, int)
{
    // A touch that scrolls the list is not a choice.
    if (!m_ccbScrollView->getMoveFlag())
        openPopUp(helper);
}

bool CCBSceneQuestFriendHelp::isOnButtons(const Touch* touch) const
{
    // The bounding box is in the coordinates of the button's parent, so the touch is converted to
    // those and not to the button's own. Thumbnails ask this so that a touch on a button doesn't
    // also count for the row beneath it.
    const Point onReload = m_reloadButton->parent()->toNode(touch->point());
    return isTouchSortButton(touch) || isTouchBackButton(touch) || m_reloadButton->boundingBox().contains(onReload);
}

void CCBSceneQuestFriendHelp::thumbnailTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    if (!isOnButtons(touch))
        selectFriendHelp(m_list->getButtonTag(sender->userData())->getUserInfo(), sender->userData());
}

void CCBSceneQuestFriendHelp::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    if (!isOnButtons(touch) && !m_ccbScrollView->getMoveFlag())
        showLeaderOf(*m_list->getButtonTag(sender->userData())->getUserInfo());
}

void CCBSceneQuestFriendHelp::openPopUp(Dictionary* helper)
{
    playSe(SE_TAP);
    m_shownHelper = helper;
    CharacterParameter leader = leaderOf(*helper);
    m_ccbScenePartsPopStatus->setParameter(&leader, helper->text("name"), helper->text("userId"));
    m_ccbScenePartsPopStatus->popIn();
    // Held until the pop-up's closing timeline has ended, see
    // completedPopStatusAnimationSequenceNamed, so the list takes no touches while it is still
    // going out.
    holdInput(true);
}

void CCBSceneQuestFriendHelp::closePopUp()
{
    // Cleared at once, not after the animation, so that a second press of the top or middle button
    // while the pop-up goes out does nothing.
    m_shownHelper = nullptr;
    m_ccbScenePartsPopStatus->popOut();
}

void CCBSceneQuestFriendHelp::completedPopStatusAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline == CCB_TIMELINE_SCENEPOPOUT)
        holdInput(false);
}

void CCBSceneQuestFriendHelp::pressedButtonTop(Object*, unsigned)
{
    if (!m_shownHelper)
        return;
    playSe(SE_TAP);
    // The helper has to be stored before closePopUp, which clears m_shownHelper.
    if (g_bMatchLessFlag)
        DungeonSelect::setMatchLessGuestData(g_nTeamIndex, m_shownHelper);
    else
        DungeonSelect::geustData = m_shownHelper;
    closePopUp();
    leaveFor(g_bMatchLessFlag ? SCENE_MATCHLESS_QUEST_TOP : SCENE_QUEST_START_CHECK, {.in = CCB_TIMELINE_SCENEIN});
}

void CCBSceneQuestFriendHelp::pressedButtonMiddle(Object*, unsigned)
{
    if (m_shownHelper)
        showLeaderOf(*m_shownHelper);
}

void CCBSceneQuestFriendHelp::pressedButtonBottom(Object*, unsigned)
{
    playSe(SE_BACK);
    closePopUp();
}

void CCBSceneQuestFriendHelp::onReturn()
{
    // Coming back from the screen that covered this one, the pop-up takes touches again only if a
    // helper is still shown in it.
    m_ccbScenePartsPopStatus->setEnabled(m_shownHelper != nullptr);
}

// ---- The tutorial

void CCBSceneQuestFriendHelp::beginLesson()
{
    // The list names Control* because the three members needn't share a type, and a braced list
    // couldn't deduce a common one.
    for (Control* const button : std::initializer_list<Control*>{m_ccbButtonBack, m_ccbSortButton, m_reloadButton})
        button->setEnabled(false);
    m_guide.say(this, this, "クエストには、援軍として\n他の軍のユニットを１名だけ\n連れて行くことができます！",
        CCBNaviCharactor::FACE_FIGHT);
    holdInput(true);
}

void CCBSceneQuestFriendHelp::completeNaviCharaControlerClose(CCBNaviCharaControler*)
{
    holdInput(false);
}

// ---- Leaving

void CCBSceneQuestFriendHelp::pressedBack(Object*, unsigned)
{
    // Back closes what lies on top first: a dialog, then the pop-up, and only then the screen. A
    // quest that is no longer open leads to the map without returnToItsAreas, since its areas
    // can't be played now.
    if (hasOwnDialog()) {
        CCBSceneButtonList::pressedBack(nullptr, BACK_KEY);
    } else if (m_shownHelper) {
        pressedButtonBottom(nullptr, BACK_KEY);
    } else if (takesInput()) {
        playSe(SE_BACK);
        if (QNCommon::releaseQuestId(DungeonSelect::questId) != QNCommon::QUEST_OPEN)
            leaveFor(SCENE_QUEST, {.in = CCB_TIMELINE_SCENEIN});
        else if (g_bMatchLessFlag)
            leaveFor(SCENE_MATCHLESS_QUEST_TOP, {.in = CCB_TIMELINE_SCENEIN});
        else
            backToAreas();
    }
}

void CCBSceneQuestFriendHelp::backToAreas()
{
    chosenQuest::returnToItsAreas();
    leaveFor(SCENE_QUEST, {.out = CCB_TIMELINE_SCENEOUT, .in = "SceneFromFriendHelp"});
}

void CCBSceneQuestFriendHelp::pressedFooterMenu(Object* sender)
{
    // The sender carries the name of the scene file; anything but a string is ignored.
    const auto* const file = as<String>(sender);
    if (!file)
        return;
    PuzzleManager::m_TransitionFlag = 0;
    leaveFor(file->text(), {.out = CCB_TIMELINE_SCENEOUTQUEST,
                               .in = file->text() == SCENE_QUEST ? CCB_TIMELINE_SCENEIN : CCB_TIMELINE_SCENEINQUEST});
}

void CCBSceneQuestFriendHelp::leaveFor(std::string_view file, Way way)
{
    setSceneOut(file, std::move(way));
    // The rows go out only if the exit has really begun, or the screen would stay with an empty
    // list.
    if (isLeaving())
        m_list->callMenuSceneOut(CCBScenePartslListContainer::AT_ONCE);
}

// The battle's files load while the player checks his team.
void CCBSceneQuestFriendHelp::onExit()
{
    dropPicture(m_ccbAreaBg);
    // Any other way out frees the battle's files, the way back to the three-team screen included.
    if (m_nextSceneFile == SCENE_QUEST_START_CHECK)
        VKResourceManager::getInstance()->readBattleResource();
    else
        VKResourceManager::getInstance()->freeBattleResource();
}
