#pragma once

#include <jni.h>
#include <string>

// The Java virtual machine in this process, with the activity's classes and the game's library loaded into it. The game
// is entered through the natives of the Java class GameView, as on a phone. GL thread.
class Activity {
public:
    // False, with a log line, when the machine or its classes can't be had. There is one a process.
    bool create(const std::string& classes, const std::string& assets, const std::string& privateDirectory, long seed);

    void surface(int width, int height) const { view("surface", "(II)V", width, height); }
    void draw() const { view("draw", "()V"); }
    void pause() const { view("pause", "()V"); }
    void resume() const { view("resume", "()V"); }
    void back() const { view("back", "()V"); }
    void touch(int phase, int finger, float x, float y) const { view("touch", "(IIFF)V", phase, finger, x, y); }

private:
    template <class... A>
    void view(const char* method, const char* signature, A... arguments) const
    {
        call("GameView", method, signature, arguments...);
    }
    bool call(const char* className, const char* method, const char* signature, ...) const;

    JNIEnv* m_environment = nullptr;
};
