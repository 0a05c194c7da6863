#pragma once

#include "ccb/parts/battle/CCBScenePartsPopPazzleShopGem.h"
#include "ccb/scene/shop/AgeCheck.h"
#include "ccb/scene/shop/GemPurchase.h"

// Sells gems to a beaten player without leaving the battle: his age, the packs, the purchase. It lies on the battle
// screen's fitted area, and the screen hands it dialog buttons and the back key.
class PuzzleGemShop : public engine::Node, private CCBScenePartsPopPazzleShopGemDelegate {
public:
    struct Outcomes {
        std::function<void()> closed;   // with gems or without: the continue is offered again
        std::function<void()> covering; // a legal page is about to be pushed over the battle
    };

    PuzzleGemShop(CCBSceneLayer* screen, Outcomes outcomes);

    void open();
    void pressedBack();
    bool answerButton(const std::string& name); // before the screen's base; false when it is none of the shop's

private:
    void showLegalPage(AgeCheck::LegalPage page);
    void cancelConfirmAge(engine::Object* sender = nullptr);
    void viewItems(int ageGroup);
    void closePopMenuGem(CCBScenePartsPopPazzleShopGem* shop, engine::Dictionary* product) override;
    void purchaseEnded(bool broken);
    void removeShopGemMenu();

    CCBSceneLayer* const m_screen;
    const Outcomes m_outcomes;
    engine::Ref<AgeCheck> m_ageCheck;
    engine::Ref<CCBScenePartsPopPazzleShopGem> m_shopGem; // while it is shown
    engine::Ref<GemPurchase> m_purchase;
};
