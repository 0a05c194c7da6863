#pragma once

#include "ccb/obj/gacha/CCBGachaObj.h"
#include "ccb/scene/base/FooterScreen.h"

// The shrine, where the player pulls the lever for the draw that GachaResultData holds. One card makes its entrance
// from here; several go to the result grid.
class CCBSceneGachaDirection : public FooterScreen, public CCBGachaObjDelegate {
public:
    static CCBSceneGachaDirection* create();

    void completedAnimationSequenceNamed(std::string_view timeline) override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void actionEnd(CCBGachaObj*) override { setResult(); }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onExit() override;

private:
    CCBGachaObj* addStagePart(const std::string& file);
    void setResult();

    engine::Ref<engine::Node> m_ccbGachaObjNode;
    engine::Ref<CCBGachaObj> m_stage, m_intro;
};
