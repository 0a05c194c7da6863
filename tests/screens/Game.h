#pragma once

#include "ccb/scene/CCBSceneLayer.h"
#include "framework/QNHttpResponseData.h"
#include "server/Server.h"
#include "tests/services/Device.h"
#include "tests/support/Fingers.h"
#include "tests/support/GlContext.h"

// A screen as the game has them: it sends a request, repeats it when the error dialog is answered, and has one button.
class TestScreen : public CCBSceneLayer {
public:
    static TestScreen* create() { return engine::create<TestScreen>(); }

    void enter() override;
    void pressedBack(engine::Object*, unsigned) override { ++backs; }
    void pressedDialogButtonName(std::string name) override;
    void onResumeConnectSuccess() override { ++resumed; }

    void send(int mode = CHECK_NORMAL, float delay = 1);

    int presses = 0, backs = 0, resumed = 0;
    int sent = 0, stopped = 0, accepted = 0;
    std::vector<std::string> left; // buttons that the base has left to the screen

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void received(engine::Node*, engine::Object* response);
    void pressedButton(engine::Object*, unsigned) { ++presses; }

    int m_mode = CHECK_NORMAL;
};

// The game on a phone with a signed-up player, the local server, and a small layout for every screen.
class Game : public testing::Test, public GlContext, public Device {
public:
    Game();
    ~Game() override;

    TestScreen* open(const std::string& name, const std::string& timeline = "SceneIn");
    TestScreen* screen() const; // the running one
    void frames(int count);     // with every reply that comes on the way

    bool sees(const std::string& text) const;
    void press(const std::string& text); // the button of a dialog
    bool isUsable();                     // its own button and the back key are heard

    engine::Fingers fingers{stage};
    server::Server server{{roots.folder + "server", roots.folder + "files"}};

private:
    void layOut(const std::string& name);
};
