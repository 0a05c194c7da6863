/*
 * Compares built layouts with what the code expects of them and reports mismatches to m_problems.
 * The constructor indexes the layouts by name, so that references from one to another can be
 * followed. check finds the contract of the root's class and then runs separate checks on the list
 * entry, members, selectors, timelines, custom properties and inner layouts; a fault in one does
 * not keep the next from running. Much of this answers the questions that LayoutBuilder noted
 * while it read the nodes.
 */
#include "content/compiler/LayoutChecker.h"

#include <algorithm>
#include <set>

namespace content {

using engine::LayoutTimeline;

namespace {
    constexpr int DEEPEST = 30; // layouts inside layouts

    const LayoutTimeline* findTimeline(const Layout& layout, const std::string& name)
    {
        const auto found = std::ranges::find(layout.file.timelines, name, &LayoutTimeline::name);
        return found == layout.file.timelines.end() ? nullptr : &*found;
    }

    // Whether a timeline comes round to itself along its followers.
    bool followsItself(const Layout& layout, const LayoutTimeline& timeline)
    {
        // The number of timelines bounds the walk, since the followers may run into a loop that
        // misses the start. With two timelines, A to B to A gives true at the second step, while A
        // to B to B runs out of steps and gives false.
        const LayoutTimeline* next = findTimeline(layout, timeline.follower);
        for (size_t steps = 0; next && steps < layout.file.timelines.size(); steps++) {
            if (next == &timeline)
                return true;
            next = findTimeline(layout, next->follower);
        }
        return false;
    }

    int tagOf(const engine::LayoutNode& node)
    {
        for (const engine::LayoutProperty& property : node.properties) {
            if (property.name == "tag")
                return property.value.integer;
        }
        // Stands for a node without a tag.
        return -1;
    }
}

const std::string& rootClass(const Layout& layout)
{
    const engine::LayoutNode& root = layout.file.root;
    return root.className.empty() ? root.kind : root.className;
}

LayoutChecker::LayoutChecker(
    const Contract& contract, const LayoutList& list, const std::vector<Layout>& layouts, Problems& problems)
    : m_contract(contract),
      m_list(list),
      m_problems(problems)
{
    // Keeps pointers to the caller's elements, so the vector must live and stay unmoved for as
    // long as the checker is used. If two layouts share a name, the later one counts.
    for (const Layout& layout : layouts)
        m_layouts[layout.name] = &layout;
}

void LayoutChecker::check(const Layout& layout)
{
    const Contract::Class* root = m_contract.find(rootClass(layout));
    if (!root)
        return; // Named when the layout was built.
    checkList(layout);
    checkMembers(layout, *root);
    checkSelectors(layout, *root);
    checkTimelines(layout, *root);
    checkCustomProperties(layout);
    checkInnerLayouts(layout);

    // One such item is enough for a warning at each touchable that is not full-screen, whatever
    // their order; full-screen items bring no warning about one another.
    const bool hasFullScreenItem = std::ranges::any_of(layout.touchables, &Layout::Touchable::isFullScreenItem);
    for (const Layout::Touchable& touchable : layout.touchables) {
        if (hasFullScreenItem && !touchable.isFullScreenItem)
            m_problems.warning(touchable.place, "the menu item over the whole screen hears touches before this");
    }
}

void LayoutChecker::checkList(const Layout& layout)
{
    if (const LayoutList::Entry* series = m_list.outOfRange(layout.name)) {
        m_problems.error(
            layout.place, "'" + layout.name + "' leaves the range of '" + series->series + "' in the list");
        return;
    }
    // A layout need not be in the list; without an entry there is nothing to compare.
    const LayoutList::Entry* entry = m_list.find(layout.name);
    if (!entry)
        return;
    // The names must be equal here, whereas checkMembers asks the contract whether a class is
    // accepted.
    if (entry->rootClass != rootClass(layout))
        m_problems.error(layout.place,
            "the code reads '" + layout.name + "' as a " + entry->rootClass + ", not a " + rootClass(layout));
    checkTags(layout, layout.file.root, entry->tags);
}

void LayoutChecker::checkTags(
    const Layout& layout, const engine::LayoutNode& parent, const std::vector<LayoutList::Tag>& tags)
{
    // Looks at direct children and follows tag.below downwards, so a nested tag is sought just
    // under the child found for its parent tag. If two children share a tag, the last one goes on
    // to the further checks. A wrong kind ends the descent.
    for (const LayoutList::Tag& tag : tags) {
        const std::string name = "a child with the tag " + std::to_string(tag.tag);
        const engine::LayoutNode* found = nullptr;
        for (const engine::LayoutNode& child : parent.children) {
            if (tagOf(child) != tag.tag)
                continue;
            if (found)
                m_problems.error(layout.place, "the code looks up " + name + "; here are two");
            found = &child;
        }
        if (!found)
            m_problems.error(layout.place, "the code looks up " + name + ", which is missing");
        else if (!tag.kind.empty() && found->kind != tag.kind)
            m_problems.error(layout.place, name + " must be a " + tag.kind + ", not a " + found->kind);
        else
            checkTags(layout, *found, tag.below);
    }
}

void LayoutChecker::checkMembers(const Layout& layout, const Contract::Class& root)
{
    std::set<std::string> seen;
    for (const Layout::Question& question : layout.questions) {
        if (question.asks != Layout::Asks::member)
            continue;
        // Names are entered before the other tests, so a member with a wrong type is not reported
        // as missing too by the last loop. A second node for the same member is reported and still
        // checked.
        if (!seen.insert(question.name).second)
            m_problems.error(question.place, "there are two nodes for the member '" + question.name + "'");
        const Contract::Member* member = root.member(question.name);
        if (!member) {
            m_problems.error(question.place, rootClass(layout) + " binds no member '" + question.name + "'");
            continue;
        }
        std::string className = question.className;
        if (!question.layout.empty()) {
            const auto inner = m_layouts.find(question.layout);
            // The root class of a layout outside the map is unknown, so the type stays unchecked;
            // checkInnerLayouts decides whether the name may be used.
            if (inner == m_layouts.end())
                continue;
            className = rootClass(*inner->second);
        }
        // For an optional member a type that does not fit passes without a report.
        if (!m_contract.accepts(member->type, className) && !member->optional)
            m_problems.error(
                question.place, "'" + question.name + "' must be a " + member->type + ", not a " + className);
    }
    for (const Contract::Member& member : root.members) {
        if (!member.optional && !seen.contains(member.name))
            m_problems.error(layout.place, "the member '" + member.name + "' (" + member.type + ") is missing");
    }
}

void LayoutChecker::checkSelectors(const Layout& layout, const Contract::Class& root)
{
    // By the operations of the class's binding table.
    const struct {
        Layout::Asks asks;
        const char* operation;
        const std::set<std::string, std::less<>>& names;
    } bindings[] = {
        {Layout::Asks::control, "control", root.controls},
        {Layout::Asks::menu, "menu", root.menus},
        {Layout::Asks::callback, "callback", root.callbacks},
    };
    for (const Layout::Question& question : layout.questions) {
        // Questions about members match no row and are passed over, as checkMembers deals with
        // them.
        const auto binding = std::ranges::find(bindings, question.asks, [](const auto& row) { return row.asks; });
        if (binding == std::end(bindings) || binding->names.contains(question.name))
            continue;
        // The colon is part of the name, so the variant with or without it is tried for a hint: if
        // "ring" is not bound but "ring:" is, the message offers the latter.
        const std::string other =
            question.name.ends_with(":") ? question.name.substr(0, question.name.size() - 1) : question.name + ":";
        m_problems.error(question.place, rootClass(layout) + " binds no " + binding->operation + " '" + question.name
                                             + "'" + (binding->names.contains(other) ? ", but '" + other + "'" : ""));
    }
}

void LayoutChecker::checkTimelines(const Layout& layout, const Contract::Class& root)
{
    int startingByThemselves = 0;
    for (const LayoutTimeline& timeline : layout.file.timelines) {
        startingByThemselves += timeline.startsByItself;
        if (!timeline.follower.empty() && !findTimeline(layout, timeline.follower))
            m_problems.error(
                layout.place, "'" + timeline.name + "' is followed by '" + timeline.follower + "', which is missing");
        if (timeline.name == "SceneIdle" && followsItself(layout, timeline))
            m_problems.error(layout.place, "'SceneIdle' follows itself; its end must come once");
    }
    if (startingByThemselves > 1)
        m_problems.error(layout.place, "more than one timeline starts by itself");

    // A copy, so that the timelines of the list entry can join those of the class. All of them
    // must exist, but only those of the class are tested for following themselves, and SceneIdle
    // is left out of that since the loop above covers it.
    std::vector<std::string> awaited = root.timelines;
    if (const LayoutList::Entry* entry = m_list.find(layout.name))
        awaited.insert(awaited.end(), entry->timelines.begin(), entry->timelines.end());
    for (const std::string& name : awaited) {
        const LayoutTimeline* timeline = findTimeline(layout, name);
        if (!timeline)
            m_problems.error(layout.place, "the code waits for the timeline '" + name + "', which is missing");
        else if (std::ranges::count(root.timelines, name) && name != "SceneIdle" && followsItself(layout, *timeline))
            m_problems.error(
                layout.place, "the code waits for the end of '" + name + "', which follows itself for ever");
    }
}

void LayoutChecker::checkCustomProperties(const Layout& layout)
{
    for (const Layout::CustomProperty& property : layout.customProperties) {
        const Contract::Class* owner = m_contract.find(property.className);
        // The class has to list the property. The name is empty for a node without a class, which
        // the message calls a plain node.
        if (!owner || !owner->properties.contains(property.name))
            m_problems.error(property.place, (property.className.empty() ? "a plain node" : property.className)
                                                 + " does not know the property '" + property.name + "'");
    }
}

void LayoutChecker::checkInnerLayouts(const Layout& layout)
{
    for (const Layout::Use& use : layout.layouts) {
        const auto inner = m_layouts.find(use.name);
        // A loop is looked for from each layout used, and a layout that uses itself is found at
        // once. A name without a built layout passes if the list knows it.
        if (inner != m_layouts.end() && leadsTo(*inner->second, layout.name))
            m_problems.error(use.place, "'" + use.name + "' holds this layout again");
        else if (inner == m_layouts.end() && !m_list.find(use.name))
            m_problems.error(use.place, "there is no layout '" + use.name + "'");
    }
}

bool LayoutChecker::leadsTo(const Layout& from, const std::string& name, int depth) const
{
    // Going deeper than DEEPEST counts as a hit. That also ends the walk in a loop that `name` is
    // no part of, such as B to C to B, which would otherwise recurse without end.
    if (from.name == name || depth > DEEPEST)
        return true;
    return std::ranges::any_of(from.layouts, [&](const Layout::Use& use) {
        const auto inner = m_layouts.find(use.name);
        return inner != m_layouts.end() && leadsTo(*inner->second, name, depth + 1);
    });
}

}
