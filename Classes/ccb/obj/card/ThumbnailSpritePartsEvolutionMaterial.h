#pragma once

#include "engine/node/Label.h"
#include "save/SaveData.h"

#include <array>
#include <string>

class ThumbnailSprite;
class ThumbnailSpriteDelegate;

// What a card's evolution takes and whether the player can pay it.
struct EvolutionResultData {
    static constexpr int NO_MATERIAL = -1; // the place is empty
    static constexpr int MISSING = -2;     // the player has too few
    static constexpr int FAVOURITE = -3;   // all that are left are locked as favourites

    SaveCharacterData card;
    std::array<int, 4> materials{-1, -1, -1, -1}; // inventory ids of what would be spent, or one of the above
    int usableCount = 0;                          // units that the player has, locked or not
    int coin = 0;
    bool isUnderMaxLevel = false;
    bool isFavouriteOnly = false;
    bool isMissing = false;
    bool isCoinShort = false;
    bool hasMaterials = false; // the card can evolve at all
};

// The row beside a card in the list of cards to evolve: four materials with what the player owns, and the coins. Lists
// also use it unseen, to sort by what can evolve now. EvolveMaterialDataMapClass::calcMaterialList() comes first.
class ThumbnailSpritePartsEvolutionMaterial : public engine::Node {
public:
    static ThumbnailSpritePartsEvolutionMaterial* create();

    void initializeWithInventoryId(int cardInventoryId);
    void initalizeThumbnail(); // after it
    void initializePosition();
    void setDecorationItemThumbnail(ThumbnailSprite* thumbnail, int count, bool greyed, bool favourite);
    void setTapEnable(bool on);

    virtual EvolutionResultData getEvolutionResultData() const { return m_result; }
    virtual bool getIsThumbnailInitializeFinished() const { return m_hasThumbnails; }
    virtual bool getIsDataInitializeFinished() const { return m_hasData; }
    virtual ThumbnailSpriteDelegate* getDelegate() const { return m_delegate; }
    virtual void setDelegate(ThumbnailSpriteDelegate* delegate) { m_delegate = delegate; } // of the materials

private:
    void takeMaterials();
    ThumbnailSprite* createMaterial(size_t place);

    std::array<std::string, 4> m_recipe; // serial ids, "null" for none
    EvolutionResultData m_result;
    bool m_hasData = false, m_hasThumbnails = false;
    std::array<engine::Ref<ThumbnailSprite>, 4> m_thumbnails;
    engine::Ref<engine::BitmapLabel> m_caption, m_cost;
    ThumbnailSpriteDelegate* m_delegate = nullptr;
};
