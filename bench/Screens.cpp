// Each screen that a monkey comes to more than once: the frame in which it opens together with the one that draws its
// first picture, or a longer one soon after, for some screens are set up in steps or from a reply. The slowest is told
// last.
#include "bench/support/Ratios.h"

#include "desktop/play/Finder.h"
#include "engine/node/Director.h"
#include "tests/phone/Playing.h"
#include "tests/support/GlContext.h"

#include <GLES2/gl2.h>
#include <ctime>

using namespace engine;

namespace {

constexpr int SETTLED = 30; // frames

constexpr char MEANS[] = R"(
    grant experience 200000
    grant gems 900
    grant coins 3000000
    grant friend-points 20000
    grant card 翠天のミドリバネ 9
    grant item 火の子精霊 5)";

// The server and the software renderer have threads of their own, and their time is not the game's.
double threadSeconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

struct Game : Playing {
    void TestBody() override {}

    // The seconds of each opening, by screen
    std::map<std::string, std::vector<double>> roam()
    {
        EXPECT_TRUE(play(MEANS));
        Director& director = Director::shared();
        std::map<std::string, std::vector<double>> openings;
        std::string shown = finder::screen();
        double frameBegan = 0;
        int age = SETTLED; // of the screen, in frames
        director.setAfterDraw([&] {
            const double seconds = threadSeconds() - frameBegan;
            age = std::exchange(shown, finder::screen()) == finder::screen() ? age + 1 : 0;
            if (age == 0)
                openings[shown].push_back(seconds);
            else if (age == 1)
                openings[shown].back() += seconds;
            else if (age < SETTLED)
                openings[shown].back() = std::max(openings[shown].back(), seconds);
            glFinish();
            director.setWatched(age == 0);
            frameBegan = threadSeconds(); // the monkey's thinking counts too
        });
        // Nobody answers for the phone's store here, so a monkey who buys gems waits until the game is started again.
        for (int moves = 500; moves < 540; ++moves) {
            if (!play("home\n monkey " + std::to_string(moves)))
                restart();
        }
        director.setAfterDraw(nullptr);
        return openings;
    }
};

}

int main()
{
    const GlContext gl;
    std::multimap<double, std::string> screens;
    for (auto& [screen, seconds] : Game().roam()) {
        if (seconds.size() < 2)
            continue;
        // The median of all but the first time
        std::sort(seconds.begin() + 1, seconds.end());
        screens.emplace(seconds[(seconds.size() + 1) / 2], screen);
    }
    for (const auto& [seconds, screen] : screens)
        tellFrames(screen.c_str(), seconds, 3);
}
