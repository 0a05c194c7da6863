/*
 * Builds the library's tiles in the order of their numbers and narrows them to one choice.
 * addTiles makes the tiles and keeps a copy of the full order in m_allTiles; refine starts from
 * that copy each time, so choices can follow each other without making tiles anew. After initList
 * a call of refine is still needed, whereas createListEx makes the tiles of one choice, loads
 * their pictures and refines in one go.
 */
#include "ccb/parts/etc/CCBScenePartsListEtcReference.h"

#include "ccb/LayoutClass.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "protocol/ProgressStates.h"
#include "save/StoredPlayer.h"

#include <bit>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListEtcReference);

// Serial ids by library number. Of those that share one the first counts.
static std::map<int, std::string> inLibraryOrder(const picojson::object& rows)
{
    static constexpr int UNLISTED = -1;

    std::map<int, std::string> listed;
    for (const auto& [serialId, row] : rows) {
        // Unlisted rows are dropped before numbers are compared, so they can't take the place of a
        // listed row with the same number.
        if (json::integer(json::object(row), "library_flag") != UNLISTED)
            listed.emplace(json::integer(json::object(row), "no"), serialId);
    }
    return listed;
}

static bool hasAttribute(int region, RefinementTarget target)
{
    static constexpr int ATTRIBUTES[] = {0, 0x02, 0x01, 0x04, 0x10, 0x08}; // by target; 0 for any

    const size_t index = static_cast<size_t>(target);
    // A target of 0 or past the end of the table asks for no attribute and lets every region pass.
    // Target 3 wants 0x04: a region of 0x06 has that bit and passes, 0x03 doesn't.
    const int wanted = index < std::size(ATTRIBUTES) ? ATTRIBUTES[index] : 0;
    return wanted == 0 || (region & wanted) != 0;
}

void CCBScenePartsListEtcReference::initList(ThumbnailSpriteDelegate* delegate)
{
    // For addTiles, all means all cards; the items come from another table and need a call of
    // their own.
    addTiles(delegate, RefinementTarget::all);
    addTiles(delegate, RefinementTarget::items);
}

void CCBScenePartsListEtcReference::createListEx(ThumbnailSpriteDelegate* delegate, RefinementTarget shown)
{
    addTiles(delegate, shown);
    for (ThumbnailSprite* const tile : getThumbnailList())
        tile->loadPicture();
    refine(shown);
}

void CCBScenePartsListEtcReference::removeListEx()
{
    // The copy goes together with the tiles, or a later refine would bring back entries of removed
    // ones.
    removeThumbnails();
    m_allTiles.clear();
}

void CCBScenePartsListEtcReference::addTiles(ThumbnailSpriteDelegate* delegate, RefinementTarget shown)
{
    const bool areItems = shown == RefinementTarget::items;
    for (const auto& [number, serialId] :
        inLibraryOrder(areItems ? master().getItemDatas() : master().getCharacterDatas())) {
        if (areItems)
            addItem(serialId, delegate);
        else if (hasAttribute(findMasterCard(serialId)->region, shown))
            addCard(serialId, delegate);
    }
    // Taken after each pass, so after the second call in initList it holds the cards and the
    // items.
    m_allTiles = m_sortOrderValues;
}

// The question marks follow each other as the attributes' bits do.
static int questionKind(int region)
{
    // The lowest set bit decides: region 0x04 is two kinds after blue, and 0x06 only one. A region
    // of 0 counts 32 zeros, which the limit below brings back to the last kind.
    const int kind = THUMBNAIL_KIND_QUESTION_BLUE + std::countr_zero(static_cast<unsigned>(region));
    return std::min<int>(kind, THUMBNAIL_KIND_QUESTION_SHINE);
}

void CCBScenePartsListEtcReference::addCard(const std::string& serialId, ThumbnailSpriteDelegate* delegate)
{
    static constexpr int ENEMY_ONLY = 1; // Who only ever is an enemy counts as soon as he was met.

    const MasterCharacterData& card = *findMasterCard(serialId);
    SaveCharacterLibraryData entry;
    // Any entry at all shows the card itself; its state only decides between colour and grey.
    // Without an entry the question mark still tells the attribute.
    if (saveStore().getCharacterLibraryData(serialId, &entry))
        addTile(THUMBNAIL_KIND_CARD, serialId, delegate, entry.state == LIBRARY_OWNED || card.enemy_only == ENEMY_ONLY);
    else
        addTile(questionKind(card.region), serialId, nullptr, false);
}

void CCBScenePartsListEtcReference::addItem(const std::string& serialId, ThumbnailSpriteDelegate* delegate)
{
    SaveItemLibraryData entry;
    saveStore().getItemLibraryData(serialId, &entry);
    // Items go by their state and not by whether an entry was found, so an entry that is still
    // unknown gets a question mark too.
    if (entry.state != LIBRARY_UNKNOWN)
        addTile(THUMBNAIL_KIND_ITEM, serialId, delegate, entry.state == LIBRARY_OWNED);
    else
        addTile(THUMBNAIL_KIND_QUESTION_ITEM, serialId, nullptr, false);
}

// Question marks have no delegate: taps on them are not reported.
void CCBScenePartsListEtcReference::addTile(
    int kind, const std::string& serialId, ThumbnailSpriteDelegate* delegate, bool isOwned)
{
    ThumbnailSprite* const tile = ThumbnailSprite::createNoSpriteInstanceWithSerialId(kind, serialId);
    tile->setIsAlreadyGet(isOwned);
    // Question marks count as not owned either, but having no delegate they keep their own colour.
    if (delegate && !isOwned)
        tile->setColor(DIMMED);
    addThumbnail(tile, delegate);
}

static bool passes(const ThumbnailSprite& tile, RefinementTarget target)
{
    // Items and cards never show together: an item passes only when items are asked for, and then
    // no card does.
    if (tile.getIsItem() || target == RefinementTarget::items)
        return tile.getIsItem() && target == RefinementTarget::items;
    return hasAttribute(tile.getRegion(), target);
}

void CCBScenePartsListEtcReference::refine(RefinementTarget shown)
{
    ClearList();
    // The last choice erased entries from this list, so it is filled up again before the new one
    // is applied.
    m_sortOrderValues = m_allTiles;
    eraseThumbnails([=](const ThumbnailSprite& tile) { return !passes(tile, shown); });
}
