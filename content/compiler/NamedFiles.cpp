/*
 * Searches the code for quoted file names and reports those that match no packed or downloaded
 * file. namesOf() first gathers every name by which a file may be called, including the frames
 * within sheets and the shapes of numbered names. checkFile() then picks names out of each line
 * and looks them up in that set, which stays unchanged from then on.
 */
#include "content/compiler/NamedFiles.h"

#include <regex>
#include <set>
#include <sstream>

namespace content {

namespace fs = std::filesystem;

namespace {
    using NameSet = std::set<std::string>;

    // Numbers, and places for numbers, all look alike.
    std::string shapeOf(const std::string& name)
    {
        // The group repeats, so neighbouring digits and placeholders merge into one sign:
        // "unit07", "unit%02d" and "unit1%d" all become "unit#".
        static const std::regex number(R"((%\d*d|\d)+)");
        return std::regex_replace(name, number, "#");
    }

    // Code names a file from a search path or from a folder that it knows, so every tail of the path counts.
    void addTails(NameSet& names, const std::string& path)
    {
        // "/a/b/c.png" adds "a/b/c.png", "b/c.png" and "c.png". A path without a slash would add
        // nothing, which is why the callers put one in front.
        for (size_t slash = path.find('/'); slash != path.npos; slash = path.find('/', slash + 1))
            names.insert(path.substr(slash + 1));
    }

    void addFrames(NameSet& names, const std::string& sheet)
    {
        static const std::regex frame(R"(<key>([^<]+\.png)</key>)");
        for (std::sregex_iterator match(sheet.begin(), sheet.end(), frame), end; match != end; ++match)
            names.insert(match->str(1));
    }

    NameSet namesOf(const fs::path& assets, const fs::path& downloads)
    {
        NameSet names;
        for (const fs::path& file : filesBelow(assets)) {
            const fs::path name = "/" / file.lexically_relative(assets);
            addTails(names, name);
            if (name.parent_path().filename() != "resources-auto")
                continue;
            // Code leaves out the resolution folder, so "/ui/resources-auto/a.png" must count as
            // "/ui/a.png" too.
            addTails(names, name.parent_path().parent_path() / name.filename());
            if (name.extension() == ".plist")
                addFrames(names, readFile(file));
        }
        // The game unpacks every archive into its data folder.
        for (const fs::path& file : filesBelow(downloads)) {
            const std::string name = file.lexically_relative(downloads);
            // The first folder is the archive's own and is replaced: "pack1/images/a.png" becomes
            // "/data/images/a.png". Files that lie directly in the downloads folder are passed
            // over.
            if (const size_t slash = name.find('/'); slash != name.npos)
                addTails(names, "/data" + name.substr(slash));
        }
        // Walks a copy, because names inserted into the set during the walk could be visited as
        // well.
        for (const std::string& name : NameSet(names))
            names.insert(shapeOf(name));
        return names;
    }

    // A layout may be named without its ending, and a series of them by its beginning.
    bool isBeginningOfOne(const NameSet& names, const std::string& name)
    {
        // Names that begin with `name` sort directly from this position on, so if the first one
        // does not, none does. "obj/CCBUnit" is thus satisfied by "obj/CCBUnit.ccbi".
        const auto next = names.lower_bound(name);
        return next != names.end() && next->starts_with(name);
    }

    void checkFile(const fs::path& file, const NameSet& names, Problems& problems)
    {
        // The whole quoted text has to be a name: it ends in a known file ending, or its last part
        // begins with CCB after a slash. "scene/CCBSceneShop" matches, while "CCBSceneShop" alone
        // does not.
        static const std::regex naming(
            R"re("([a-zA-Z](?:[\w/-]|%\d*d)*(?:\.(?:ccbi|png|jpg|plist|fnt)|/CCB(?:\w|%\d*d)+))")re");

        std::istringstream lines(readFile(file));
        Place place{file.string(), 1};
        for (std::string line; std::getline(lines, line); place.line++) {
            if (line.find('"') == line.npos)
                continue;
            for (std::sregex_iterator match(line.begin(), line.end(), naming), end; match != end; ++match) {
                const std::string name = match->str(1);
                // Only a name with a placeholder is compared by shape, so that one file of the
                // series is enough. Digits written out in the code have to match as they are.
                if (!isBeginningOfOne(names, name.find('%') == name.npos ? name : shapeOf(name)))
                    problems.error(place, "'" + name + "' has no source");
            }
        }
    }
}

void checkNamedFiles(
    const fs::path& assets, const fs::path& downloads, const std::vector<fs::path>& code, Problems& problems)
{
    const NameSet names = namesOf(assets, downloads);
    for (const fs::path& folder : code) {
        for (const fs::path& file : filesBelow(folder))
            checkFile(file, names, problems);
    }
}

}
