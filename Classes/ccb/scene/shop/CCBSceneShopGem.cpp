/*
 * Puts the question of age before the list of gem packs and hands the chosen pack to the purchase
 * screen. onEntry() creates the AgeCheck and onReady() starts it with all other input held. When
 * the check passes, viewItems() releases the input and fills the list; a refusal leads back to the
 * shop. A press on a pack reaches pressedListButton() through the list's delegate.
 */
#include "ccb/scene/shop/CCBSceneShopGem.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/scene/boot/CCBSceneWebView.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneShopGem);

CCBSceneShopGem::CCBSceneShopGem() : ShopScreen(nullptr, SCENE_SHOP, {SCENE_SHOP, SCENE_SHOP_GEM_PURCHASE}) {}

void CCBSceneShopGem::bindLayout(LayoutBindings& layout)
{
    ShopScreen::bindLayout(layout);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
    layout.member("m_ccbBackButton", m_ccbBackButton);
    layout.member("_txtCaption", m_txtCaption);
}

// ---- The age

void CCBSceneShopGem::onEntry()
{
    showText(m_txtCaption, "年齢確認");
    m_ageCheck = engine::create<AgeCheck>(this, 0,
        AgeCheck::Outcomes{[this](int ageGroup) { viewItems(ageGroup); }, [this] { setSceneOut(SCENE_SHOP); },
            [this](AgeCheck::LegalPage page) { showLegalPage(page); }});
    addChild(m_ageCheck);
}

void CCBSceneShopGem::onReady(std::string_view)
{
    // Released by viewItems(), once the age has been passed.
    holdInput(true);
    m_ageCheck->ask();
}

void CCBSceneShopGem::showLegalPage(AgeCheck::LegalPage page)
{
    const int number = page == AgeCheck::LegalPage::currency ? CCBSceneWebView::CURRENCY_GUIDELINE
                                                             : CCBSceneWebView::TRANSACTIONS_NOTICE;
    setSceneOut(SCENE_WEB_VIEW, {.parameter = Integer::create(number)});
}

// Also from the questions, which hold all other input.
void CCBSceneShopGem::pressedBack(Object*, unsigned)
{
    playSe(SE_BACK);
    setSceneOut(SCENE_SHOP);
}

// ---- The packs

void CCBSceneShopGem::viewItems(int ageGroup)
{
    m_ageGroup = ageGroup;
    holdInput(false);
    showText(m_txtCaption, "ダイヤ");
    if (m_ccbFooter)
        m_ccbFooter->setMarqueeText("MQ003111");
    m_list = m_ccbScrollView ? as<CCBScenePartsListShopGem>(m_ccbScrollView->container()) : nullptr;
    if (!m_list)
        return;
    m_list->setDelegate(this);
    // The age goes in before the reload, so that the list already has it when it fills itself.
    m_list->setAge(ageGroup);
    m_list->reloadContainer();
    m_list->callMenuSceneIn(CCBScenePartsListShopGem::STAGGERED);
    if (m_ccbScrollBar) {
        m_ccbScrollBar->setVisible(true);
        m_ccbScrollBar->follow(m_ccbScrollView);
    }
}

void CCBSceneShopGem::pressedListButton(Dictionary* product)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    // Written into the pack's own row, where the purchase screen looks for it. The age and
    // m_handOver must both be set before the screen starts to leave.
    product->set("age_group", m_ageGroup);
    m_handOver = product;
    setSceneOut(SCENE_SHOP_GEM_PURCHASE);
}

void CCBSceneShopGem::onLeaving()
{
    // An answer may still be waiting for its delayed step, which would show the packs or open a
    // dialog during the exit. The list is null if the player leaves before the packs appear.
    m_ageCheck->abandon();
    if (m_list)
        m_list->callMenuSceneOut(CCBScenePartsListShopGem::AT_ONCE);
}
