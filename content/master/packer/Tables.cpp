/*
 * Holds the tables and checks what goes into them. The constructor turns the description into
 * typed columns; `add` then expands a row's columns, reads each value by its column's kind and
 * puts in the usual one where an optional column is left out. References stay names until `finish`
 * swaps them for ids, so rows can refer to others that are added later. Errors in a row throw at
 * once, while `finish` collects the references that lead nowhere.
 */
#include "content/master/packer/Tables.h"

#include "engine/core/Text.h"

#include <algorithm>
#include <cmath>

namespace content {

static constexpr char WORDS[] = "words", NONE[] = "null";

static std::vector<std::string> split(const std::string& text, const std::string& separator)
{
    std::vector<std::string> parts;
    size_t at = 0;
    for (size_t end; (end = text.find(separator, at)) != std::string::npos; at = end + separator.size())
        parts.push_back(text.substr(at, end - at));
    parts.push_back(text.substr(at));
    return parts;
}

// "group_01..10" is group_01 to group_10; any other name is one column.
static std::vector<std::string> columnNames(const std::string& name)
{
    // The first number sets the width: in group_01..10 the digits begin at 6 and the dots at 8, so
    // numbers get two places, while enemy_1..6 begins with enemy_1.
    const size_t dots = name.find(".."), digits = name.rfind('_', dots) + 1;
    if (dots == std::string::npos)
        return {name};
    std::vector<std::string> names;
    const int width = static_cast<int>(dots - digits), last = std::stoi(name.substr(dots + 2));
    for (int number = std::stoi(name.substr(digits)); number <= last; number++)
        names.push_back(name.substr(0, digits) + engine::format("%0*d", width, number));
    return names;
}

Tables::Tables(const Source& description)
{
    for (const Source::Field& section : description.fields) {
        for (const Source::Field& entry : section.value.fields) {
            // Word lists must come before the tables that use them, since `readColumn` would take
            // an unknown list for the name of a table.
            if (section.name == WORDS) {
                for (const Source::Field& word : entry.value.fields)
                    m_words[entry.name].emplace_back(word.name, wholeNumber(word.value));
                continue;
            }
            Columns columns;
            // A text names a table to copy, which must stand earlier in the description.
            if (entry.value.isText())
                columns = familyColumns(entry.name, entry.value.text);
            else
                addColumns(columns, entry.value);
            m_tables[entry.name] = {section.name, std::move(columns), {}, {}};
        }
    }
    // Checked once all tables are known, so that columns may refer to tables further down.
    for (const auto& [name, table] : m_tables) {
        for (const auto& [columnName, column] : table.columns) {
            for (const std::string& other : column.tables) {
                if (!m_tables.contains(other))
                    throw SourceError(description.place, name + "." + columnName + ": there is no '" + other + "'");
            }
        }
    }
}

void Tables::addColumns(Columns& columns, const Source& description) const
{
    for (const Source::Field& field : description.fields) {
        for (const std::string& name : columnNames(field.name))
            columns[name] = readColumn(field.value);
    }
}

// special_area_data is like area_data, and refers to special_quest_data where that refers to quest_data.
Tables::Columns Tables::familyColumns(const std::string& table, const std::string& like) const
{
    Columns columns = m_tables.at(like).columns;
    // What is left when the length of `like` is cut from the end: special_area_data without
    // area_data leaves special_.
    const std::string family = table.substr(0, table.size() - like.size());
    for (auto& [name, column] : columns) {
        for (std::string& other : column.tables) {
            // The table itself is not in `m_tables` yet, so a reference to its own kind needs the
            // second test. Tables of the family that come later are not found either, and such a
            // reference stays with the plain table.
            if (m_tables.contains(family + other) || family + other == table)
                other.insert(0, family);
        }
    }
    return columns;
}

Tables::Column Tables::readColumn(const Source& source) const
{
    Column column;
    std::string text = source.text;
    // A quoted text is a usual value as it stands, taken before `?` or `..` can get a meaning.
    if (source.quoted) {
        column.kind = Column::text;
        column.usual = picojson::value(text);
        column.isOptional = true;
        return column;
    }
    column.isOptional = text.ends_with("?");
    if (column.isOptional)
        text.pop_back();

    const size_t dots = text.find("..");
    if (text == "text") {
        column.kind = Column::text;
        column.usual = picojson::value("");
    } else if (dots != std::string::npos) {
        // `stod` stops at the second dot, so 1..5 gives 1 here and 5 below; the least is also the
        // usual value.
        column.least = std::stod(text);
        column.most = std::stod(text.substr(dots + 2));
        column.usual = picojson::value(column.least);
    } else if (m_words.contains(text)) {
        // Asked before the table names, so a word list wins over a table of the same name. Its
        // first word is the usual one, which makes the order of the list matter.
        column.kind = Column::word;
        column.words = text;
        column.usual = picojson::value(static_cast<double>(m_words.at(text).front().second));
    } else if (std::isalpha(static_cast<unsigned char>(text[0]))) {
        column.kind = Column::reference;
        column.tables = split(text, " or ");
        column.usual = picojson::value(NONE);
    } else {
        // A bare number is its own usual value and leaves the range at that of a 32-bit integer.
        column.usual = picojson::value(content::number(source));
        column.isOptional = true;
    }
    return column;
}

// Gives a pointer so that a word that stands for 0 differs from a missing one, which is null.
static const int* find(const std::vector<std::pair<std::string, int>>& words, const std::string& word)
{
    const auto found = std::ranges::find(words, word, &std::pair<std::string, int>::first);
    return found == words.end() ? nullptr : &found->second;
}

int Tables::number(const std::string& list, const Source& word) const
{
    const int* const number = content::find(m_words.at(list), word.text);
    if (!number)
        throw SourceError(word.place, "'" + word.text + "' is no " + list);
    return *number;
}

bool Tables::hasColumn(const std::string& table, const std::string& column) const
{
    const auto found = m_tables.find(table);
    return found != m_tables.end() && found->second.columns.contains(column);
}

picojson::value Tables::read(const Column& column, const Source& source) const
{
    if (!source.isText())
        throw SourceError(source.place, "a text or number is expected here");
    if (column.kind == Column::text || column.kind == Column::reference)
        return picojson::value(source.text);

    if (column.kind == Column::word)
        return picojson::value(static_cast<double>(number(column.words, source)));
    // A number column takes words from any list; if two lists share a word, the one whose name
    // sorts first wins.
    for (const auto& [list, words] : m_words) {
        if (const int* const number = content::find(words, source.text))
            return picojson::value(static_cast<double>(*number));
    }
    // Rounded before the check: in a column 0..99, 99.4 is stored as 99, while 99.6 becomes 100
    // and throws.
    const double value = std::round(content::number(source));
    if (value < column.least || value > column.most) {
        throw SourceError(
            source.place, engine::format("%.0f is not from %.0f to %.0f", value, column.least, column.most));
    }
    return picojson::value(value);
}

void Tables::add(const std::string& tableName, const std::string& id, const std::string& name, const Source& columns,
    const NamesRef& names)
{
    const auto found = m_tables.find(tableName);
    if (found == m_tables.end())
        throw SourceError(columns.place, "there is no table '" + tableName + "'");
    Table& table = found->second;
    // Both id and name must be new in the table; the id is asked first, so that a row refused for
    // it leaves no name behind.
    if (table.rows.contains(id) || !table.ids.emplace(name, id).second)
        throw SourceError(columns.place, "there is another '" + name + "' (" + id + ") in " + tableName);

    const Source filled = Expander({}, {}).expand(columns, names);
    auto& row = table.rows[id];
    const auto set = [&](const std::string& columnName, const Source& value) {
        const auto column = table.columns.find(columnName);
        if (column == table.columns.end())
            throw SourceError(value.place, tableName + " has no column '" + columnName + "'");
        // The cell points to its column inside `m_tables`, which holds because no columns are
        // added or removed after the constructor.
        row[columnName] = {read(column->second, value), &column->second, value.place};
    };
    for (const Source::Field& field : filled.fields) {
        if (!field.value.isList()) {
            set(field.name, field.value);
            continue;
        }
        // The columns that are named like the list and numbered.
        const bool padded = table.columns.contains(field.name + "_01");
        // Two items of `enemy` go to enemy_01 and enemy_02 if the table has enemy_01, else to
        // enemy_1 and enemy_2; an item beyond the last column throws.
        for (size_t i = 0; i < field.value.items.size(); i++)
            set(field.name + engine::format(padded ? "_%02zu" : "_%zu", i + 1), field.value.items[i]);
    }
    for (const auto& [columnName, column] : table.columns) {
        if (row.contains(columnName))
            continue;
        if (!column.isOptional)
            throw SourceError(columns.place, "'" + name + "' needs '" + columnName + "' for " + tableName);
        row[columnName] = {column.usual, &column, columns.place};
    }
}

// The id that a reference stands for; null when there is none.
const std::string* Tables::referred(const Cell& cell) const
{
    const std::string& text = cell.value.get<std::string>();
    if (text == NONE && cell.column->isOptional)
        return &text;
    for (const std::string& name : cell.column->tables) {
        // `at` finds each table because the constructor checked them. A name is tried before an
        // id, and the tables in the order the column lists them.
        const Table& table = m_tables.at(name);
        if (const auto id = table.ids.find(text); id != table.ids.end())
            return &id->second;
        if (table.rows.contains(text))
            return &text;
    }
    return nullptr;
}

picojson::object Tables::finish(std::vector<SourceError>& errors) const
{
    picojson::object sections;
    for (const auto& [tableName, table] : m_tables) {
        picojson::object rows;
        for (const auto& [id, cells] : table.rows) {
            picojson::object row;
            for (const auto& [column, cell] : cells) {
                row[column] = cell.value;
                if (cell.column->kind != Column::reference)
                    continue;
                if (const std::string* const other = referred(cell))
                    row[column] = picojson::value(*other);
                else
                    errors.emplace_back(
                        cell.place, tableName + "." + column + ": there is no '" + cell.value.get<std::string>() + "'");
            }
            rows[id] = picojson::value(std::move(row));
        }
        picojson::value& section = sections[table.section];
        // A new section starts as null and becomes an object with its first table.
        if (!section.is<picojson::object>())
            section = picojson::value(picojson::object());
        section.get<picojson::object>()[tableName] = picojson::value(std::move(rows));
    }
    return sections;
}

}
