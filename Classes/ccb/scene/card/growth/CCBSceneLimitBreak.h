#pragma once

#include "ccb/scene/card/growth/FeedingScreen.h"

// Feeds a card up to four of its own group, or charms: each raises its highest level. Its statics are what the screens
// of a limit break share.
class CCBSceneLimitBreak : public FeedingScreen {
public:
    static constexpr size_t MOST_MATERIALS = 4;
    static inline LimitBreakCompositeData m_limitbreakData;
    static inline LimitBreakResultData m_limitbreakResultData;
    static const Feeding FEEDING;

    static int calcNeedCoin();
    static int calcGetSkillExp(int campaignType);
    static bool checkMaterialRarity();     // one is rarer than the base
    static bool checkMaterialLimitBreak(); // one has breaks of its own

    static CCBSceneLimitBreak* create();
    CCBSceneLimitBreak();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void showCards(CharacterParameter& base) override;
    std::optional<ScreenNotice> warning() const override;

private:
    void showBase(CharacterParameter& base);

    engine::Ref<engine::Node> m_ccbNodeThumbnailSrcPos;
    engine::Ref<engine::Node> m_iconSortLeft, m_iconSortRight; // the ends of the materials' row
};
