/*
 * Reads the list of layouts into a map by full name, such as "scene/CCBSceneShop", and answers
 * lookups in it. The constructor walks the folders and their lines, and add() makes one entry of a
 * line, or several when it has `numbers`. outOfRange() is for names that find() does not know, and
 * tells whether a series has names of the same shape. Faulty lines throw, so no half-read list
 * comes into being.
 */
#include "content/compiler/LayoutList.h"

#include "content/compiler/Expander.h"

#include <cctype>

namespace content {

namespace {
    // {10: Sprite} or {10: {10: Sprite}}
    std::vector<LayoutList::Tag> readTags(const Source* tags)
    {
        std::vector<LayoutList::Tag> all;
        if (!tags)
            return all;
        for (const Source::Field& field : tags->fields) {
            const int tag = wholeNumber(textSource(field.name, field.value.place));
            // The recursion ends at a value without fields: for {10: {10: Sprite}} the outer tag
            // gets one tag below it, and that one gets none.
            all.push_back({tag, field.value.text, readTags(&field.value)});
        }
        return all;
    }

    // Digits of a name become one sign, so that the numbers of a series look alike.
    std::string withoutDigits(std::string_view name)
    {
        // A run of digits gives a single '#', whatever its length: "Unit07" and "Unit123" both
        // become "Unit#", and "a1b22" becomes "a#b#".
        std::string shape;
        for (const char c : name) {
            if (!std::isdigit(static_cast<unsigned char>(c)))
                shape += c;
            else if (!shape.ends_with('#'))
                shape += '#';
        }
        return shape;
    }

    std::string textOf(const Source& source, std::string_view field, std::string missing)
    {
        const Source* value = source.find(field);
        return value ? value->text : std::move(missing);
    }
}

LayoutList::LayoutList(const Source& source)
{
    for (const Source::Field& folder : source.fields) {
        for (const Source::Field& line : folder.value.fields)
            add(folder.name + "/" + line.name, line);
    }
}

void LayoutList::add(const std::string& name, const Source::Field& line)
{
    static constexpr std::string_view KNOWN[] = {"numbers", "class", "timelines", "tags"};
    const Source& value = line.value;
    for (const Source::Field& part : value.fields) {
        if (!isOneOf(KNOWN, part.name))
            throw SourceError(part.value.place, "a layout of the list has no '" + part.name + "'");
    }
    const Source* numbers = value.find("numbers");
    Entry entry;
    entry.place = value.place;
    entry.tags = readTags(value.find("tags"));
    // An empty series marks a layout that stands alone; outOfRange() passes over such entries.
    entry.series = numbers ? name : "";
    if (const Source* timelines = value.find("timelines")) {
        for (const Source& timeline : timelines->items)
            entry.timelines.push_back(timeline.text);
    }
    // A line without numbers still needs one pass, which the vector with a single default element
    // provides. `entry` is used again in each pass and copied into the map, so all layouts of a
    // series share place, tags and timelines, and only the name and class are set anew.
    for (const NamesRef& names : numbers ? numbered(*numbers, nullptr, "n", nullptr) : std::vector<NamesRef>(1)) {
        entry.name = fill(name, value.place, names);
        // Without `class` the line's name counts, without its folder, and it is filled in with the
        // same names as the layout.
        entry.rootClass = fill(textOf(value, "class", line.name), value.place, names);
        if (!m_entries.emplace(entry.name, entry).second)
            throw SourceError(value.place, "'" + entry.name + "' stands in the list twice");
    }
}

const LayoutList::Entry* LayoutList::find(std::string_view name) const
{
    const auto found = m_entries.find(name);
    return found == m_entries.end() ? nullptr : &found->second;
}

const LayoutList::Entry* LayoutList::outOfRange(std::string_view name) const
{
    if (find(name))
        return nullptr;
    const std::string shape = withoutDigits(name);
    for (const auto& [known, entry] : m_entries) {
        // With "obj/Unit04" listed from a series, "obj/Unit07" has the same shape "obj/Unit#" and
        // gets that entry. The first match in the order of names wins.
        if (!entry.series.empty() && withoutDigits(known) == shape)
            return &entry;
    }
    return nullptr;
}

}
