#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/scene/event/EventScreen.h"

// The help of the ranking event: its topics in the tips document, each with a page in a dialog.
class CCBSceneEventAdvice : public EventScreen, private CCBScenePartsListButtonDelegate {
public:
    static inline std::string m_backSceneName = SCENE_ETC_ADVICE;
    static inline picojson::object m_advices; // the topics on show, by id

    static CCBSceneEventAdvice* create();
    CCBSceneEventAdvice();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onExit() override { m_advices.clear(); }
    void setInputEnabled(bool on) override;

private:
    void readTopics();
    void pressedListButton(CCBScenePartsListButton* row) override;

    const std::string m_backScene = m_backSceneName;
    engine::Ref<engine::BitmapLabel> m_subtitle;
    std::string m_heading;
};
