/*
 * Keeps the boxes, pages and busy wheels that Java asks for, draws them over the game and tells
 * Java what the player does with them. The natives fill and change m_shown, which runs from the
 * oldest to the youngest panel; touch(), the keyboard methods and pass() read it and answer
 * through press() or edit(). Those two enter Java, which may hide or show panels before it
 * returns, so a reference into m_shown must not be followed after them.
 */
#include "desktop/Panels.h"

#include "engine/draw/Renderer.h"
#include "engine/draw/View.h"
#include "engine/input/Layer.h"
#include "engine/java/Java.h"
#include "engine/node/Director.h"
#include "engine/node/Label.h"
#include "engine/node/Shapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace engine;

static constexpr float WIDTH = 260, MARGIN = 8, TITLE_SIZE = 13, TEXT_SIZE = 11, BUTTON_HEIGHT = 30;
static constexpr ColourAlpha PAPER{245, 245, 245, 255}, FIELD{255, 255, 255, 255}, BUTTON{60, 90, 150, 255};
static constexpr Colour INK{20, 20, 20}, BUTTON_INK{255, 255, 255};
static constexpr char CARET[] = "|";

// Made at the first call and not destroyed, so its nodes are not released while the process ends.
Panels& Panels::shared()
{
    static Panels& panels = *new Panels;
    return panels;
}

// ---- Looks

static void addBox(Node* picture, const Rect& area, ColourAlpha colour)
{
    ColourLayer* const box = ColourLayer::create(colour, area.size.width, area.size.height);
    box->setPosition(area.origin);
    picture->addChild(box);
}

static void addText(Node* picture, TextLabel* label, Point anchor, Point at, Colour ink)
{
    label->setColor(ink);
    label->setAnchor(anchor);
    label->setPosition(at);
    picture->addChild(label);
}

void Panels::layOutPage(Shown& shown)
{
    shown.area = shown.panel.at.value_or(Rect({}, Director::shared().size()));
    // page and picture are the same node; the Ref in picture keeps it alive for the plain pointer.
    shown.page = PageView::create(shown.panel.text, shown.area.size);
    shown.page->setPosition(shown.area.origin);
    shown.picture = shown.page;
}

void Panels::layOutBusyWheel(Shown& shown)
{
    static constexpr float SIDE = 48, HUB = 8, RIM = 15, SPOKE_RADIUS = 1.5f;
    static constexpr int SPOKES = 12;
    static constexpr ColourAlpha SHADE{20, 20, 20, 190};

    const Point middle = Rect({}, Director::shared().size()).centre();
    shown.area = Rect(middle.x - SIDE / 2, middle.y - SIDE / 2, SIDE, SIDE);
    DrawNode* const wheel = DrawNode::create();
    wheel->setPosition(middle);
    for (int spoke = 1; spoke <= SPOKES; ++spoke) { // each brighter than the one behind it
        // The angle falls, so the spokes follow each other clockwise: the third points straight
        // down with an opacity of 63, the twelfth to the right with 255.
        const float angle = -2 * std::numbers::pi_v<float> * spoke / SPOKES;
        const Point way{std::cos(angle), std::sin(angle)};
        wheel->line(way * HUB, way * RIM, SPOKE_RADIUS, {255, 255, 255, static_cast<uint8_t>(255 * spoke / SPOKES)});
    }
    shown.wheel = wheel;
    shown.picture = Node::create();
    addBox(shown.picture, shown.area, SHADE);
    shown.picture->addChild(wheel);
}

// From the top: title, text, a row of buttons.
void Panels::layOut(Shown& shown)
{
    const Panel& panel = shown.panel;
    const float width = panel.at ? panel.at->size.width : WIDTH;
    const float inside = width - 2 * MARGIN;
    // The caret is drawn but not stored, so neither Java nor a play file gets it with the text.
    const std::string text = panel.editable ? panel.text + CARET : panel.text;
    TextLabel* const title = TextLabel::create(panel.title, "", TITLE_SIZE, {inside, 0}, Align::left);
    TextLabel* const body = TextLabel::create(text, "", TEXT_SIZE, {inside, 0}, Align::left);
    const float titleHeight = panel.title.empty() ? 0 : title->contentSize().height + MARGIN;
    const float buttonHeight = panel.buttons.empty() ? 0 : BUTTON_HEIGHT + MARGIN;
    const float height = MARGIN + titleHeight + body->contentSize().height + MARGIN + buttonHeight;

    const Size screen = Director::shared().size();
    shown.area = panel.at.value_or(Rect((screen.width - width) / 2, (screen.height - height) / 2, width, height));
    const float left = shown.area.minX() + MARGIN, bottom = shown.area.minY() + MARGIN;
    // In a low area the margin shrinks so that a line still fits: a height of 19 leaves (19 - 11)
    // / 4 = 2 above the text, and from 43 on it is the full 8.
    const float top = shown.area.maxY() - std::min(MARGIN, (shown.area.size.height - TEXT_SIZE) / 4);

    shown.picture = Node::create();
    addBox(shown.picture, shown.area, panel.editable ? FIELD : PAPER);
    addText(shown.picture, title, {0, 1}, {left, top}, INK);
    addText(shown.picture, body, {0, 1}, {left, top - titleHeight}, INK);

    // setText() and edit() lay the same panel out again, and its old buttons must not stay beside
    // the new ones.
    shown.buttons.clear();
    const auto count = static_cast<float>(panel.buttons.size());
    // There is one gap fewer than buttons, so a margin is added before the division: with 244
    // inside, two buttons get a step of 126 and a width of 118, and the second ends at 244.
    const float step = (inside + MARGIN) / std::max(count, 1.0f);
    for (const std::string& name : panel.buttons) {
        const Rect area(left + step * shown.buttons.size(), bottom, step - MARGIN, BUTTON_HEIGHT);
        addBox(shown.picture, area, BUTTON);
        addText(shown.picture, TextLabel::create(name, "", TEXT_SIZE), {0.5f, 0.5f}, area.centre(), BUTTON_INK);
        shown.buttons.push_back({name, area});
    }
}

void Panels::draw() const
{
    for (const Shown& shown : m_shown)
        shown.picture->visit();
    Renderer::shared().flush();
}

// ---- From the activity

void Panels::show(Panel panel)
{
    Shown shown{std::move(panel), {}, {}, nullptr};
    switch (shown.panel.kind) {
    case Panel::Kind::box:
        layOut(shown);
        break;
    case Panel::Kind::page:
        layOutPage(shown);
        break;
    case Panel::Kind::busyWheel:
        layOutBusyWheel(shown);
        break;
    }
    m_shown.push_back(std::move(shown));
}

// The panel keeps its place in the pile and its remaining seconds; an unknown number is ignored.
void Panels::setText(int number, std::string text)
{
    if (Shown* const shown = find(number)) {
        shown->panel.text = std::move(text);
        layOut(*shown);
    }
}

// Fingers that began on the panel stay in m_fingers, so touch() still keeps the rest of their way
// from the game.
void Panels::hide(int number)
{
    std::erase_if(m_shown, [&](const Shown& shown) { return shown.panel.number == number; });
}

Panels::Shown* Panels::find(int number)
{
    const auto found =
        std::find_if(m_shown.begin(), m_shown.end(), [&](const Shown& shown) { return shown.panel.number == number; });
    return found == m_shown.end() ? nullptr : &*found;
}

static std::optional<Rect> designArea(int x, int y, int width, int height)
{
    if (width <= 0 || height <= 0)
        return {};
    const View& view = View::shared();
    // Pixels count down from the top and the design area counts up, so the lower left corner is at
    // y + height: for x 10, y 20 and a size of 100 by 50 the corners are (10, 70) and (110, 20).
    const Point bottomLeft = view.toDesign(Point(x, y + height)), topRight = view.toDesign(Point(x + width, y));
    return Rect(bottomLeft, {topRight.x - bottomLeft.x, topRight.y - bottomLeft.y});
}

static void showPage(int number, std::string blocks, int x, int y, int width, int height)
{
    const std::optional<Rect> area = designArea(x, y, width, height);
    Panels::shared().show({number, "", std::move(blocks), {}, false, 0, area, Panel::Kind::page});
}

static void showBusyWheel(int number)
{
    Panels::shared().show({.number = number, .kind = Panel::Kind::busyWheel});
}

static void showPanel(int number, std::string title, std::string text, std::string buttons, bool editable,
    float seconds, int x, int y, int width, int height)
{
    Panel panel{number, std::move(title), std::move(text), {}, editable, seconds, designArea(x, y, width, height)};
    // One button a line: "Yes\nNo" gives "Yes" up to 3, goes on at 4, finds no further break and
    // takes "No" up to 6. An empty string gives no button.
    for (size_t at = 0; at < buttons.size();) {
        const size_t end = std::min(buttons.find('\n', at), buttons.size());
        panel.buttons.push_back(buttons.substr(at, end - at));
        at = end + 1;
    }
    Panels::shared().show(std::move(panel));
}

static void setPanelText(int number, std::string text)
{
    Panels::shared().setText(number, std::move(text));
}

static void hidePanel(int number)
{
    Panels::shared().hide(number);
}

[[maybe_unused]] static const bool registered = [] {
    java::addNatives({"Program", {java::native<showPanel>("show"), java::native<showPage>("showPage"),
                                     java::native<showBusyWheel>("showBusyWheel"),
                                     java::native<setPanelText>("setText"), java::native<hidePanel>("hide")}});
    return true;
}();

// ---- From the player

void Panels::press(const Panel& panel, int button)
{
    // The call may take the panel away.
    const std::string text = panel.text;
    // A button of -1 means an end without one: by time, the back key or Enter. S goes with the
    // string here, while in JNI's own signatures it is a short.
    java::callJava("Panel", "pressed", "(IIS)V", panel.number, button, text);
}

bool Panels::touch(TouchPhase phase, int finger, Point point)
{
    // Whoever had the beginning of a touch gets the rest: a finger that is not in m_fingers is the
    // game's.
    if (phase != TouchPhase::began) {
        const auto held = m_fingers.find(finger);
        if (held == m_fingers.end())
            return false;
        // Looked up by number, since the panel may have gone in the meantime. The touch is kept
        // from the game even then, as the game has not heard of its beginning.
        if (const Shown* const shown = find(held->second.panel); shown && shown->page)
            shown->page->scrollBy(point.y - held->second.last.y);
        held->second.last = point;
        if (phase != TouchPhase::moved)
            m_fingers.erase(held);
        return true;
    }
    for (size_t i = m_shown.size(); i-- > 0;) {
        const Shown& shown = m_shown[i];
        // With buttons a panel takes touches beside it too, and nothing below it is reached;
        // without them it lets those outside its area through.
        if (!shown.area.contains(point) && shown.buttons.empty())
            continue;
        // Before press(), which may remove the panel and leave shown dangling; for the same reason
        // the loop ends right after that call.
        m_fingers[finger] = {shown.panel.number, point};
        for (size_t button = 0; button < shown.buttons.size(); ++button) {
            if (shown.buttons[button].area.contains(point)) {
                press(shown.panel, static_cast<int>(button));
                break;
            }
        }
        return true;
    }
    return false;
}

bool Panels::back()
{
    // The top panel alone counts: one without buttons leaves the key to the game, even when it
    // lies over one that has them.
    if (m_shown.empty() || m_shown.back().buttons.empty())
        return false;
    press(m_shown.back().panel, -1);
    return true;
}

Panels::Shown* Panels::findEditable()
{
    const auto found =
        std::find_if(m_shown.rbegin(), m_shown.rend(), [](const Shown& shown) { return shown.panel.editable; });
    return found == m_shown.rend() ? nullptr : &*found;
}

void Panels::edit(Shown& shown, std::string text)
{
    const int number = shown.panel.number;
    shown.panel.text = text;
    layOut(shown);
    // Java is told last, as it may hide the panel; shown must not be used after that.
    java::callJava("Panel", "edited", "(IS)V", number, text);
}

bool Panels::write(std::string_view text)
{
    Shown* const shown = findEditable();
    if (shown)
        edit(*shown, shown->panel.text + std::string(text));
    return shown;
}

// Counts characters, not bytes: "añ" has three bytes but two characters, and "a" is left.
bool Panels::erase()
{
    Shown* const shown = findEditable();
    if (shown)
        edit(*shown, utf8::cut(shown->panel.text, 0, utf8::length(shown->panel.text) - 1));
    return shown;
}

bool Panels::eraseAll()
{
    Shown* const shown = findEditable();
    if (shown)
        edit(*shown, "");
    return shown;
}

bool Panels::enter()
{
    const Shown* const shown = findEditable();
    if (!shown)
        return false;
    if (!shown->buttons.empty())
        return write("\n");
    press(shown->panel, -1);
    return true;
}

void Panels::pass(float seconds)
{
    static constexpr float TURNS_A_SECOND = 1;

    // Copies, reported after the loop, because press() may change m_shown.
    std::vector<Panel> ended;
    for (Shown& shown : m_shown) {
        if (shown.wheel)
            shown.wheel->setRotation(shown.wheel->rotation() + 360 * TURNS_A_SECOND * seconds);
        float& left = shown.panel.seconds;
        // 0 or less means no time limit, and also that the end was reported already: 0.01 seconds
        // fall below 0 in a frame of 1/60 and are reported once. The panel itself stays until Java
        // hides it.
        if (left <= 0)
            continue;
        left -= seconds;
        if (left <= 0)
            ended.push_back(shown.panel);
    }
    for (const Panel& panel : ended)
        press(panel, -1);
}

// ---- For play files

std::vector<std::string> Panels::texts() const
{
    // The oldest panel comes first, the reverse of buttons(); empty titles and texts of boxes are
    // left out.
    std::vector<std::string> texts;
    for (const Shown& shown : m_shown) {
        if (shown.page) {
            texts.insert(texts.end(), shown.page->texts().begin(), shown.page->texts().end());
            continue;
        }
        for (const std::string& text : {shown.panel.title, shown.panel.text})
            if (!text.empty())
                texts.push_back(text);
        texts.insert(texts.end(), shown.panel.buttons.begin(), shown.panel.buttons.end());
    }
    return texts;
}

std::vector<std::pair<std::string, Point>> Panels::buttons() const
{
    std::vector<std::pair<std::string, Point>> buttons;
    for (auto shown = m_shown.rbegin(); shown != m_shown.rend(); ++shown) {
        for (const Button& button : shown->buttons)
            buttons.emplace_back(button.text, button.area.centre());
    }
    return buttons;
}
