/*
 * Runs gem buying inside a battle as a chain of steps: open() loads the shop layout and starts the
 * age check, the age group it reports opens the pack menu, and the chosen product goes to the
 * purchase. The age check and the purchase are built once and answer through the lambdas given in
 * the constructor, while the pack menu is loaded anew at each opening. A cancelled age check, or a
 * purchase that ends unbroken, reaches the screen through m_outcomes.closed.
 */
#include "ccb/parts/battle/PuzzleGemShop.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/boot/CCBSceneWebView.h"
#include "engine/core/NotificationCentre.h"
#include "engine/layout/LayoutReader.h"
#include "protocol/Limits.h"

using namespace engine;

PuzzleGemShop::PuzzleGemShop(CCBSceneLayer* screen, Outcomes outcomes)
    : m_screen(screen),
      m_outcomes(std::move(outcomes))
{
    m_ageCheck = engine::create<AgeCheck>(screen, Z_TOP - 1,
        AgeCheck::Outcomes{[this](int ageGroup) { viewItems(ageGroup); }, [this] { cancelConfirmAge(); },
            [this](AgeCheck::LegalPage page) { showLegalPage(page); }});
    m_purchase = engine::create<GemPurchase>(screen, MOST_GEMS - 1, [this](bool broken) { purchaseEnded(broken); });
    addChild(m_ageCheck);
    addChild(m_purchase, 1);
}

void PuzzleGemShop::open()
{
    // Opening twice must not leave an earlier menu or a second subscription behind.
    removeShopGemMenu();
    m_shopGem = as<CCBScenePartsPopPazzleShopGem>(LayoutReader::read(
        "interface/sceneparts/CCBScenePartsPopPazzleShopGem.ccbi", CCBEdgeToEdge::getEtoEResolutionSize()));
    if (!m_shopGem) {
        m_purchase->tellCancelled();
        return;
    }
    addChild(m_shopGem);
    NotificationCentre::shared().add({this, &PuzzleGemShop::cancelConfirmAge}, CLOSE_AGE_DIALOG);
    m_screen->removeErrorDialog();
    m_ageCheck->ask();
}

void PuzzleGemShop::pressedBack()
{
    if (m_shopGem)
        m_shopGem->pressedButtonBack(nullptr, CCBSceneLayer::BACK_KEY);
}

bool PuzzleGemShop::answerButton(const std::string& name)
{
    return m_ageCheck->answerButton(name) || m_purchase->answerButton(name);
}

void PuzzleGemShop::showLegalPage(AgeCheck::LegalPage page)
{
    const int number = page == AgeCheck::LegalPage::currency ? CCBSceneWebView::CURRENCY_GUIDELINE_IN_BATTLE
                                                             : CCBSceneWebView::TRANSACTIONS_NOTICE_IN_BATTLE;
    // The screen hears of it while the battle is still the running scene.
    m_outcomes.covering();
    CCBSceneManager::sharedCCBSceneManager()->pushScene(SCENE_WEB_VIEW, {}, Integer::create(number));
}

void PuzzleGemShop::cancelConfirmAge(Object*)
{
    m_ageCheck->abandon();
    removeShopGemMenu();
    m_outcomes.closed();
}

void PuzzleGemShop::viewItems(int ageGroup)
{
    m_shopGem->setAge(ageGroup);
    m_shopGem->setDelegate(this);
    m_shopGem->openMainMenu();
}

void PuzzleGemShop::closePopMenuGem(CCBScenePartsPopPazzleShopGem* shop, Dictionary* product)
{
    // The menu is removed only after this, because the age is read from it.
    if (product)
        m_purchase->start(*product, shop->getAge());
    else
        m_purchase->tellCancelled();
    removeShopGemMenu();
}

void PuzzleGemShop::purchaseEnded(bool broken)
{
    if (broken)
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_LOADING);
    else
        m_outcomes.closed();
}

void PuzzleGemShop::removeShopGemMenu()
{
    NotificationCentre::shared().remove(this, CLOSE_AGE_DIALOG);
    removeNode(m_shopGem);
}
