/*
 * Turns the parsed contract into lookup tables once, in the constructor, and then answers
 * questions about classes and member types. Missing parts of the source read as empty, so a class
 * may list just what it has. The pointers handed out lead into these tables and live as long as
 * the Contract.
 */
#include "content/compiler/Contract.h"

#include <algorithm>

namespace content {

namespace {
    // Of a part that may be missing.
    const std::vector<Source::Field>& fieldsOf(const Source& source, std::string_view part)
    {
        // Static, because a reference to it is returned.
        static const std::vector<Source::Field> none;
        const Source* found = source.find(part);
        return found ? found->fields : none;
    }

    std::vector<std::string> texts(const Source& list)
    {
        std::vector<std::string> all;
        for (const Source& item : list.items)
            all.push_back(item.text);
        return all;
    }

    Contract::Class readClass(const Source& source)
    {
        const auto listed = [&](std::string_view part) {
            const Source* list = source.find(part);
            return list ? texts(*list) : std::vector<std::string>();
        };
        // Sets drop duplicates and order; the timelines below stay a list and keep both.
        const auto named = [&](std::string_view part) {
            const std::vector<std::string> names = listed(part);
            return std::set<std::string, std::less<>>(names.begin(), names.end());
        };
        Contract::Class described;
        if (const Source* kind = source.find("kind"))
            described.kind = kind->text;
        for (const Source::Field& member : fieldsOf(source, "members"))
            described.members.push_back({member.name, member.value.text, false});
        // Optional members follow the required ones, so member() finds the required entry when a
        // name is in both lists.
        for (const Source::Field& member : fieldsOf(source, "optional"))
            described.members.push_back({member.name, member.value.text, true});
        described.controls = named("controls");
        described.menus = named("menus");
        described.callbacks = named("callbacks");
        described.properties = named("properties");
        described.timelines = listed("timelines");
        return described;
    }
}

const Contract::Member* Contract::Class::member(std::string_view name) const
{
    const auto found = std::ranges::find(members, name, &Member::name);
    return found == members.end() ? nullptr : &*found;
}

Contract::Contract(const Source& source)
{
    // A name that occurs twice keeps its last value, here and for the classes.
    for (const Source::Field& type : fieldsOf(source, "types"))
        m_types[type.name] = texts(type.value);
    for (const Source::Field& entry : fieldsOf(source, "classes"))
        m_classes[entry.name] = readClass(entry.value);
}

const Contract::Class* Contract::find(std::string_view name) const
{
    const auto found = m_classes.find(name);
    return found == m_classes.end() ? nullptr : &found->second;
}

bool Contract::accepts(const std::string& type, const std::string& className) const
{
    const auto found = m_types.find(type);
    // A type that the contract does not list accepts no class at all.
    return found != m_types.end() && isOneOf(found->second, className);
}

}
