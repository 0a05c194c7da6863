/*
 * Compiles a story, written one instruction per line, into a list of numbered commands and a table
 * of the messages they refer to. compile feeds each line to read, which tries the special forms in
 * turn and leaves the rest to direct and its table of directions. The commands pass through write,
 * which keeps commas out of their cells, and the texts through message, which checks that they
 * fit. Cast and named messages count from the line that sets them, while jumps may lead forward
 * and are checked after the last line.
 */
#include "content/compiler/Story.h"

#include "Classes/scenario/ScenarioCommand.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <regex>
#include <set>
#include <sstream>

namespace content {

namespace {
    using Words = std::vector<std::string>;
    using enum ScenarioCommand::Code;

    // A direction's words are told by a letter each: a Figure of the cast, a Label, a Number, a Place, a Sound, or One
    // of its values, which stand in the order of their numbers.
    struct Direction {
        const char* name;
        ScenarioCommand::Code code;
        // One letter for each word, so its length is also the number of words that must follow the
        // name.
        std::string_view takes = {};
        Words values = {};
    };
    // The position of a value is the number that gets written: 'act' with "jump" gives 6. A new
    // value therefore belongs at the number that the command has for it, and moving one changes
    // what stories do.
    const Direction DIRECTIONS[] = {
        {"wait", WAIT, "N"},
        {"fade-in", FADE_IN},
        {"fade-out", FADE_OUT},
        {"white-in", WHITE_IN},
        {"white-out", WHITE_OUT},
        {"place", BG, "P"},
        {"stand", CHARA_POSITION, "FO", {"middle", "left", "right"}},
        {"act", CHARA_ANIME, "FO",
            {"idle", "in", "out", "hidden", "walk-left", "walk-right", "jump", "notice", "glow", "strike-left",
                "strike-right", "shiver", "struck", "sink"}},
        {"await", WAIT_CHARA_ANIME, "F"},
        {"rest", STOP_CHARA_ANIME, "F"},
        {"front", CHARA_FRONT, "F"},
        {"tint", CHARA_COLOR, "FO", {"normal", "dim", "silhouette", "looming"}},
        {"light", CHARA_ACTIVE, "F"},
        {"jump", LABEL_JUMP, "L"},
        {"screen", SCENE_ANIME, "O",
            {"idle", "black", "in", "out", "white", "white-in", "white-out", "flash", "flash-behind", "quake",
                "quake-behind", "wipe-in", "wipe-out"}},
        {"await-screen", WAIT_SCENE_ANIME},
        {"rest-screen", STOP_SCENE_ANIME},
        {"talk", TALK_MODE},
        {"narration", NARRATION_MODE},
        {"clear", CLEAR_NARRATION},
        {"music", PLAY_BGM, "S"},
        {"sound", PLAY_SE, "S"},
    };
    // The positions are written into SHOW_TEXT, and WINDOW has its rooms in the order of SIZES.
    // "normal" must stay first in both, as 0 is what a speech without a manner gets.
    const Words SIZES{"normal", "large", "medium"}, SPEEDS{"normal", "fast", "slow", "instant"};

    // What fits into the text window, by size, and what else holds a text.
    struct Room {
        int letters, lines;
    };
    constexpr Room WINDOW[] = {{19, 3}, {14, 2}, {15, 3}}, ANSWER{17, 1}, NARRATION_LINE{30, 3};

    Words split(const std::string& text, char separator)
    {
        Words words;
        std::istringstream stream(text);
        // An empty text gives no words, and a separator at the very end adds none. Two in a row
        // give an empty word between them, so 'wait  5' with two spaces counts as three words and
        // is refused by direct.
        for (std::string word; std::getline(stream, word, separator);)
            words.push_back(word);
        return words;
    }

    int indexOf(const Words& words, const std::string& word)
    {
        const auto found = std::ranges::find(words, word);
        return found == words.end() ? -1 : static_cast<int>(found - words.begin());
    }

    // As it shows to a player with the longest name.
    int lettersOf(const std::string& line)
    {
        static const std::regex NAME(R"(\[player\])"), INITIAL(R"(\[player1char\])"), COLOUR(R"(\[color[01]\])");
        // "[color1]Hi [player]" counts as 12: nothing for the colour, 3 for "Hi " and 9 for the
        // name.
        const std::string named = std::regex_replace(std::regex_replace(line, NAME, "123456789"), INITIAL, "1");
        return engine::utf8::length(std::regex_replace(named, COLOUR, ""));
    }

    // Good for one story: cast, labels and the count of messages build up from line to line and
    // are never reset.
    class StoryCompiler {
    public:
        StoryCompiler(const std::string& fileName, const StoryPictures& pictures, Problems& problems)
            : m_place{fileName},
              m_pictures(pictures),
              m_problems(problems)
        {}

        StoryFiles compile(const std::string& source)
        {
            for (const std::string& line : split(source, '\n')) {
                ++m_place.line;
                try {
                    // A line of nothing but spaces becomes empty here, since find_first_not_of
                    // then returns npos and min cuts it to the size.
                    read(line.substr(std::min(line.find_first_not_of(' '), line.size())));
                } catch (const SourceError& error) {
                    // An error costs its own line, and the next one is read as usual. What the
                    // line had already added to the files stays there.
                    m_problems.error(error);
                }
            }
            // Checked at the end because a label may stand below the jump to it. Each jump was
            // kept with its place, so the message points to the jump.
            for (const auto& [label, place] : m_jumps) {
                if (!m_labels.contains(label))
                    m_problems.error(place, "there is no label '" + label + "'");
            }
            write(END);
            return m_files;
        }

    private:
        [[noreturn]] void fail(const std::string& text) const { throw SourceError(m_place, text); }

        void read(const std::string& line)
        {
            // SPEECH reads 'Anna (large slow): Hello/there' as speaker, manner and text. The
            // speaker may be empty, as in ': Hello', and cannot hold a space or colon, so 'Anna:
            // Note: wait' is a speech of Anna with the text 'Note: wait'.
            static const std::regex LABEL_LINE(R"(== (\S+))"), CAST(R"(cast ([12]) (\S+) (\S+))"),
                NAMED(R"(message (\S+) (.+))"), NARRATE(R"(narrate (\d+) (.+))"),
                CHOOSE(R"(choice (\S*): (.+) \| (.+) -> (\S+) \| (.+) -> (\S+))"),
                SPEECH(R"(([^ :]*)(?: \((.+)\))?: (.+))");

            std::smatch parts;
            if (line.empty() || line.starts_with('#'))
                return;
            // The first form that matches wins. The directions come last, so a line such as 'wait:
            // 5' is a speech of someone called wait.
            if (std::regex_match(line, parts, LABEL_LINE))
                defineLabel(parts[1]);
            else if (std::regex_match(line, parts, CAST))
                cast(parts[1] == "1" ? 0 : 1, parts[2], parts[3]);
            else if (std::regex_match(line, parts, NAMED))
                m_named[parts[1]] = parts[2];
            else if (std::regex_match(line, parts, NARRATE))
                write(SHOW_NARRATION, {message("", parts[2], NARRATION_LINE), parts[1]});
            else if (std::regex_match(line, parts, CHOOSE))
                choose(parts);
            else if (std::regex_match(line, parts, SPEECH))
                say(parts[1], split(parts[2], ' '), parts[3]);
            else
                direct(split(line, ' '));
        }

        void write(ScenarioCommand::Code code, const Words& cells = {})
        {
            m_files.commands += std::to_string(code);
            for (const std::string& cell : cells) {
                // A comma would split the cell in two. Texts may hold commas because commands
                // carry the id of a message instead.
                if (cell.find(',') != std::string::npos)
                    fail("'" + cell + "' may not hold a comma");
                m_files.commands += "," + cell;
            }
            m_files.commands += "\n";
        }

        // Its id.
        std::string message(const std::string& speaker, std::string text, Room room)
        {
            // '@greeting' stands for the text of an earlier 'message greeting ...' line. It is
            // replaced before the checks, so the room is tested for each use: two lines that fit a
            // speech are too many for an answer.
            if (text.starts_with('@')) {
                const auto named = m_named.find(text.substr(1));
                if (named == m_named.end())
                    fail("there is no message '" + text.substr(1) + "'");
                text = named->second;
            }
            // Speaker and text are written between double quotes, which one inside would end
            // early.
            if ((speaker + text).find('"') != std::string::npos)
                fail("a message cannot hold a double quote");
            const Words lines = split(text, '/');
            const auto isTooLong = [&](const std::string& line) { return lettersOf(line) > room.letters; };
            if (std::ssize(lines) > room.lines || std::ranges::any_of(lines, isTooLong))
                fail(engine::format("there is room for %d lines of %d letters", room.lines, room.letters));

            // After the split, which needs the slashes. 'Hello/there' is checked as two lines and
            // then written as one text with a line break.
            std::ranges::replace(text, '/', '\n');
            // Each use gets a new id, beginning with m1, even when a named text comes again.
            const std::string id = "m" + std::to_string(++m_messages);
            m_files.messages += id + ",\"" + speaker + "\",\"" + text + "\"\n";
            return id;
        }

        void defineLabel(const std::string& label)
        {
            if (!m_labels.insert(label).second)
                fail("the label '" + label + "' stands twice");
            write(LABEL, {label});
        }

        std::string jumpTo(const std::string& label)
        {
            // Returns the label unchanged so that it can go straight into a cell.
            m_jumps.emplace_back(label, m_place);
            return label;
        }

        void cast(int slot, const std::string& name, const std::string& card)
        {
            const std::string picture = m_pictures.figureOf(card);
            // The name is taken before the picture is checked. A missing picture is thus one
            // error, and later lines can still use the figure.
            m_cast[slot] = name;
            if (picture.empty())
                fail("there is no picture of the card '" + card + "'");
            write(CHARA_IMAGE, {std::to_string(slot), picture});
        }

        // A figure stands in the light while it speaks.
        void lightSpeaker(const std::string& speaker)
        {
            // An empty slot holds an empty name, so without the second test a speech without a
            // speaker would match it. A speaker outside the cast is no error and lights nobody.
            if (const int slot = indexOf(m_cast, speaker); slot >= 0 && !speaker.empty())
                write(CHARA_ACTIVE_INSTANT, {std::to_string(slot)});
        }

        void say(const std::string& speaker, const Words& manner, const std::string& text)
        {
            int size = 0, speed = 0;
            for (const std::string& word : manner) {
                if (indexOf(SIZES, word) < 0 && indexOf(SPEEDS, word) < 0)
                    fail("'" + word + "' is neither a size nor a speed");
                // indexOf gives -1 in the list that lacks the word, and max then keeps the old
                // value. "large slow" ends with size 1 and speed 2, which leaves room for two
                // lines of 14 letters. Of two sizes, the one later in SIZES counts.
                size = std::max(size, indexOf(SIZES, word));
                speed = std::max(speed, indexOf(SPEEDS, word));
            }
            lightSpeaker(speaker);
            write(SHOW_TEXT, {message(speaker, text, WINDOW[size]), std::to_string(size), std::to_string(speed)});
            write(WAIT_TEXT);
        }

        void choose(const std::smatch& parts)
        {
            lightSpeaker(parts[1]);
            // The cells are the question, then each answer with its label. A braced list is
            // evaluated from left to right, so the ids rise in that order.
            write(CHOICE, {message(parts[1], parts[2], WINDOW[0]), message("", parts[3], ANSWER), jumpTo(parts[4]),
                              message("", parts[5], ANSWER), jumpTo(parts[6])});
        }

        void direct(const Words& words)
        {
            // words[0] exists because read has already returned for empty lines and the leading
            // spaces are gone.
            const auto direction =
                std::ranges::find_if(DIRECTIONS, [&](const Direction& d) { return words[0] == d.name; });
            if (direction == std::end(DIRECTIONS))
                fail("a line that begins with '" + words[0] + "' cannot be understood");
            if (words.size() != direction->takes.size() + 1)
                fail(engine::format("'%s' takes %zu words", direction->name, direction->takes.size()));
            Words cells;
            // With Anna cast as 2, 'stand Anna right' gives the cells 1 and 2: her slot, counted
            // from 0, and the position of "right".
            for (size_t i = 0; i < direction->takes.size(); ++i)
                cells.push_back(cellOf(words[i + 1], direction->takes[i], direction->values));
            write(direction->code, cells);
        }

        std::string cellOf(const std::string& word, char kind, const Words& values)
        {
            if (kind == 'F' || kind == 'O') {
                // A figure is written as its slot, so the same name can give another number after
                // a new cast line.
                const int index = indexOf(kind == 'F' ? m_cast : values, word);
                if (index < 0)
                    fail("'" + word + (kind == 'F' ? "' is not in the cast" : "' cannot be done here"));
                return std::to_string(index);
            }
            if (kind == 'N' && !engine::parseNumber(word))
                fail("'" + word + "' is no number");
            if (kind == 'P' && !m_pictures.hasPlace(word))
                fail("there is no picture of the place '" + word + "'");
            // A sound passes as it is written; names like se/se_00001 are looked up by
            // checkNamedSounds, which also reads .story files.
            return kind == 'L' ? jumpTo(word) : word;
        }

        Place m_place;
        const StoryPictures& m_pictures;
        Problems& m_problems;
        StoryFiles m_files;
        // Both slots exist from the start, as cast writes to them by index.
        Words m_cast{"", ""}; // by slot
        std::map<std::string, std::string> m_named;
        std::set<std::string> m_labels;
        std::vector<std::pair<std::string, Place>> m_jumps;
        int m_messages = 0;
    };
}

StoryFiles compileStory(
    const std::string& source, const std::string& fileName, const StoryPictures& pictures, Problems& problems)
{
    // A new compiler for each story, so ids begin at m1 again and labels are known within their
    // own story.
    return StoryCompiler(fileName, pictures, problems).compile(source);
}

}
