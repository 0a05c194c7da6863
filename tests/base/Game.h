#pragma once

#include "ccb/LayoutClass.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "framework/QNHttpResponseData.h"
#include "server/Server.h"
#include "tests/phone/Device.h"
#include "tests/support/Content.h"
#include "tests/support/Fingers.h"
#include "tests/support/GlContext.h"

// What a screen of these tests did and met.
struct Record {
    virtual ~Record() = default;
    virtual void send(int mode = CCBSceneLayer::CHECK_NORMAL, float delay = 1) = 0;

    int presses = 0, backs = 0, resumed = 0;
    int sent = 0, stopped = 0, accepted = 0;
    std::vector<std::string> left; // buttons that the base has left to the screen
};

// A screen as the game has them: it sends a request, repeats it when the error dialog is answered, and has one button.
template <class Base>
class ScreenOn : public Base, public Record {
public:
    static ScreenOn* create() { return engine::create<ScreenOn>(); }

    void send(int mode = CCBSceneLayer::CHECK_NORMAL, float delay = 1) override
    {
        m_mode = mode;
        ++sent;
        this->httpRequest("test/call", {}, {this, &ScreenOn::received}, delay);
    }
    void enter() override
    {
        Base::enter();
        this->setAnimationManager(engine::Timelines::of(this), this);
    }
    void pressedBack(engine::Object*, unsigned) override { ++backs; }
    void onResumeConnectSuccess() override { ++resumed; }
    void pressedDialogButtonName(std::string name) override
    {
        if (this->answerDialogButton(name))
            return;
        left.push_back(name);
        if (name == "http_errdig_ok")
            send(m_mode);
    }

protected:
    void bindLayout(engine::LayoutBindings& layout) override
    {
        Base::bindLayout(layout);
        layout.control("pressedButton:", &ScreenOn::pressedButton);
    }

private:
    void received(engine::Node*, engine::Object* response)
    {
        QNHttpResponseData reply(response);
        const bool refused = this->checkResponseErrorMode(&reply, m_mode);
        ++(refused ? stopped : accepted);
        if (!refused)
            this->updateServerData(&reply);
    }
    void pressedButton(engine::Object*, unsigned) { ++presses; }

    int m_mode = CCBSceneLayer::CHECK_NORMAL;
};
using TestScreen = ScreenOn<CCBSceneLayer>;

// The game on a phone with a signed-up player, the local server, and a small layout for every screen.
class Game : public testing::Test, public GlContext, public Device {
public:
    Game();
    ~Game() override;
    void SetUp() override
    {
        if (!*this || !isContentPacked())
            GTEST_SKIP() << "needs a GL context and the packed content";
    }
    void TearDown() override { server.stop(); } // Its answers may use what a derived fixture holds.

    // Screens are TestScreens unless their layout names another class.
    TestScreen* open(const std::string& name, const std::string& timeline = "SceneIn");
    void layOut(
        const std::string& name, const char* className = "TestScreen", std::vector<engine::LayoutNode> nodes = {});
    template <class Screen>
    static void learn(const char* className)
    {
        engine::LoaderLibrary::shared().add(
            className, engine::create<LayoutClassLoader<Screen, engine::LayerLoader>>());
    }
    template <class Screen = TestScreen>
    Screen* screen() const // the running one
    {
        const engine::Node* const scene = stage.scene();
        return scene->children().empty() ? nullptr : engine::as<Screen>(scene->children().front());
    }

    void frames(int count); // with every reply that comes on the way
    bool sees(const std::string& text) const;
    void press(const std::string& text); // the button of a dialog
    bool isUsable();                     // its own button and the back key are heard

    engine::Fingers fingers{stage};
    server::Server server{{roots.folder + "server", roots.folder + "files"}};
};
