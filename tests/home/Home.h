#pragma once

#include "tests/phone/Road.h"

#include <string>
#include <vector>

// A player whose game is loaded, at the door of the home screen.
class Home : public Road {
public:
    Home();

    void goHome(); // and on to the screen that follows
    // Answers everything until my page appears. The screens on the way, with it.
    std::vector<std::string> walkToMypage();
    void openMypage(); // as it is ready for the player
    void nextDay();

    // From now on the reply to "load" brings these parts in the place of the server's own, as a JSON object. Null takes
    // a part out.
    void change(const std::string& parts);

    void tap(const std::string& member);
    bool shows(const std::string& member, const std::string& picture) const; // itself or as its child
};
