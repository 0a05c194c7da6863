/*
 * Supplies a screen that records what its layout tells it, and a fixture that makes layouts
 * readable by class name. A test builds a LayoutFile, writes it with put() or to bytes, and reads
 * it; the registered loader then creates the TestScreen, and bindLayout() ties names in the file
 * to its members. Once on stage, the screen notes ended timelines, presses and calls, and passes
 * some of them on to hooks with which a test can act from inside the callback.
 */
#pragma once

#include "engine/core/Values.h"
#include "engine/layout/LayoutBindings.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Sprite.h"
#include "tests/support/TemporaryRoots.h"

#include <functional>
#include <gtest/gtest.h>

namespace engine {

// A class as the game has them: it binds what its layout holds and hears its timelines.
class TestScreen : public Node, public LayoutBound, public TimelineListener {
public:
    static TestScreen* create() { return engine::create<TestScreen>(); }

    void enter() override
    {
        Node::enter();
        Timelines* timelines = Timelines::of(this);
        timelines->setListener(this);
        // A scene names the timeline that its screen plays first.
        if (const auto* entry = as<String>(parent()->userObject()))
            timelines->run(entry->text());
        // Runs after the entry timeline was started, so a timeline that the hook runs takes its
        // place.
        if (atEnter)
            atEnter(*timelines);
    }
    void exit() override
    {
        // Ends that come while the screen is off stage go unrecorded; enter() sets the listener
        // again.
        Timelines::of(this)->setListener(nullptr);
        Node::exit();
    }
    void completedAnimationSequenceNamed(std::string_view name) override
    {
        // Noted before the hook runs, so the hook finds its own timeline in the list already. The
        // copy is needed because the view need not outlive the call.
        ended.emplace_back(name);
        if (atEnd)
            atEnd(*this, name);
    }

    void pressed(Object*, unsigned event) { events.push_back(event); }
    void chosen(Object* item) { sender = item; }
    void reached(Node* node)
    {
        calledWith = node;
        if (atCall)
            atCall(*this);
    }

    Ref<Sprite> picture;
    Ref<Node> place;
    Ref<TestScreen> part;
    std::string serial;
    float factor = 0;
    std::vector<std::string> ended;
    std::vector<unsigned> events;
    std::function<void(Timelines&)> atEnter;
    std::function<void(TestScreen&, std::string_view)> atEnd;
    std::function<void(TestScreen&)> atCall;
    // This and calledWith own nothing, so they serve to compare addresses, not to reach the object
    // later.
    Object* sender = nullptr;
    Node* calledWith = nullptr;

protected:
    void bindLayout(LayoutBindings& layout) override
    {
        // Only "place" is bound as a plain member, so screen() has to supply that child and may
        // omit the others.
        layout.optional("picture", picture);
        layout.member("place", place);
        layout.optional("part", part);
        layout.property("serial", serial);
        layout.property("factor", factor);
        layout.control("pressed:", &TestScreen::pressed);
        // Shares its name with the control above: a control hands over an event as well, a menu
        // item only itself.
        layout.menu("pressed:", &TestScreen::chosen);
        layout.callback("reached:", &TestScreen::reached);
    }
};

// Makes the class known to layouts and gives a place for their files.
class LayoutTest : public testing::Test {
protected:
    using Type = LayoutValue::Type;

    LayoutTest() { know<TestScreen>("TestScreen"); }
    ~LayoutTest() override
    {
        // The library is shared by the whole process, so names added through know() must go before
        // the next test.
        for (const std::string& name : m_known)
            LoaderLibrary::shared().remove(name);
        files::purgePaths();
    }

    template <class T>
    void know(const std::string& name)
    {
        struct Loader : NodeLoader {
            Node* createNode(Node*, LayoutReader*) override { return T::create(); }
        };
        LoaderLibrary::shared().add(name, engine::create<Loader>());
        m_known.push_back(name);
    }
    void put(const std::string& name, const LayoutFile& file)
    {
        TemporaryRoots::put(m_roots.assets + name, file.write());
    }
    // The least that a screen needs.
    static LayoutFile screen()
    {
        LayoutFile file;
        file.root.className = "TestScreen";
        file.root.children = {{.kind = "Node", .member = "place"}};
        return file;
    }

    TemporaryRoots m_roots;

private:
    std::vector<std::string> m_known;
};

}
