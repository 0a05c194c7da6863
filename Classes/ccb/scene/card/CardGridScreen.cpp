/*
 * Carries what the screens with a grid of cards have in common. The grid reports touches,
 * isChoice() filters them, and what passes reaches the screen through tapped() or held(). One
 * pop-up at a time is tracked in m_popUp, and input is held from its opening until its closing
 * timeline has ended. Changes to the picks go through setPicks(), which redraws badges and colours
 * and then tells the screen by onPicksChanged().
 */
#include "ccb/scene/card/CardGridScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "engine/core/Text.h"
#include "save/StoredPlayer.h"

using namespace engine;
using Grid = CCBScenePartsThumbnailListView;

CardGridScreen::CardGridScreen(Style style, List list) : CCBSceneThumbnailList(std::move(style)), m_list(list)
{
    // Only gaps are filled: a background or entry timelines that the screen named itself stay.
    if (!m_style.background)
        m_style.background = BACKGROUND_MENU;
    if (m_style.readyAfter.empty())
        m_style.readyAfter = {CCB_TIMELINE_SCENEIDLE};
}

void CardGridScreen::bindLayout(LayoutBindings& layout)
{
    CCBSceneThumbnailList::bindLayout(layout);
    layout.member("_ccbScrollView", m_ccbScrollView);
    layout.member("_ccbGridWindow", m_ccbGridWindow);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
    layout.member("_ccbButtonBack", m_ccbButtonBack);
    // A layout may lack these three, so the buttons can be null and must be checked before use, as
    // setInputEnabled() does.
    layout.optional("_ccbLabelHaveCnt", m_ccbLabelHaveCnt);
    layout.optional("_ccbButtonOK", m_ccbButtonOK);
    layout.optional("_ccbButtonClear", m_ccbButtonClear);
    layout.control("pressedOK:", &CardGridScreen::pressedOK);
    layout.control("pressedClear:", &CardGridScreen::pressedClear);
    for (const char* timeline : {CCB_TIMELINE_SCENEIDLE, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST,
             CCB_TIMELINE_SCENETOSTATUS, CCB_TIMELINE_SCENEFROMSTATUS})
        layout.timeline(timeline);
}

// ---- Coming and going

void CardGridScreen::onEntry()
{
    m_ccbScrollView->setBottomVias(m_ccbGridWindow->y() - m_ccbScrollView->y() - Grid::COVERED_BY_FOOTER);
    // The bottom margin is set before the list is built, and the scroll bar is fitted after it,
    // once the list has its length.
    buildList();
    setToggleImage(saveStore().getSaveOptionData()->sortTarget);
    showBoxCount(m_ccbLabelHaveCnt);
    fitScrollBar();
    // A screen without an emptyText gets no notice, however empty its list is.
    if (m_list.emptyText && m_ccbScrollView->isEmpty())
        openEmptyNotice();
}

void CardGridScreen::buildList()
{
    m_ccbScrollView->initList(this, m_list.hasRemoveSlot, m_list.mode, m_list.context);
}

// It has no button: the ways out are the screen's own.
void CardGridScreen::openEmptyNotice()
{
    showDialog(m_emptyNotice, ScreenNotice{m_list.emptyTitle, {m_list.emptyText}}.build(this));
}

void CardGridScreen::backScene()
{
    // With a dialog open, back only closes it, and a second press leaves. Without a backTo the
    // press does nothing.
    if (hasOwnDialog())
        closeOwnDialog();
    else if (m_style.backTo)
        setSceneOut(m_style.backTo);
}

void CardGridScreen::onLeaving()
{
    closePopUp();
    if (m_emptyNotice)
        m_emptyNotice->close();
}

void CardGridScreen::showStatus(int inventoryId, bool isHeard)
{
    visitStatus(CCBSceneStatus::createParameterFromInventoryId(inventoryId, getSceneName(), CCB_TIMELINE_SCENEIDLE),
        CCB_TIMELINE_SCENEFROMSTATUS, isHeard);
}

// ---- Input

void CardGridScreen::setInputEnabled(bool on)
{
    setTouchEnabled(on);
    m_ccbScrollView->setTouchEnabled(on);
    for (Button* const button : {m_ccbButtonBack.get(), m_ccbButtonOK.get(), m_ccbButtonClear.get()}) {
        if (button)
            button->setTouchEnabled(on);
    }
}

void CardGridScreen::lockForTutorial()
{
    lockFooter(true);
    m_ccbButtonBack->setEnabled(false);
    if (m_ccbSortButton)
        m_ccbSortButton->setEnabled(false);
    setToggleTutorialMode();
}

bool CardGridScreen::isChoice(const Touch* touch) const
{
    const Rect window({}, m_ccbGridWindow->contentSize());
    // What counts is where the touch began, measured in the window's own coordinates. The grid
    // reaches beyond the window under the bars, so a press that starts there is no choice, even if
    // a thumbnail lies below.
    return takesInput() && !m_ccbScrollView->getMoveFlag() && window.contains(m_ccbGridWindow->toNode(touch->start()));
}

void CardGridScreen::thumbnailTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    if (!isChoice(touch) || sender->m_kind == THUMBNAIL_KIND_EMPTY)
        return;
    // This is set before tapped(), so a screen may use m_chosen there and later in the pop-up's
    // buttons. A long tap doesn't set it, so held() must work with its argument.
    m_chosen = sender;
    tapped(sender);
}

void CardGridScreen::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    if (isChoice(touch) && !sender->isSlot())
        held(sender);
}

void CardGridScreen::held(ThumbnailSprite* thumbnail)
{
    if (thumbnail->m_kind != THUMBNAIL_KIND_CARD)
        return;
    markSeen(thumbnail);
    showStatus(thumbnail->getInventoryId());
}

void CardGridScreen::markSeen(ThumbnailSprite* thumbnail)
{
    // The seen state is saved before the footer counts again, so that its number takes this one
    // into account.
    ThumbnailSprite::saveNewThumbnailShow(thumbnail);
    thumbnail->setGetNew(false);
    thumbnail->hideMark(ThumbnailMark::newlyGot);
    if (m_ccbFooter)
        m_ccbFooter->initCount();
}

void CardGridScreen::fitScrollBar()
{
    m_ccbScrollBar->follow(m_ccbScrollView);
}

// ---- The pop-up

void CardGridScreen::openPopUp(StatusPopUp* popUp, std::string_view timeline)
{
    m_popUp = popUp;
    popUp->setDelegate(this);
    // The pop-up takes no presses while it is coming in;
    // completedPopStatusAnimationSequenceNamed() enables it when the timeline ends.
    popUp->setEnabled(false);
    popUp->runTimeline(timeline);
    holdInput(true);
}

void CardGridScreen::closePopUp()
{
    // This only starts the closing. m_popUp stays set and input stays held until the pop-out
    // timeline has ended, so a screen must not count on either right after the call.
    if (m_popUp)
        m_popUp->popOut();
}

void CardGridScreen::completedPopStatusAnimationSequenceNamed(std::string_view timeline)
{
    if (!m_popUp)
        return;
    if (timeline == CCB_TIMELINE_SCENEPOPOUT) {
        m_popUp = nullptr;
        holdInput(false);
    } else {
        // Any timeline but the pop-out means that the pop-up has arrived, so one opened with the
        // idle timeline is enabled here too.
        m_popUp->setEnabled(true);
    }
}

void CardGridScreen::pressedButtonMiddle(Object*, unsigned)
{
    showStatus(m_chosen->getInventoryId());
}

void CardGridScreen::pressedButtonBottom(Object*, unsigned)
{
    playSe(SE_BACK);
    closePopUp();
}

// ---- Picks

bool CardGridScreen::isPicked(const ThumbnailSprite* thumbnail) const
{
    return std::ranges::count(m_picks, thumbnail) > 0;
}

void CardGridScreen::togglePick(ThumbnailSprite* thumbnail)
{
    // Works on a copy, because setPicks() still needs the old picks in m_picks to take their
    // badges off. With no room left, a new thumbnail isn't added and there is no sound.
    std::vector<ThumbnailSprite*> picks = m_picks;
    if (std::erase(picks, thumbnail) > 0) {
        playSe(SE_BACK);
    } else if (hasRoomForPick()) {
        picks.push_back(thumbnail);
        playSe(SE_TAP);
    }
    setPicks(std::move(picks));
}

void CardGridScreen::setPicks(std::vector<ThumbnailSprite*> picks)
{
    // Nulls go first, so that they take no place: with room for two, {a, null, b, c} becomes {a,
    // b}.
    std::erase(picks, nullptr);
    picks.resize(std::min(picks.size(), m_list.mostPicks));
    // The exchange stores the new picks and loops over the old ones, whose badges must go before
    // the new numbers are shown. From here on hasRoomForPick() and isPicked() speak of the new
    // picks.
    for (ThumbnailSprite* const dropped : std::exchange(m_picks, std::move(picks)))
        Grid::removeBadge(dropped);
    for (ThumbnailSprite* const thumbnail : m_ccbScrollView->getThumbnailList()) {
        // Thumbnails that can't be selected keep the colour they have.
        if (!thumbnail->getUnselected())
            thumbnail->setColor(hasRoomForPick() && !isPicked(thumbnail) ? WHITE : Grid::DIMMED);
    }
    int number = 0;
    // Numbers follow the order of picking and close up: when the first of three is dropped, the
    // second moves from cnt_02.png to cnt_01.png.
    for (ThumbnailSprite* const pick : m_picks)
        Grid::showBadge(pick, format("images/count/cnt_%02d.png", ++number));
    onPicksChanged();
}

void CardGridScreen::pressedClear(Object*, unsigned)
{
    playSe(SE_BACK);
    setPicks({});
}
