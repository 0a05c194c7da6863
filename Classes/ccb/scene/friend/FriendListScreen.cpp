#include "ccb/scene/friend/FriendListScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogItemSortGroupObj.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNSaveDataManager.h"
#include "records/BadgeData.h"
#include "records/FriendList.h"

using namespace engine;

static constexpr char SORT_CLOSE[] = "dialog_sort_close";

// By SortTargetButtonList.
static const std::vector<DialogBtnSeting> SORTS = {{"お気に入り", "dialog_sort_okini"},
    {"最終ログイン", "dialog_sort_login"}, {"登録順", "dialog_sort_touroku"}, {"属性順", "dialog_sort_region"},
    {"HP順", "dialog_sort_hp"}, {"攻撃力順", "dialog_sort_atk"}, {"回復力順", "dialog_sort_heal"},
    {"レアリティ", "dialog_sort_rarity"}, {"武器順", "dialog_sort_charaType"}};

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

// The badge may tell of friends that the held list is too old for.
static bool missesNewFriends()
{
    const auto isNew = [](const GuestUserData& user) { return user.newFriend != 0; };
    return std::ranges::count_if(FriendList::friendlist, isNew) < BadgeData::getNewFriendsCount();
}

void FriendListScreen::onEntry()
{
    m_list = as<CCBScenePartsListFriendList>(m_ccbList->container());
    m_list->setDelegate(this);
    m_ccbList->setListener(this);
    sortBy(m_keptOrder);
    if (FriendListManager::isUpdate() || missesNewFriends())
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
    if (m_nextSceneFile != SCENE_STATUS)
        m_list->callMenuSceneOut(CCBScenePartslListContainer::AT_ONCE);
}

// ---- The friends

void FriendListScreen::loadFriends()
{
    const auto loaded = [this](QNHttpResponseData& reply) {
        if (needsNewAssets(reply))
            return;
        FriendListManager::reload(QNCommon::getServerClock(), &reply);
        sceneInFirst();
    };
    request({.api = "load/userfriendlist", .done = loaded, .givesUp = leaveFor(menuScene())});
}

void FriendListScreen::sceneInFirst()
{
    fillList();
    m_list->callMenuSceneIn(CCBScenePartslListContainer::AT_ONCE);
}

void FriendListScreen::showFriends()
{
    const float scrolled = m_ccbList->offset().y - m_ccbList->smallestOffset().y;
    fillList();
    m_list->callMenuSceneIdle();
    const float top = m_ccbList->smallestOffset().y;
    m_ccbList->setOffset({0, std::max(top, std::min(top + scrolled, 0.f))});
}

void FriendListScreen::fillList()
{
    m_list->reloadContainer();
    m_list->sortList(m_sortTarget);
    m_list->setButtonsTouchEnabled(takesInput());
    m_ccbScrollBar->init(m_ccbList);

    SavePlayerData player;
    QNSaveDataManager::sharedSaveDataManager()->getPlayerData(&player);
    m_ccbLabelHaveCnt->setText(format("%d / %d", m_list->getContentCount(), player.friendMax));
    if (m_list->getContentCount() == 0)
        showEmptyNotice("フレンドがいません",
            "ゲストにフレンド申請を送るか、\n友達からIDを教えてもらい、\nフレンドメニューのフレンドを探すから\n"
            "入力しましょう。",
            WHITE);
}

// ---- Their order

void FriendListScreen::pressedSoat(Object*, unsigned)
{
    playSe(SE_PAGE);
    if (QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->listArrangement == 1)
        openSortDialog();
    else
        sortBy(getSortTargetNext(m_sortTarget));
}

void FriendListScreen::sortBy(SortTargetButtonList target)
{
    m_keptOrder = m_sortTarget = target;
    m_list->sortList(target);
    setSortImage(target);
}

void FriendListScreen::openSortDialog()
{
    DialogObj* const dialog = createSlidingDialog(this);
    m_sortButtons = dialog->addItemSortButtonGroupSetings(SORTS, static_cast<int>(m_sortTarget), "button");
    dialog->addItemString("", "space");
    dialog->addItemButtonGroupSetings({{"閉じる", SORT_CLOSE, DIALOG_BUTTON_STRONG}}, "button");
    open(dialog, SORT_CLOSE);
}

void FriendListScreen::answerButton(const std::string& name)
{
    if (const auto order = std::ranges::find(SORTS, name, &DialogBtnSeting::name); order != SORTS.end()) {
        const int place = static_cast<int>(order - SORTS.begin());
        playSe(SE_TAP);
        m_sortButtons->setSelect(place);
        sortBy(static_cast<SortTargetButtonList>(place));
        return;
    }
    playSe(name == SORT_CLOSE ? SE_BACK : SE_TAP);
    closeOwnDialog();
}

// ---- The choice

void FriendListScreen::selectFriendList(CCBScenePartsListButton* row)
{
    if (!takesInput() || m_ccbList->getMoveFlag())
        return;
    playSe(SE_TAP);
    choose(row->getUserInfo());
}

Dictionary* FriendListScreen::touchedFriend(const ThumbnailSprite* leader, const Touch* touch) const
{
    if (!takesInput() || m_ccbList->getMoveFlag() || isTouchSortButton(touch) || isTouchBackButton(touch))
        return nullptr;
    return m_list->getButtonTag(leader->userData())->getUserInfo();
}

void FriendListScreen::thumbnailTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    if (touchedFriend(sender, touch))
        selectFriendList(m_list->getButtonTag(sender->userData()));
}

void FriendListScreen::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    if (const Dictionary* const player = touchedFriend(sender, touch))
        showLeaderOf(*player);
}
