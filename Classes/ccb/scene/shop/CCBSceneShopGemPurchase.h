#pragma once

#include "ccb/scene/shop/GemPurchase.h"
#include "ccb/scene/shop/ShopScreen.h"

// The counter at which a pack of gems is paid. Its parameter is the pack's row with the player's "age_group". Nothing
// but the purchase's last dialog leads away.
class CCBSceneShopGemPurchase : public ShopScreen {
public:
    static CCBSceneShopGemPurchase* create();
    CCBSceneShopGemPurchase();

    void pressedDialogButtonName(std::string name) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;

private:
    engine::Ref<engine::Node> m_black;
    engine::Ref<GemPurchase> m_purchase;
};
