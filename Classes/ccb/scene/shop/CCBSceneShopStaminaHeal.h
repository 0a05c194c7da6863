/*
 * Declares the refill of stamina as a GemOfferScreen with its own check of need, addition to the
 * request and change to the record.
 */
#pragma once

#include "ccb/scene/shop/GemOfferScreen.h"

// Fills the player's stamina for a gem.
class CCBSceneShopStaminaHeal : public GemOfferScreen {
public:
    static CCBSceneShopStaminaHeal* create();
    CCBSceneShopStaminaHeal();

protected:
    bool isNeeded(const SavePlayerData& player) const override;
    void completeRequest(ScreenRequest& request) override;
    std::string receive(const picojson::object& reply, SavePlayerData& player) override;
};
