#pragma once

#include "ccb/obj/card/ThumbnailStyle.h"
#include "ccb/obj/card/ThumbnailValues.h"
#include "engine/input/Touch.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "util/Delegating.h"

#include <map>
#include <string>
#include <vector>

class ThumbnailSprite;
class ThumbnailSpritePartsEvolutionMaterial;
namespace engine {
class Action;
}

class ThumbnailSpriteDelegate {
public:
    virtual ~ThumbnailSpriteDelegate() = default;
    // Also after a long way of the finger: in a scrolling list the owner decides whether that counts.
    virtual void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) = 0;
    virtual void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) = 0; // held for 300 ms
};

// The labels and marks that can lie over a thumbnail's picture. The number is their tag and their place in the drawing
// order.
enum class ThumbnailMark {
    limitBreak = 7,
    skillUp = 8,
    value = 9, // attack, HP or recovery
    favourite = 11,
    formation = 12, // in a team
    newlyGot = 15,
    stock = 16, // of items
    overCost = 17,
    baseSelect = 18,
    unit = 19, // "Lv."
    number = 20,
    sparkle = 21, // of the favourite mark
};

// The square icon of one card or item, or of a free place. It carries the card's values, shows those that the style
// asks for, and reports taps and long taps.
//
// Large lists make thumbnails without a picture and let a ThumbnailSpriteFactory dress those that come into view. All
// others come with their picture and marks, and setStyle() chooses among the marks. The two look alike.
class ThumbnailSprite : public engine::Sprite,
                        public engine::TouchHandler,
                        public ThumbnailValues,
                        public Delegating<ThumbnailSpriteDelegate> {
public:
    // Cards and items. The target becomes the user object.
    static ThumbnailSprite* createWithCharacterParameter(
        CharacterParameter* card, engine::Object* target = nullptr, bool mainPicture = false);
    static ThumbnailSprite* createWithCharacterWithInventoryId(
        int inventoryId, engine::Object* target = nullptr, bool mainPicture = false);
    static ThumbnailSprite* createWithSerialId(
        const std::string& serialId, engine::Object* target = nullptr, bool mainPicture = false); // without marks
    static ThumbnailSprite* createItemWithInventoryId(int inventoryId);
    static ThumbnailSprite* createItemWithSerialId(const std::string& serialId);

    // Placeholders
    static ThumbnailSprite* createWithEmptyFile();
    static ThumbnailSprite* createWithRemoveFile() { return createPlaceholder(THUMBNAIL_KIND_REMOVE); }
    static ThumbnailSprite* createWithRemoveAllFile() { return createPlaceholder(THUMBNAIL_KIND_REMOVE_ALL); }
    static ThumbnailSprite* createWithOfficialFile() { return createPlaceholder(THUMBNAIL_KIND_OFFICIAL); }
    static ThumbnailSprite* createWithUnknownFile() { return createPlaceholder(THUMBNAIL_KIND_UNSEEN); }
    static ThumbnailSprite* createWithUnknownMFile() { return createPlaceholder(THUMBNAIL_KIND_UNSEEN_M); }
    static ThumbnailSprite* createWithFriendPartyFile() { return createPlaceholder(THUMBNAIL_KIND_FRIEND_EMPTY); }
    static ThumbnailSprite* createWithTeamMemberPanelWakuFile()
    {
        return createPlaceholder(THUMBNAIL_KIND_PANEL_FRAME);
    }
    // Kinds 8 to 13, every other is the shining one. A library number above 0 is shown.
    static ThumbnailSprite* createWithQuestionFile(int kind, int number = 0);

    // Without a picture, for a factory to dress.
    static ThumbnailSprite* create();
    static ThumbnailSprite* createNoSpriteInstanceWithInventoryId(
        int kind, int inventoryId, engine::Object* target = nullptr, bool unused = false);
    static ThumbnailSprite* createNoSpriteInstanceWithSerialId(
        int kind, const std::string& serialId, engine::Object* target = nullptr, bool unused = false);

    void setTouchEnabled(bool on) { m_isTouchEnabled = on; }
    void setNewEnabled(bool on) { m_isNewEnabled = on; }

    // Marks
    void initDecorationSprite();
    void initDecorationSpriteForEtcReference(); // of a library's list: only the number
    void setStyle(ThumbnailStyle style);
    void setFavoriteEnabled(bool favourite);
    void setLabelPosition(int number);           // "Lv." before the number, by its digits
    void setLimitBreakLabelPosition(int number); // "回" behind it
    static constexpr int FLASHING = 1;           // tag of the action: lists keep the flashing of all thumbnails in step
    static constexpr float FLASHING_PERIOD = 1.9f; // seconds
    engine::Action* setAndRunFlashingAnimationForSkill(engine::Node* node);
    engine::Sprite* createLimitBreakSprite() const; // null when the card shows none

    engine::Node* getSprLimitBreak() const { return mark(ThumbnailMark::limitBreak); }
    void setSprLimitBreak(engine::Sprite* icon) { m_marks[ThumbnailMark::limitBreak] = icon; }
    engine::BitmapLabel* getFontItemStockNumber() const { return label(ThumbnailMark::stock); }
    ThumbnailSpritePartsEvolutionMaterial* getEvolitionParts() const { return m_evolutionParts; }
    void setEvolitionParts(ThumbnailSpritePartsEvolutionMaterial* parts);

    // For the factory, which makes marks when a style first needs them.
    engine::Node* mark(ThumbnailMark which) const; // null until made
    engine::BitmapLabel* label(ThumbnailMark which) const;
    engine::Node* showMark(ThumbnailMark which);
    engine::BitmapLabel* showLabel(ThumbnailMark which, const std::string& text); // in its own colour
    engine::BitmapLabel* showLabel(ThumbnailMark which, const std::string& text, engine::Colour colour);
    static bool hasRoomFor(ThumbnailMark which, int style); // or gives way to the value
    void showValue(int style);                              // what the style is about
    void hideMark(ThumbnailMark which);
    void flashInTurn(ThumbnailMark which); // shows while what flashes is away
    bool isSlot() const;                   // a place, not a card: it stays bare
    bool loadPicture();                    // once; the dummy stands in for a missing one
    bool getIsThubnailSpriteCreated() const { return m_isThubnailSpriteCreated; }

    // Pictures of cards and items take much memory: the menu's main screens drop them each time they open.
    static void setUsedTexture(const std::string& path) { m_useTextureKeyList.push_back(path); }
    static void removeUnusedTexture();
    static void saveNewThumbnailShow(ThumbnailSprite* thumbnail); // the player has seen it

    void enter() override;
    void exit() override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

    int m_kind = THUMBNAIL_KIND_NONE;
    bool m_isTapEnabled = true, m_isLongTapEnabled = true;
    bool m_isNewEnabled = true; // the mark of new cards may show

private:
    static ThumbnailSprite* createPlaceholder(ThumbnailKind kind);
    bool initWithCharacterParameter(CharacterParameter* card, engine::Object* target, bool mainPicture);
    bool initWithInventoryId(int inventoryId, engine::Object* target, bool mainPicture);
    bool initWithSerialId(const std::string& serialId, engine::Object* target, bool mainPicture);
    bool initCardPicture(engine::Object* target, bool mainPicture);
    bool initItemWithInventoryId(int inventoryId);
    bool initItemWithSerialId(const std::string& serialId);
    bool initItem();
    bool initPlaceholder(int kind);
    bool initWithEmptyFile();
    bool initWithQuestionFile(int kind, int number);
    std::string picturePath() const;

    void longTap(float);

    engine::Node* makeMark(ThumbnailMark which);
    engine::Node* reveal(ThumbnailMark which);
    void showPair(const std::string& unit, const std::string& number, engine::Colour colour);
    void showAmount(int64_t amount);
    void centrePair(ThumbnailMark left, ThumbnailMark right);
    void spreadPair(ThumbnailMark left, ThumbnailMark right, int number);
    void placePair(ThumbnailMark left, float toLeft, ThumbnailMark right, float toRight);

    bool m_isTouchEnabled = true;
    engine::Ref<engine::Touch> m_touch; // as it began, while a long tap can still come of it
    bool m_isLongTapFired = false;

    std::map<ThumbnailMark, engine::Ref<engine::Node>> m_marks;
    engine::Ref<ThumbnailSpritePartsEvolutionMaterial> m_evolutionParts;
    bool m_isThubnailSpriteCreated = false;
    bool m_isFavoriteMarkVisible = false;
    bool m_isFavoriteAnimationStarted = false;

    static std::vector<std::string> m_useTextureKeyList; // one entry for each thumbnail
};
