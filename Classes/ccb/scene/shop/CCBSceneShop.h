#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/scene/shop/ShopScreen.h"

// The shop's front room: the navigator, and a button for each thing that it sells.
class CCBSceneShop : public ShopScreen, private CCBScenePartsListButtonDelegate {
public:
    static CCBSceneShop* create();
    CCBSceneShop();

    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;

private:
    void addButtons();
    void pressedListButton(CCBScenePartsListButton* button) override;

    engine::Ref<engine::Node> m_ccbButtonNode, m_naviCharaNode, m_navigator;
};
