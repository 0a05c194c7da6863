/*
 * Builds a small game with a title and a menu screen, which reports what happens to it as text on
 * the screen and on stdout. JNI_OnLoad registers the callbacks and the factory; launch() then
 * registers the screens' loaders and runs the title, whose start button replaces it with the menu.
 * The layouts are built in code, written to bytes and read back by LayoutReader, so nodes, members
 * and selectors are bound by name as from a file. Buttons, touches and the answers of the store
 * and movie player end in showStatus(), which writes to the label both screens share.
 */
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/java/Java.h"
#include "engine/layout/LayoutBindings.h"
#include "engine/layout/LayoutReader.h"
#include "engine/math/Random.h"
#include "engine/node/Application.h"
#include "engine/node/Director.h"
#include "engine/ui/Button.h"
#include "engine/ui/EditBox.h"

#include <cstdio>

using namespace engine;

// The least game that needs everything the program does: two screens, a picture, texts, buttons, the phone's widgets.

static void showStatus(std::string text);

// What both screens have in common, so that showStatus() can write to either without knowing which
// one runs. read() adds the matching label to each layout.
struct TestScreen : Layer, LayoutBound {
    Ref<TextLabel> m_status;

    void bindLayout(LayoutBindings& layout) override { layout.member("m_status", m_status); }
};

struct TestTitle : TestScreen {
    static TestTitle* create() { return engine::create<TestTitle>(); }

    void bindLayout(LayoutBindings& layout) override
    {
        // The base has to be called too, or m_status stays unbound and showStatus() has no label
        // to write to.
        TestScreen::bindLayout(layout);
        // The name, with its colon, must equal the selector that the layout's button carries.
        layout.control("pressedStart:", &TestTitle::pressedStart);
        layout.control("pressedFault:", &TestTitle::pressedFault);
    }
    void pressedStart(Object*, unsigned);
    void pressedFault(Object*, unsigned) { log(LogLevel::error, "test", "a fault"); }
};

struct TestMenu : TestScreen, EditBoxListener {
    Ref<Node> m_name;

    static TestMenu* create() { return engine::create<TestMenu>(); }

    void bindLayout(LayoutBindings& layout) override
    {
        TestScreen::bindLayout(layout);
        layout.member("m_name", m_name);
        layout.control("pressedAlert:", &TestMenu::pressedAlert);
        layout.control("pressedBuy:", &TestMenu::pressedBuy);
        layout.control("pressedMovie:", &TestMenu::pressedMovie);
    }
    // The layout holds just an empty node named m_name; the text field is created here and put
    // into it. This needs m_name to be bound before the screen enters. The last two calls turn on
    // the input that keyBack() and touchesEnded() answer.
    void enter() override
    {
        TestScreen::enter();
        EditBox* const box = EditBox::create({200, 30});
        box->setListener(this);
        box->setPosition(100, 15);
        m_name->addChild(box);
        setKeypadEnabled(true);
        setTouchEnabled(true);
    }
    // Two alerts at once, to show that the second waits for the first.
    void pressedAlert(Object*, unsigned)
    {
        java::alert("一つ目", "お知らせ");
        java::alert("二つ目", "お知らせ");
    }
    // The descriptor has one S for each of the two strings and V for no result. The outcome comes
    // later, through storeAnswered().
    void pressedBuy(Object*, unsigned) { java::callJava("CallLocal", "purchaseItem", "(SS)V", "gem_010", "payload"); }
    void pressedMovie(Object*, unsigned)
    {
        java::callJava("CallLocal", "openMoviePlayer", "(SS)V", "a/opening.mp4", "");
    }
    void editBoxReturn(EditBox* box) override { showStatus("名前は" + box->text()); }
    void keyBack() override { showStatus("戻る"); }
    void touchesEnded(const Touches& touches) override
    {
        // Looks at the first finger only. A drag from 20,400 to 120,460 reads "20,400→120,460"; a
        // finger that is held still gives the same point twice.
        const Point from = touches[0]->start(), to = touches[0]->point();
        showStatus(format("%.0f,%.0f→%.0f,%.0f", from.x, from.y, to.x, to.y));
    }
};

// ---- Their layouts

static LayoutProperty text(const char* name, std::string value)
{
    return {name, {.type = LayoutValue::Type::text, .text = std::move(value)}};
}

static LayoutProperty place(float x, float y)
{
    return {"place", {.type = LayoutValue::Type::place, .numbers = {x, y}}};
}

static LayoutProperty numbers(const char* name, float x, float y)
{
    return {name, {.type = LayoutValue::Type::numbers, .numbers = {x, y}}};
}

// x is fixed at 160, the middle of the 320 wide design, and the anchor centres the text there.
static LayoutNode label(const char* member, const char* string, float y)
{
    return {.kind = "TextLabel",
        .member = member,
        .properties = {text("text", string), place(160, y), numbers("anchor", 0.5f, 0.5f)}};
}

// The press property carries the event in its integer and the selector in its text. With 200 by 40
// around its middle, a button at y 180 covers x 60 to 260 and y 160 to 200.
static LayoutNode button(const char* selector, const char* title, float y)
{
    return {.kind = "Button",
        .properties = {text("title", title), place(160, y), numbers("anchor", 0.5f, 0.5f),
            {"size", {.type = LayoutValue::Type::place, .numbers = {200, 40}}},
            {"press", {.type = LayoutValue::Type::selector, .integer = TOUCH_UP_INSIDE, .text = selector}}}};
}

// className picks the loader, so it must be registered before this is called. The status label is
// appended here, which gives it to every screen made this way.
static Node* read(const char* className, std::vector<LayoutNode> children)
{
    LayoutFile file;
    file.root.className = className;
    file.root.children = std::move(children);
    file.root.children.push_back(label("m_status", "状態", 40));
    return LayoutReader::readBytes(file.write());
}

void TestTitle::pressedStart(Object*, unsigned)
{
    Scene* const scene = Scene::create();
    // Added as the scene's first child, which is where showStatus() looks for the screen.
    scene->addChild(read("TestMenu",
        {{.kind = "Node", .member = "m_name", .properties = {place(60, 300)}}, button("pressedAlert:", "知らせる", 240),
            button("pressedBuy:", "買う", 180), button("pressedMovie:", "見る", 120)}));
    Director::shared().replace(scene, 0.6f);
}

static void showStatus(std::string text)
{
    // Relies on the running scene having a TestScreen as its first child.
    auto* const screen = as<TestScreen>(Director::shared().runningScene()->children().front());
    screen->m_status->setText(text);
}

// ---- The game

template <class Screen>
struct ScreenLoader : NodeLoader {
    Node* createNode(Node*, LayoutReader*) override { return Screen::create(); }
};

static Node* chequers()
{
    const Ref<Image> image = Image::create(64, 64, false);
    // Sets one of the three bytes of each pixel to 255. Pixel 0 gets byte 0 and pixel 8 gets (1 +
    // 0) % 3 = 1, so the colour changes every 8 pixels. Pixel 64, the start of the next row, gets
    // (8 + 0) % 3 = 2. The remainder stays below 3, so a write never leaves its pixel.
    for (int i = 0; i < 64 * 64; ++i)
        image->pixels()[3 * i + (i / 8 + i / 64 / 8) % 3] = 255;
    Sprite* const sprite = Sprite::create(Texture::create(image));
    sprite->setPosition(160, 400);
    return sprite;
}

struct TestGame : Application {
    static Application* make() { return new TestGame; }

    bool launch() override
    {
        View::shared().setDesignSize(320, 480);
        View::shared().setContentScale(2);
        // Both loaders are registered before the first read(), which finds them by class name.
        LoaderLibrary::shared().add("TestTitle", create<ScreenLoader<TestTitle>>());
        LoaderLibrary::shared().add("TestMenu", create<ScreenLoader<TestMenu>>());

        // The last character of the heading lies outside the Basic Multilingual Plane: four bytes
        // in UTF-8, a surrogate pair in UTF-16.
        Node* const title =
            read("TestTitle", {label("", "パズルの始まり𩸽", 300), button("pressedStart:", "始める", 200),
                                  button("pressedFault:", "壊す", 140)});
        title->addChild(chequers());
        Director::shared().run(title);
        // Shows a value from each random source, so two runs can be compared by their output.
        std::printf("launch %d %u\n", engine::lrand48(), systemRandom());
        return true;
    }
    void background() override { std::puts("background"); }
    void foreground() override { std::printf("foreground %ld\n", static_cast<long>(wallSeconds())); }
};

// Adds the count asked for at this moment, so the first completed purchase reads "結果-1 1".
static void storeAnswered(int result)
{
    showStatus("結果" + std::to_string(result) + " "
               + std::to_string(java::callJava<int>("CallLocal", "getNotificationCount", "()I")));
}

static void movieEnded()
{
    showStatus("見終わった");
}

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*)
{
    // The names must match the Java side's class and method. Callbacks and factory are set before
    // java::load(), whose result is returned as the JNI version this library asks for.
    java::addNatives({"CallLocal", {java::native<storeAnswered>("StoreCallback")}});
    java::addNatives({"MyMoviePlayer", {java::native<movieEnded>("jniCallNextView")}});
    Application::setFactory(TestGame::make);
    return java::load(machine);
}
