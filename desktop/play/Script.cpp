/*
 * Turns the text of a script into lines bound to their commands, and plays these as frames go by.
 * Files of commands register them through Script::Commands; read looks them up, so registration
 * has to come first. For each line step calls the command's begin once and then the Step it
 * returned, until that answers true. The functions at the end build such Steps for touches and
 * chains of moves, and strokes measure time by m_passed, which starts anew with each command.
 */
#include "desktop/play/Script.h"

#include "desktop/play/Finder.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/node/Director.h"
#include "engine/ui/Control.h"
#include "engine/ui/Menu.h"

#include <algorithm>
#include <cstdlib>

using namespace engine;

static std::vector<Script::Command>& commands()
{
    // Lives inside the function because static Commands objects in other files fill it before
    // main, in an order that the language leaves open; the first call creates it.
    static std::vector<Script::Command> known;
    return known;
}

Script::Commands::Commands(std::initializer_list<Command> more)
{
    commands().insert(commands().end(), more);
}

// ---- Reading

// Words stand between blanks or in quotes, where \n is a line's end.
static std::vector<std::string> split(std::string_view line)
{
    std::vector<std::string> words;
    for (size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos;) {
        const bool quoted = line[at] == '"';
        const size_t begin = at + quoted;
        // A missing closing quote takes the rest of the line. The next search may then start one
        // past the end, which find_first_not_of answers with npos.
        const size_t end = std::min(line.find_first_of(quoted ? "\"" : " \t\r", begin), line.size());
        std::string word(line.substr(begin, end - begin));
        for (size_t mark; quoted && (mark = word.find("\\n")) != word.npos;)
            word.replace(mark, 2, "\n");
        words.push_back(std::move(word));
        at = end + quoted;
    }
    return words;
}

// The one with the longest name that fits, which it takes from the words.
static const Script::Command* findCommand(Script::Words& words)
{
    const Script::Command* found = nullptr;
    size_t taken = 0;
    for (const Script::Command& command : commands()) {
        const Script::Words name = split(command.name);
        // Checked before the names are compared, so the comparison cannot run past the words. If
        // "wait" and "wait text" both fit, the longer one wins; of equal lengths the first
        // registered stays.
        const bool fits = words.size() >= name.size() + command.least && words.size() <= name.size() + command.most;
        if (fits && name.size() > taken && std::equal(name.begin(), name.end(), words.begin())) {
            // Lines keep this pointer into the list, so no command may be registered once a script
            // has been read.
            found = &command;
            taken = name.size();
        }
    }
    words.erase(words.begin(), words.begin() + static_cast<ptrdiff_t>(taken));
    return found;
}

bool Script::read(const std::string& text, const std::string& name)
{
    int number = 0;
    for (size_t at = 0; at < text.size(); ++number) {
        const size_t end = std::min(text.find('\n', at), text.size());
        const std::string line = text.substr(at, end - at);
        at = end + 1;
        Words words = split(line);
        if (words.empty() || words[0][0] == '#')
            continue;
        const Command* const command = findCommand(words);
        if (!command) {
            log(LogLevel::error, "play", "%s:%d: not a command: %s", name.c_str(), number + 1, line.c_str());
            return false;
        }
        m_lines.push_back({line, number + 1, command, std::move(words)});
    }
    return true;
}

// ---- Playing

// One command a frame, so that each finds what the one before has changed.
void Script::step(double seconds)
{
    if (hasEnded())
        return;
    const Line& line = m_lines[m_next];
    if (!m_step) {
        // Clock and limit are reset before begin, so that begin can set a limit of its own.
        m_passed = 0;
        m_limit = LONGEST_WAIT;
        m_step = line.command->begin(*this, line.words);
    }
    // The first call comes in the same frame as begin and sees 0 seconds passed. A null Step
    // counts as done at once.
    if (!m_step || m_step()) {
        m_step = nullptr;
        ++m_next;
        return;
    }
    m_passed += seconds;
    if (m_passed > m_limit)
        fail("waited too long");
}

void Script::fail(const std::string& reason)
{
    // The first reason stays. The message quotes the current line, so this may be called only
    // while a command is running.
    if (m_failure.empty())
        m_failure = reason + ": " + m_lines[m_next].text
                    + format(" (line %d, on %s)", m_lines[m_next].number, finder::screen().c_str());
}

float Script::number(const std::string& word)
{
    return std::strtof(word.c_str(), nullptr);
}

// ---- Pointing

static bool isSwitchedOff(const Node* node)
{
    if (const auto* const control = as<const Control>(node))
        return !control->isEnabled() || !control->isTouchEnabled();
    if (const auto* const menu = as<const Menu>(node))
        return !menu->isEnabled() || !menu->isTouchEnabled();
    const auto* const item = as<const ImageItem>(node);
    return item && !item->isEnabled();
}

std::optional<Point> Script::placeOf(const Node* node)
{
    if (!node || Director::shared().isFading())
        return std::nullopt;
    // Parents count too: an item in a menu that is switched off cannot be pressed.
    for (const Node* part = node; part; part = part->parent()) {
        if (isSwitchedOff(part))
            return std::nullopt;
    }
    const Point place = finder::middle(node);
    return Rect({}, Director::shared().size()).contains(place) && !finder::isCovered(node) ? std::optional(place)
                                                                                           : std::nullopt;
}

std::optional<Point> Script::placeOf(const std::string& target) const
{
    // Panel buttons come from the host and are not nodes, so they win over the stage and skip its
    // tests.
    for (const auto& [text, place] : host.panelButtons()) {
        if (text == target)
            return place;
    }
    const Node* const node = finder::named(target);
    return placeOf(node ? node : finder::withText(target));
}

Script::Step Script::stroke(std::vector<Point> way, double seconds, int finger)
{
    // A negative down means that the finger has not touched yet. It then holds the time of the
    // touch, as a stroke may start late in its command; way must have at least one point.
    return [this, way, seconds, finger, down = -1.0]() mutable {
        if (down < 0) {
            down = m_passed;
            // Makes room for the stroke itself, so that a long drag does not use up the time for
            // waiting.
            m_limit += seconds;
            host.touch(TouchPhase::began, finger, way.front());
            return false;
        }
        const double part = seconds > 0 ? (m_passed - down) / seconds : 1;
        if (part >= 1) {
            // Frames rarely fall on the exact end, so the finger is led there before it lifts. A
            // single point gets no move.
            if (way.size() > 1)
                host.touch(TouchPhase::moved, finger, way.back());
            host.touch(TouchPhase::ended, finger, way.back());
        } else if (way.size() > 1) {
            // With three points and part 0.75, along is 1.5: leg 1, half way from the second point
            // to the third. As part is below 1 here, leg + 1 stays within the way.
            const double along = part * static_cast<double>(way.size() - 1);
            const auto leg = static_cast<size_t>(along);
            host.touch(
                TouchPhase::moved, finger, way[leg] + (way[leg + 1] - way[leg]) * static_cast<float>(along - leg));
        }
        return part >= 1;
    };
}

Script::Step Script::together(Step one, Step other)
{
    return [one, other]() mutable {
        for (Step* const step : {&one, &other}) {
            // A Step that is done is set to null, so it is not called again while the other goes
            // on.
            if (*step && (*step)())
                *step = nullptr;
        }
        return !one && !other;
    };
}

Script::Step Script::moves(std::function<Step()> next, std::function<bool()> isDone)
{
    return [next, isDone, move = Step()]() mutable {
        // Asked only between moves, so a stroke is not left with its finger down. After a move
        // ends, the question waits for the next call, when the stage has had a frame to react.
        if (!move && isDone())
            return true;
        if (!move)
            move = next();
        if (move && move())
            move = nullptr;
        return false;
    };
}
