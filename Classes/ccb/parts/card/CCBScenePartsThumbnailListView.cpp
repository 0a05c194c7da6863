/*
 * Keeps a scrolling grid of cards, items and special slots, and dresses only the thumbnails in
 * view with pictures. m_thumbnails holds them in order of creation, so the index there is a
 * lasting tag, while m_sortOrderValues holds one record for each listed thumbnail in display
 * order. Sorting and erasing touch only the records. Whatever changes the records first empties
 * the visible range, then lays the grid out again, and draw() moves the range along with the
 * scrolling.
 */
#include "ccb/parts/card/CCBScenePartsThumbnailListView.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/obj/card/ThumbnailSpritePartsEvolutionMaterial.h"
#include "ccb/scene/card/LocalTeams.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/node/Action.h"
#include "framework/QNMasterDataManager.h"
#include "records/MatchlessTeamsData.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"

#include <cmath>

using namespace engine;
using Grid = CCBScenePartsThumbnailListView;
using Mode = SortTargetMode;

LAYOUT_CLASS(CCBScenePartsThumbnailListView);

static constexpr float PITCH = 74;     // from one thumbnail's middle to the next
static constexpr float FIRST_ROW = 98; // below the top, which lies under the screen's bars
static constexpr int BADGE_TAG = -100;

// ---- Building

void CCBScenePartsThumbnailListView::initList(
    ThumbnailSpriteDelegate* delegate, bool removeList, SortTargetMode mode, int context)
{
    // The mode and the saved members are set first, because isListed() and pinOf() read them while
    // the list is created.
    m_sortTargetMode = mode;
    m_savedMembers = LocalTeams::savedMembers();
    // This only appends, so a list that is to be filled afresh needs removeThumbnails() before it.
    createList(delegate, removeList, context);
    calcContentSize();
    setThumbnailParts();
    sortList();
}

void CCBScenePartsThumbnailListView::createList(ThumbnailSpriteDelegate* delegate, bool removeList, int context)
{
    if (removeList)
        addSlot(THUMBNAIL_KIND_REMOVE, delegate, SortPin::removeSlot);
    else if (m_sortTargetMode == Mode::threeTeams || m_sortTargetMode == Mode::wholeTeam)
        addSlot(THUMBNAIL_KIND_REMOVE_ALL, delegate, SortPin::removeSlot);
    addCards(delegate, context);
    if (isCreateListItem())
        addItems(delegate);
    if (context != LIST_BOX)
        return;
    const SavePlayerData player = storedPlayer();
    // One slot for each place still free: a total of 28 with a boxMax of 30 gives two, and a full
    // box gives none.
    for (int place = saveStore().getInventoryTotalNum(); place < player.boxMax; ++place)
        addSlot(THUMBNAIL_KIND_EMPTY, delegate, SortPin::freePlace);
}

void CCBScenePartsThumbnailListView::addSlot(ThumbnailKind kind, ThumbnailSpriteDelegate* delegate, SortPin pin)
{
    addThumbnail(ThumbnailSprite::createNoSpriteInstanceWithInventoryId(kind, NO_CARD), delegate, pin);
}

void CCBScenePartsThumbnailListView::addCards(ThumbnailSpriteDelegate* delegate, int context)
{
    CharacterParameter base = ownedCard(getBaseCard());
    for (const auto& [key, record] : saveStore().getCharacterDatas()) {
        const int id = std::atoi(key.c_str());
        ThumbnailSprite* const card = ThumbnailSprite::createNoSpriteInstanceWithInventoryId(THUMBNAIL_KIND_CARD, id);
        if (!isListed(*card))
            continue;
        // The values are set before addThumbnail(), which works out the sort record from the card
        // as it is at that moment.
        card->setSellCoin(QNCommon::calcSellValue(card->getPrice(), card->getLv(), card->getTotalPlus()));
        if (m_sortTargetMode == Mode::powerUpMaterial) {
            card->setDealExp(QNCommon::calcPowerUpMaterialExp(
                card->getBaseExp(), card->getLv(), card->getRegion(), base.getRegion()));
        } else if (m_sortTargetMode == Mode::awakeningBase) {
            card->setEvolitionParts(ThumbnailSpritePartsEvolutionMaterial::create());
            card->getEvolitionParts()->initializeWithInventoryId(id);
            card->getEvolitionParts()->setDelegate(delegate);
        }
        addThumbnail(card, delegate, pinOf(id, context));
    }
}

void CCBScenePartsThumbnailListView::addItems(ThumbnailSpriteDelegate* delegate)
{
    for (const auto& [key, record] : saveStore().getItemDatas()) {
        ThumbnailSprite* const item =
            ThumbnailSprite::createNoSpriteInstanceWithInventoryId(THUMBNAIL_KIND_ITEM, std::atoi(key.c_str()));
        item->setSellCoin(item->getPrice());
        item->m_isLongTapEnabled = false;
        addThumbnail(item, delegate);
    }
}

void CCBScenePartsThumbnailListView::addThumbnail(
    ThumbnailSprite* thumbnail, ThumbnailSpriteDelegate* delegate, SortPin pin)
{
    // The index in m_thumbnails becomes the tag by which a sort record finds its thumbnail. It has
    // to be set before calcSortOrder(), which gets nothing but the thumbnail and the pin.
    const int tag = static_cast<int>(m_thumbnails.size());
    thumbnail->setDelegate(delegate);
    thumbnail->setUserData(tag);
    thumbnail->setVisible(false);
    addChild(thumbnail, 0, tag);
    m_thumbnails.push_back(thumbnail);
    m_sortOrderValues.push_back(calcSortOrder(*thumbnail, pin));
}

bool CCBScenePartsThumbnailListView::isListed(const ThumbnailSprite& card) const
{
    // Null for a card without a master row, which then passes the material tests instead of being
    // left out.
    const MasterCharacterData* const kind = findMasterCard(card.getSerialId());
    switch (m_sortTargetMode) {
    case Mode::teamMember:
    case Mode::wholeTeam:
        return !kind || !QNMasterDataManager::isMaterialCharacter(kind);
    case Mode::powerUpMaterial:
        return card.getInventoryId() != FIRST_CARD
               && (!kind || !QNMasterDataManager::isLimitBreakMaterialCharacter(kind));
    case Mode::awakeningBase:
    case Mode::limitBreakMaterial:
    case Mode::selling:
        return card.getInventoryId() != FIRST_CARD;
    default:
        return true;
    }
}

// Picks the group a card is pinned to. With three teams and team 1 selected, a card of team 1 is
// inUse, one of team 0 is firstTeam and one of team 2 is thirdTeam. Otherwise LIST_TEAM asks the
// shown team, other contexts ask the saved members and the base card, and LIST_BOX pins no card.
SortPin CCBScenePartsThumbnailListView::pinOf(int inventoryId, int context) const
{
    static constexpr SortPin OTHER_TEAMS[] = {SortPin::firstTeam, SortPin::secondTeam, SortPin::thirdTeam};

    if (context == LIST_THREE_TEAMS) {
        const int team = MatchlessTeamsData::getTeamIndexByInventoryId(inventoryId);
        if (team < 0)
            return SortPin::none;
        return team == MatchlessTeamsData::m_currentSelectedTeamNo ? SortPin::inUse : OTHER_TEAMS[team];
    }
    const bool isInUse = context == LIST_TEAM ? placeInTeam(LocalTeams::shownTeam(), inventoryId) >= 0
                                              : m_savedMembers.contains(inventoryId) || inventoryId == getBaseCard();
    return isInUse && context != LIST_BOX ? SortPin::inUse : SortPin::none;
}

// ---- Thumbnails

std::vector<ThumbnailSprite*> CCBScenePartsThumbnailListView::getThumbnailList() const
{
    // Going through the sort records gives display order and leaves out what was erased.
    std::vector<ThumbnailSprite*> listed;
    for (const SortOrderValue& value : m_sortOrderValues)
        listed.push_back(m_thumbnails[value.tag]);
    return listed;
}

ThumbnailSprite* CCBScenePartsThumbnailListView::findCard(int inventoryId) const
{
    for (ThumbnailSprite* const thumbnail : getThumbnailList()) {
        if (thumbnail->m_kind == THUMBNAIL_KIND_CARD && thumbnail->getInventoryId() == inventoryId)
            return thumbnail;
    }
    return nullptr;
}

bool CCBScenePartsThumbnailListView::isInSavedTeam(const ThumbnailSprite& thumbnail) const
{
    return thumbnail.m_kind == THUMBNAIL_KIND_CARD && m_savedMembers.contains(thumbnail.getInventoryId());
}

void CCBScenePartsThumbnailListView::setSelectable(ThumbnailSprite* thumbnail, bool selectable)
{
    thumbnail->setUnselected(!selectable);
    thumbnail->setColor(selectable ? WHITE : DIMMED);
}

void CCBScenePartsThumbnailListView::showBadge(ThumbnailSprite* thumbnail, const std::string& picture)
{
    static constexpr float INSET = 3;
    static constexpr int ABOVE_MARKS = 100;

    // The old badge goes even when the new picture cannot be created, so no outdated one remains.
    removeBadge(thumbnail);
    Sprite* const badge = Sprite::create(picture);
    if (!badge)
        return;
    thumbnail->loadPicture(); // which gives it its size
    badge->setAnchor({1, 1});
    badge->setPosition(thumbnail->contentSize().width - INSET, thumbnail->contentSize().height - INSET);
    thumbnail->addChild(badge, ABOVE_MARKS, BADGE_TAG);
}

void CCBScenePartsThumbnailListView::removeBadge(ThumbnailSprite* thumbnail)
{
    thumbnail->removeChild(BADGE_TAG);
}

void CCBScenePartsThumbnailListView::pointAtCard(int inventoryId)
{
    static constexpr Point FINGER{25, 25};

    // If the card is not listed this is null, and every listed thumbnail is dimmed.
    ThumbnailSprite* const card = findCard(inventoryId);
    for (ThumbnailSprite* const thumbnail : getThumbnailList())
        setSelectable(thumbnail, thumbnail == card);
    showFinger(card, FINGER);
}

// ---- Leaving some out

void CCBScenePartsThumbnailListView::eraseThumbnails(const std::function<bool(const ThumbnailSprite&)>& isErased)
{
    // The visible range counts places, so it is emptied while they still lead to the thumbnails on
    // view. After the erasing, a removed thumbnail would stay on screen and others would be put
    // away in its stead.
    showRange(0, 0);
    // Only records go. The thumbnails stay in m_thumbnails, which keeps the tags of the remaining
    // records right.
    std::erase_if(m_sortOrderValues, [&](const SortOrderValue& value) { return isErased(*m_thumbnails[value.tag]); });
    calcContentSize();
    layOut();
}

void CCBScenePartsThumbnailListView::eraseFavoritThumbnailSortOrderValue()
{
    eraseThumbnails(&ThumbnailSprite::getFavorite);
}

void CCBScenePartsThumbnailListView::eraseUsingThumbnailSortOrderValue()
{
    eraseThumbnails(&ThumbnailSprite::getUsing);
}

void CCBScenePartsThumbnailListView::eraseHaveNextEvolutionThumbnailSortOrderValue()
{
    // Erases cards whose evolution result lacks materials; thumbnails without evolution parts
    // stay.
    eraseThumbnails([](const ThumbnailSprite& card) {
        return card.getEvolitionParts() && !card.getEvolitionParts()->getEvolutionResultData().hasMaterials;
    });
}

void CCBScenePartsThumbnailListView::eraseCanNotPowerUpThumbnailSortOrderValue()
{
    eraseThumbnails([](const ThumbnailSprite& card) {
        // A card goes when its level is at the maximum and its skill is at its own maximum or
        // below 0. At level 50 of 50 with skill 3 of 5 it stays, as its skill can still rise.
        const bool isGrown = card.getLv() >= card.getLvMaxWithLimitBreak();
        return !card.getIsItem() && isGrown && (card.getSkillLv() == card.getSkillLvMax() || card.getSkillLv() < 0);
    });
}

void CCBScenePartsThumbnailListView::ClearList()
{
    eraseThumbnails([](const ThumbnailSprite&) { return true; });
}

void CCBScenePartsThumbnailListView::removeThumbnails()
{
    // Takes the thumbnails out of the visible range while they are still there. Emptying
    // m_thumbnails then lets the tags start from 0 again.
    ClearList();
    for (ThumbnailSprite* const thumbnail : std::exchange(m_thumbnails, {}))
        thumbnail->removeFromParent();
}

// ---- The order

SortTarget CCBScenePartsThumbnailListView::sortList()
{
    // The stored target is fitted to the current mode first, and if that yields another one,
    // selectSortList() stores it.
    return selectSortList(offeredSortTarget(saveStore().getSaveOptionData()->sortTarget, m_sortTargetMode));
}

void CCBScenePartsThumbnailListView::sortList(SortTarget target)
{
    // Emptied before the sort for the same reason as in eraseThumbnails(): afterwards the places
    // lead to other thumbnails.
    showRange(0, 0);
    m_sortTarget = target;
    sortByTarget(m_sortOrderValues, target);
    layOut();
}

SortTarget CCBScenePartsThumbnailListView::selectSortList(SortTarget target)
{
    // The options are written only when the target changes, but the list is sorted either way.
    if (std::exchange(saveStore().getSaveOptionData()->sortTarget, target) != target)
        saveStore().saveOptionData();
    sortList(target);
    return target;
}

SortTarget CCBScenePartsThumbnailListView::toggleList()
{
    return selectSortList(nextSortTarget(saveStore().getSaveOptionData()->sortTarget, m_sortTargetMode));
}

RefinementTarget CCBScenePartsThumbnailListView::selectRefinementList(RefinementTarget target)
{
    // Only stores the choice; the records and the grid stay as they are.
    saveStore().getSaveOptionData()->refinementTarget = target;
    saveStore().saveOptionData();
    return target;
}

RefinementTarget CCBScenePartsThumbnailListView::toggleRefinementList()
{
    // Relies on items being the last value: the step after it wraps to 0.
    static constexpr int TARGETS = static_cast<int>(RefinementTarget::items) + 1;

    const int stored = static_cast<int>(saveStore().getSaveOptionData()->refinementTarget);
    return selectRefinementList(static_cast<RefinementTarget>((stored + 1) % TARGETS));
}

void CCBScenePartsThumbnailListView::setSortValueFavorite(bool enabled, int tag)
{
    // An erased thumbnail has no record and is left alone. For a listed one the sort value changes
    // at once, its place only at the next sort.
    const auto value = std::ranges::find(m_sortOrderValues, tag, &SortOrderValue::tag);
    if (value == m_sortOrderValues.end())
        return;
    m_thumbnails[tag]->setFavoriteEnabled(enabled);
    (*value)[SortTarget::favourite] = enabled;
}

// ---- Places

int CCBScenePartsThumbnailListView::columnCount() const
{
    return m_isEvolutionMaterialListView ? 1 : 4;
}

void CCBScenePartsThumbnailListView::executeEvolutionMaterialReCalcSortOrder()
{
    m_isEvolutionMaterialListView = !m_isEvolutionMaterialListView;
    // The flag changes the number of columns, hence the height and all positions. layOut() ends by
    // dressing the thumbnails in view again, now in the other style.
    calcContentSize();
    layOut();
}

void CCBScenePartsThumbnailListView::calcContentSize()
{
    if (!container())
        setContainer(Layer::create());
    // Rounds up: in four columns 9 thumbnails give (9 + 3) / 4 = 3 rows, so the height is 98 + 3 *
    // 74 = 320 plus m_bottomVias. An empty list gives 0 rows.
    const int rows = (static_cast<int>(m_sortOrderValues.size()) + columnCount() - 1) / columnCount();
    container()->setContentSize({contentSize().width, FIRST_ROW + rows * PITCH + m_bottomVias});
    showBeginning();
}

void CCBScenePartsThumbnailListView::layOut()
{
    const float left = m_isEvolutionMaterialListView ? 39 : 47;
    for (int place = 0; place < std::ssize(m_sortOrderValues); ++place) {
        const int column = place % columnCount(), row = place / columnCount();
        // Heights count from the bottom, so rows are subtracted from the top. In four columns
        // place 5 is column 1 of row 1: 47 + 74 = 121 from the left and 98 + 74 = 172 below the
        // top.
        thumbnailAt(place)->setPosition(
            left + column * PITCH, container()->contentSize().height - FIRST_ROW - row * PITCH);
    }
    refreshThumbnail();
}

// ---- The window

void CCBScenePartsThumbnailListView::enter()
{
    CCBScenePartsListScrollView::enter();
    scheduleUpdate();
}

void CCBScenePartsThumbnailListView::update(float seconds)
{
    static constexpr float QUIET = 0.05f; // seconds after each sound

    // One clock for the whole grid, from which dress() sets the flashing of thumbnails that come
    // into view.
    m_flashingTime = std::fmod(m_flashingTime + seconds, ThumbnailSprite::FLASHING_PERIOD);
    m_quietTime -= seconds;
    // The last offset is renewed at every update, even a silent one, so the way is that of a
    // single frame.
    const float way = offset().y - std::exchange(m_lastOffset, offset().y);
    if (isTouchMoving() && std::abs(way) > 1 && m_quietTime <= 0) {
        playSe("se/se_01034");
        m_quietTime = QUIET;
    }
}

void CCBScenePartsThumbnailListView::draw()
{
    // Cheap while nothing moves, since showRange() leaves thumbnails alone that stay in the range.
    calcCurrentVisibleArea();
}

void CCBScenePartsThumbnailListView::refreshThumbnail()
{
    // Without this, showRange() would pass over the thumbnails already in view and they would keep
    // their old look.
    showRange(0, 0);
    calcCurrentVisibleArea();
}

void CCBScenePartsThumbnailListView::calcCurrentVisibleArea()
{
    const float scrolled = offset().y - smallestOffset().y;
    const auto rowAt = [&](float belowTop) {
        // Finds the row whose middle is nearest. Unscrolled, the upper edge gives floor(-98 / 74 +
        // 0.5) = -1, which firstOf() clamps to place 0; 300 below it gives floor(202 / 74 + 0.5) =
        // 3.
        return static_cast<int>(std::floor((scrolled + belowTop - FIRST_ROW) / PITCH + 0.5f));
    };
    const auto firstOf = [&](int row) {
        return std::clamp(row * columnCount(), 0, static_cast<int>(m_sortOrderValues.size()));
    };
    // The end is exclusive, so one is added to take in the row at the lower edge.
    showRange(firstOf(rowAt(0)), firstOf(rowAt(contentSize().height) + 1));
}

// Stops the sparkle and the flashing as well as hiding the thumbnail, so that they do not run on
// out of view.
static void putAway(ThumbnailSprite* thumbnail)
{
    thumbnail->setVisible(false);
    thumbnail->hideMark(ThumbnailMark::sparkle);
    for (const Ref<Node>& mark : thumbnail->children())
        mark->stopAction(ThumbnailSprite::FLASHING);
}

// Works only on the difference between the ranges. From 0-16 to 4-20, places 0 to 3 are put away,
// 16 to 19 are dressed and the rest are untouched. Both loops compare with the old range, so it is
// replaced last.
void CCBScenePartsThumbnailListView::showRange(int begin, int end)
{
    for (int place = m_visibleBegin; place < m_visibleEnd; ++place) {
        if (place < begin || place >= end)
            putAway(thumbnailAt(place));
    }
    for (int place = begin; place < end; ++place) {
        if (place < m_visibleBegin || place >= m_visibleEnd)
            dress(thumbnailAt(place));
    }
    m_visibleBegin = begin;
    m_visibleEnd = end;
}

ThumbnailStyle CCBScenePartsThumbnailListView::getStyle() const
{
    return m_isEvolutionMaterialListView ? THUMBNAIL_STYLE_LIST : getStyleFromTarget(m_sortTarget);
}

void CCBScenePartsThumbnailListView::dress(ThumbnailSprite* thumbnail)
{
    m_thumbnailFactory.createThumbnailSprite(getStyle(), thumbnail->getInventoryId(), thumbnail);
    if (thumbnail->getFavorite())
        thumbnail->setFavoriteEnabled(true);
    for (const Ref<Node>& mark : thumbnail->children()) {
        // Moves a newly dressed mark to the shared time, so that it flashes in step with those
        // already in view.
        if (Action* const flashing = mark->action(ThumbnailSprite::FLASHING)) {
            flashing->step(0);
            flashing->step(m_flashingTime);
        }
    }
}
