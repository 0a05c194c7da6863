// Packs the sources of what the game loads into the folders that its search paths name.
#include "content/compiler/LayoutCompiler.h"
#include "content/compiler/Output.h"

#include <iostream>

using namespace content;

static constexpr char ASSETS[] = "Published-Android/";

static void compileLayouts(
    const std::filesystem::path& sources, const std::filesystem::path& contractFile, Output& output, Problems& problems)
{
    const Contract contract(parseSource(readFile(contractFile), contractFile.filename()));
    const LayoutList list(readSource(sources / "layouts.yaml", sources.parent_path()));
    LayoutCompiler compiler(
        contract, list, [](const std::string&) { return std::string(); }, problems);
    const std::vector<Layout> layouts = compiler.compile(sources / "layouts", sources.parent_path());
    for (const Layout& layout : layouts)
        output.write(ASSETS + layoutPath(layout.name), layout.file.write());
    std::cout << layouts.size() << " layouts, of which " << compiler.standIns() << " stand in for sources to come; "
              << compiler.leftOut() << " of the list wait for their classes\n";
}

int main(int argc, char** argv)
{
    if (argc != 5) {
        std::cerr << "usage: content_compiler SOURCES CONTRACT OUTPUT CACHE\n";
        return 2;
    }
    const std::filesystem::path sources = argv[1], contract = argv[2], cache = argv[4];
    Problems problems;
    try {
        Output output(argv[3], cache / "written.txt");
        compileLayouts(sources, contract, output, problems);
        if (problems.errors() == 0)
            output.finish();
    } catch (const SourceError& error) {
        problems.error(error);
    }
    for (const std::string& line : problems.lines())
        std::cerr << line << "\n";
    return problems.errors() == 0 ? 0 : 1;
}
