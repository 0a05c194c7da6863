#pragma once

#include "engine/node/Application.h"

// The game's launch, and what happens when it leaves the foreground and comes back.
class AppDelegate : public engine::Application {
public:
    ~AppDelegate() override;
    bool launch() override;
    void background() override;
    void foreground() override;
    virtual void startStoreHandler() {} // other platforms start their store here

    static void setKeepScreenFlag(bool keep); // keeps the display on during downloads
};

// Set when the opening movie has ended; the screen that played it clears the flag.
extern bool g_playedMovieFinish;
