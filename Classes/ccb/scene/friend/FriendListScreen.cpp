/*
 * Shows the player's friends as a sortable list and hands the chosen one to choose(), which the
 * derived screen defines. On entry the list comes from the held records, or from the server first
 * if those are due for renewal; both paths meet in sceneInFirst(). Filling, sorting and counting
 * happen together in fillList(), which showFriends() also uses to refresh the list in place. Taps
 * count only while input is taken and the list is not moving.
 */
#include "ccb/scene/friend/FriendListScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "records/FriendList.h"
#include "save/StoredPlayer.h"

using namespace engine;

FriendListScreen::FriendListScreen(const char* marquee, SortTargetButtonList& keptOrder)
    : SocialScreen(marquee),
      m_keptOrder(keptOrder)
{}

void FriendListScreen::bindLayout(LayoutBindings& layout)
{
    SocialScreen::bindLayout(layout);
    bindList(layout);
    layout.member("_ccbLabelHaveCnt", m_ccbLabelHaveCnt);
    layout.control("pressedSoat:", &FriendListScreen::pressedSoat);
}

void FriendListScreen::onEntry()
{
    m_list = as<CCBScenePartsListFriendList>(m_ccbScrollView->container());
    m_list->setDelegate(this);
    // m_keptOrder is a reference to storage outside the screen, so the order outlives it; the mail
    // screen passes a static member.
    beginSorting(m_keptOrder);
    if (FriendListManager::isUpdate())
        loadFriends();
    else
        sceneInFirst();
}

void FriendListScreen::setInputEnabled(bool on)
{
    SocialScreen::setInputEnabled(on);
    m_list->setButtonsTouchEnabled(on);
}

void FriendListScreen::onLeaving()
{
    // On the way to the status screen the list stays as it is, without its exit.
    if (m_nextSceneFile != SCENE_STATUS)
        m_list->callMenuSceneOut(CCBScenePartslListContainer::AT_ONCE);
}

// ---- The friends

void FriendListScreen::loadFriends()
{
    const auto loaded = [this](QNHttpResponseData& reply) {
        // The records must take in the reply before the rows are built from them.
        FriendListManager::reload(QNCommon::getServerClock(), &reply);
        sceneInFirst();
    };
    request({.api = "load/userfriendlist", .done = loaded, .givesUp = thenLeaveFor(menuScene()), .checksAssets = true});
}

void FriendListScreen::sceneInFirst()
{
    fillList();
    m_list->callMenuSceneIn(CCBScenePartslListContainer::AT_ONCE);
}

void FriendListScreen::showFriends()
{
    // The offset runs from smallestOffset().y at the top to 0 at the bottom. With a smallest
    // offset of -500 and an offset of -300 the list is scrolled by 200. If it then shrinks to a
    // smallest offset of -100, the sum of 100 is cut to 0, its new bottom. A list shorter than the
    // view has a positive smallest offset and stays at its top.
    const float scrolled = m_ccbScrollView->offset().y - m_ccbScrollView->smallestOffset().y;
    fillList();
    m_list->callMenuSceneIdle();
    const float top = m_ccbScrollView->smallestOffset().y;
    m_ccbScrollView->setOffset({0, std::max(top, std::min(top + scrolled, 0.f))});
}

void FriendListScreen::fillList()
{
    m_list->reloadContainer();
    m_list->sortList(m_sortTarget);
    // Rebuilt rows have not seen earlier calls of setInputEnabled(), so the present state is
    // applied to them here.
    m_list->setButtonsTouchEnabled(takesInput());
    m_ccbScrollBar->follow(m_ccbScrollView);

    m_ccbLabelHaveCnt->setText(format("%d / %d", m_list->getContentCount(), storedPlayer().friendMax));
    if (m_list->getContentCount() == 0)
        showEmptyNotice("フレンドがいません",
            "ゲストにフレンド申請を送るか、\n友達からIDを教えてもらい、\nフレンドメニューのフレンドを探すから\n"
            "入力しましょう。",
            WHITE);
}

void FriendListScreen::answerButton(const std::string& name)
{
    // Sort buttons are dealt with completely by this call; what remains only closes a dialog.
    if (answerSortButton(name))
        return;
    playSe(SE_TAP);
    closeOwnDialog();
}

// ---- The choice

void FriendListScreen::selectFriendList(CCBScenePartsListButton* row)
{
    if (!takesInput() || m_ccbScrollView->getMoveFlag())
        return;
    playSe(SE_TAP);
    choose(row->getUserInfo());
}

Dictionary* FriendListScreen::touchedFriend(const ThumbnailSprite* leader, const Touch* touch) const
{
    // Touches on the sort and back buttons are excluded, as a friend's picture can lie beneath
    // them.
    if (!takesInput() || m_ccbScrollView->getMoveFlag() || isTouchSortButton(touch) || isTouchBackButton(touch))
        return nullptr;
    return m_list->getButtonTag(leader->userData())->getUserInfo();
}

void FriendListScreen::thumbnailTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    // A tap on the picture counts as a tap on its row, while a long tap shows the leader.
    if (touchedFriend(sender, touch))
        selectFriendList(m_list->getButtonTag(sender->userData()));
}

void FriendListScreen::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    if (const Dictionary* const player = touchedFriend(sender, touch))
        showLeaderOf(*player);
}
