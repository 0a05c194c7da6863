/*
 * Adds the rows that need little working out: tables written as they are, and the ranks, whose
 * figures come from one formula.
 */
#include "content/master/packer/Naming.h"
#include "content/master/packer/Sources.h"
#include "engine/core/Text.h"

namespace content {

void addRows(Tables& tables, const Source& rows)
{
    for (const Source::Field& table : rows.fields) {
        forEachEntry(table.value, [&](const std::string& name, const Source& entry, const NamesRef& names) {
            Source columns = entry;
            std::string id = name;
            // Some tables have a column of that name.
            if (const Source* const own = entry.find("id"); own && !tables.hasColumn(table.name, "id")) {
                // Taken out of the columns because `Tables::add` throws for one the table lacks;
                // filled with the names so that numbered entries can differ.
                id = fill(own->text, own->place, names);
                columns = entry.without({"id"});
            }
            tables.add(table.name, id, name, columns, names);
        });
    }
}

// A rank begins at the sum of what those before it took.
void addRanks(Tables& tables, const Source& ranks)
{
    // Rank 0 takes nothing, which lets rank 1 be reckoned like the others.
    const auto takes = [&](int rank) {
        Source expression = need(ranks, "takes");
        expression.names = with(nullptr, "n", rank);
        return rank > 0 ? wholeNumber(expression) : 0;
    };
    const int most = wholeNumber(need(ranks, "most"));
    // With takes of 10, 20 and 30, rank 3 gets necessary_exp 20, diff_exp 10 and accumulate_exp
    // 30, as `sum` grows only after the row is added.
    for (int rank = 1, sum = 0; rank <= most; sum += takes(rank++)) {
        NamesRef names = with(nullptr, "n", rank);
        Source columns = need(ranks, "user_rank_exp");
        const auto set = [&](const char* column, int number) {
            names = with(names, column, number);
            columns.set(column, names->values.at(column));
        };
        set("necessary_exp", takes(rank - 1));
        set("diff_exp", takes(rank) - takes(rank - 1));
        set("accumulate_exp", sum);
        const std::string id = engine::format("UR%06d", rank);
        tables.add("user_rank_exp", id, id, columns, names);
    }
}

}
