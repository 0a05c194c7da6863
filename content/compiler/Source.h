#pragma once

#include <algorithm>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// Where something stands in the sources, for messages.
struct Place {
    std::string file;
    int line = 0;
};

// A source that cannot be read on: "file:line: what is wrong".
class SourceError : public std::runtime_error {
public:
    SourceError(Place place, const std::string& text) : std::runtime_error(text), place(std::move(place)) {}

    Place place;
};

struct Names;

// A value of a YAML source: a text, a list or a map, with its place.
struct Source {
    enum class Kind { nothing, text, list, map };
    struct Field;

    Kind kind = Kind::nothing;
    Place place;
    std::string text;
    bool quoted = false; // such a text is never a number
    std::vector<Source> items;
    std::vector<Field> fields;          // in the order of the file; no name comes twice
    std::shared_ptr<const Names> names; // what an expression in the text may use

    bool isText() const { return kind == Kind::text; }
    bool isList() const { return kind == Kind::list; }
    bool isMap() const { return kind == Kind::map; }
    const Source* find(std::string_view name) const; // null when the map has no such field
    void set(std::string name, Source value);
    Source without(std::initializer_list<std::string_view> fieldNames) const;
};

struct Source::Field {
    std::string name;
    Source value;
};

// Messages name the file relative to `root`. Throws SourceError.
Source readSource(const std::filesystem::path& file, const std::filesystem::path& root);
Source parseSource(const std::string& yaml, const std::string& nameForMessages);

// A text and a list that no source has written.
Source textSource(std::string text, const Place& place = {});
Source listSource(const std::vector<std::string>& texts, const Place& place);

// A field that must be there. Throws SourceError.
const Source& need(const Source& source, const std::string& field);

std::string readFile(const std::filesystem::path& file);
// Also those in its folders, by their names. None when there is no such folder.
std::vector<std::filesystem::path> filesBelow(const std::filesystem::path& folder);

template <class List>
bool isOneOf(const List& names, std::string_view name)
{
    return std::ranges::find(names, name) != std::end(names);
}

}
