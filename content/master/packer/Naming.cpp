/*
 * Gives templates their names in layers: a new layer starts as a copy of the outer one and adds to
 * it, so several can grow from one base.
 */
#include "content/master/packer/Naming.h"

namespace content {

static constexpr char NUMBERS[] = "numbers", VALUES[] = "values";

NamesRef with(const NamesRef& outer, const Source& fields, const std::string& prefix)
{
    const auto names = copyOf(outer);
    // Values are expanded against `outer`, not the growing copy, so fields of one layer cannot use
    // each other.
    for (const Source::Field& field : fields.fields)
        names->values[prefix + field.name] = Expander({}, {}).expand(field.value, outer);
    return names;
}

NamesRef with(const NamesRef& outer, const std::string& name, const std::string& text)
{
    const auto names = copyOf(outer);
    names->values[name] = textSource(text);
    return names;
}

NamesRef with(const NamesRef& outer, const std::string& name, int number)
{
    return with(outer, name, std::to_string(number));
}

NamesRef withUsual(const NamesRef& outer, const Source& usual)
{
    Source missing = usual;
    // Adding a name replaces what it stood for, so those already given are dropped first; `outer`
    // must not be null.
    std::erase_if(missing.fields, [&](const Source::Field& field) { return outer->values.contains(field.name); });
    return with(outer, missing);
}

std::string textOf(const NamesRef& names, const std::string& name)
{
    return fill("$(" + name + ")", {}, names);
}

void forEachEntry(const Source& map,
    const std::function<void(const std::string& name, const Source& entry, const NamesRef& names)>& call)
{
    for (const Source::Field& field : map.fields) {
        const Source* const numbers = field.value.find(NUMBERS);
        if (!numbers) {
            call(field.name, field.value, nullptr);
            continue;
        }
        const Source entry = field.value.without({NUMBERS, VALUES});
        // The name is filled too, so that each numbered entry can get one of its own.
        for (const NamesRef& names : numbered(*numbers, field.value.find(VALUES), "n", nullptr))
            call(fill(field.name, field.value.place, names), entry, names);
    }
}

}
