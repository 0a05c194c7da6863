#pragma once

#include "AppDelegate.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "server/Server.h"
#include "tests/phone/Device.h"
#include "tests/support/Fingers.h"

#include <memory>

// The game from its launch to the door of the home screen, with its packed content and the local server, and a player
// who only wants to get in.
class Road : public testing::Test, public Device {
public:
    static constexpr char HOME[] = "CCBSceneHome.ccbi";

    // Large archives only bring again what is packaged; tests that are not about the download do without them.
    explicit Road(bool tutorial = false, bool largeArchives = true);
    ~Road() override;

    void launch();
    void kill(); // nothing of the process is left but its files
    void leaveAndComeBack(double seconds = 0);
    void frames(int count);
    // The player answers what he is asked, until he is there or home.
    bool arrives(int seconds = 75, const std::string& there = HOME);
    bool reaches(const std::string& screen);
    void press(const std::string& text); // a button, once it is there

    void standIn(const std::string& screen); // an empty one
    // What the game sends to the path from now on.
    std::shared_ptr<const std::vector<server::JsonObject>> watch(const std::string& path);

    std::string screen() const;
    template <class T>
    T* screenAs() const
    {
        return engine::as<T>(root());
    }
    bool sees(const std::string& text) const;

    engine::Fingers fingers{stage};
    server::Server server;
    int errors = 0; // dialogs about the connection that the player has answered

private:
    engine::Node* root() const;
    void answer();

    std::unique_ptr<AppDelegate> m_app;
    bool m_seesError = false;
};
