/*
 * Reads a folder of drawings into a list of pictures whose SVG text is complete, with names filled
 * in and templates inserted. The constructor depends on its order: style and world must be read
 * before the files are walked, since drawings and series draw on them. An .svg file gives one
 * picture, a .yaml file one for each item of its series, and both end in add(), which keeps the
 * index by name in step with the list. draw() and expand() call each other for nested templates.
 */
#include "content/compiler/PictureSources.h"

#include "engine/core/Text.h"

namespace content {

namespace fs = std::filesystem;

static constexpr char TEMPLATES[] = "templates", STYLE[] = "style.yaml", SHEET[] = ".sheet";
static constexpr std::string_view INCLUDE = "<?include ", INCLUDE_END = "?>";
static constexpr int DEEPEST_INCLUDE = 8;

// The stem has already lost its last ending: sky.jpg.svg arrives as sky.jpg and stays so, while
// back becomes back.png.
static std::string withEnding(const std::string& stem)
{
    return stem.ends_with(".jpg") ? stem : stem + ".png";
}

PictureSources::PictureSources(const fs::path& folder, const fs::path& root, const fs::path& world)
    : m_folder(folder),
      m_root(root)
{
    readStyle(folder / STYLE);
    if (fs::exists(world))
        picojson::parse(m_world, readFile(world));
    for (const fs::path& file : filesBelow(folder)) {
        const fs::path relative = file.lexically_relative(folder), parent = relative.parent_path();
        // Templates become visible only through the drawings that use them, and the style has been
        // read above.
        if (*relative.begin() == TEMPLATES || relative == STYLE)
            continue;
        const bool inSheet = parent.extension() == SHEET;
        const std::string sheet = inSheet ? fs::path(parent).replace_extension(".plist").generic_string() : "";
        // A frame goes by its bare file name, so frames of different sheets must differ in name
        // too, or add() throws.
        const std::string prefix = inSheet || parent.empty() ? "" : parent.generic_string() + "/";
        const Place place{file.lexically_relative(root).generic_string(), 1};
        if (file.extension() == ".svg")
            add({prefix + withEnding(file.stem()), sheet, expand(file, place, m_style), place});
        else if (file.extension() == ".yaml")
            addSeries(file, prefix, sheet);
    }
}

// The pointer leads into m_pictures, which grows only while the constructor runs.
const Picture* PictureSources::find(const std::string& name) const
{
    const auto found = m_byName.find(name);
    return found == m_byName.end() ? nullptr : &m_pictures[found->second];
}

// Empty for an unknown name as well as for a picture outside a sheet.
std::string PictureSources::sheetOf(const std::string& name) const
{
    const Picture* picture = find(name);
    return picture ? picture->sheet : "";
}

// An entry may use those above it.
void PictureSources::readStyle(const fs::path& file)
{
    auto style = std::make_shared<Names>();
    if (fs::exists(file)) {
        const Source source = readSource(file, m_root);
        for (const Source::Field& field : source.fields) {
            Source value = field.value;
            // Only the entries read so far can be filled in here, which is why their order in the
            // file matters.
            value.text = fill(value.text, value.place, style);
            style->values[field.name] = std::move(value);
        }
    }
    // Set even when there is no style file, so that the names copied from it later have something
    // to start from.
    m_style = std::move(style);
}

void PictureSources::add(Picture picture)
{
    // The size before the push is the index at which the picture will lie.
    if (!m_byName.emplace(picture.name, m_pictures.size()).second)
        throw SourceError(picture.place, "there is another picture named '" + picture.name + "'");
    m_pictures.push_back(std::move(picture));
}

// series: {name: sign_$(id), lines: {shop: ショップ, home: マイページ}}
static std::vector<SeriesItem> linesOf(const Source& series, const Source& lines, const NamesRef& style)
{
    const Source& name = need(series, "name");
    std::vector<SeriesItem> items;
    for (const auto& [id, text] : lines.fields) {
        // Each item has its own copy, so the names of one line do not reach the next.
        auto names = copyOf(style);
        names->values["id"] = textSource(id);
        names->values["text"] = text;
        // Counted in characters and not in bytes: ショップ has 4, though it takes 12 bytes.
        names->values["letters"] = textSource(std::to_string(engine::utf8::length(text.text)));
        items.push_back({fill(name.text, name.place, names), names});
    }
    return items;
}

// One series, or a list of them.
void PictureSources::addSeries(const fs::path& file, const std::string& folderName, const std::string& sheet)
{
    const Source source = readSource(file, m_root);
    for (const Source& entry : source.isList() ? source.items : std::vector<Source>{source}) {
        const Source* series = entry.find("series");
        const Source* drawing = entry.find("template");
        if (!series || !drawing)
            throw SourceError(entry.place, "a series of pictures needs 'template' and 'series'");
        // The entries of "with" are laid over the names of the item and win where both have the
        // same one. The picture's own name was settled by itemsOf() before that, so they cannot
        // change it.
        const Source* with = entry.find("with");
        for (const SeriesItem& item : itemsOf(*series)) {
            auto names = copyOf(item.names);
            if (with) {
                for (const Source::Field& field : with->fields)
                    names->values[field.name] = field.value;
            }
            add({folderName + withEnding(item.name), sheet, draw(drawing->text, entry.place, names), entry.place});
        }
    }
}

// "rows" goes before "lines"; a series with neither is left to readSeries().
std::vector<SeriesItem> PictureSources::itemsOf(const Source& series) const
{
    if (const Source* table = series.find("rows"))
        return rowsOf(series, *table);
    if (const Source* lines = series.find("lines"))
        return linesOf(series, *lines, m_style);
    return readSeries(series, m_style);
}

// Tables lie one level down, within sections, and the first section that has the table wins.
// picojson keeps objects sorted by key, so that order is by section name and not by place in the
// file. Without a world file m_world is null, not an object, and there is no table to find.
const picojson::value* PictureSources::findTable(const std::string& table) const
{
    if (!m_world.is<picojson::object>())
        return nullptr;
    for (const auto& [name, section] : m_world.get<picojson::object>()) {
        if (section.contains(table))
            return &section.get(table);
    }
    return nullptr;
}

// Cuts what stands before the first digit: chr_0012 becomes 0012, still text, so its zeros stay.
// The id must contain a digit.
static std::string withoutLetters(const std::string& id)
{
    return id.substr(id.find_first_of("0123456789"));
}

std::string PictureSources::cardId(const std::string& title) const
{
    const picojson::value* const cards = findTable("character_data");
    if (!cards)
        return {};
    for (const auto& [id, card] : cards->get<picojson::object>()) {
        // to_str() makes the text "null" of a null crown, which counts as no crown here. Crown and
        // name are joined without a space: "Red" and "Fox" match the title "RedFox".
        const std::string crown = card.get("crown_word").to_str();
        if ((crown == "null" ? "" : crown) + card.get("name").to_str() == title)
            return withoutLetters(id);
    }
    return {};
}

std::vector<SeriesItem> PictureSources::rowsOf(const Source& series, const Source& table) const
{
    const picojson::value* const rows = findTable(table.text);
    const Source* name = series.find("name");
    if (!rows || !name)
        throw SourceError(table.place, "the world has no table '" + table.text + "', or its series no name");

    const Source* alike = series.find("alike");
    std::map<std::string, size_t> groups;
    std::vector<SeriesItem> items;
    for (const auto& [id, row] : rows->get<picojson::object>()) {
        auto names = copyOf(m_style);
        // Columns go in first, so "n" and "id" set below replace columns of those names.
        for (const auto& [column, value] : row.get<picojson::object>())
            names->values[column] = textSource(value.to_str());
        // The size is taken before the entry is added, so a new group gets the next number,
        // counted from 0. Rows whose column reads a, b, a get 0, 1, 0. Without "alike" the id is
        // the group, and each row has its own number.
        const size_t n = groups.try_emplace(alike ? row.get(alike->text).to_str() : id, groups.size()).first->second;
        names->values["n"] = textSource(std::to_string(n));
        names->values["id"] = textSource(withoutLetters(id));
        items.push_back({fill(name->text, name->place, names), names});
    }
    return items;
}

std::string PictureSources::draw(
    const std::string& templateName, const Place& place, const NamesRef& names, int depth) const
{
    const fs::path file = m_folder / TEMPLATES / (templateName + ".svg");
    if (!fs::exists(file))
        throw SourceError(place, "there is no template '" + templateName + "'");
    // A file is drawn at depth 0 and each include adds one, so depth 8 still passes and 9 throws.
    // Templates that include each other would otherwise never end.
    if (depth > DEEPEST_INCLUDE)
        throw SourceError(place, "the template '" + templateName + "' includes itself");
    return expand(file, place, names, depth);
}

// The file with its names filled in and its includes drawn
std::string PictureSources::expand(const fs::path& file, const Place& place, const NamesRef& names, int depth) const
{
    // Names are filled in before includes are sought, so that the name of a template may itself
    // depend on them.
    std::string svg = fill(readFile(file), place, names);
    for (size_t open = 0; (open = svg.find(INCLUDE, open)) != std::string::npos;) {
        const size_t name = open + INCLUDE.size(), close = svg.find(INCLUDE_END, name);
        if (close == std::string::npos)
            throw SourceError(place, "an include in '" + file.filename().string() + "' has no end");
        const std::string part = draw(svg.substr(name, close - name), place, names, depth + 1);
        svg.replace(open, close + INCLUDE_END.size() - open, part);
        // Goes on behind the inserted part, whose own includes draw() has already replaced.
        open += part.size();
    }
    return svg;
}

}
