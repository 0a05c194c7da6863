/*
 * Builds and sorts the rows that lists of other players have in common. createAllCell() clears the
 * old rows, makes one per dictionary and sets the note beneath; createRow() fills in name, rank
 * and leader and leaves the rest to the derived list's fillRow(). Sort values are collected on the
 * way, and sortList() later uses them to move the rows without rebuilding them.
 */
#include "ccb/parts/friend/PlayerList.h"

#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "ccb/scene/base/CCBSceneButtonList.h"
#include "common/QNCommon.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"

using namespace engine;

CCBScenePartsButtonFriend* PlayerList::getButtonTag(int tag) const
{
    return child<CCBScenePartsButtonFriend>(tag);
}

void PlayerList::setButtonsTouchEnabled(bool on)
{
    for (CCBScenePartsButtonFriend* const row : rows<CCBScenePartsButtonFriend>())
        row->m_ccbButton->setTouchEnabled(on);
}

// ---- Building

void PlayerList::clear()
{
    removeRows();
    // Emptied with the rows, because sortRows() expects a row for each entry.
    m_sortOrderValues.clear();
}

void PlayerList::createAllCell()
{
    clear();
    for (int index = 0; index < getContentCount(); ++index)
        createRow(index);
    addNote(m_note, 12);
}

void PlayerList::createRow(int index)
{
    Dictionary* const player = content(index);
    CCBScenePartsButtonFriend* const row = CCBScenePartsButtonFriend::readObjFile();
    // Left out before anything is recorded, so sorting never looks for a missing row.
    if (!row || !row->m_ccbButton)
        return;
    addRow(row, index);
    row->setPlayer(player->text("name"), player->integer("rank"));
    row->m_ccbButton->setTouchPriority(row->m_ccbButton->touchPriority() + 1); // after the leader's icon

    CharacterParameter card = leaderOf(*player);
    m_sortOrderValues.push_back(calcSortOrder(*player, card, index));
    // An unknown card gives no icon, but the player still has a row and sort values.
    if (ThumbnailSprite* const leader = createLeader(card, index)) {
        leader->setStyle(THUMBNAIL_STYLE_LV_DEFAULT);
        leader->setFavoriteEnabled(player->integer("favorite") == 1);
        row->setLeader(leader);
    }
    // Comes last, so a derived list can override what was set above.
    fillRow(*row, *player);
}

// ---- Sorting

static std::optional<ThumbnailStyle> styleOf(SortTargetButtonList target)
{
    using enum SortTargetButtonList;
    // Keys not listed here, such as rank, have no style and leave the icons as they are.
    static const std::map<SortTargetButtonList, ThumbnailStyle> STYLES = {{favourite, THUMBNAIL_STYLE_FAVORITE},
        {lastLogin, THUMBNAIL_STYLE_FAVORITE}, {attribute, THUMBNAIL_STYLE_FAVORITE}, {hp, THUMBNAIL_STYLE_HP},
        {attack, THUMBNAIL_STYLE_ATK}, {heal, THUMBNAIL_STYLE_HEAL}, {rarity, THUMBNAIL_STYLE_RARITY},
        {type, THUMBNAIL_STYLE_CHARATYPE}};
    const auto found = STYLES.find(target);
    return found == STYLES.end() ? std::nullopt : std::optional(found->second);
}

void PlayerList::sortList(SortTargetButtonList target)
{
    if (target == SortTargetButtonList::none)
        return;
    sortRows(m_sortOrderValues, static_cast<int>(target));
    const std::optional<ThumbnailStyle> style = styleOf(target);
    for (CCBScenePartsButtonFriend* const row : rows<CCBScenePartsButtonFriend>()) {
        // The rows have moved by now; this just makes the icon show the value they were sorted by.
        if (style && row->getLeader())
            row->getLeader()->setStyle(*style);
    }
}
