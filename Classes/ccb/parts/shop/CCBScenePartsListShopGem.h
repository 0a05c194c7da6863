#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Button.h"
#include "protocol/Gems.h"
#include "util/Delegating.h"

// One pack of gems with its price.
class CCBScenePartsButtonShopGem : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonShopGem* create();

    void show(engine::Dictionary* product);
    // The pictures go by the row's place, not by its product.
    void setThumbnail(int index);
    void setAdditionGem(int freeVolume, int index);
    void setEnableButton(bool enabled); // a grey row still reports its press
    void setTouchEnabled(bool enabled);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Button> m_ccbButton;
    engine::Ref<engine::BitmapLabel> m_ccbProdctPrice, m_ccbProdctUnit, m_ccbProdctNumber;
    engine::Ref<engine::Sprite> m_ccbThumbnail, m_ccbAdditionGemSprite;
    engine::Ref<engine::ColourLayer> m_grayLayer;
};

class CCBScenePartsListShopGemDelegate {
public:
    virtual ~CCBScenePartsListShopGemDelegate() = default;
    // "index", "name", "product_id", "price" in yen, "volume" in gems, and the "free_volume" among them.
    virtual void pressedListButton(engine::Dictionary* product) = 0;
};

// The packs of gems that the store sells, above a notice about their prices. A pack that would take a minor past his
// monthly limit is grey and refuses the press.
class CCBScenePartsListShopGem : public CCBScenePartslListContainer,
                                 private CCBScenePartsListButtonDelegate,
                                 public Delegating<CCBScenePartsListShopGemDelegate> {
public:
    static CCBScenePartsListShopGem* create();

    void setAge(int group) { m_age = group; } // before the rows are built
    CCBScenePartsButtonShopGem* getButtonTag(int index) const;

    void setTouchEnabled(bool enabled) override;

protected:
    void contentMakeData() override;
    void reloadContentSize() override;
    void createAllCell() override;
    void menuSceneIdleAnimetion(engine::Node* list, engine::Object* product) override;
    void menuSceneInAnimetion(engine::Node* list, engine::Object* product) override;
    void menuSceneOutAnimetion(engine::Node* list, engine::Object* product) override;

private:
    void pressedListButton(CCBScenePartsListButton* row) override;
    void placeNotice(float y);
    void moveRow(engine::Object* product, const char* timeline, float noticeX);

    int m_age = AGE_UNKNOWN;
    std::vector<engine::Ref<CCBScenePartsButtonShopGem>> m_rows;
    engine::Ref<engine::Node> m_notice;
};
