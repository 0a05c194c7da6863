/*
 * Ties together one run of the desktop program: its window, activity, clock, optional script and
 * local server, with the exit status as the result. A script acts on the program through the
 * overrides of Script::Host. These and the base are private, so that outside the class only
 * construction, destruction and run() can be used.
 */
#pragma once

#include "desktop/Activity.h"
#include "desktop/Options.h"
#include "desktop/Window.h"
#include "desktop/play/Script.h"
#include "engine/core/Clock.h"
#include "engine/input/TouchDispatcher.h"
#include "server/Server.h"

#include <memory>
#include <optional>
#include <string>

union SDL_Event;

enum ExitStatus { EXIT_FINE = 0, EXIT_NO_START = 1, EXIT_WAITED_TOO_LONG = 2, EXIT_ERROR_LOGGED = 3 };

// Runs the game's library as a phone would, in a window or without a display.
class Program : Script::Host {
public:
    explicit Program(Options options) : m_options(std::move(options)) {}
    ~Program() override;

    int run(); // the exit status

private:
    // What a player can do, with places in the design area.
    void touch(engine::TouchPhase phase, int finger, engine::Point point) override;
    void back() override;
    void stayAway(double seconds) override;
    bool type(const std::string& text) override;
    void loseContext() override;
    void savePicture(const std::string& file) override;
    void quit() override { end(EXIT_FINE); }
    std::vector<std::string> panelTexts() const override;
    std::vector<std::pair<std::string, engine::Point>> panelButtons() const override;
    // Null as long as m_server is empty, so a command has to check it before use. The program
    // keeps the ownership.
    server::Server* localServer() override { return m_server.get(); }
    long seed() const override { return m_options.seed; }
    void leave();
    void comeBack(double secondsAway);

    void playScript(double seconds);
    void fail(const std::string& reason);
    void end(int status);

    bool start();
    bool chooseFolders();
    void startClock();
    bool startServer();

    double passedSeconds();
    void frames();
    void frame(double seconds);

    void handleEvents();
    void handle(const SDL_Event& event);
    void mouse(engine::TouchPhase phase, int x, int y);
    void press(int key);

    Options m_options;
    std::string m_profile; // ends in "/"
    bool m_profileIsTemporary = false;
    engine::SteppedClock m_clock;
    // Members are destroyed from the last to the first: the script goes before the server, and
    // both go before the activity and the window.
    Window m_window;
    Activity m_activity;
    std::unique_ptr<server::Server> m_server;
    std::optional<Script> m_script;
    double m_lastFrame = 0; // real seconds
    bool m_away = false, m_secondFinger = false;
    // Starts out empty, which keeps "no status yet" apart from EXIT_FINE, whose value is 0.
    std::optional<int> m_status;
};
