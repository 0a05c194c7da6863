/*
 * Builds a layout for a list entry from what the contract says about its root class. make sets up
 * the timelines and the root, then adds members, buttons, tagged nodes and menu items, which share
 * one counter that gives each its spot in a grid. A member whose class has a layout in the list
 * refers to that layout, unless holds finds that this would lead back to the class being built.
 * Each call starts from an empty Layout and changes neither the contract nor the list.
 */
#include "content/compiler/StandInLayouts.h"

#include "content/compiler/LayoutChecker.h"
#include "content/compiler/Values.h"
#include "engine/ui/Control.h"

#include <algorithm>

namespace content {

using engine::LayoutNode;
using engine::LayoutUnit;
using engine::LayoutValue;
using Type = engine::LayoutValue::Type;

namespace {
    constexpr float ONE_FRAME = 1.0f / 60;
    // How many members deep holds follows before it gives up.
    constexpr int DEEPEST = 30;
    // What a change of screens runs.
    constexpr const char* SCREEN_TIMELINES[] = {"SceneIn", "SceneIdle", "SceneOut", "SceneOutQuest"};
    constexpr int COLUMNS = 3;
    constexpr engine::Size BUTTON{100, 30};
    constexpr char BACKGROUND[] = "images/layout/background005.jpg", BUTTON_PICTURE[] = "images/layout/button_blue.png";
    constexpr char PARTICLES[] = "effect/sparks.plist";

    // Screens get a background and the timelines above. The second test is needed because names
    // with CCBSceneParts begin with CCBScene too.
    bool isScreen(const std::string& className)
    {
        return className.starts_with("CCBScene") && !className.starts_with("CCBSceneParts");
    }

    // Nodes stand in rows from the top, so that each can be seen and tapped.
    LayoutValue placeOf(size_t index)
    {
        // Index 4 falls into column 1 of row 1, which is 160 from the left and 106 from the top.
        // The steps of 105 and 36 leave gaps of 5 and 6 between buttons of 100 by 30, so a larger
        // BUTTON needs larger steps.
        return {.type = Type::place,
            .numbers = {55.0f + 105 * (index % COLUMNS), 70.0f + 36 * (index / COLUMNS)},
            .units = {LayoutUnit::fromStart, LayoutUnit::fromEnd}};
    }

    // Of the parent, both ways.
    LayoutValue percent(float part)
    {
        return {.type = Type::place, .numbers = {part, part}, .units = {LayoutUnit::percent, LayoutUnit::percent}};
    }

    void add(LayoutNode& node, const char* name, LayoutValue value)
    {
        // Appends without looking for the name, so a caller adds each property once. The builders
        // below leave "place" off the node they return because make adds it.
        node.properties.push_back({name, std::move(value)});
    }

    // A button or menu item that shows its selector.
    LayoutNode pressable(const char* kind, const std::string& selector)
    {
        LayoutNode label;
        label.kind = "TextLabel";
        add(label, "font", {.type = Type::font, .numbers = {10}, .file = TEXT_FONT});
        add(label, "text", {.type = Type::text, .text = selector});
        // The middle of the button, at 50 and 15.
        add(label, "place", {.type = Type::place, .numbers = {BUTTON.width / 2, BUTTON.height / 2}});

        LayoutNode node;
        node.kind = kind;
        node.children.push_back(std::move(label));
        // A menu item goes without picture and insets, and shows just its label.
        if (node.kind == "Button") {
            add(node, "frame", {.type = Type::frame, .file = BUTTON_PICTURE});
            add(node, "insets", {.type = Type::numbers, .numbers = {14, 14, 14, 14}});
        }
        add(node, "press", {.type = Type::selector, .integer = engine::TOUCH_UP_INSIDE, .text = selector});
        add(node, "size", {.type = Type::place, .numbers = {BUTTON.width, BUTTON.height}});
        return node;
    }

    LayoutNode tagged(const LayoutList::Tag& tag)
    {
        LayoutNode node;
        node.kind = tag.kind.empty() ? "Node" : tag.kind;
        add(node, "tag", {.type = Type::integer, .integer = tag.tag});
        // Nodes below a tag are built the same way to any depth, but get no place of their own;
        // make places the outermost one.
        for (const LayoutList::Tag& below : tag.below)
            node.children.push_back(tagged(below));
        return node;
    }
}

static std::vector<engine::LayoutTimeline> timelinesFor(
    const LayoutList::Entry& entry, const Contract::Class& described)
{
    // Names are collected without repeats, in the order class, entry, screen. A screen whose class
    // has SceneIn and Open and whose entry has Open gets SceneIn, Open, SceneIdle, SceneOut and
    // SceneOutQuest.
    std::vector<std::string> names;
    const auto has = [&](const std::string& name) { return std::ranges::count(names, name) > 0; };
    const auto want = [&](const std::string& name) {
        if (!has(name))
            names.push_back(name);
    };
    std::ranges::for_each(described.timelines, want);
    std::ranges::for_each(entry.timelines, want);
    if (isScreen(entry.rootClass))
        std::ranges::for_each(SCREEN_TIMELINES, want);

    // A second pass, because SceneIn can be listed before SceneIdle, and whether it has a follower
    // is known once all names are there.
    std::vector<engine::LayoutTimeline> timelines;
    for (const std::string& name : names) {
        const bool leadsOn = name == "SceneIn" && has("SceneIdle");
        timelines.push_back({.name = name,
            .follower = leadsOn ? "SceneIdle" : "",
            .duration = ONE_FRAME,
            .startsByItself = name == entry.start});
    }
    return timelines;
}

Layout StandInLayouts::make(const LayoutList::Entry& entry) const
{
    // The root class must be known to the contract, as the result of find is used directly.
    const Contract::Class& described = *m_contract.find(entry.rootClass);
    Layout layout;
    layout.name = entry.name;
    layout.place = entry.place;
    layout.file.timelines = timelinesFor(entry, described);
    // The reference stays good while member works on the same layout, since that adds to other
    // lists and leaves the root alone.
    LayoutNode& root = layout.file.root;
    // The class is named where it differs from the kind; a plain root keeps it empty. member
    // follows the same rule.
    root.className = entry.rootClass == described.kind ? "" : entry.rootClass;
    root.kind = described.kind;
    add(root, "size", percent(100));

    // Goes in before the other children and takes no spot in the grid.
    if (isScreen(entry.rootClass)) {
        LayoutNode background;
        background.kind = "Sprite";
        add(background, "frame", {.type = Type::frame, .file = BACKGROUND});
        add(background, "place", percent(50));
        root.children.push_back(std::move(background));
    }
    // Counts across root and menu, so that menu items do not land on buttons. After two members
    // and three controls, with no tags, the first item has index 5 and stands at 265 and 106.
    size_t placed = 0;
    const auto place = [&](LayoutNode node, LayoutNode& parent) {
        add(node, "place", placeOf(placed++));
        parent.children.push_back(std::move(node));
    };
    for (const Contract::Member& wanted : described.members)
        place(member(wanted, layout), root);
    for (const std::string& selector : described.controls)
        place(pressable("Button", selector), root);
    for (const LayoutList::Tag& tag : entry.tags)
        place(tagged(tag), root);
    // The menu itself gets no place; its items carry theirs.
    if (!described.menus.empty()) {
        LayoutNode menu;
        menu.kind = "Menu";
        for (const std::string& selector : described.menus)
            place(pressable("ImageItem", selector), menu);
        root.children.push_back(std::move(menu));
    }
    return layout;
}

LayoutNode StandInLayouts::member(const Contract::Member& member, Layout& layout) const
{
    // A member's type may accept several classes. The first one stands for it, and the contract
    // has to know that class; a type that accepts none gets a plain Node.
    const std::vector<std::string>& accepted = m_contract.accepted(member.type);
    const std::string className = accepted.empty() ? "Node" : accepted.front();
    LayoutNode node;
    node.member = member.name;
    node.kind = m_contract.find(className)->kind;
    if (node.kind != className)
        node.className = className;
    if (node.kind == "TextLabel")
        add(node, "font", {.type = Type::font, .numbers = {TEXT_SIZE}, .file = TEXT_FONT});
    if (node.kind == "ParticleSystem")
        add(node, "file", {.type = Type::text, .text = PARTICLES});
    // A class that is just its kind has an empty className here and is not looked up in the list.
    const LayoutList::Entry* inner = node.className.empty() ? nullptr : layoutOf(className, rootClass(layout));
    if (inner) {
        layout.layouts.push_back({inner->name, layout.place});
        add(node, "layout", {.type = Type::layout, .file = layoutPath(inner->name)});
    }
    // Noted for plain nodes too, with the class that was chosen above.
    layout.questions.push_back({Layout::Asks::member, member.name, layout.place, className});
    return node;
}

// The layout that a class is the root of; none when that would lead back to the outer class.
const LayoutList::Entry* StandInLayouts::layoutOf(const std::string& className, const std::string& outerClass) const
{
    for (const auto& [name, entry] : m_list.entries()) {
        // The first entry with this root class decides; later ones are not looked at.
        if (entry.rootClass == className)
            return holds(className, outerClass) ? nullptr : &entry;
    }
    return nullptr;
}

bool StandInLayouts::holds(const std::string& className, const std::string& wanted, int depth) const
{
    // Giving up counts as a yes. Classes that hold each other without ever reaching `wanted` would
    // otherwise recurse without end, and a yes merely leaves the member without an inner layout.
    if (className == wanted || depth > DEEPEST)
        return true;
    // Follows the same first accepted class that member would use. If Shop has a Shelf and Shelf a
    // member of type Shop, then building Shop asks whether Shelf holds Shop, gets a yes, and
    // leaves the Shelf without its layout.
    const Contract::Class* described = m_contract.find(className);
    return described && std::ranges::any_of(described->members, [&](const Contract::Member& member) {
        const std::vector<std::string>& accepted = m_contract.accepted(member.type);
        return !accepted.empty() && accepted.front() != "Node" && holds(accepted.front(), wanted, depth + 1);
    });
}

}
