/*
 * Reads YAML into a tree of Source values that carry their places, and offers the helpers that
 * look into such trees, change them or build them by hand. readSource loads a file with readFile
 * and hands the text to parseSource, which has yaml-cpp parse it and convert copy the nodes
 * recursively. Errors of the parser are turned into SourceError there, so callers have one kind to
 * catch. The tree keeps nothing of yaml-cpp.
 */
#include "content/compiler/Source.h"

#include <fstream>
#include <sstream>
#include <yaml-cpp/yaml.h>

namespace content {

namespace {
    constexpr int DEEPEST = 100; // an alias may hold itself

    Source convert(const YAML::Node& node, const std::string& file, int line, int depth)
    {
        // The kind stays `nothing` for a null node, since none of the branches below takes it.
        Source source;
        // yaml-cpp counts lines from 0. A node without a mark keeps the line that was passed in:
        // that of its list, or of its name in a map.
        if (!node.Mark().is_null())
            line = node.Mark().line + 1;
        source.place = {file, line};
        if (depth > DEEPEST)
            throw SourceError(source.place, "nested too deeply");

        if (node.IsScalar()) {
            source.kind = Source::Kind::text;
            source.text = node.Scalar();
            // yaml-cpp gives the tag "!" to a quoted scalar without a tag of its own and "?" to a
            // plain one.
            source.quoted = node.Tag() == "!";
        } else if (node.IsSequence()) {
            source.kind = Source::Kind::list;
            for (const YAML::Node& item : node)
                source.items.push_back(convert(item, file, line, depth + 1));
        } else if (node.IsMap()) {
            source.kind = Source::Kind::map;
            for (const auto& field : node) {
                const Source name = convert(field.first, file, line, depth + 1);
                if (!name.isText())
                    throw SourceError(name.place, "a name must be a text");
                // Checked before the field is added, because find would return the first of two
                // and hide the other.
                if (source.find(name.text))
                    throw SourceError(name.place, "'" + name.text + "' stands here twice");
                source.fields.push_back({name.text, convert(field.second, file, name.place.line, depth + 1)});
            }
        }
        return source;
    }
}

const Source* Source::find(std::string_view name) const
{
    // The result points into `fields`, so it must not be used after set has added a field.
    for (const Field& field : fields) {
        if (field.name == name)
            return &field.value;
    }
    return nullptr;
}

void Source::set(std::string name, Source value)
{
    // A field that exists keeps its position and gets the new value; a new one goes to the end.
    // Either way no name comes twice.
    for (Field& field : fields) {
        if (field.name == name) {
            field.value = std::move(value);
            return;
        }
    }
    fields.push_back({std::move(name), std::move(value)});
}

Source Source::without(std::initializer_list<std::string_view> fieldNames) const
{
    Source rest = *this;
    // Names that the map does not have are ignored. The copy keeps its place and the order of the
    // other fields.
    std::erase_if(rest.fields, [&](const Field& field) { return isOneOf(fieldNames, field.name); });
    return rest;
}

Source textSource(std::string text, const Place& place)
{
    Source source;
    source.kind = Source::Kind::text;
    source.text = std::move(text);
    source.place = place;
    return source;
}

Source listSource(const std::vector<std::string>& texts, const Place& place)
{
    Source source;
    source.kind = Source::Kind::list;
    source.place = place;
    for (const std::string& text : texts)
        source.items.push_back(textSource(text, place));
    return source;
}

const Source& need(const Source& source, const std::string& field)
{
    // The error carries the place of the map, as a missing field has none. The result refers into
    // `source` and lives no longer than it does.
    const Source* const found = source.find(field);
    if (!found)
        throw SourceError(source.place, "'" + field + "' is missing here");
    return *found;
}

Source parseSource(const std::string& yaml, const std::string& nameForMessages)
{
    try {
        return convert(YAML::Load(yaml), nameForMessages, 1, 0);
    } catch (const YAML::Exception& error) {
        // A SourceError from convert is no YAML::Exception and passes through with its own place.
        throw SourceError({nameForMessages, error.mark.line + 1}, error.msg);
    }
}

Source readSource(const std::filesystem::path& file, const std::filesystem::path& root)
{
    // With the root /work, /work/content/sounds.yaml is called content/sounds.yaml in messages. A
    // file that cannot be opened is still named by the path given here.
    return parseSource(readFile(file), file.lexically_relative(root).generic_string());
}

std::string readFile(const std::filesystem::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        throw SourceError({file.string(), 0}, "cannot be read");
    std::ostringstream text;
    text << stream.rdbuf();
    return std::move(text).str();
}

std::vector<std::filesystem::path> filesBelow(const std::filesystem::path& folder)
{
    std::vector<std::filesystem::path> files;
    if (!exists(folder))
        return files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file())
            files.push_back(entry.path());
    }
    // The directory iterator promises no order; sorting makes each run see the files, and report
    // their errors, in the same one.
    std::ranges::sort(files);
    return files;
}

}
