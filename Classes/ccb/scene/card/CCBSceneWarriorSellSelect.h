#pragma once

#include "ccb/scene/card/CardGridScreen.h"

class CCBScenePartsPopItemSell;

// Sells up to ten cards and stacks of items at once, for coins and rings.
class CCBSceneWarriorSellSelect : public CardGridScreen {
public:
    static CCBSceneWarriorSellSelect* create();
    CCBSceneWarriorSellSelect();

    void pressedButtonTop(engine::Object* sender, unsigned event) override; // the count is chosen
    void onApplicationResume() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void tapped(ThumbnailSprite* thumbnail) override;
    void onPicksChanged() override;
    void pressedOK(engine::Object* sender, unsigned event) override;
    void answerButton(const std::string& name) override;

private:
    int64_t coins() const; // that the picks bring
    int rings() const;
    void openRarityWarning();
    void openConfirmation();
    void sell();
    void sold(QNHttpResponseData& reply);

    engine::Ref<CCBScenePartsPopItemSell> m_ccbScenePartsPopItemSell;
    engine::Ref<engine::BitmapLabel> m_ccbLabelGetCoin, m_ccbLabelGetRing, m_ccbLabelSelectCnt;
    engine::Ref<engine::BitmapLabel> m_ccbLabelSelect, m_ccbLabelClear, m_ccbLabelOK; // on the buttons
};
