// Packs the sources of what the game loads into the folders that its search paths name.
#include "content/compiler/Characters.h"
#include "content/compiler/NamedFiles.h"
#include "content/compiler/Packing.h"
#include "content/compiler/SoundRenderer.h"
#include "engine/core/Text.h"

#include <iostream>

using namespace content;
namespace fs = std::filesystem;

// Collects the problems of all steps before giving up, so that one run reports mistakes in layouts
// and stories alike. `problems` is overwritten at the end, not added to.
static void pack(const fs::path& sources, const fs::path& contract, const fs::path& characters, const fs::path& font,
    const fs::path& output, Problems& problems)
{
    Packing packing(sources, output, contract.parent_path());
    // A SourceError ends the rest of its own step only and is noted; the later steps still run.
    // Other exceptions pass through and end the whole packing.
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
    step([&] { packing.packModels(); });
    step([&] { packing.packStories(); });
    // Reached with errors from any step, `finish` is left out, so a failed run never completes its
    // output.
    if (packing.problems.errors() == 0)
        packing.finish();
    problems = packing.problems;
}

// Apart from the rest: sounds take long and seldom change.
static void packSounds(const fs::path& sources, const fs::path& instruments, const fs::path& work,
    const fs::path& assets, Problems& problems)
{
    const std::vector<Sound> sounds = readSounds(sources, sources.parent_path().parent_path());
    Cache cache(work / "cache");
    // Returns one file for each sound in the same order; the loop below pairs them by index.
    const std::vector<std::string> files = renderSounds(sounds, instruments, cache, problems);
    // Leaves before Output exists, so a failed rendering touches neither the assets nor the record
    // in written.txt.
    if (problems.errors() > 0)
        return;
    Output output(assets, work / "written.txt");
    for (size_t index = 0; index < sounds.size(); index++)
        output.write(sounds[index].name + ".ogg", files[index]);
    output.finish();
    // Comes last, and only after a run without errors: a failed run returns earlier and keeps the
    // cache entries for the next try.
    cache.forgetOthers();
}

// Picks the task by its first word and the number of arguments. Returns 0 on success, 1 when there
// were errors and 2 for a wrong call, so that a build can stop on the result.
int main(int argc, char** argv)
{
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    Problems problems;
    try {
        // The counts include the task's own name: more than 2 means a file and at least one
        // folder, and exactly 6 for "pack" means its five paths.
        if (arguments.size() > 2 && arguments[0] == "characters") {
            const std::vector<fs::path> folders(arguments.begin() + 2, arguments.end());
            writeFile(arguments[1], engine::utf8::encode(charactersIn(folders)));
        } else if (arguments.size() == 6 && arguments[0] == "pack") {
            pack(arguments[1], arguments[2], arguments[3], arguments[4], arguments[5], problems);
        } else if (arguments.size() == 5 && arguments[0] == "sounds") {
            packSounds(arguments[1], arguments[2], arguments[3], arguments[4], problems);
        } else if (arguments.size() > 2 && arguments[0] == "named-sounds") {
            checkNamedSounds(
                readSounds(arguments[1], arguments[1]), {arguments.begin() + 2, arguments.end()}, problems);
        } else if (arguments.size() > 3 && arguments[0] == "named-files") {
            checkNamedFiles(arguments[1], arguments[2], {arguments.begin() + 3, arguments.end()}, problems);
        } else {
            std::cerr << "usage: content_compiler characters FILE FOLDER...\n"
                         "       content_compiler pack SOURCES CONTRACT CHARACTERS FONT OUTPUT\n"
                         "       content_compiler sounds SOUNDS INSTRUMENTS WORK ASSETS\n"
                         "       content_compiler named-sounds SOUNDS FOLDER...\n"
                         "       content_compiler named-files ASSETS DOWNLOADS FOLDER...\n";
            return 2;
        }
    } catch (const SourceError& error) {
        // Catches what no step has caught, such as an error thrown by `readSounds`, so that it is
        // printed like the others.
        problems.error(error);
    }
    // The lines are printed whatever the outcome; the exit code depends on `errors()` alone.
    for (const std::string& line : problems.lines())
        std::cerr << line << "\n";
    return problems.errors() == 0 ? 0 : 1;
}
