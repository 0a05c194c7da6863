#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Sprite.h"
#include "util/Delegating.h"

#include <string>

class CCBGetCardIconObj;
class PuzzleAddCharacter;
class PuzzleAddItem;

// Hears that an icon has turned over. A new one, card or item, reports only getNewCharacter().
class CCBGetCardIconObjDelegate {
public:
    virtual ~CCBGetCardIconObjDelegate() = default;
    virtual void getNewCharacter(CCBGetCardIconObj* icon) {}
    virtual void compCharacterOpen(CCBGetCardIconObj* icon) {}
    virtual void compItemOpen(CCBGetCardIconObj* icon) {}
};

// A card or an item that was won: it slides in from the right, in rows of five, and a card then turns its face up.
class CCBGetCardIconObj : public ScenePart, public Delegating<CCBGetCardIconObjDelegate> {
public:
    static constexpr int PER_ROW = 5, ROW_HEIGHT = 51;

    static CCBGetCardIconObj* create();
    static CCBGetCardIconObj* readObjFile(); // null when the layout is missing

    // Each adds the icon to the parent, as number `index` of `count`. Items stand below the rows of the cards.
    void initWithCharacterData(const std::string& serialId, engine::Node* parent, int index, int count, bool isNew);
    void initWithCharacterData(PuzzleAddCharacter* card, engine::Node* parent, int index, int count, bool isNew);
    void initWithItemData(
        const std::string& serialId, engine::Node* parent, int index, int count, bool isNew, int cardCount);
    void initWithItemData(PuzzleAddItem* item, engine::Node* parent, int index, int count, bool isNew, int cardCount);
    void setCharacterImage(const std::string& serialId);
    void setItemImage(const std::string& serialId);

    // Both answer the seconds until it stands.
    float startInAction();
    float endOutAction();
    void openAction(bool withSound);
    void playOpenSound() const;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    int getRarity() const { return m_rarity; }
    bool isItem() const { return m_isItem; }
    int getCount() const { return m_index; }
    void setCount(int index) { m_index = index; }
    engine::Object* getPCharaInfo() const { return m_record; } // null when it was made from a serial id
    void setPCharaInfo(engine::Object* record) { m_record = record; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void takePlace(engine::Node* parent, int index, int count, bool isNew, int firstRowY);
    void showPicture(const std::string& file);

    engine::Ref<engine::Sprite> m_ccbCard, m_ccbThumbnail; // its back and its face
    engine::Ref<engine::Node> m_ccbNewNode;

    engine::Ref<engine::Object> m_record;
    int m_index = 0, m_rarity = 0;
    bool m_isItem = false, m_isNew = false;
};
