/*
 * Shows a list of rivals handed over as an array of dictionaries, lets it be sorted, and reports
 * the chosen one. reloadContainer() keeps the array, contentMakeData() copies its entries into the
 * content, and createAllCell() makes a row and a set of sort values for each entry. Row and values
 * are tied by the tag, the entry's place in the content. Buttons start switched off, so touch has
 * to be enabled after the rows have been built.
 */
#include "ccb/parts/friend/CCBScenePartsListRival.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/base/CCBSceneButtonList.h"
#include "common/QNCommon.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonRival);
LAYOUT_CLASS(CCBScenePartsListRival);

static constexpr int LEADER_TAG = 1000;

// ---- The row

void CCBScenePartsButtonRival::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbUserRank", m_ccbUserRank);
    layout.member("m_ccbUserName", m_ccbUserName);
    layout.member("m_ccbThumbnail", m_ccbThumbnail);
    layout.member("m_ccbButton", m_ccbButton);
    layout.member("m_ccbBattleCount", m_ccbBattleCount);
    layout.member("m_ccbWinCount", m_ccbWinCount);
    layout.member("m_ccbOfferAlert", m_ccbOfferAlert);
    layout.member("m_ccbNodeBattleBefore", m_ccbNodeBattleBefore);
    layout.member("m_ccbNodeBattleAfter", m_ccbNodeBattleAfter);
    layout.member("m_ccbLabelPlayerTitle", m_ccbLabelPlayerTitle);
    layout.control("pressedButton:", &CCBScenePartsButtonRival::pressedButton);
}

void CCBScenePartsButtonRival::show(const Dictionary& rival, ThumbnailSprite* leader)
{
    showText(m_ccbUserName, rival.text("name"));
    showNumber(m_ccbUserRank, rival.integer("rank"));
    showNumber(m_ccbBattleCount, rival.integer("totalBattleCount"));
    showNumber(m_ccbWinCount, rival.integer("winCount"));
    showNode(m_ccbOfferAlert, rival.integer("battleOffer") != 0);
    // Without a picture for the leader the texts above still stand, and getLeader() returns null.
    if (!leader)
        return;
    leader->setFavoriteEnabled(rival.integer("favorite") == 1);
    m_ccbThumbnail->addChild(leader, 0, LEADER_TAG);
}

ThumbnailSprite* CCBScenePartsButtonRival::getLeader() const
{
    return m_ccbThumbnail->child<ThumbnailSprite>(LEADER_TAG);
}

// ---- The list

void CCBScenePartsListRival::reloadContainer(Array* rivals)
{
    // Stored before the reload, which fetches its entries through contentMakeData().
    m_rivals = rivals;
    reloadContainer();
}

void CCBScenePartsListRival::contentMakeData()
{
    // Before the first array arrives the list is simply empty.
    for (int index = 0; m_rivals && index < m_rivals->count(); ++index)
        m_contentArray->append(m_rivals->at(index));
}

void CCBScenePartsListRival::createAllCell()
{
    removeRows();
    // Goes together with the rows: sortRows() looks up a row for each entry, and a leftover entry
    // would find none.
    m_sortOrderValues.clear();
    for (int index = 0; index < getContentCount(); ++index) {
        auto* const row =
            as<CCBScenePartsButtonRival>(LayoutReader::read("interface/sceneparts/CCBScenePartsButtonRival.ccbi"));
        // A row that can't be read leaves a gap at its place and gets no sort values. Sorting
        // closes the gap, since it counts the entries and not the content.
        if (!row)
            continue;
        // Must come before the next line, as it sets the user info read there.
        addRow(row, index);
        const Dictionary& rival = *row->getUserInfo();
        CharacterParameter card = leaderOf(rival);
        m_sortOrderValues.push_back(calcSortOrder(rival, card, index));
        row->show(rival, createLeader(card, index));
        row->m_ccbButton->setTouchEnabled(false);
    }
}

SortOrderValueButtonList CCBScenePartsListRival::calcSortOrder(
    const Dictionary& rival, const CharacterParameter& leader, int tag)
{
    // The order of the values has to fit the keys of SortTargetButtonList, because sortList()
    // passes its target on as a plain number. Keys without a value for rivals hold 0. The tag
    // leads sortRows() back to the row.
    return {tag, {rival.integer("favorite"), 0, 0, leader.getRegion(), leader.getHp(), leader.getAtk(),
                     leader.getHeal(), 0, 0, 0, 0, 0, rival.integer("friend"), rival.integer("rank"),
                     rival.integer("totalBattleCount"), rival.integer("winCount"), rival.integer("battleOffer")}};
}

void CCBScenePartsListRival::sortList(SortTargetButtonList target)
{
    using enum SortTargetButtonList;

    if (target == none)
        return;
    sortRows(m_sortOrderValues, static_cast<int>(target));
    // Covers rank and all keys declared after it. The remaining keys leave the icons' style as it
    // was.
    const bool showsLevel = target == favourite || target == attribute || target >= rank;
    for (CCBScenePartsButtonRival* const row : rows<CCBScenePartsButtonRival>()) {
        if (showsLevel && row->getLeader())
            row->getLeader()->setStyle(THUMBNAIL_STYLE_FAVORITE);
    }
}

void CCBScenePartsListRival::setTouchEnabled(bool on)
{
    RowList::setTouchEnabled(on);
    for (CCBScenePartsButtonRival* const row : rows<CCBScenePartsButtonRival>())
        row->m_ccbButton->setTouchEnabled(on);
    // listener() depends on this flag, so it silences the rows and the leaders' icons together.
    m_isTouchEnabled = on;
}

void CCBScenePartsListRival::setDebug(bool)
{
    // Goes by tag, so after sorting the seven rows left need not be the top ones. The argument is
    // ignored; each call flips the state.
    for (CCBScenePartsButtonRival* const row : rows<CCBScenePartsButtonRival>())
        row->setVisible(m_isDebug || row->tag() < 7);
    m_isDebug = !m_isDebug;
}

void CCBScenePartsListRival::pressedListButton(CCBScenePartsListButton* row)
{
    // Used just as a test for touch and delegate: its type knows no selectRival(), so the call
    // goes through m_delegate.
    if (listener())
        m_delegate->selectRival(row->getUserInfo(), row->getUserTag());
}
