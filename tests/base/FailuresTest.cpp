/*
 * Plays every possible order of up to four events against a screen that sends two requests, and
 * checks after each order that the screen recovers. A fixture takes the place of the network, so
 * that a test decides when and how each request is answered. One kind of screen leaves repeating
 * to its base, the other does it by hand, and both run with three result codes. The search is
 * recursive: play starts an order from a newly opened screen, checks it, and then calls itself
 * with one more event.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/scene/base/FooterScreen.h"
#include "common/Json.h"
#include "desktop/play/Finder.h"
#include "desktop/play/Script.h"
#include "tests/base/Game.h"
#include "tests/phone/Network.h"

using namespace engine;

// Whatever fails, and in whatever order: once the line is good again and every OK has been pressed, the screen takes
// input or has left.

namespace {

// Like most roads, it sends two requests in a row.
template <class Base>
class Asking : public ScreenOn<Base> {
protected:
    void goOn()
    {
        // The flag has to change before send, because api reads it to choose the second request.
        // The reply to that one raises accepted, so 1 stands for both requests done.
        if (std::exchange(m_isFirst, false))
            this->send();
        else
            ++this->accepted;
    }
    std::string api() const { return m_isFirst ? "test/first" : "test/second"; }

private:
    bool m_isFirst = true;
};

// The base repeats what has failed.
class AskingScreen : public Asking<FooterScreen> {
public:
    // Hides the inherited create, which would make a bare ScreenOn.
    static AskingScreen* create() { return engine::create<AskingScreen>(); }

    void send(int, float) override
    {
        request({.api = api(), .done = [this](QNHttpResponseData&) { goOn(); }});
    }
    // Goes past the answer in ScreenOn, which would send once more on http_errdig_ok although the
    // base repeats the request already.
    void pressedDialogButtonName(std::string name) override { FooterScreen::pressedDialogButtonName(std::move(name)); }
};

// It repeats by hand.
class AskingByHand : public Asking<CCBSceneLayer> {
public:
    static AskingByHand* create() { return engine::create<AskingByHand>(); }

    void send(int, float) override { httpRequest(api(), {}, {this, &AskingByHand::answered}, 1); }

private:
    void answered(Node*, Object* response)
    {
        QNHttpResponseData reply(response);
        // Leaves before goOn, so api still names the refused request when the dialog's button
        // makes ScreenOn send again.
        if (isRefused(reply))
            return;
        updateServerData(&reply);
        goOn();
    }
};

// The numbers count: describe takes its names in this order, and play runs up to ok, which must
// stay last.
enum class Event { passes, fails, isRefused, pause, ok }; // replies come in the order of their requests
using Order = std::vector<Event>;

std::string describe(const Order& order)
{
    static constexpr const char* NAMES[] = {"a reply passes", "a reply fails", "a reply is refused", "pause", "OK"};

    std::string text;
    for (const Event event : order)
        text += std::string(text.empty() ? "" : ", ") + NAMES[static_cast<int>(event)];
    return text;
}

struct Kind {
    const char* screen;
    int refusal; // a result code
};

class Failures : public Game, public testing::WithParamInterface<Kind> {
protected:
    static constexpr char START[] = "CCBSceneShop.ccbi";

    Failures()
    {
        // Both classes are made known, and the layout names the one that the parameter asks for.
        learn<AskingScreen>("AskingScreen");
        learn<AskingByHand>("AskingByHand");
        layOut("CCBSceneShop", GetParam().screen);
    }

    bool hasLeft() const { return screen<CCBSceneLayer>()->getSceneName() != START; }

    // These are false when there is nothing to which it could happen.
    static bool reply(bool succeeds, int code = 1)
    {
        if (Network::waiting.empty())
            return false;
        const picojson::object body{{"result_code", json::value(code)}, {"servertime", json::value(wallSeconds())}};
        // Index 0 is the request that has waited longest.
        Network::answer(0, picojson::value(body).serialize(), succeeds);
        return true;
    }
    bool pressOk()
    {
        const std::optional<Point> place = Script::placeOf(finder::withText("OK"));
        if (place)
            fingers.tap(*place);
        return place.has_value();
    }
    bool happens(Event event)
    {
        switch (event) {
        case Event::passes:
            return reply(true);
        case Event::fails:
            return reply(false);
        case Event::isRefused:
            return reply(true, GetParam().refusal);
        case Event::pause:
            // No frame passes between the two, so the screen meets them back to back.
            screen<CCBSceneLayer>()->onApplicationPause();
            screen<CCBSceneLayer>()->onApplicationResume();
            return true;
        case Event::ok:
            return pressOk();
        }
        return false;
    }

    // This order, and all longer ones that begin with it.
    void play(const Order& order)
    {
        // Five events give at most 1 + 5 + 25 + 125 + 625 = 781 orders for each kind.
        static constexpr size_t MOST = 4;
        static constexpr int MOMENT = 20, SECOND = 60; // frames

        CCBSceneManager::sharedCCBSceneManager()->openScene(START);
        frames(1);
        screen<Record>()->send();
        for (const Event event : order) {
            // Also cuts off all longer orders, as they would begin with the same impossible step.
            // The order up to here has been checked by the caller.
            if (hasLeft() || !happens(event))
                return;
            frames(MOMENT);
        }
        // OK is pressed only when no reply is waiting. The loop ends when there is neither.
        while (reply(true) || pressOk())
            frames(SECOND);
        // An accepted of 0 means that the screen got stuck on the way, 2 that a request was
        // repeated once too often.
        EXPECT_TRUE(hasLeft() || (isUsable() && screen<Record>()->accepted == 1)) << describe(order);

        for (int event = 0; event <= static_cast<int>(Event::ok) && order.size() < MOST; ++event) {
            Order longer = order;
            longer.push_back(static_cast<Event>(event));
            play(longer);
        }
    }

    // Made after the constructor of Game has run, so the sign-up there does not pass through it.
    Network network;
};

}

TEST_P(Failures, LockNoScreen)
{
    play({});
}

static constexpr Kind KINDS[] = {{"AskingScreen", 3}, {"AskingScreen", 4}, {"AskingScreen", 62}, {"AskingByHand", 3},
    {"AskingByHand", 4}, {"AskingByHand", 62}};
// Gives names such as AskingScreen62, which differ as long as no pair stands twice in KINDS.
INSTANTIATE_TEST_SUITE_P(InEveryOrder, Failures, testing::ValuesIn(KINDS),
    [](const auto& kind) { return kind.param.screen + std::to_string(kind.param.refusal); });
