/*
 * Tests who hears a notification when observers are added twice, removed or destroyed, also in the
 * middle of a post. Each Observer writes its name into the fixture's list and may then run a
 * reaction that changes the set of observers. The centre is shared by all tests; the observers
 * leave it when their last reference goes.
 */
#include "engine/core/NotificationCentre.h"
#include "engine/core/Values.h"

#include <gtest/gtest.h>

#include <functional>

using namespace engine;

namespace {

struct Observer : Object {
    std::vector<std::string>& heard;
    std::string name;
    std::function<void()> reaction;

    Observer(std::vector<std::string>& heard, std::string name) : heard(heard), name(std::move(name)) {}
    void hear(Object* object)
    {
        // The entry is written before the reaction runs, so an observer that removes itself is
        // still on record.
        heard.push_back(name + (object ? " " + as<String>(object)->text() : ""));
        if (reaction)
            reaction();
    }
    void observe() { NotificationCentre::shared().add({this, &Observer::hear}, "pressedFooterMenu"); }
};

struct Notifications : testing::Test {
    NotificationCentre& centre = NotificationCentre::shared();
    std::vector<std::string> heard;

    Ref<Observer> add(const char* name)
    {
        auto observer = Ref<Observer>::adopt(new Observer(heard, name));
        observer->observe();
        return observer;
    }
    using Names = std::vector<std::string>;
    Names post()
    {
        heard.clear();
        centre.post("pressedFooterMenu");
        return heard;
    }
};

}

TEST_F(Notifications, ReachEachObserverOnceInOrderOfAdding)
{
    const auto a = add("a"), b = add("b");
    // Adding the same observer again neither doubles the call nor moves it behind b.
    a->observe();
    EXPECT_EQ((Names{"a", "b"}), post());

    const PoolScope pool;
    heard.clear();
    centre.post("pressedFooterMenu", String::create("CCBSceneHome.ccbi"));
    EXPECT_EQ((Names{"a CCBSceneHome.ccbi", "b CCBSceneHome.ccbi"}), heard);

    centre.remove(a, "another name");
    centre.remove(a, "pressedFooterMenu");
    centre.remove(a, "pressedFooterMenu");
    EXPECT_EQ((Names{"b"}), post());
}

TEST_F(Notifications, SkipWhoIsRemovedDuringThePost)
{
    auto a = add("a"), b = add("b"), c = add("c");
    a->reaction = [&] {
        centre.removeAll(a);
        centre.remove(b, "pressedFooterMenu");
    };
    // b is removed before its turn and is left out at once, while c is still reached.
    EXPECT_EQ((Names{"a", "c"}), post());
    EXPECT_EQ((Names{"c"}), post());
}

TEST_F(Notifications, ForgetAnObserverThatIsDestroyedAndHoldOneThatIsCalled)
{
    auto a = add("a"), b = add("b"), c = add("c");
    Ref<Observer> late;
    a->reaction = [&] {
        b = nullptr;
        // This drops the last outside reference to the observer whose reaction is running. The
        // centre must hold it until the call returns, or the captures used in the next line would
        // be gone.
        a = nullptr;
        late = add("late");
    };
    // An observer added during a post waits for the next one.
    EXPECT_EQ((Names{"a", "c"}), post());
    EXPECT_EQ((Names{"c", "late"}), post());
}
