#pragma once

#include "content/compiler/Source.h"

#include <map>

namespace content {

// What names stand for: parameters of an include, the number of a repeat or series and its values.
struct Names {
    std::map<std::string, Source, std::less<>> values;
};
using NamesRef = std::shared_ptr<const Names>;
std::shared_ptr<Names> copyOf(const NamesRef& names); // to add to; empty for null

// The value of a text as a number; it may be an expression in the names that it knows. Throws SourceError.
double number(const Source& source);
float smallNumber(const Source& source);
int wholeNumber(const Source& source);

// Fills in "$(name)" and "$(2 * i)", and "%d" or "%02d" with the innermost number of a repeat or series. "$($(name))"
// is the value of the name that `name` holds.
std::string fill(const std::string& text, const Place& place, const NamesRef& names);

// The numbers of "4" (0 to 3), "1..10" or [60, 70, 90..94].
std::vector<int> readRange(const Source& range);
// What each number of a repeat or series gives to `variable`, to "%d" and to every name of `values`, which holds lists
// as long as the range.
std::vector<NamesRef> numbered(
    const Source& range, const Source* values, const std::string& variable, const NamesRef& outer);

// Resolves includes, repeats and parameters. What comes out holds plain texts, lists and maps; a text that means a
// number may still be an expression in the names that it knows.
class Expander {
public:
    // `includes` holds what sources include by file name.
    Expander(std::filesystem::path includes, std::filesystem::path root)
        : m_includes(std::move(includes)),
          m_root(std::move(root))
    {}

    Source expand(const Source& source, const NamesRef& names);

private:
    Source include(const Source& source, const NamesRef& names);
    void repeat(const Source& source, const NamesRef& names, std::vector<Source>& into);

    std::filesystem::path m_includes, m_root;
    int m_depth = 0;
};

// A source that yields several files: `name` with the number filled in, and what each number gives.
struct SeriesItem {
    std::string name;
    NamesRef names;
};
// series: {name: CCBLoadingUnit%02d, numbers: 0..4, values: {picture: [...]}}
std::vector<SeriesItem> readSeries(const Source& series, const NamesRef& outer = nullptr);
// The source once for each item of its `series`, under the item's name; without a series once, under `name`.
std::vector<Source::Field> expandSeries(const std::string& name, const Source& source);

}
