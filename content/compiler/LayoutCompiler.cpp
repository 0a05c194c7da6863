/*
 * Builds layouts from the YAML files below a folder, then holds the whole set against the list and
 * passes every layout to LayoutChecker. Checks begin only when all files are built, because the
 * checker is given the complete vector. A SourceError from one file is noted in m_problems and the
 * next file goes on, so a single run reports the faults of many sources.
 */
#include "content/compiler/LayoutCompiler.h"

#include "content/compiler/LayoutChecker.h"

#include <algorithm>
#include <set>

namespace content {

namespace fs = std::filesystem;

static constexpr char INCLUDES[] = "include";

std::vector<Layout> LayoutCompiler::compile(const fs::path& folder, const fs::path& root)
{
    std::vector<Layout> layouts;
    for (const fs::path& file : filesBelow(folder)) {
        if (file.extension() != ".yaml" || *file.lexically_relative(folder).begin() == INCLUDES)
            continue;
        try {
            compileFile(file, folder, root, layouts);
        } catch (const SourceError& error) {
            m_problems.error(error);
        }
    }

    std::set<std::string> present;
    for (const Layout& layout : layouts) {
        // insert() gives false for a name that is already there, so the second source is the one
        // reported; its layout stays in the vector all the same.
        if (!present.insert(layout.name).second)
            m_problems.error(layout.place, "another source makes '" + layout.name + "' too");
    }
    for (const auto& [name, entry] : m_list.entries()) {
        if (!present.contains(name))
            m_problems.error(entry.place, "the layout '" + name + "' has no source");
    }

    LayoutChecker checker(m_contract, m_list, layouts, m_problems);
    for (const Layout& layout : layouts)
        checker.check(layout);
    return layouts;
}

void LayoutCompiler::compileFile(
    const fs::path& file, const fs::path& folder, const fs::path& root, std::vector<Layout>& into)
{
    const Source source = readSource(file, root);
    const fs::path relative = file.lexically_relative(folder);
    // Without `series` a file makes one layout named after its stem. With it, each item replaces
    // the stem but keeps the folder: obj/unit.yaml with the items a and b makes obj/a and obj/b.
    std::vector<SeriesItem> items{{relative.stem().string(), nullptr}};
    if (const Source* series = source.find("series"))
        items = m_itemsOf(*series);
    for (const SeriesItem& item : items) {
        const std::string name = (relative.parent_path() / item.name).generic_string();
        LayoutBuilder builder(m_contract, m_sheetOf, m_problems);
        const Source expanded = Expander(folder / INCLUDES, root).expand(source, item.names);
        std::ranges::move(builder.build(name, expanded), std::back_inserter(into));
    }
}

}
