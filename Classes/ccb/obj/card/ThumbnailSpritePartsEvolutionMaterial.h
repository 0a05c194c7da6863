#pragma once

#include "engine/node/Label.h"
#include "records/EvolutionResultData.h"
#include "util/Delegating.h"

#include <array>
#include <string>

class ThumbnailSprite;
class ThumbnailSpriteDelegate;

// The row beside a card in the list of cards to evolve: four materials with what the player owns, and the coins. Lists
// also use it unseen, to sort by what can evolve now. EvolveMaterialDataMapClass::calcMaterialList() comes first.
// The delegate hears the taps on the materials.
class ThumbnailSpritePartsEvolutionMaterial : public engine::Node, public Delegating<ThumbnailSpriteDelegate> {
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

private:
    ThumbnailSprite* createMaterial(size_t place);

    EvolutionResultData m_result;
    bool m_hasData = false, m_hasThumbnails = false;
    std::array<engine::Ref<ThumbnailSprite>, 4> m_thumbnails;
    engine::Ref<engine::BitmapLabel> m_caption, m_cost;
};
