/*
 * Declares the result screen of a power-up, which is also the delegate of its own tutorial guide
 * and so learns when the speech is closed.
 */
#pragma once

#include "ccb/navi/TutorialGuide.h"
#include "ccb/scene/card/growth/GrowthResult.h"

// What a power-up has changed. It also ends the tutorial's lesson in it.
class CCBScenePowerUpResult : public GrowthResult, public CCBNaviCharaControlerDelegate {
public:
    static CCBScenePowerUpResult* create();
    CCBScenePowerUpResult();

    void completeNaviCharaControlerClose(CCBNaviCharaControler* sender) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void answerButton(const std::string& name) override;
    void showValues() override;
    // Going on stays possible while either scale has room: a card at its top level with skill 3 of
    // 10 can still be fed.
    bool canGoOn() const override { return !isFullyGrown(m_after); }

private:
    Change m_level, m_hp, m_atk, m_heal;
    TutorialGuide m_guide;
};
