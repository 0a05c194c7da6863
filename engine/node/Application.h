#pragma once

namespace engine {

// What the game does at its launch and when it leaves and comes back to the foreground. There is one.
class Application {
public:
    virtual ~Application() = default;
    virtual bool launch() = 0;
    virtual void background() = 0;
    virtual void foreground() = 0;

    // The game names its class before the surface appears.
    static void setFactory(Application* (*make)());
    static Application* shared(); // null before the surface
    static bool start();          // makes it and calls launch()
    static void end();            // deletes it
};

}
