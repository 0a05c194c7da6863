/*
 * Finds nodes of the running scene by name or text, tells whether something keeps presses from
 * them, and puts the stage into words. Searches and listings go through walk, so they agree on
 * what is shown. What depends on the game comes in through function pointers that are null until
 * their setters are called; without them names come from the layout records alone and no node
 * counts as covered. Nothing else is kept between calls, so each answer holds for the moment it is
 * asked.
 */
#include "desktop/play/Finder.h"

#include "engine/input/TouchDispatcher.h"
#include "engine/layout/Timelines.h"
#include "engine/node/Director.h"
#include "engine/node/Label.h"
#include "engine/ui/Control.h"

#include <algorithm>
#include <cxxabi.h>
#include <functional>
#include <memory>

using namespace engine;

namespace finder {

// In drawing order.
static void walk(Node* node, const std::function<void(Node*, int depth)>& visit, int depth = 0)
{
    // A hidden node, or one scaled to nothing, takes its whole branch with it, since children are
    // reached through their parent. A null scene ends here too.
    if (!node || !node->isVisible() || node->scaleX() == 0 || node->scaleY() == 0)
        return;
    visit(node, depth);
    for (const Ref<Node>& child : node->children())
        walk(child, visit, depth + 1);
}

void forEachShown(const std::function<void(Node*)>& visit)
{
    walk(Director::shared().runningScene(), [&](Node* node, int) { visit(node); });
}

static bool isReadBefore(Point a, Point b)
{
    // Places count y upwards, so the greater y is read first; x decides only between exactly equal
    // heights.
    return a.y != b.y ? a.y > b.y : a.x < b.x;
}

// The one drawn last, if possible on the screen, or with "#2" behind the name the second from above.
static Node* search(std::string_view name, const std::function<Node*(Node*, std::string_view name)>& find)
{
    const size_t mark = name.rfind('#');
    // Without a positive number behind the mark this is 0 and the name is searched whole: "Gift #"
    // stays as it is, while "Gift#2" becomes "Gift" and 2.
    const int number = mark == name.npos ? 0 : std::atoi(std::string(name.substr(mark + 1)).c_str());
    if (number > 0)
        name = name.substr(0, mark);
    std::vector<Node*> found;
    walk(Director::shared().runningScene(), [&](Node* node, int) {
        if (Node* const fitting = find(node, name))
            found.push_back(fitting);
    });
    const Rect screen({}, Director::shared().size());
    // Nodes off the screen move to the front, and both groups keep their drawing order. With A and
    // C on the screen, B and D off it, A B C D becomes B D A C, so the back is C. If none is on
    // the screen, the back is the last drawn off it.
    const auto inSight =
        std::ranges::stable_partition(found, [&](const Node* node) { return !screen.contains(middle(node)); });
    if (number == 0)
        return found.empty() ? nullptr : found.back();
    // With a number only those on the screen count, and a number beyond them gives null.
    std::ranges::stable_sort(inSight, isReadBefore, middle);
    return number <= std::ssize(inSight) ? inSight[number - 1] : nullptr;
}

static bool callsSelector(const LayoutNode& record, std::string_view name)
{
    return std::any_of(record.properties.begin(), record.properties.end(), [&](const LayoutProperty& property) {
        return property.value.type == LayoutValue::Type::selector && property.value.text == name;
    });
}

static Node* (*findGameName)(Node*, std::string_view) = nullptr;

void setGameNames(Node* (*find)(Node* node, std::string_view name))
{
    findGameName = find;
}

Node* named(std::string_view target)
{
    return search(target, [](Node* node, std::string_view name) -> Node* {
        const LayoutNode* const record = Timelines::recordOf(node);
        // The layout's record decides first; the game is asked only about nodes that it does not
        // settle.
        if (record && (record->member == name || callsSelector(*record, name)))
            return node;
        return findGameName ? findGameName(node, name) : nullptr;
    });
}

Node* withText(std::string_view target)
{
    return search(target, [](Node* node, std::string_view text) {
        const auto* label = as<Label>(node);
        return label && label->text() == text ? node : nullptr;
    });
}

Point middle(const Node* node)
{
    const Size size = node->contentSize();
    return node->toWorld({size.width / 2, size.height / 2});
}

static bool (*takesAllTouches)(const Node*) = nullptr;

void setCoverTest(bool (*covers)(const Node* handler))
{
    takesAllTouches = covers;
}

static bool (*isDeaf)(const Node*) = nullptr;

void setDeafTest(bool (*ignoresPresses)(const Node* parent))
{
    isDeaf = ignoresPresses;
}

bool isCovered(const Node* node)
{
    // Starts with the node itself, so a deaf node covers itself as well as its branch.
    for (const Node* parent = node; isDeaf && parent; parent = parent->parent()) {
        if (isDeaf(parent))
            return true;
    }
    for (const Node* handler : TouchDispatcher::shared().askedAt(middle(node))) {
        if (takesAllTouches && takesAllTouches(handler))
            return true;
        // A control at this point that comes before any cover ends the search. Its box is in its
        // parent's coordinates, so the point is brought there first.
        if (as<const Control>(handler) && handler->boundingBox().contains(handler->parent()->toNode(middle(node))))
            return false;
    }
    return false;
}

static std::string className(const Node* node)
{
    int status = 0;
    // The demangled name comes from malloc and has to go back through free. On failure it is null,
    // and the raw type name serves instead.
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(*node).name(), nullptr, nullptr, &status), std::free);
    return name ? name.get() : typeid(*node).name();
}

// The first screen of a launch runs without a scene around it.
Node* screenRoot()
{
    Node* const scene = Director::shared().runningScene();
    if (!scene || Timelines::of(scene) || scene->childCount() == 0)
        return scene;
    return scene->children().front();
}

std::string screen()
{
    const Node* const root = screenRoot();
    return root ? className(root) : "";
}

static std::string (*layoutNameOf)(Node*) = nullptr;

void setLayoutName(std::string (*nameOf)(Node* root))
{
    layoutNameOf = nameOf;
}

bool isScreen(std::string_view name)
{
    const std::string plain(name.substr(0, name.rfind(".ccbi")));
    // The ending was cut off for the class and is put back for the layout, so "Map" and "Map.ccbi"
    // give the same answer.
    return plain == screen() || (layoutNameOf && plain + ".ccbi" == layoutNameOf(screenRoot()));
}

std::string lastTimeline()
{
    const Timelines* const timelines = Timelines::of(screenRoot());
    return timelines ? timelines->lastCompleted() : "";
}

std::vector<std::string> texts()
{
    std::vector<std::pair<Point, std::string>> labels;
    walk(Director::shared().runningScene(), [&](Node* node, int) {
        const auto* label = as<Label>(node);
        if (label && !label->text().empty())
            labels.emplace_back(middle(node), label->text());
    });
    // Sorted by the places noted during the walk; labels at the same place stay in drawing order.
    std::ranges::stable_sort(labels, isReadBefore, &std::pair<Point, std::string>::first);
    std::vector<std::string> texts;
    for (auto& [place, text] : labels)
        texts.push_back(std::move(text));
    return texts;
}

std::string tree()
{
    std::string lines;
    walk(Director::shared().runningScene(), [&](Node* node, int depth) {
        const LayoutNode* const record = Timelines::recordOf(node);
        const std::string member = record && !record->member.empty() ? " " + record->member : "";
        const Point place = middle(node);
        lines += std::string(depth * 2, ' ') + className(node) + member + format(" %.0f %.0f\n", place.x, place.y);
    });
    return lines;
}

}
