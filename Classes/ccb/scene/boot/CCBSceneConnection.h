#pragma once

#include "ccb/scene/base/FooterScreen.h"
#include "engine/core/Values.h"

class CCBNaviCharaControler;

// The tutorial's hub: the navigator says one message and leads on to the next lesson, or ends the tutorial.
class CCBSceneConnection : public FooterScreen {
public:
    enum Message { FIRST_CARDS = 0, FIRST_QUEST = 1, TUTORIAL_END = 2 };

    // The parameter that it is opened with.
    static engine::Dictionary* createParameterFromType(int message, const std::string& timeline);

    static CCBSceneConnection* create();
    CCBSceneConnection();
    ~CCBSceneConnection() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void answerButton(const std::string& name) override;
    std::string outTimeline(std::string_view file) const override;

private:
    void endTutorial();
    void leaveFor(const char* file);

    engine::Ref<CCBNaviCharaControler> m_navigator;
};
