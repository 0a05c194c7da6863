#include "content/compiler/Contract.h"

#include <algorithm>

namespace content {

namespace {
    std::vector<std::string> texts(const Source* list)
    {
        std::vector<std::string> all;
        if (list) {
            for (const Source& item : list->items)
                all.push_back(item.text);
        }
        return all;
    }

    std::set<std::string, std::less<>> textSet(const Source* list)
    {
        const std::vector<std::string> all = texts(list);
        return {all.begin(), all.end()};
    }
}

const Contract::Member* Contract::Class::member(std::string_view name) const
{
    const auto found = std::ranges::find(members, name, &Member::name);
    return found == members.end() ? nullptr : &*found;
}

Contract::Contract(const Source& source)
{
    if (const Source* types = source.find("types")) {
        for (const Source::Field& type : types->fields)
            m_types[type.name] = texts(&type.value);
    }
    if (const Source* classes = source.find("classes")) {
        for (const Source::Field& entry : classes->fields) {
            Class& described = m_classes[entry.name];
            if (const Source* kind = entry.value.find("kind"))
                described.kind = kind->text;
            for (const char* group : {"members", "optional"}) {
                const Source* members = entry.value.find(group);
                if (!members)
                    continue;
                for (const Source::Field& member : members->fields)
                    described.members.push_back(
                        {member.name, member.value.text, group == std::string_view("optional")});
            }
            described.controls = textSet(entry.value.find("controls"));
            described.menus = textSet(entry.value.find("menus"));
            described.callbacks = textSet(entry.value.find("callbacks"));
            described.properties = textSet(entry.value.find("properties"));
            described.timelines = texts(entry.value.find("timelines"));
        }
    }
}

const Contract::Class* Contract::find(std::string_view name) const
{
    const auto found = m_classes.find(name);
    return found == m_classes.end() ? nullptr : &found->second;
}

bool Contract::accepts(const std::string& type, const std::string& className) const
{
    const std::vector<std::string>& classes = accepted(type);
    return std::ranges::find(classes, className) != classes.end();
}

const std::vector<std::string>& Contract::accepted(const std::string& type) const
{
    static const std::vector<std::string> none;
    const auto found = m_types.find(type);
    return found == m_types.end() ? none : found->second;
}

}
