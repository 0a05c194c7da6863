#pragma once

#include "ccb/scene/card/CardGridScreen.h"
#include "ccb/scene/card/growth/Composite.h"
#include "ccb/scene/card/growth/GrowthLook.h"

// The choice of the cards that the base takes in. Each pick is written into the selection at once, and the forecast
// follows it.
class MaterialChoice : public CardGridScreen {
public:
    void update(float seconds) override;

protected:
    MaterialChoice(Style style, List list, const Feeding& feeding, const char* nextScreen);

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void tapped(ThumbnailSprite* thumbnail) override;
    void held(ThumbnailSprite* thumbnail) override;
    void onPicksChanged() override;
    void pressedOK(engine::Object* sender, unsigned event) override;

    void enableOk(bool on);
    void enableClear(bool on);

private:
    const Feeding m_feeding;
    const char* const m_nextScreen;
    GrowthCampaign m_campaign;
    engine::Ref<engine::BitmapLabel> m_ccbLabelNeedCoin, m_ccbLabelGetSkillExp, m_ccbLabelOK, m_ccbLabelClear1;
};

class CCBScenePowerUpMatSelect : public MaterialChoice {
public:
    static CCBScenePowerUpMatSelect* create();
    CCBScenePowerUpMatSelect();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onReady(std::string_view timeline) override;
    void tapped(ThumbnailSprite* thumbnail) override;
    void onPicksChanged() override;
    void pressedOK(engine::Object* sender, unsigned event) override;

private:
    engine::Ref<engine::BitmapLabel> m_ccbLabelGetExp;
    engine::Ref<engine::Node> m_ccbTutorialArrowNode;
};

// It takes as many picks as the base has breaks left.
class CCBSceneLimitBreakMatSelect : public MaterialChoice {
public:
    static CCBSceneLimitBreakMatSelect* create();
    CCBSceneLimitBreakMatSelect();

protected:
    void onEntry() override;
    void onPicksChanged() override;
};
