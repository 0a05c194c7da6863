#pragma once

#include "content/compiler/Expander.h"

#include <map>
#include <picojson.h>
#include <string>
#include <vector>

namespace content {

// The tables of the world: what tables.yaml allows, and the rows that the other sources fill in.
class Tables {
public:
    explicit Tables(const Source& description);

    // Other sources may call the row by its name. The columns may use `names`. Throws SourceError.
    void add(const std::string& table, const std::string& id, const std::string& name, const Source& columns,
        const NamesRef& names);

    bool hasColumn(const std::string& table, const std::string& column) const;
    // What a word of a list stands for.
    int number(const std::string& list, const Source& word) const;

    // All sections with their tables. Says where a row names another one that does not exist.
    picojson::object finish(std::vector<SourceError>& errors) const;

private:
    struct Column {
        enum Kind { number, word, text, reference } kind = number;
        double least = INT32_MIN, most = INT32_MAX;
        std::string words;               // the list that its words come from
        std::vector<std::string> tables; // that it may refer to
        bool isOptional = false;
        picojson::value usual;
    };
    using Columns = std::map<std::string, Column>;
    struct Cell {
        picojson::value value;
        const Column* column;
        Place place;
    };
    struct Table {
        std::string section;
        Columns columns;
        std::map<std::string, std::map<std::string, Cell>> rows;
        std::map<std::string, std::string> ids; // by name
    };

    Column readColumn(const Source& source) const;
    void addColumns(Columns& columns, const Source& description) const;
    Columns familyColumns(const std::string& table, const std::string& like) const;
    picojson::value read(const Column& column, const Source& source) const;
    const std::string* referred(const Cell& cell) const;

    std::map<std::string, std::vector<std::pair<std::string, int>>> m_words;
    std::map<std::string, Table> m_tables;
};

}
