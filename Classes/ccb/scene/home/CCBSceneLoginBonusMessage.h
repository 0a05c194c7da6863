#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/node/Label.h"

#include <string>
#include <vector>

// Words of greeting at the day's first login, one for each tap. Its parameter names the screen that follows.
class CCBSceneLoginBonusMessage : public CCBSceneLayer {
public:
    static constexpr char FILE_PATH[] = "interface/bonus/CCBSceneLoginBonusMessage.ccbi";

    static inline std::vector<std::string> m_messageList; // shown once
    static void parseMessageList(const picojson::object& messages);
    // Also for the roulette.
    static engine::Dictionary* createParameter(const std::string& nextScene, const std::string& timeline);

    static CCBSceneLoginBonusMessage* create();

    void enter() override;
    void exit() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedOK(engine::Object* sender);
    void showNextMessage();
    void openNextScene();

    engine::Ref<engine::TextLabel> m_ccbMessageFont;
    size_t m_next = 0;
    bool m_touchOn = false;
};
