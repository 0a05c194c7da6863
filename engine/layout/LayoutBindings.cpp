/*
 * Keeps a class's wishes for its layout as lists of names with what each name leads to, and
 * answers the layout reader from them. The first hook call makes LayoutBound build the table
 * through bindLayout(); later hooks look names up in that same table, which also notes the members
 * that were asked for. endLayoutBindings() uses those notes to log what was missing and then drops
 * the table, so it has to come after the last hook call.
 */
#include "engine/layout/LayoutBindings.h"

#include "engine/core/Log.h"

namespace engine {

template <class Named>
static auto findNamed(Named& list, std::string_view name)
{
    // Names are compared whole and with case. The answer is an iterator into the caller's list,
    // its end() when the name is unknown.
    return std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.first == name; });
}

template <class Named>
static std::vector<std::string> namesOf(const Named& list)
{
    std::vector<std::string> names;
    for (const auto& [name, value] : list)
        names.push_back(name);
    return names;
}

void LayoutBindings::addMember(Member member)
{
    // A name declared again keeps its old position but takes over the new slot, type test and
    // place, so a derived class can redefine a member of its base.
    for (Member& known : m_members) {
        if (known.name == member.name) {
            known = std::move(member);
            return;
        }
    }
    m_members.push_back(std::move(member));
}

void LayoutBindings::property(std::string_view name, std::string& slot)
{
    // The table holds a reference to the slot, not a copy, so the object that owns the slot must
    // outlive the table.
    property(name, [&slot](const LayoutValue& value) { slot = value.text; });
}

void LayoutBindings::property(std::string_view name, int& slot)
{
    // The cast cuts the fraction off towards zero: 2.9 gives 2 and -2.9 gives -2.
    property(name, [&slot](const LayoutValue& value) { slot = static_cast<int>(value.number()); });
}

void LayoutBindings::property(std::string_view name, float& slot)
{
    property(name, [&slot](const LayoutValue& value) { slot = value.number(); });
}

void LayoutBindings::property(std::string_view name, bool& slot)
{
    property(name, [&slot](const LayoutValue& value) { slot = value.number() != 0; });
}

void LayoutBindings::property(std::string_view name, std::function<void(const LayoutValue&)> take)
{
    add(m_properties, name, std::move(take));
}

void LayoutBindings::timeline(std::string_view name)
{
    if (std::find(m_timelines.begin(), m_timelines.end(), name) == m_timelines.end())
        m_timelines.emplace_back(name);
}

std::vector<std::string> LayoutBindings::controlNames() const
{
    return namesOf(m_controls);
}

std::vector<std::string> LayoutBindings::menuNames() const
{
    return namesOf(m_menus);
}

std::vector<std::string> LayoutBindings::callbackNames() const
{
    return namesOf(m_callbacks);
}

std::vector<std::string> LayoutBindings::propertyNames() const
{
    return namesOf(m_properties);
}

bool LayoutBindings::assign(std::string_view name, Node* node)
{
    const auto found =
        std::find_if(m_members.begin(), m_members.end(), [&](const Member& member) { return member.name == name; });
    if (found == m_members.end())
        return false;
    // Set before the type test, so that a node of the wrong type is logged here once and not again
    // by logMissingMembers().
    found->asked = true;
    if (!found->assign(node) && !found->optional)
        logFailedBinding(found->where);
    // True tells that the name is declared, even if the node did not fit and the slot is now null.
    return true;
}

void LayoutBindings::logMissingMembers() const
{
    for (const Member& member : m_members) {
        if (!member.asked && !member.optional)
            logFailedBinding(member.where);
    }
}

bool LayoutBindings::assign(std::string_view name, const LayoutValue& value) const
{
    const auto found = findNamed(m_properties, name);
    if (found == m_properties.end())
        return false;
    found->second(value);
    return true;
}

Selector<Object*, unsigned> LayoutBindings::findControl(std::string_view name) const
{
    const auto found = findNamed(m_controls, name);
    // An unknown name answers a selector made from nullptr; nothing is logged here.
    return found == m_controls.end() ? nullptr : found->second;
}

Selector<Object*> LayoutBindings::findMenu(std::string_view name) const
{
    const auto found = findNamed(m_menus, name);
    return found == m_menus.end() ? nullptr : found->second;
}

Selector<Node*> LayoutBindings::findCallback(std::string_view name) const
{
    const auto found = findNamed(m_callbacks, name);
    return found == m_callbacks.end() ? nullptr : found->second;
}

Selector<Object*> LayoutBound::onResolveCCBCCMenuItemSelector(Object*, std::string_view name)
{
    return bindings().findMenu(name);
}

Selector<Object*, unsigned> LayoutBound::onResolveCCBCCControlSelector(Object*, std::string_view name)
{
    return bindings().findControl(name);
}

Selector<Node*> LayoutBound::onResolveCCBCCCallFuncSelector(Object*, std::string_view name)
{
    return bindings().findCallback(name);
}

bool LayoutBound::onAssignCCBMemberVariable(Object*, std::string_view name, Node* node)
{
    return bindings().assign(name, node);
}

bool LayoutBound::onAssignCCBCustomProperty(Object*, std::string_view name, const LayoutValue& value)
{
    return bindings().assign(name, value);
}

LayoutBindings LayoutBound::describeLayout()
{
    // The selectors are bound to this Object pointer, cast on to the class that has the method.
    // Each call builds a fresh table and leaves the one in use by the hooks alone.
    LayoutBindings table(as<Object>(this));
    bindLayout(table);
    return table;
}

void LayoutBound::endLayoutBindings()
{
    // bindings() builds the table here if no hook was called, so a layout without any names still
    // has its required members logged.
    bindings().logMissingMembers();
    m_bindings.reset();
}

LayoutBindings& LayoutBound::bindings()
{
    // Built on first use because bindLayout() is virtual and would not reach the derived class
    // from a constructor. The table must stay the same until the end, as it holds the asked marks.
    if (!m_bindings)
        m_bindings = std::make_unique<LayoutBindings>(describeLayout());
    return *m_bindings;
}

}
