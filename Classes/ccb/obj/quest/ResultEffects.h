#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"

// Good news on the quest result: words before a turning circle. The screen runs their timelines.
class ResultEffect : public engine::Node, public engine::LayoutBound {
public:
    void startEffect(); // the circle

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Node> m_ccbNodeCirCle;
};

class CCBRankUpObj : public ResultEffect {
public:
    static CCBRankUpObj* create();

    void enter() override;

    engine::Ref<engine::BitmapLabel> m_ccbLabelText;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

class CCBPuzzleResultFirstClear : public ResultEffect {
public:
    static CCBPuzzleResultFirstClear* create();
};

// For a distance reached in the tower.
class CCBEventClearObj : public ResultEffect {
public:
    static CCBEventClearObj* create();
};

class CCBEventFeverTime : public ResultEffect {
public:
    static CCBEventFeverTime* create();
};

// No area has missions, so the result never shows it.
class CCBMissionClearObj : public ResultEffect {
public:
    static CCBMissionClearObj* create();

    void setRewardInfo(const std::string& text, const std::string& image); // only takes the last reward's icon away

    engine::Ref<engine::BitmapLabel> m_ccbLabelMission, m_ccbLabelReward;
    engine::Ref<engine::Node> m_ccbNodeRewardIcon;
    engine::Ref<engine::Sprite> m_ccbSpriteIconOff, m_ccbSpriteIconOn, m_ccbSpriteIconOnLight;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};
