/*
 * Declares the power-up screen together with the choice and outcome that outlive it. The material
 * selection, the presentation and the result are separate screens, so the data they pass on is
 * static rather than held by one of them. A new choice must start from initCompositeData, or the
 * last one is still there.
 */
#pragma once

#include "ccb/scene/card/growth/FeedingScreen.h"
#include "protocol/Limits.h"

// Feeds up to eight cards to one, which gains experience. Its statics are what the screens of a power-up share.
class CCBScenePowerUp : public FeedingScreen {
public:
    static constexpr size_t MOST_MATERIALS = MOST_FED;
    static inline PowerUpCompositeData m_compositeData;
    static inline PowerUpResultData m_compositeResultData;
    static const Feeding FEEDING;

    // Sets the base back to -1 and empties the materials. The outcome is left alone, since the
    // presentation and the result screen read it.
    static void initCompositeData() { m_compositeData = {}; }

    static int calcNeedCoin();
    static int calcGetExp();
    // Takes a type as GrowthCampaign::type() gives it; NONE yields the plain amount.
    static int calcGetSkillExp(int campaignType);
    static bool checkMaterialRarity();   // one is rare
    static bool checkMaterialSerialID(); // one is the base's twin

    static CCBScenePowerUp* create();
    CCBScenePowerUp();

    void pressedBack(engine::Object* sender, unsigned event) override;
    void completeNaviCharaControlerClose(CCBNaviCharaControler* sender) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onReady(std::string_view timeline) override;
    void showCards(CharacterParameter& base) override;
    std::optional<ScreenNotice> warning() const override;
    void pressedSelect(engine::Object* sender, unsigned event) override;

private:
    Forecast m_levelGauge;
    engine::Ref<engine::BitmapLabel> m_ccbLabelLv, m_ccbLabelNextExp, m_ccbLabelGetExp;
    engine::Ref<engine::Node> m_ccbLabelLvFont, m_ccbNodeBase, m_ccbTutorialArrowNode1, m_ccbTutorialArrowNode2;
    // One node for each material that may be fed, in the order of m_compositeData.materials.
    std::array<engine::Ref<engine::Node>, MOST_MATERIALS> m_materialNodes;
};
