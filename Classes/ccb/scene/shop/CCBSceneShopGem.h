/*
 * Declares the screen that sets an AgeCheck in front of its list of packs and acts as the delegate
 * of both scroll list and purchase choice. The check is created on entry and must exist before a
 * dialog button is answered, since the names go straight to it.
 */
#pragma once

#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/shop/CCBScenePartsListShopGem.h"
#include "ccb/scene/shop/AgeCheck.h"
#include "ccb/scene/shop/ShopScreen.h"

// The packs of gems. At every visit the player says his age before he sees them.
class CCBSceneShopGem : public ShopScreen, private CCBScenePartsListShopGemDelegate {
public:
    static CCBSceneShopGem* create();
    CCBSceneShopGem();

    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void onLeaving() override;
    // The result is dropped, so a name that belongs to none of the questions has no effect here.
    void answerButton(const std::string& name) override { m_ageCheck->answerButton(name); }

private:
    void showLegalPage(AgeCheck::LegalPage page);
    void viewItems(int ageGroup);
    void pressedListButton(engine::Dictionary* product) override;

    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView;
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
    engine::Ref<engine::Button> m_ccbBackButton;
    engine::Ref<engine::BitmapLabel> m_txtCaption;

    engine::Ref<AgeCheck> m_ageCheck;
    engine::Ref<CCBScenePartsListShopGem> m_list; // once it is shown
    // Set by viewItems() and copied from here into the row of the chosen pack.
    int m_ageGroup = AGE_UNKNOWN;
};
