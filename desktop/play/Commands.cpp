// The commands of play files that any game understands.
#include "desktop/play/Finder.h"
#include "desktop/play/Script.h"
#include "engine/node/Director.h"
#include "engine/node/Label.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

using namespace engine;
using Step = Script::Step;
using Words = Script::Words;

// Reads two words from first on; the word counts in the table of commands below ensure that they
// exist.
static Point pointAt(const Words& words, size_t first)
{
    return {Script::number(words[first]), Script::number(words[first + 1])};
}

// ---- Doing

static Step press(Script& script, const std::string& target, double seconds)
{
    // Looks for the target at each call until it has a place, so the command waits for a button
    // that is yet to appear. From then on the stroke is kept and the place is not looked up again:
    // a target that moves is not followed.
    return [&script, target, seconds, finger = Step()]() mutable {
        if (const std::optional<Point> place = finger ? std::nullopt : script.placeOf(target))
            finger = script.stroke({*place}, seconds);
        return finger && finger();
    };
}

static Step tap(Script& script, const Words& words)
{
    // Two words are a point, as in "tap 100 200"; a single one is the name of a target.
    return words.size() == 2 ? script.stroke({pointAt(words, 0)}) : press(script, words[0], Script::TAP_SECONDS);
}

static Step hold(Script& script, const Words& words)
{
    // The seconds come last in both forms, after a name or after the two numbers of a point.
    const float seconds = Script::number(words.back());
    return words.size() == 3 ? script.stroke({pointAt(words, 0)}, seconds) : press(script, words[0], seconds);
}

static Step drag(Script& script, const Words& words)
{
    return script.stroke({pointAt(words, 0), pointAt(words, 2)}, Script::number(words[4]));
}

static Step type(Script& script, const Words& words)
{
    // Tried again at each call until the host takes the text. The step refers to script and words
    // without copying them, so both must live until it has ended.
    return [&] { return script.host.type(words[0]); };
}

static Step answerStore(Script& script, const Words& words)
{
    static const std::map<std::string, std::string> BUTTONS = {
        {"bought", "購入"}, {"cancelled", "キャンセル"}, {"failed", "失敗"}};

    const auto button = BUTTONS.find(words[0]);
    if (button == BUTTONS.end()) {
        script.fail("the store has no such answer");
        return nullptr;
    }
    // The game may have a button of the same name.
    return [&script, pressing = press(script, button->second, Script::TAP_SECONDS), hasAsked = false]() mutable {
        // Remembered, because the panel may close before the stroke has ended; asking for it anew
        // each time would then leave the stroke unfinished.
        hasAsked = hasAsked || !script.host.panelButtons().empty();
        return hasAsked && pressing();
    };
}

// For what the host does at once.
template <void (Script::Host::*action)()>
static Step hostDoes(Script& script, const Words&)
{
    (script.host.*action)();
    // All is done already, so no step is left to wait for.
    return nullptr;
}

static Step stayAway(Script& script, const Words& words)
{
    script.host.stayAway(Script::number(words[0]));
    return nullptr;
}

// ---- Waiting and looking

static Step waitSeconds(Script& script, const Words& words)
{
    // The command sets its own length, so a time limit could only cut a long wait short.
    script.setLimit(HUGE_VAL);
    return [&] { return script.passed() >= Script::number(words[0]); };
}

// Makes a waiting command from a test, which is asked anew at each call until it holds. A second
// word replaces the time limit; without one the limit stays as it is.
template <bool (*isThere)(Script&, const std::string&)>
static Step waitFor(Script& script, const Words& words)
{
    if (words.size() == 2)
        script.setLimit(Script::number(words[1]));
    return [&] { return isThere(script, words[0]); };
}

static bool isScreen(Script&, const std::string& name)
{
    // A screen that is still fading does not count yet, so that the next command does not act
    // during the change.
    return finder::isScreen(name) && !Director::shared().isFading();
}

static bool isTimeline(Script&, const std::string& name)
{
    return finder::lastTimeline() == name;
}

static bool isText(Script& script, const std::string& text)
{
    return finder::withText(text) || std::ranges::count(script.host.panelTexts(), text);
}

static bool areWords(Script& script, const std::string& words)
{
    // A part of a text is enough here, so "gem" is found in "5 gems", while isText() compares
    // panel texts as a whole.
    const auto holds = [&](const std::string& text) { return text.find(words) != std::string::npos; };
    bool found = std::ranges::any_of(script.host.panelTexts(), holds);
    finder::forEachShown([&](const engine::Node* node) {
        const auto* const label = engine::as<const engine::Label>(node);
        found = found || (label && holds(label->text()));
    });
    return found;
}

// Looks once and does not wait, and accepts a screen that is still fading, unlike "wait screen".
static Step expectScreen(Script& script, const Words& words)
{
    if (!finder::isScreen(words[0]))
        script.fail("expected screen " + words[0] + ", found " + finder::screen());
    return nullptr;
}

static Step shot(Script& script, const Words& words)
{
    script.host.savePicture(words[0]);
    return nullptr;
}

static Step texts(Script& script, const Words&)
{
    for (const Words& texts : {finder::texts(), script.host.panelTexts()}) {
        for (const std::string& text : texts)
            std::puts(text.c_str());
    }
    return nullptr;
}

static Step tree(Script&, const Words&)
{
    std::fputs(finder::tree().c_str(), stdout);
    return nullptr;
}

// The numbers are the fewest and the most words that a command takes. The functions index their
// words without a check of their own, so a change here must fit what they read: drag, for one,
// reads words[4] and needs all five.
static const Script::Commands commands{
    {"tap", 1, 2, tap},
    {"hold", 2, 3, hold},
    {"drag", 5, 5, drag},
    {"type", 1, 1, type},
    {"back", 0, 0, hostDoes<&Script::Host::back>},
    {"wait", 1, 1, waitSeconds},
    {"wait screen", 1, 2, waitFor<isScreen>},
    {"wait timeline", 1, 2, waitFor<isTimeline>},
    {"wait text", 1, 2, waitFor<isText>},
    {"wait words", 1, 2, waitFor<areWords>},
    {"expect screen", 1, 1, expectScreen},
    {"answer store", 1, 1, answerStore},
    {"pause", 1, 1, stayAway},
    {"lose-context", 0, 0, hostDoes<&Script::Host::loseContext>},
    {"shot", 1, 1, shot},
    {"texts", 0, 0, texts},
    {"tree", 0, 0, tree},
    {"quit", 0, 0, hostDoes<&Script::Host::quit>},
};
