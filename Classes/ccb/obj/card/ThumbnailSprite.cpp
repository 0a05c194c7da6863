/*
 * Builds thumbnails of cards, items and placeholders, loads their pictures and turns touches into
 * taps and long taps. Most create functions hand a new object to an init method, which takes the
 * values and the kind, then calls loadPicture(), then makes any marks; the order counts, because
 * the picture's path and the marks are worked out from those values. The variants without a
 * picture stop after the values, and loadPicture() can follow later. All thumbnails share one list
 * of loaded card and item pictures. During a touch, m_touch is set as long as a long tap can still
 * come.
 */
#include "ccb/obj/card/ThumbnailSprite.h"

#include "ccb/LayoutClass.h"
#include "ccb/obj/card/ThumbnailSpritePartsEvolutionMaterial.h"
#include "ccb/parts/base/CardLook.h"
#include "common/QNCommon.h"
#include "engine/draw/Texture.h"
#include "engine/input/TouchDispatcher.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(ThumbnailSprite);

std::vector<std::string> ThumbnailSprite::m_useTextureKeyList;

// Null for cards and items, which have pictures of their own.
static const char* placeholderPicture(int kind)
{
    switch (kind) {
    case THUMBNAIL_KIND_EMPTY:
        return "images/parts/thmb_empty.png";
    case THUMBNAIL_KIND_REMOVE:
        return "images/parts/thmb_remove.png";
    case THUMBNAIL_KIND_REMOVE_ALL:
        return "images/parts/thmb_remove_all.png";
    case THUMBNAIL_KIND_OFFICIAL:
        return "images/parts/thmb_official.png";
    case THUMBNAIL_KIND_UNSEEN:
        return "images/parts/thmb_unknown.png";
    case THUMBNAIL_KIND_UNSEEN_M:
        return "images/parts/thmb_unknown_m.png";
    case THUMBNAIL_KIND_QUESTION_BLUE:
        return "images/parts/thmb_question_blue.png";
    case THUMBNAIL_KIND_QUESTION_RED:
        return "images/parts/thmb_question_red.png";
    case THUMBNAIL_KIND_QUESTION_GREEN:
        return "images/parts/thmb_question_green.png";
    case THUMBNAIL_KIND_QUESTION_PURPLE:
        return "images/parts/thmb_question_purple.png";
    case THUMBNAIL_KIND_QUESTION_SHINE:
        return "images/parts/thmb_question_shine.png";
    case THUMBNAIL_KIND_QUESTION_ITEM:
        return "images/parts/thmb_question_item.png";
    case THUMBNAIL_KIND_FRIEND_EMPTY:
        return "images/parts/thmb_friendempty.png";
    case THUMBNAIL_KIND_PANEL_FRAME:
        return "images/parts/thmb_waku.png";
    default:
        return nullptr;
    }
}

// ---- Cards and items

// Runs an initialisation on a new thumbnail.
template <class... A, class... B>
static ThumbnailSprite* make(bool (ThumbnailSprite::*init)(A...), B&&... arguments)
{
    ThumbnailSprite* thumbnail = ThumbnailSprite::create();
    // The argument types are deduced apart from the parameter types, so that createPlaceholder()
    // can pass a ThumbnailKind to an init that takes an int. A failed init gives null.
    return (thumbnail->*init)(std::forward<B>(arguments)...) ? thumbnail : nullptr;
}

ThumbnailSprite* ThumbnailSprite::createWithCharacterParameter(
    CharacterParameter* card, Object* target, bool mainPicture)
{
    return make(&ThumbnailSprite::initWithCharacterParameter, card, target, mainPicture);
}

ThumbnailSprite* ThumbnailSprite::createWithCharacterWithInventoryId(int inventoryId, Object* target, bool mainPicture)
{
    return make(&ThumbnailSprite::initWithInventoryId, inventoryId, target, mainPicture);
}

ThumbnailSprite* ThumbnailSprite::createWithSerialId(const std::string& serialId, Object* target, bool mainPicture)
{
    return make(&ThumbnailSprite::initWithSerialId, serialId, target, mainPicture);
}

ThumbnailSprite* ThumbnailSprite::createItemWithInventoryId(int inventoryId)
{
    return make(&ThumbnailSprite::initItemWithInventoryId, inventoryId);
}

ThumbnailSprite* ThumbnailSprite::createItemWithSerialId(const std::string& serialId)
{
    return make(&ThumbnailSprite::initItemWithSerialId, serialId);
}

ThumbnailSprite* ThumbnailSprite::createNoSpriteInstanceWithInventoryId(
    int kind, int inventoryId, Object* target, bool unused)
{
    ThumbnailSprite* thumbnail = create();
    thumbnail->m_kind = kind;
    thumbnail->setUserObject(target);
    // Any other kind gets no values here, only its kind and the target.
    if (kind == THUMBNAIL_KIND_ITEM) {
        thumbnail->takeOwnedItem(inventoryId);
    } else if (kind == THUMBNAIL_KIND_CARD) {
        CharacterParameter card = ownedCard(inventoryId);
        thumbnail->takeCard(card);
    }
    return thumbnail;
}

ThumbnailSprite* ThumbnailSprite::createNoSpriteInstanceWithSerialId(
    int kind, const std::string& serialId, Object* target, bool unused)
{
    ThumbnailSprite* thumbnail = create();
    thumbnail->m_kind = kind;
    thumbnail->setUserObject(target);
    // Unlike the inventory variant, this one reads every remaining kind as a card.
    if (kind == THUMBNAIL_KIND_ITEM || kind == THUMBNAIL_KIND_QUESTION_ITEM) {
        thumbnail->takeItem(serialId);
    } else {
        CharacterParameter card;
        card.getCharacterParameterFromSerialId(serialId);
        thumbnail->takeCard(card);
    }
    return thumbnail;
}

bool ThumbnailSprite::initWithInventoryId(int inventoryId, Object* target, bool mainPicture)
{
    CharacterParameter card = ownedCard(inventoryId);
    return initWithCharacterParameter(&card, target, mainPicture);
}

bool ThumbnailSprite::initWithCharacterParameter(CharacterParameter* card, Object* target, bool mainPicture)
{
    takeCard(*card);
    if (!initCardPicture(target, mainPicture))
        return false;
    initDecorationSprite();
    return true;
}

bool ThumbnailSprite::initWithSerialId(const std::string& serialId, Object* target, bool mainPicture)
{
    takeMasterCard(serialId);
    return initCardPicture(target, mainPicture);
}

bool ThumbnailSprite::initCardPicture(Object* target, bool mainPicture)
{
    // Set before loadPicture(), because picturePath() picks the main picture or the icon by it.
    m_kind = mainPicture ? THUMBNAIL_KIND_CARD_MAIN : THUMBNAIL_KIND_CARD;
    setUserObject(target);
    return loadPicture();
}

bool ThumbnailSprite::initItemWithInventoryId(int inventoryId)
{
    takeOwnedItem(inventoryId);
    return initItem();
}

bool ThumbnailSprite::initItemWithSerialId(const std::string& serialId)
{
    takeItem(serialId);
    return initItem();
}

bool ThumbnailSprite::initItem()
{
    m_kind = THUMBNAIL_KIND_ITEM;
    if (!loadPicture())
        return false;
    initDecorationSprite();
    return true;
}

// ---- Placeholders

ThumbnailSprite* ThumbnailSprite::createPlaceholder(ThumbnailKind kind)
{
    return make(&ThumbnailSprite::initPlaceholder, kind);
}

ThumbnailSprite* ThumbnailSprite::createWithEmptyFile()
{
    return make(&ThumbnailSprite::initWithEmptyFile);
}

ThumbnailSprite* ThumbnailSprite::createWithQuestionFile(int kind, int number)
{
    return make(&ThumbnailSprite::initWithQuestionFile, kind, number);
}

bool ThumbnailSprite::initPlaceholder(int kind)
{
    m_kind = kind;
    return loadPicture();
}

bool ThumbnailSprite::initWithEmptyFile()
{
    static constexpr int FREE_PLACE = -2;

    setInventoryId(FREE_PLACE);
    return initPlaceholder(THUMBNAIL_KIND_EMPTY);
}

bool ThumbnailSprite::initWithQuestionFile(int kind, int number)
{
    // Relies on the question kinds standing in one unbroken run from BLUE to ITEM.
    const bool isKnown = kind >= THUMBNAIL_KIND_QUESTION_BLUE && kind <= THUMBNAIL_KIND_QUESTION_ITEM;
    if (!initPlaceholder(isKnown ? kind : THUMBNAIL_KIND_QUESTION_SHINE))
        return false;
    // The two labels are made but stay hidden until setStyle() shows them. With the default number
    // 0 there are none.
    if (number > 0) {
        setNo(number);
        initDecorationSpriteForEtcReference();
    }
    return true;
}

void ThumbnailSprite::setEvolitionParts(ThumbnailSpritePartsEvolutionMaterial* parts)
{
    m_evolutionParts = parts;
}

bool ThumbnailSprite::isSlot() const
{
    return m_kind == THUMBNAIL_KIND_EMPTY || m_kind == THUMBNAIL_KIND_REMOVE || m_kind == THUMBNAIL_KIND_REMOVE_ALL;
}

// ---- Pictures

std::string ThumbnailSprite::picturePath() const
{
    // An id of which withoutLetters() leaves nothing has no picture of its own and yields an empty
    // path.
    if (withoutLetters(getSerialId()).empty())
        return {};
    if (getIsItem())
        return itemPicture(getSerialId());
    return cardPicture(getSerialId(), m_kind == THUMBNAIL_KIND_CARD_MAIN ? "main" : "icon");
}

// Comes back true even when no file could be loaded: the thumbnail then has the dummy or an empty
// area, and the flag keeps later calls from trying again.
bool ThumbnailSprite::loadPicture()
{
    static constexpr Size ICON{60, 60};

    if (m_isThubnailSpriteCreated)
        return true;
    m_isThubnailSpriteCreated = true;
    const char* const placeholder = placeholderPicture(m_kind);
    const std::string path = placeholder ? placeholder : picturePath();
    // Only card and item pictures go on the list, so removeUnusedTexture() leaves placeholders and
    // the dummy alone. A missing placeholder doesn't fall back on the dummy but goes straight to
    // the bare area of 60 by 60.
    if (setFile(path)) {
        if (!placeholder)
            setUsedTexture(path);
    } else if (placeholder || !setFile(DUMMY_ICON)) {
        setTextureRect({{}, ICON}); // a place that can still be tapped
    }
    return true;
}

// Several thumbnails can have entered the same path, so it may be removed more than once. Without
// the clearing, the list would keep growing and go on naming pictures already dropped.
void ThumbnailSprite::removeUnusedTexture()
{
    for (const std::string& path : m_useTextureKeyList)
        TextureCache::shared().remove(path);
    m_useTextureKeyList.clear();
}

void ThumbnailSprite::saveNewThumbnailShow(ThumbnailSprite* thumbnail)
{
    // Reads the stored record afresh and writes it back whole, so its other fields keep what is in
    // the save. The thumbnail's own value and its mark stay as they are. If the record is gone,
    // nothing is written.
    const int id = thumbnail->getInventoryId();
    if (thumbnail->m_kind == THUMBNAIL_KIND_ITEM) {
        SaveItemData stack;
        if (!saveStore().getItemDataFromInventoryId(id, &stack))
            return;
        stack.getnew = false;
        saveStore().setItemDataFromInventoryId(id, &stack);
    } else {
        SaveCharacterData card;
        if (!saveStore().getCharacterDataFromInventoryId(id, &card))
            return;
        card.getnew = false;
        saveStore().setCharacterDataFromInventoryId(id, &card);
    }
}

// ---- Touches

void ThumbnailSprite::enter()
{
    Sprite::enter();
    TouchDispatcher::shared().add(this, this, PRIORITY_CONTROL, false);
}

void ThumbnailSprite::exit()
{
    TouchDispatcher::shared().remove(static_cast<TouchHandler*>(this));
    m_touch = nullptr;
    Sprite::exit();
}

bool ThumbnailSprite::touchBegan(Touch* touch)
{
    static constexpr float LONG_TAP = 0.3f; // seconds

    // boundingBox() is in the parent's coordinates, hence the conversion by the parent, which must
    // exist.
    if (!m_isTouchEnabled || !boundingBox().contains(parent()->toNode(touch->point())))
        return false;
    // A copy keeps the touch as it began, whatever becomes of the original by the time longTap()
    // runs.
    m_touch = engine::create<Touch>(*touch);
    m_isLongTapFired = false;
    // Without this, the timer of a short tap could fire for the next touch: after a tap at 0 s and
    // a new one at 0.2 s, the long tap would come at 0.3 s, only 0.1 s into the hold.
    unschedule({this, &ThumbnailSprite::longTap});
    scheduleOnce({this, &ThumbnailSprite::longTap}, LONG_TAP);
    return true;
}

void ThumbnailSprite::touchMoved(Touch* touch)
{
    static constexpr float MOVED = 5;

    // Rules out the long tap only; touchEnded() still reports a tap.
    if (touch->start().distance(touch->point()) >= MOVED)
        m_touch = nullptr;
}

void ThumbnailSprite::longTap(float)
{
    // Moving, lifting and cancelling just empty m_touch and let the timer run out here.
    if (!m_touch || !m_isLongTapEnabled)
        return;
    m_isLongTapFired = true;
    // Emptied before the call, while the local reference keeps the touch alive for the delegate,
    // whatever it does to this thumbnail.
    const Ref<Touch> touch = std::exchange(m_touch, nullptr);
    if (m_delegate)
        m_delegate->thumbnailLongTapEvent(this, touch);
}

void ThumbnailSprite::touchEnded(Touch* touch)
{
    m_touch = nullptr;
    // With long taps disabled the flag stays false, so even a long hold counts as a tap.
    if (!m_isLongTapFired && m_isTapEnabled && m_delegate)
        m_delegate->thumbnailTapEvent(this, touch);
}

void ThumbnailSprite::touchCancelled(Touch*)
{
    m_touch = nullptr;
}
