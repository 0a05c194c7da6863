// Packs the sources of what the game loads into the folders that its search paths name.
#include "content/compiler/Characters.h"
#include "content/compiler/Packing.h"
#include "engine/core/Text.h"

#include <iostream>

using namespace content;
namespace fs = std::filesystem;

static void pack(const fs::path& sources, const fs::path& contract, const fs::path& characters, const fs::path& font,
    const fs::path& output, Problems& problems)
{
    Packing packing(sources, output, contract.parent_path());
    const auto step = [&](auto work) {
        try {
            work();
        } catch (const SourceError& error) {
            packing.problems.error(error);
        }
    };
    step([&] { packing.packLayouts(contract); });
    step([&] { packing.packParticles(); });
    step([&] { packing.packPictures(); });
    step([&] { packing.packFonts(font, characters); });
    step([&] { packing.packPages(); });
    step([&] { packing.packStories(); });
    if (packing.problems.errors() == 0)
        packing.finish();
    problems = packing.problems;
}

int main(int argc, char** argv)
{
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    Problems problems;
    try {
        if (arguments.size() > 2 && arguments[0] == "characters") {
            const std::vector<fs::path> folders(arguments.begin() + 2, arguments.end());
            writeFile(arguments[1], engine::utf8::encode(charactersIn(folders)));
        } else if (arguments.size() == 6 && arguments[0] == "pack") {
            pack(arguments[1], arguments[2], arguments[3], arguments[4], arguments[5], problems);
        } else {
            std::cerr << "usage: content_compiler characters FILE FOLDER...\n"
                         "       content_compiler pack SOURCES CONTRACT CHARACTERS FONT OUTPUT\n";
            return 2;
        }
    } catch (const SourceError& error) {
        problems.error(error);
    }
    for (const std::string& line : problems.lines())
        std::cerr << line << "\n";
    return problems.errors() == 0 ? 0 : 1;
}
