/*
 * Hosts one GemPurchase and turns its end into a change of screen: to loading if something broke,
 * otherwise to the shop. Input is held from entry on and is not released here. Dialog buttons are
 * offered to the purchase first and go to ShopScreen only if it does not know them.
 */
#include "ccb/scene/shop/CCBSceneShopGemPurchase.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "protocol/Limits.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneShopGemPurchase);

CCBSceneShopGemPurchase::CCBSceneShopGemPurchase() : ShopScreen(nullptr, nullptr, {}) {}

void CCBSceneShopGemPurchase::bindLayout(LayoutBindings& layout)
{
    ShopScreen::bindLayout(layout);
    layout.member("_black", m_black);
}

void CCBSceneShopGemPurchase::onEntry()
{
    holdInput(true);
    showNode(m_black, false);
    m_purchase = engine::create<GemPurchase>(
        this, MOST_GEMS, [this](bool broken) { setSceneOut(broken ? SCENE_LOADING : SCENE_SHOP); });
    getEtoENode()->addChild(m_purchase);
    // Without a pack there is nothing to pay for; the cancelled dialog still gives the player a
    // way back to the shop.
    if (const auto* const product = as<Dictionary>(getSceneParameter()))
        m_purchase->start(*product, product->integer("age_group"));
    else
        m_purchase->tellCancelled();
}

void CCBSceneShopGemPurchase::pressedDialogButtonName(std::string name)
{
    if (!m_purchase->answerButton(name))
        ShopScreen::pressedDialogButtonName(std::move(name));
}
