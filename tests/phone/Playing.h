#pragma once

#include "desktop/play/Script.h"
#include "tests/phone/Road.h"

// A new player on my page, with the shipped world, who does what the lines of a play file say:
//
//   EXPECT_TRUE(play("grant gems 5\n open CCBSceneShop\n tap \"AP回復\"\n expect synced"));
class Playing : public Road, Script::Host {
public:
    explicit Playing(bool tutorial = false); // with it he is still at the terms

    testing::AssertionResult play(const std::string& lines);
    void restart(); // killed, and launched again

    // A road from my page, which can be walked again and again: it grants what it uses up.
    struct Walk {
        std::string lines;
        std::vector<std::string> paths; // of its requests
        std::string before = {};        // lines that no trouble befalls
    };
    // Walks it once for each path and each thing that can happen to that reply, a kill included. Every time the player
    // must be told, must get home, and must agree with the server, which has acted no more often than without trouble.
    void survivesTroubles(const Walk& walk);
    // Presses the OK of every connection error. Ends early when `stops` holds, and quietly when the way has changed.
    void playThroughErrors(const std::string& lines, const std::function<bool()>& stops);

private:
    void touch(engine::TouchPhase phase, int finger, engine::Point point) override;
    void back() override;
    bool type(const std::string& text) override;
    void stayAway(double seconds) override;
    void savePicture(const std::string& file) override;
    server::Server* localServer() override { return &server; }
    long seed() const override { return 1; }
};
