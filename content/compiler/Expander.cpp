/*
 * Resolves the templates in parsed sources: parameters in texts, includes, repeats and series.
 * Names travel down the recursion as shared sets that are copied before a change, so siblings do
 * not affect each other. expand() walks the tree and hands over to include() and repeat(), which
 * build new names and call expand() again. Texts go through fill(), and expanded sources keep
 * their names, so that number() can still resolve a name when the value is read later.
 */
#include "content/compiler/Expander.h"

#include "content/compiler/Expression.h"
#include "engine/core/Text.h"

#include <cmath>

namespace content {

namespace {
    constexpr char NUMBER[] = "%"; // the innermost number, for "%d"
    constexpr int DEEPEST = 20;    // includes inside includes
    constexpr int LONGEST = 10000; // of a repeat or series

    const Source* lookUp(const NamesRef& names, std::string_view name)
    {
        if (!names)
            return nullptr;
        const auto found = names->values.find(name);
        return found == names->values.end() ? nullptr : &found->second;
    }

    std::string inDigits(double value)
    {
        // Whole values lose their decimals, so 3.0 becomes "3" and can be part of a name, while
        // 2.5 stays "2.5".
        return value == std::floor(value) && std::abs(value) < 1e15 ? engine::format("%.0f", value)
                                                                    : engine::format("%g", value);
    }

    // "%d" and "%02d" take the innermost number.
    std::string fillNumber(const std::string& text, const NamesRef& names)
    {
        // Outside of a repeat or series the text stays as it is, "%d" included.
        const Source* innermost = lookUp(names, NUMBER);
        if (!innermost)
            return text;
        std::string filled;
        for (size_t at = 0; at < text.size(); at++) {
            size_t end = at + 1;
            while (text[at] == '%' && end < text.size() && std::isdigit(static_cast<unsigned char>(text[end])))
                end++;
            if (text[at] != '%' || end >= text.size() || text[end] != 'd') {
                filled += text[at];
                continue;
            }
            // In "a%02d" with the number 7 the digits are "02", so the width is 2 and the result
            // "a07". A plain "%d" gives width 0, which pads nothing.
            const int digits = std::atoi(text.substr(at + 1, end - at - 1).c_str());
            filled += engine::format("%0*d", digits, std::atoi(innermost->text.c_str()));
            at = end;
        }
        return filled;
    }

    // Fields of the second win. Maps join field by field, and `nodes` follow each other.
    Source overlay(Source below, const Source& above)
    {
        for (const Source::Field& field : above.fields) {
            const Source* old = below.find(field.name);
            if (old && old->isMap() && field.value.isMap()) {
                below.set(field.name, overlay(*old, field.value));
            } else if (old && old->isList() && field.name == "nodes") {
                // A copy, since set() replaces the field that `old` points to. Nodes [a, b] under
                // [c] become [a, b, c]; a list of another name is replaced whole.
                Source joined = *old;
                joined.items.insert(joined.items.end(), field.value.items.begin(), field.value.items.end());
                below.set(field.name, std::move(joined));
            } else {
                below.set(field.name, field.value);
            }
        }
        below.place = above.place;
        return below;
    }
}

std::shared_ptr<Names> copyOf(const NamesRef& names)
{
    // Callers add to the result, so it must be a copy; no names at all become an empty set.
    return names ? std::make_shared<Names>(*names) : std::make_shared<Names>();
}

// Evaluates the text as an expression. A name in it leads to another source, which is evaluated
// with the names that it carries itself, not with those of this one.
double number(const Source& source)
{
    if (!source.isText())
        throw SourceError(source.place, "a number is expected here");
    try {
        return evaluate(source.text, [&](std::string_view name) {
            const Source* value = lookUp(source.names, name);
            if (!value)
                throw std::runtime_error("'" + std::string(name) + "' is no number and no name known here");
            return number(*value);
        });
    } catch (const SourceError&) {
        // An error from a nested number already has its own place, which must not be replaced by
        // this one.
        throw;
    } catch (const std::runtime_error& error) {
        throw SourceError(source.place, error.what());
    }
}

float smallNumber(const Source& source)
{
    return static_cast<float>(number(source));
}

int wholeNumber(const Source& source)
{
    const double value = number(source);
    // The limits are lopsided like those of int: -2147483648 passes and 2147483648 does not.
    // Checking before the cast matters, because casting a value out of range is undefined.
    if (value != std::floor(value) || std::abs(value) > 2147483648.0 || value == 2147483648.0)
        throw SourceError(source.place, "'" + source.text + "' is no whole number");
    return static_cast<int>(value);
}

// Replaces each "$(…)" by the value of that name or, if there is no such name, by the result of
// the expression. The inside is filled first: with i = 2, "$(row$(i))" looks up "row2".
std::string fill(const std::string& text, const Place& place, const NamesRef& names)
{
    std::string filled;
    size_t at = 0;
    for (size_t open; (open = text.find("$(", at)) != std::string::npos;) {
        size_t close = open + 2;
        // Counts parentheses, so that those of an expression or of an inner "$(" do not end the
        // outer one early.
        for (int depth = 1; close < text.size(); close++) {
            depth += (text[close] == '(') - (text[close] == ')');
            if (depth == 0)
                break;
        }
        if (close == text.size())
            throw SourceError(place, "'$(' without its ')'");
        const std::string inside = fill(text.substr(open + 2, close - open - 2), place, names);
        const Source* value = lookUp(names, inside);
        filled.append(text, at, open - at);
        // A map or list cannot stand within a text. As the whole text it can, which filled()
        // handles before it calls this.
        if (value && !value->isText() && value->kind != Source::Kind::nothing)
            throw SourceError(place, "'" + inside + "' is no text");
        if (value) {
            filled += value->text;
        } else {
            Source expression = textSource(inside, place);
            expression.names = names;
            filled += inDigits(number(expression));
        }
        at = close + 1;
    }
    // The number comes last and over the whole text, so a "%d" brought in by a parameter is filled
    // too.
    return fillNumber(filled + text.substr(at), names);
}

// Reads a count, a span or a list of both: "4" gives 0, 1, 2, 3; "2..5" gives 2, 3, 4, 5; the list
// [1, 4..6] gives 1, 4, 5, 6.
std::vector<int> readRange(const Source& range)
{
    std::vector<int> numbers;
    const auto append = [&](int first, int last) {
        // A last number one below the first is an empty range, which is how a count of 0 arrives
        // here as 0 to -1. The difference is taken in 64 bits because it can exceed an int.
        if (last < first - 1 || int64_t{last} - first >= LONGEST)
            throw SourceError(range.place, "'" + range.text + "' is no range");
        for (int number = first; number <= last; number++)
            numbers.push_back(number);
    };
    const auto part = [&](const Source& source, size_t from, size_t length) {
        // A copy of the item keeps its names and place, so the ends of a span may be names and
        // errors still point to it.
        Source end = source;
        end.text = source.text.substr(from, length);
        return wholeNumber(end);
    };
    for (const Source& item : range.isList() ? range.items : std::vector<Source>{range}) {
        const size_t dots = item.text.find("..");
        if (dots != std::string::npos)
            append(part(item, 0, dots), part(item, dots + 2, std::string::npos));
        else if (range.isList())
            append(wholeNumber(item), wholeNumber(item));
        else
            append(0, wholeNumber(item) - 1);
    }
    return numbers;
}

// A value with all its texts filled in.
static Source filled(Source source, const NamesRef& names)
{
    // A parameter that stands alone may be more than a text.
    if (source.text.starts_with("$(") && source.text.ends_with(")")) {
        // The value is returned whole, with its own names. "$(a)$(b)" also passes the test above,
        // but "a)$(b" is no known name, so it goes on to fill().
        if (const Source* value = lookUp(names, source.text.substr(2, source.text.size() - 3)))
            return *value;
    }
    source.text = fill(source.text, source.place, names);
    source.names = names;
    for (Source& item : source.items)
        item = filled(std::move(item), names);
    for (Source::Field& field : source.fields)
        field.value = filled(std::move(field.value), names);
    return source;
}

// Makes one set of names for each number of the range. A text in `values` serves all numbers,
// while a list gives its items in turn: numbers 2..4 with x: [10, 20, 40] pair 2 with 10, 3 with
// 20 and 4 with 40.
std::vector<NamesRef> numbered(
    const Source& range, const Source* values, const std::string& variable, const NamesRef& outer)
{
    const std::vector<int> numbers = readRange(range);
    if (values) {
        for (const Source::Field& field : values->fields) {
            if (!field.value.isText() && field.value.items.size() != numbers.size())
                throw SourceError(field.value.place, engine::format("'%s' has %zu values for %zu numbers",
                                                         field.name.c_str(), field.value.items.size(), numbers.size()));
        }
    }

    std::vector<NamesRef> all;
    for (size_t index = 0; index < numbers.size(); index++) {
        const auto counted = copyOf(outer);
        const Source number = textSource(std::to_string(numbers[index]), range.place);
        // The inner number replaces the outer one for "%d", while an outer variable of another
        // name stays visible.
        counted->values[variable] = counted->values[NUMBER] = number;
        // Values are filled from `counted`, not from this second copy, so they see the number and
        // the outer names but not each other.
        const auto names = copyOf(counted);
        if (values) {
            for (const Source::Field& field : values->fields)
                names->values[field.name] =
                    filled(field.value.isText() ? field.value : field.value.items[index], counted);
        }
        all.push_back(names);
    }
    return all;
}

Source Expander::expand(const Source& source, const NamesRef& names)
{
    if (source.isText())
        return filled(source, names);
    if (source.isMap() && source.find("include"))
        return include(source, names);

    Source expanded = source;
    expanded.names = names;
    // Rebuilt from the source's items, since a repeat can put in several nodes or none.
    expanded.items.clear();
    for (const Source& item : source.items) {
        if (item.find("repeat"))
            repeat(item, names, expanded.items);
        else
            expanded.items.push_back(expand(item, names));
    }
    for (Source::Field& field : expanded.fields) {
        field.name = fill(field.name, field.value.place, names);
        field.value = expand(field.value, names);
    }
    return expanded;
}

// {include: frame, with: {title: …}, at: …}: the file include/frame.yaml, one node, under the other fields given here.
// The file's own `with` names its parameters and their usual values.
Source Expander::include(const Source& source, const NamesRef& names)
{
    // Ends a chain of files that include each other, which would otherwise recurse without end.
    if (m_depth >= DEEPEST)
        throw SourceError(source.place, "includes itself");
    const std::string file = filled(*source.find("include"), names).text;
    const std::filesystem::path path = m_includes / (file + ".yaml");
    if (!std::filesystem::exists(path))
        throw SourceError(source.place, "there is no '" + file + "' to include");
    const Source included = readSource(path, m_root);

    auto parameters = std::make_shared<Names>();
    if (const Source* usual = included.find("with")) {
        for (const Source::Field& field : usual->fields)
            parameters->values[field.name] = field.value;
    }
    if (const Source* given = source.find("with")) {
        for (const Source::Field& field : given->fields) {
            // The file must declare a parameter before it can be given, so a misspelt name is
            // reported.
            if (!parameters->values.contains(field.name))
                throw SourceError(field.value.place, "'" + file + "' has no parameter '" + field.name + "'");
            // Expanded with the names of the including side, where the value was written.
            parameters->values[field.name] = expand(field.value, names);
        }
    }

    m_depth++;
    // The file sees its parameters and none of the names around the include. Even the number for
    // "%d" does not reach it, so a repeated include must pass its number as a parameter.
    const Source below = expand(included.without({"with"}), parameters);
    m_depth--;
    // Without its "include" field the rest expands as a plain map; with it, expand() would come
    // straight back here.
    return overlay(below, expand(source.without({"include", "with"}), names));
}

// {repeat: 4, values: {x: […]}, node: {…}}: the node once for each i.
void Expander::repeat(const Source& source, const NamesRef& names, std::vector<Source>& into)
{
    const Source* node = source.find("node");
    if (!node)
        throw SourceError(source.place, "a repeat needs its 'node'");
    for (const Source::Field& field : source.fields) {
        if (field.name != "repeat" && field.name != "values" && field.name != "node")
            throw SourceError(field.value.place, "a repeat has no '" + field.name + "'");
    }
    // Filled first, so the count may itself be a parameter of the surrounding names.
    const Source range = filled(*source.find("repeat"), names);
    for (const NamesRef& each : numbered(range, source.find("values"), "i", names))
        into.push_back(expand(*node, each));
}

std::vector<SeriesItem> readSeries(const Source& series, const NamesRef& outer)
{
    const Source* name = series.find("name");
    const Source* range = series.find("numbers");
    if (!name || !range)
        throw SourceError(series.place, "a series needs 'name' and 'numbers'");
    std::vector<SeriesItem> items;
    for (const NamesRef& names : numbered(*range, series.find("values"), "n", outer))
        items.push_back({fill(name->text, name->place, names), names});
    return items;
}

std::vector<Source::Field> expandSeries(const std::string& name, const Source& source)
{
    const Source* series = source.find("series");
    std::vector<Source::Field> all;
    // Without a series there is one item under the given name, with no names known; with one, the
    // given name is not used.
    for (const SeriesItem& item : series ? readSeries(*series) : std::vector<SeriesItem>{{name, nullptr}})
        all.push_back({item.name, Expander({}, {}).expand(source.without({"series"}), item.names)});
    return all;
}

}
