// Plays without a thought, to find screens that lock up.
#include "ccb/obj/card/ThumbnailSprite.h"
#include "desktop/game/Moves.h"
#include "desktop/play/Finder.h"
#include "engine/core/Log.h"
#include "engine/node/Director.h"
#include "engine/ui/Control.h"
#include "engine/ui/Menu.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <random>
#include <set>

using namespace engine;
using Step = Script::Step;

// Panel buttons belong to the host and are not among the nodes, so they are added first. Nodes for
// which placeOf finds no place are left out. The home command picks from the end of this list, so
// a change of order changes what it tries.
std::vector<Point> pressablePlaces(const Script& script)
{
    std::vector<Point> places;
    for (const auto& [text, place] : script.host.panelButtons())
        places.push_back(place);
    finder::forEachShown([&](const Node* node) {
        if (!as<const Control>(node) && !as<const ImageItem>(node) && !as<const ThumbnailSprite>(node))
            return;
        if (const std::optional<Point> place = Script::placeOf(node))
            places.push_back(*place);
    });
    return places;
}

namespace {

constexpr double DRAG = 0.3, AWAY = 20; // seconds

// Each call of move() either pauses or acts, in turn, and only the acts count against m_left. The
// seed includes the number of moves, so runs of different length take different courses, while the
// same seed and number draw the same random numbers. The script is held by reference and must
// outlive the monkey.
class Monkey {
public:
    Monkey(Script& script, int moves) : m_script(script), m_left(moves), m_random(script.host.seed() + moves) {}

    bool isDone() const { return m_left <= 0; }
    Step move();

private:
    // end must be above 0, so callers check that a list has entries before they draw from it.
    int below(int end) { return static_cast<int>(m_random() % end); }
    Point anywhere();
    Point choose(const std::vector<Point>& places);
    Step interruptedStroke(const std::vector<Point>& places);
    void watchForLock(bool canPress);

    Script& m_script;
    int m_left;
    std::mt19937 m_random;
    bool m_isLooking = false;
    std::set<std::string> m_visited;
    std::map<std::pair<long, long>, int> m_presses; // by place
    std::string m_seen;                             // screen and timeline: a presentation changes them
    double m_lastLife = 0;                          // when something could be pressed or went on
};

Point Monkey::anywhere()
{
    const Size size = Director::shared().size();
    const int x = below(static_cast<int>(size.width)), y = below(static_cast<int>(size.height));
    return {static_cast<float>(x), static_cast<float>(y)};
}

// Of a few the one that he has pressed least. Else the footer, which is always there, would keep him near the top.
Point Monkey::choose(const std::vector<Point>& places)
{
    const auto any = [&] { return places[below(static_cast<int>(places.size()))]; };
    const auto presses = [&](Point place) -> int& { return m_presses[{std::lround(place.x), std::lround(place.y)}]; };
    // The three draws may hit the same place; of equals the first wins. With 4, 1 and 1 earlier
    // presses the second draw is taken, and its count rises to 2.
    const Point place = std::ranges::min({any(), any(), any()}, {}, presses);
    ++presses(place);
    return place;
}

// Another finger, the back key or a call comes before the first finger is lifted.
Step Monkey::interruptedStroke(const std::vector<Point>& places)
{
    static constexpr double PRESSES[] = {0.1, 0.2, 0.5};

    const double press = PRESSES[below(std::size(PRESSES))];
    const auto somewhere = [&] { return places.empty() ? anywhere() : choose(places); };
    // Gives a step that does nothing until the time is up, then acts and ends in the same call.
    // The time runs from the making of the step, as idle() fixes its end at once.
    const auto later = [this](double seconds, auto act) -> Step {
        return [act, wait = idle(m_script, seconds)] {
            const bool isTime = wait();
            if (isTime)
                act();
            return isTime;
        };
    };
    switch (below(3)) {
    case 0:
        return Script::together(
            m_script.stroke({somewhere()}, press), m_script.stroke({somewhere()}, Script::TAP_SECONDS, 1));
    // The back key comes halfway through the press: after 0.1 seconds of a press of 0.2.
    case 1:
        return Script::together(
            m_script.stroke({somewhere()}, press), later(press / 2, [this] { m_script.host.back(); }));
    default:
        return Script::together(
            m_script.stroke({anywhere(), anywhere()}, DRAG), later(DRAG / 2, [this] { m_script.host.stayAway(AWAY); }));
    }
}

// The clock starts anew whenever something can be pressed or dragged, or the screen or timeline
// has changed since the last look. Only when neither has happened for more than 30 seconds does
// the script fail, so a long presentation passes as long as its timelines change.
void Monkey::watchForLock(bool canPress)
{
    static constexpr double LOCKED = 30;

    const std::string seen = finder::screen() + finder::lastTimeline();
    if (canPress || seen != m_seen)
        m_lastLife = m_script.passed();
    m_seen = seen;
    if (m_script.passed() - m_lastLife > LOCKED)
        m_script.fail("nothing can be pressed");
}

Step Monkey::move()
{
    static constexpr double LOOKS[] = {0, 0.05, 0.2, 0.5, 1}, HOLD = 1.2;
    static constexpr const char* WORDS[] = {"", "ハル", "100000001", "%s\"\\<|", "とてもとてもとてもながいなまえ🐒です"};

    // The flag starts as false, so the first call pauses. The pauses vary so that presses come
    // both at once and after the screen has settled.
    if ((m_isLooking = !m_isLooking))
        return idle(m_script, LOOKS[below(std::size(LOOKS))]);
    --m_left;
    if (m_visited.insert(finder::screen()).second)
        log(LogLevel::info, "monkey", "has reached %s", finder::screen().c_str());
    const std::vector<Point> places = pressablePlaces(m_script);
    // The drag is made before the dice are cast because watchForLock() must know whether one is
    // possible; it is dropped when another act is chosen.
    Step drag = battleMove(m_script);
    watchForLock(!places.empty() || drag);

    // One number from 0 to 99 decides, and what is not possible falls through to the next test.
    // With 30, text is typed if the host takes it, else a drag is made, else the lever is pulled,
    // else a button is pressed. With 55 and neither drag nor button, it becomes an interrupted
    // stroke.
    const int chance = below(100);
    if (chance < 50 && m_script.host.type(WORDS[below(std::size(WORDS))]))
        return nullptr;
    if (drag && chance < 70)
        return drag;
    if (Step pull = chance < 50 ? leverMove(m_script) : nullptr)
        return pull;
    if (chance < 60 && !places.empty())
        return m_script.stroke({choose(places)});
    if (chance < 66 && !places.empty())
        return m_script.stroke({choose(places)}, HOLD);
    if (chance < 75)
        return interruptedStroke(places);
    if (chance < 86)
        return m_script.stroke({anywhere()});
    if (chance < 93)
        return m_script.stroke({anywhere(), anywhere()}, DRAG);
    if (chance < 98)
        m_script.host.back();
    else
        m_script.host.stayAway(AWAY);
    // The back key and the absence take effect at once, so there is no step to carry on.
    return nullptr;
}

Step monkey(Script& script, const Script::Words& words)
{
    // The number of moves ends this command, not the time.
    script.setLimit(HUGE_VAL);
    // Shared, because both functions below work on the same monkey and outlive this call.
    const auto monkey = std::make_shared<Monkey>(script, static_cast<int>(Script::number(words[0])));
    return Script::moves([monkey] { return monkey->move(); }, [monkey] { return monkey->isDone(); });
}

const Script::Commands commands{{"monkey", 1, 1, monkey}};

}
