#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The first talk with the game server at every start: signs a new device up, logs in and learns which assets there are.
// The question of a transfer follows.
class CCBSceneBoot : public CCBSceneLayer {
public:
    static CCBSceneBoot* create();

    void enter() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void answerButton(const std::string& name) override;

private:
    enum Invoker { FIRST_TRY = 0, NEXT_TRY = 1 }; // for the server's records

    static picojson::object createSignUpPostData();
    static picojson::object createBootPostData();
    void signUp();
    void onSignUpDataCompleted(engine::Node* node, engine::Object* response);
    void login(); // in a moment
    void scheduledBootRequest(float seconds) { boot(FIRST_TRY); }
    void boot(Invoker invoker);
    void onLoadBootDataCompleted(engine::Node* node, engine::Object* response);
};
