#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// Where every way home leads. It shows nothing of its own: it fetches what the menus show, then opens what the player
// has to see first, or my page. During the tutorial it opens the screen of the next lesson.
class CCBSceneHome : public CCBSceneLayer {
public:
    static CCBSceneHome* create();

    void enter() override;
    void entered() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void answerButton(const std::string& name) override;

private:
    void goToLesson(int step);

    void startHttpRequest();
    picojson::object createPostData();
    void onHttpRequestCompleted(engine::Node* node, engine::Object* response);
    void parseResponseData(const QNHttpResponseData& reply);

    void changeScene();
    void chooseNextScene();
    void wrapNextScene();

    int m_nLocalUnreadMail = 0; // when the request was sent
    bool m_bMessageWithTimeline = false;
};
