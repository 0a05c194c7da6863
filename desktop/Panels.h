#pragma once

#include "desktop/PageView.h"
#include "engine/input/TouchDispatcher.h"
#include "engine/math/Geometry.h"
#include "engine/node/Node.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Panel {
    enum class Kind { box, page, busyWheel }; // a page's text is the blocks of a PageView

    int number = 0;
    std::string title = {}, text = {};
    std::vector<std::string> buttons = {};
    bool editable = false;
    float seconds = 0;                   // until it ends by itself; 0: never
    std::optional<engine::Rect> at = {}; // design area; nothing: in the middle
    Kind kind = Kind::box;
};

// The plain boxes that the activity shows over the game in place of the phone's own widgets. The youngest lies on top.
// The activity hears what the player does with them.
class Panels {
public:
    static Panels& shared(); // the activity's natives come from nowhere

    void show(Panel panel);
    void setText(int number, std::string text);
    void hide(int number);

    // True when a panel has the touch: the game does not hear of it then. One that waits for a button has them all.
    bool touch(engine::TouchPhase phase, int finger, engine::Point point);
    // The top panel with buttons ends. False when there is none.
    bool back();

    // The keyboard, for the youngest panel that can be written in. False when there is none.
    bool write(std::string_view text);
    bool erase(); // the last character, or all of them
    bool eraseAll();
    bool enter(); // a new line where buttons end the text, otherwise its end

    void pass(float seconds);
    void draw() const;

    // For play files: what stands on the panels, and the middles of their buttons, the top panel's first.
    std::vector<std::string> texts() const;
    std::vector<std::pair<std::string, engine::Point>> buttons() const;

private:
    struct Button {
        std::string text;
        engine::Rect area;
    };
    struct Shown {
        Panel panel;
        engine::Rect area;
        std::vector<Button> buttons;
        engine::Ref<engine::Node> picture;
        PageView* page = nullptr;      // the picture, when it is one
        engine::Node* wheel = nullptr; // in the picture, when it has one
    };

    struct Finger {
        int panel; // on which it began
        engine::Point last;
    };

    static void layOutPage(Shown& shown);
    static void layOutBusyWheel(Shown& shown);
    static void layOut(Shown& shown);
    Shown* find(int number);
    Shown* findEditable();
    void edit(Shown& shown, std::string text);
    static void press(const Panel& panel, int button);

    std::vector<Shown> m_shown;
    std::map<int, Finger> m_fingers;
};
