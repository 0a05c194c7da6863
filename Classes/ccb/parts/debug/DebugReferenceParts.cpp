/*
 * Fills a grid with thumbnails from the card and item master tables, coloured by what the save
 * data knows of them, and adds a description to an item's pop-up. initList adds the cards first
 * and the items after them, and only then measures and lays out the content, since both steps need
 * the full set.
 */
#include "ccb/parts/debug/DebugReferenceParts.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "protocol/ProgressStates.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListDebugReference);
LAYOUT_CLASS(CCBScenePartsPopItemStatus);

// ---- The grid

void CCBScenePartsListDebugReference::initList(ThumbnailSpriteDelegate* delegate)
{
    addKinds(THUMBNAIL_KIND_CARD, master().getCharacterDatas(), delegate);
    addKinds(THUMBNAIL_KIND_ITEM, master().getItemDatas(), delegate);
    calcContentSize();
    layOut();
}

// To have met a card is enough only where nobody can own it.
static bool isKnown(ThumbnailKind kind, const std::string& serialId)
{
    static constexpr int FOR_PLAYERS = -1;

    // An item is known in any state but the unknown one. A card has to be owned, or else be met
    // and not meant for players.
    if (kind == THUMBNAIL_KIND_ITEM) {
        SaveItemLibraryData item;
        return saveStore().getItemLibraryData(serialId, &item) && item.state != LIBRARY_UNKNOWN;
    }
    SaveCharacterLibraryData card;
    // The id has to come from the card table, because the row is read without a test.
    const MasterCharacterData* const row = findMasterCard(serialId);
    return saveStore().getCharacterLibraryData(serialId, &card)
           && (card.state == LIBRARY_OWNED || row->enemy_only != FOR_PLAYERS);
}

void CCBScenePartsListDebugReference::addKinds(
    ThumbnailKind kind, const picojson::object& table, ThumbnailSpriteDelegate* delegate)
{
    std::map<int, std::string> byNumber; // Of two with one number, the first stays.
    // The table runs by serial id, so of two rows with number 12 the one with the lower id stays.
    // The map then yields them by rising number.
    for (const auto& [serialId, row] : table)
        byNumber.emplace(json::integer(json::object(row), "no"), serialId);
    for (const auto& [number, serialId] : byNumber) {
        ThumbnailSprite* const thumbnail = ThumbnailSprite::createNoSpriteInstanceWithSerialId(kind, serialId);
        thumbnail->setColor(isKnown(kind, serialId) ? WHITE : DIMMED);
        addThumbnail(thumbnail, delegate);
    }
}

// ---- The pop-up

void CCBScenePartsPopItemStatus::bindLayout(LayoutBindings& layout)
{
    CCBScenePartsPopItemReference::bindLayout(layout);
    layout.member("_ccbLabelText", m_ccbLabelText);
}

void CCBScenePartsPopItemStatus::showKind(const MasterItemData& kind)
{
    CCBScenePartsPopItemReference::showKind(kind);
    m_ccbLabelText->setText(withLineBreaks(kind.text));
    // The height is right only once the text is set, so this comes last. A text at y 200 that is
    // 60 high puts the label at 140, and a longer one pushes it further down.
    m_ccbLabelGetText->setPosition(m_ccbLabelText->x(), m_ccbLabelText->y() - m_ccbLabelText->contentSize().height);
}
