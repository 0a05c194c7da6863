#pragma once

#include "ccb/scene/debug/DebugLayer.h"
#include "engine/ui/Button.h"

// The developers' menu: versions, the server and two clocks. Of its buttons only the three-team switch works.
class CCBSceneDebug : public DebugLayer {
public:
    static CCBSceneDebug* create();

    static int64_t getlastDate(int64_t time, int days); // the last second before the day that begins so many days on
    static std::string getRemainingTimeText(int64_t now, int64_t end);

    void enter() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void myUpdate(float);
    void pressedMatchlessDebug(engine::Object* sender, unsigned event);

    engine::Ref<engine::TextLabel> m_ccbLabelAppliVersion, m_ccbLabelAccessUrl;
    engine::Ref<engine::TextLabel> m_ccbLabelMasterVersion, m_ccbLabelMasterBuild, m_ccbLabelMasterUpdate;
    engine::Ref<engine::TextLabel> m_ccbTimeLocal, m_ccbTimeJapan;
    engine::Ref<engine::Button> m_ccbLocationIconButton, m_matchlessDebugButton;
};
