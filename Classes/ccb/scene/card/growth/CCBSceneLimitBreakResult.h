#pragma once

#include "ccb/scene/card/growth/GrowthResult.h"

// What a limit break has changed: the highest level, and perhaps the skill.
class CCBSceneLimitBreakResult : public GrowthResult {
public:
    static CCBSceneLimitBreakResult* create();
    CCBSceneLimitBreakResult();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void showValues() override;
    bool canGoOn() const override;

private:
    Change m_topLevel;
    engine::Ref<engine::BitmapLabel> m_ccbLabelSrcLv, m_ccbLabelSrcHp, m_ccbLabelSrcAtk, m_ccbLabelSrcHeal;
};
