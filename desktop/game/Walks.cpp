// Commands that find their own way through the game.
#include "ccb/CCBSceneManager.h"
#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/obj/base/CCBIconObjs.h"
#include "ccb/scene/base/FooterScreen.h"
#include "ccb/scene/card/CardGridScreen.h"
#include "desktop/game/Moves.h"
#include "desktop/play/Finder.h"
#include "engine/node/Director.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using Step = Script::Step;
using Words = Script::Words;

static constexpr double LONGEST_WALK = 600; // a battle may lie on the way

Step idle(Script& script, double seconds)
{
    return [&script, until = script.passed() + seconds] { return script.passed() >= until; };
}

// Of the open dialog's buttons the first, which agrees, or the last, which closes.
static std::optional<Point> dialogButton(bool first)
{
    std::optional<Point> found;
    finder::forEachShown([&](Node* node) {
        const auto* const button = as<CCBDialogBtnObj>(node);
        if (const auto place = button ? Script::placeOf(button->getButtonObj()) : std::nullopt;
            place && !(first && found))
            found = place;
    });
    return found;
}

Step tapAndLook(Script& script, Point place)
{
    // On a card's status screen, a tap sooner than this starts the details' way in anew, and they never arrive.
    const double seconds = finder::isScreen(SCENE_STATUS) ? 0.5 : 0.25;
    return [tap = script.stroke({place}), look = idle(script, seconds), isUp = false]() mutable {
        isUp = isUp || tap();
        return isUp && look();
    };
}

static constexpr Point NOWHERE{2, 300}; // no button lies there

// Where the tutorial's finger points, unless a dialog waits for an answer.
static std::optional<Point> pointedAt()
{
    std::optional<Point> place;
    finder::forEachShown([&](Node* node) {
        if (as<CCBTutorialArrowObj>(node))
            place = node->toWorld({});
    });
    return dialogButton(true) ? std::nullopt : place;
}

Step leverMove(Script& script)
{
    static constexpr float BELL = 0.22f; // of the jaw's height: there it hangs

    const Node* const jaw = finder::isScreen(SCENE_GACHA_DIRECTION) ? finder::named("m_ccbShitaAgo") : nullptr;
    if (!jaw)
        return nullptr;
    const Size size = jaw->contentSize();
    const Point bell = jaw->toWorld({size.width / 2, size.height * BELL});
    return script.stroke({bell, bell - Point{0, 100}}, 0.4);
}

Step goOn(Script& script)
{
    // The battle's menu lies over what a finger points at.
    if (const std::optional<Point> back = script.placeOf("バトルに戻る"))
        return tapAndLook(script, *back);
    if (const std::optional<Point> place = pointedAt())
        return tapAndLook(script, *place);
    if (finder::isScreen(SCENE_FIRST_USER_NAME) && !dialogButton(true) && !script.host.type("ハル"))
        return tapAndLook(script, script.placeOf("edit_box_1").value_or(NOWHERE));
    if (Step drag = battleMove(script))
        return drag;
    if (Step pull = leverMove(script))
        return pull;
    if (const auto panel = script.host.panelButtons(); !panel.empty())
        return tapAndLook(script, panel.back().second);
    // The "OK" below a grid of cards waits until its dialog is closed.
    if (const auto close = as<CardGridScreen>(finder::screenRoot()) ? dialogButton(false) : std::nullopt)
        return tapAndLook(script, *close);
    // The last button of the gem shop's question opens a page, which leads back to the question.
    for (const char* target : {"OK", "adult", "_etcChangePhone_exit_yes", "_conectingCode_exit_yes", "continue_yes_B",
             "同意する", "新しくはじめる"}) {
        if (const std::optional<Point> place = script.placeOf(target))
            return tapAndLook(script, *place);
    }
    // At the roulette he pays for nothing and does not wait for the wheel.
    for (const char* target : {"pressedStart:", "pressedSkip:", "pressedNo:"}) {
        if (const auto place = finder::isScreen(SCENE_LOGIN_ROULETTE) ? script.placeOf(target) : std::nullopt)
            return tapAndLook(script, *place);
    }
    // A new card's status screen lies on the way of draws and quests.
    if (const auto back = finder::isScreen(SCENE_STATUS) ? script.placeOf("pressedBack:") : std::nullopt)
        return tapAndLook(script, *back);
    if (const auto next = finder::isScreen(SCENE_GACHA_FRIEND_RESULT) ? script.placeOf("pressedNext:") : std::nullopt)
        return tapAndLook(script, *next);
    // What the loading screen asks is whether to go on with a battle.
    // A story's choice waits for an answer.
    if (const std::optional<Point> answer =
            finder::isScreen(SCENE_SCENARIO) ? script.placeOf("_ccbSelect0") : std::nullopt)
        return tapAndLook(script, *answer);
    return tapAndLook(script, dialogButton(finder::isScreen(SCENE_LOADING)).value_or(NOWHERE));
}

static bool hasArrived(const std::string& name)
{
    const auto* const menu = as<FooterScreen>(finder::screenRoot());
    return finder::isScreen(name) && !Director::shared().isFading() && !(menu && menu->isShielded());
}

// Only a victory leads to the result: on the way there he pays to continue.
static Step goOnTo(Script& script, const std::string& screen)
{
    const auto pay = screen.starts_with("CCBSceneQuestResult") ? script.placeOf("continue_yes") : std::nullopt;
    return pay ? tapAndLook(script, *pay) : goOn(script);
}

static Step reach(Script& script, const Words& words)
{
    script.setLimit(words.size() == 2 ? Script::number(words[1]) : LONGEST_WALK);
    // The map's request for a review is declined on the way.
    const auto isThere = [&] { return finder::isScreen(words[0]) && !finder::named("no_review"); };
    return Script::moves([&, isThere] { return isThere() ? nullptr : goOnTo(script, words[0]); },
        [&, isThere] { return isThere() ? !Director::shared().isFading() : script.placeOf(words[0]).has_value(); });
}

// By the footer where there is one, else back, else on.
static Step home(Script& script, const Words&)
{
    static constexpr int PATIENCE = 8; // moves, before he tries a way back

    script.setLimit(LONGEST_WALK);
    const auto next = [&script, moves = 0]() mutable -> Step {
        // Some pages are dialogs that never close, so he does not answer for ever.
        const bool isAsked = dialogButton(true) || !script.host.panelButtons().empty();
        const bool isPatient = ++moves % PATIENCE != 0;
        if (const std::optional<Point> tab = isAsked && isPatient ? std::nullopt : script.placeOf("pressedVersus:"))
            return tapAndLook(script, *tab);
        if (isAsked || isBattleOpen() || isPatient)
            return goOn(script);
        // Pop-ups and screens without a footer have buttons of all names.
        const std::vector<Point> places = pressablePlaces(script);
        if (places.empty() || moves / PATIENCE % 2 == 1) {
            script.host.back();
            return nullptr;
        }
        return tapAndLook(script, places[places.size() - 1 - moves / PATIENCE / 2 % places.size()]);
    };
    return Script::moves(next, [] { return hasArrived(SCENE_MYPAGE) && !dialogButton(true); });
}

static Step openScreen(Script& script, const Words& words)
{
    static constexpr double LONGEST_ENTRY = 5; // some ask a question before they are ready

    CCBSceneManager* const scenes = CCBSceneManager::sharedCCBSceneManager();
    const std::string name = words[0].substr(0, words[0].rfind(".ccbi")) + ".ccbi";
    Scene* const scene = scenes->createScene(CCBSceneManager::getSceneFilePath(name), {}, nullptr);
    if (!scene) {
        script.fail("there is no such screen");
        return nullptr;
    }
    Director::shared().replaceAll(scene, 0);
    return [&script, name] { return script.passed() > 0 && (hasArrived(name) || script.passed() > LONGEST_ENTRY); };
}

// A command that stands for lines of its own.
static Step playLines(Script& script, const std::string& lines)
{
    const auto inner = std::make_shared<Script>(script.host);
    inner->read(lines, "");
    script.setLimit(HUGE_VAL); // each line has its own
    return [&script, inner, before = 0.0]() mutable {
        inner->step(script.passed() - std::exchange(before, script.passed()));
        if (!inner->failure().empty())
            script.fail(inner->failure());
        return inner->hasEnded();
    };
}

static std::string wayInto(const std::string& area)
{
    return "tap \"" + area + R"("
        reach CCBSceneQuestFriendHelp
        wait timeline SceneIdle
        tap m_ccbButton#1
        wait 0.3
        tap pressedButtonTop:
        tap pressedChallenge:
        reach CCBScenePuzzle
    )";
}

static Step setOut(Script& script, const Words& words)
{
    return playLines(script, wayInto(words[0]));
}

static Step clear(Script& script, const Words& words)
{
    return playLines(script, wayInto(words[0]) + R"(
        fight
        expect won
        reach CCBSceneQuestResult
        reach )" + (words.size() == 2 ? words[1] : SCENE_QUEST));
}

static const Script::Commands commands{
    {"set-out", 1, 1, setOut},
    {"clear", 1, 2, clear},
    {"home", 0, 0, home},
    {"reach", 1, 2, reach},
    {"open", 1, 1, openScreen},
};
