#pragma once

#include "content/compiler/Expander.h"
#include "content/compiler/LayoutList.h"

#include <filesystem>

namespace content {

// Reads all layout sources of a folder and checks them, also that none of the list is missing.
class LayoutCompiler {
public:
    using SheetOf = std::function<std::string(const std::string&)>;
    using ItemsOf = std::function<std::vector<SeriesItem>(const Source& series)>;

    LayoutCompiler(
        const Contract& contract, const LayoutList& list, SheetOf sheetOf, ItemsOf itemsOf, Problems& problems)
        : m_contract(contract),
          m_list(list),
          m_sheetOf(std::move(sheetOf)),
          m_itemsOf(std::move(itemsOf)),
          m_problems(problems)
    {}

    // Names in messages count from `root`.
    std::vector<Layout> compile(const std::filesystem::path& folder, const std::filesystem::path& root);

private:
    void compileFile(const std::filesystem::path& file, const std::filesystem::path& folder,
        const std::filesystem::path& root, std::vector<Layout>& into);

    const Contract& m_contract;
    const LayoutList& m_list;
    SheetOf m_sheetOf;
    ItemsOf m_itemsOf;
    Problems& m_problems;
};

}
