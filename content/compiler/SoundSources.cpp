/*
 * Turns the table of sounds into a list of Sound records, and searches source files for sounds
 * that this list lacks. readSounds loads two YAML files, sends each entry through expandSeries and
 * has readSound build a record from each item, with scoreOf writing the score of a phrase. A wrong
 * entry throws SourceError, which ends the reading. checkNamedSounds needs the finished list;
 * checkFile goes through a file line by line and adds each unknown name to `problems`, so one run
 * reports them all.
 */
#include "content/compiler/SoundSources.h"

#include "content/compiler/Expander.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <regex>
#include <sstream>

namespace content {

namespace fs = std::filesystem;

namespace {
    // A note without a length takes a tenth of a second.
    constexpr char PHRASE_HEAD[] = "X:1\nM:none\nL:1/16\nQ:1/4=150\n%%propagate-accidentals not\nK:C\n";

    // {marimba: "ceg", drums: "z2^C,"}
    std::string scoreOf(const Source& phrase, int transpose, const Source& instruments)
    {
        std::string score = PHRASE_HEAD;
        int voice = 0;
        for (const auto& [instrument, notes] : phrase.fields) {
            // Each instrument gets a voice of its own, counted from 1. Drums are told apart before
            // the lookup, so they need no entry in `instruments` and are not transposed.
            score += engine::format("V:%d\n", ++voice);
            if (instrument == "drums")
                score += "%%MIDI channel 10 % drums\n";
            else if (const Source* program = instruments.find(instrument))
                score += "%%MIDI program " + program->text + "\n%%MIDI transpose " + std::to_string(transpose) + "\n";
            else
                throw SourceError(notes.place, "there is no instrument '" + instrument + "'");
            score += notes.text + "\n";
        }
        return score;
    }

    Sound readSound(const std::string& name, const Source& source, const fs::path& folder, const Source& instruments)
    {
        Sound sound;
        sound.name = name;
        sound.place = source.place;
        // Looked up ahead of the loop because fields come in the order of the file: 'transpose'
        // may stand after the 'play' that it shifts.
        const Source* const transpose = source.find("transpose");
        for (const auto& [field, value] : source.fields) {
            if (field == "score") {
                sound.score = readFile(folder / value.text);
            } else if (field == "play") {
                sound.score = scoreOf(value, transpose ? wholeNumber(*transpose) : 0, instruments);
            } else if (field == "sox") {
                for (const Source& line : value.items)
                    sound.noises.push_back(line.text);
            } else if (field == "seconds" || field == "loop") {
                // Both fields fill the same two members: 'loop: 12.5' and 'seconds: 12.5' give the
                // same length, but the first also repeats. Where both stand, the later one counts.
                sound.seconds = number(value);
                sound.loops = field == "loop";
            } else if (field == "level") {
                sound.level = number(value);
            } else if (field != "transpose") {
                throw SourceError(value.place, "a sound has no '" + field + "'");
            }
        }
        // The length starts at 0, so this also catches an entry with neither field.
        if (sound.seconds <= 0)
            throw SourceError(source.place, "a sound needs 'seconds' or 'loop'");
        return sound;
    }

    // The ways to name a sound. Only lines with the hint are matched, which keeps the search short.
    struct Naming {
        std::string_view hint;
        std::regex pattern;
        std::string name; // "$1" is what the pattern found
    };

    void checkFile(const fs::path& file, const std::vector<Sound>& sounds, Problems& problems)
    {
        // The \w in the last group keeps the match from backing off to a shorter name. In
        // "se/se_%05d" the name would end before the %, which is refused, and "se/se" is refused
        // because a _ follows; so names that are put together at run time are passed over.
        static const std::regex path(R"re((?:^|[" ])((?:se|bgm|jingle)/\w+)(?![\w%$/.]))re");
        // 'bgm: town' names bgm/town; the words null and text are not names.
        static const std::regex column(R"((?:bgm|_music): "?(?!null\b|text\b)(\w+))");
        // playSE<0012> names se/se_00012, as the pattern takes four digits and the format puts a 0
        // before them.
        static const std::regex callback(R"(play(?:SE|Effect)<(\d{4})>)");
        static const Naming NAMINGS[] = {{"se/", path, "$1"}, {"bgm/", path, "$1"}, {"jingle/", path, "$1"},
            {"bgm: ", column, "bgm/$1"}, {"_music: ", column, "bgm/$1"}, {"::play", callback, "se/se_0$1"}};

        std::istringstream lines(readFile(file));
        Place place{file.string(), 1};
        for (std::string line; std::getline(lines, line); place.line++) {
            for (const Naming& naming : NAMINGS) {
                if (line.find(naming.hint) == line.npos || line.starts_with("#include"))
                    continue;
                for (std::sregex_iterator match(line.begin(), line.end(), naming.pattern), end; match != end; ++match) {
                    const std::string name = match->format(naming.name);
                    if (std::ranges::find(sounds, name, &Sound::name) == sounds.end())
                        problems.error(place, "the sound '" + name + "' has no source");
                }
            }
        }
    }
}

std::vector<Sound> readSounds(const fs::path& folder, const fs::path& root)
{
    const Source table = readSource(folder / "sounds.yaml", root);
    const Source instruments = readSource(folder / "instruments.yaml", root);
    std::vector<Sound> sounds;
    for (const auto& [name, entry] : table.fields) {
        for (const auto& [itemName, source] : expandSeries(name, entry))
            sounds.push_back(readSound(itemName, source, folder, instruments));
    }
    return sounds;
}

void checkNamedSounds(const std::vector<Sound>& sounds, const std::vector<fs::path>& folders, Problems& problems)
{
    static constexpr std::string_view KINDS[] = {".cpp", ".h", ".yaml", ".story"};

    for (const fs::path& folder : folders) {
        for (const fs::path& file : filesBelow(folder)) {
            if (isOneOf(KINDS, file.extension().string()))
                checkFile(file, sounds, problems);
        }
    }
}

}
