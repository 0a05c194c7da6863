/*
 * Turns a text file into a list of commands and plays them one after the other against the running
 * game. read() checks the lines beforehand and keeps the table entry and the remaining words of a
 * command; step(), called after a frame, then runs the current command's method until that answers
 * true. A command whose target is missing answers false, and the time it has waited gathers in
 * m_passed. Gestures share one finger, whose starting place stays in m_finger from step to step.
 */
#include "desktop/Script.h"

#include "desktop/Finder.h"
#include "desktop/Panels.h"
#include "desktop/Program.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/ui/Control.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

using namespace engine;

// Both in seconds. A command without a limit of its own may wait 30 before the script fails.
static constexpr double LONGEST_WAIT = 30, TAP_SECONDS = 0.05;

// The two numbers count the words behind the name, so "wait screen" with 1 and 2 matches lines of
// three or four words. The methods rely on these counts when they index their words.
const Script::Command Script::COMMANDS[] = {
    {"tap", 1, 2, &Script::tap},
    {"hold", 2, 2, &Script::hold},
    {"drag", 5, 5, &Script::drag},
    {"type", 1, 1, &Script::type},
    {"back", 0, 0, &Script::back},
    {"wait screen", 1, 2, &Script::waitScreen},
    {"wait timeline", 1, 2, &Script::waitTimeline},
    {"wait text", 1, 2, &Script::waitText},
    {"wait", 1, 1, &Script::wait},
    {"expect screen", 1, 1, &Script::expectScreen},
    {"answer store", 1, 1, &Script::answerStore},
    {"pause", 1, 1, &Script::pause},
    {"lose-context", 0, 0, &Script::loseContext},
    {"shot", 1, 1, &Script::shot},
    {"texts", 0, 0, &Script::texts},
    {"tree", 0, 0, &Script::tree},
    {"quit", 0, 0, &Script::quit},
};

// ---- Reading

// Words stand between blanks or in quotes, where \n is a line's end.
static std::vector<std::string> split(std::string_view line)
{
    std::vector<std::string> words;
    for (size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos;) {
        const bool quoted = line[at] == '"';
        // The bool adds 0 or 1: here it steps over the opening quote, and at the loop's end over
        // the closing one. In tap "A B" the quote stands at 4, the word runs from 5 up to 8, and
        // the search goes on at 9. A quote left open runs to the end of the line.
        const size_t begin = at + quoted;
        const size_t end = std::min(line.find_first_of(quoted ? "\"" : " \t\r", begin), line.size());
        std::string word(line.substr(begin, end - begin));
        for (size_t mark; quoted && (mark = word.find("\\n")) != word.npos;)
            word.replace(mark, 2, "\n");
        words.push_back(std::move(word));
        at = end + quoted;
    }
    return words;
}

// Takes the command's name from the words.
const Script::Command* Script::findCommand(Words& words)
{
    for (const Command& command : COMMANDS) {
        const Words name = split(command.name);
        const size_t most = name.size() + command.most, least = name.size() + command.least;
        // The count is checked first, since std::equal reads as many words as the name has. The
        // line wait text OK 5 has four words, fits the range of 3 to 4 and leaves OK and 5 behind.
        if (words.size() < least || words.size() > most || !std::equal(name.begin(), name.end(), words.begin()))
            continue;
        words.erase(words.begin(), words.begin() + static_cast<ptrdiff_t>(name.size()));
        return &command;
    }
    return nullptr;
}

bool Script::read(const std::string& file)
{
    const std::optional<Bytes> text = files::read(file);
    if (!text) {
        log(LogLevel::error, "play", "%s is missing", file.c_str());
        return false;
    }
    int number = 0;
    // The line number rises in the loop's head, where continue reaches it too, so that blank lines
    // and comments are counted.
    for (size_t at = 0; at < text->size(); ++number) {
        const size_t end = std::min(text->find('\n', at), text->size());
        const std::string line = text->substr(at, end - at);
        at = end + 1;
        Words words = split(line);
        if (words.empty() || words[0][0] == '#')
            continue;
        const Command* const command = findCommand(words);
        if (!command) {
            log(LogLevel::error, "play", "%s:%d: not a command: %s", file.c_str(), number + 1, line.c_str());
            return false;
        }
        m_lines.push_back({line, command, std::move(words)});
    }
    return true;
}

// ---- Playing

static float number(const std::string& word)
{
    // A word that doesn't start with a number gives 0.
    return std::strtof(word.c_str(), nullptr);
}

// A gesture that has begun and a plain wait end by themselves, so hold NAME 40 is not cut off at
// 30. The name has to be checked as well as the count, because hold also has two words, and its
// second is a duration.
double Script::limit(const Line& line) const
{
    if (m_finger || line.command->run == &Script::wait)
        return HUGE_VAL;
    const bool isGiven = std::string_view(line.command->name).starts_with("wait") && line.words.size() == 2;
    return isGiven ? number(line.words[1]) : LONGEST_WAIT;
}

// One command a frame, so that each finds what the one before has changed.
void Script::step(double seconds)
{
    if (m_next == m_lines.size()) {
        m_program.scriptEnded();
        return;
    }
    const Line& line = m_lines[m_next];
    if ((this->*line.command->run)(line.words)) {
        ++m_next;
        // The next command measures from 0, on which limit(), wait() and gesture() build.
        m_passed = 0;
        return;
    }
    m_passed += seconds;
    if (m_passed > limit(line))
        m_program.fail("waited too long: " + line.text + " (on " + finder::screen() + ")");
}

// Nothing as long as a player could not press it.
std::optional<Point> Script::placeOf(const std::string& target)
{
    // Buttons of panels come first and skip the checks below, which concern the game's nodes.
    if (const std::optional<Point> button = Panels::shared().findButton(target))
        return button;
    Node* node = finder::named(target);
    if (!node)
        node = finder::withText(target);
    if (!node || Director::shared().isFading())
        return std::nullopt;
    // A control further up that is disabled blocks what lies within it, so the whole way to the
    // root is checked.
    for (const Node* part = node; part; part = part->parent()) {
        const auto* control = as<const Control>(part);
        if (control && !(control->isEnabled() && control->isTouchEnabled()))
            return std::nullopt;
    }
    const Point place = finder::middle(node);
    // A middle outside the design area counts like a node that wasn't found: the command goes on
    // waiting.
    return Rect({}, Director::shared().size()).contains(place) ? std::optional(place) : std::nullopt;
}

bool Script::gesture(std::optional<Point> from, Point way, double seconds)
{
    // The place is needed just to put the finger down. Later calls go on from m_finger, even if
    // the target has moved or gone by then.
    if (!m_finger) {
        if (!from)
            return false;
        m_finger = from;
        // The target may have taken a while to appear, so the gesture's own time starts here and
        // not with the command.
        m_fingerDown = m_passed;
        m_program.touch(TouchPhase::began, 0, *from);
        return false;
    }
    // A duration of 0 counts as complete, which avoids the division. A drag from x 100 to x 300 in
    // 0.5 seconds has part 0.5 after 0.25 seconds and stands at x 200.
    const double part = seconds > 0 ? std::min((m_passed - m_fingerDown) / seconds, 1.0) : 1;
    const Point at{m_finger->x + way.x * static_cast<float>(part), m_finger->y + way.y * static_cast<float>(part)};
    if (part < 1) {
        if (way != Point())
            m_program.touch(TouchPhase::moved, 0, at);
        return false;
    }
    m_program.touch(TouchPhase::ended, 0, at);
    // Lets the next gesture start with a finger of its own.
    m_finger.reset();
    return true;
}

bool Script::tap(const Words& words)
{
    const bool isPlace = words.size() == 2;
    return gesture(isPlace ? Point(number(words[0]), number(words[1])) : placeOf(words[0]), {}, TAP_SECONDS);
}

bool Script::hold(const Words& words)
{
    return gesture(placeOf(words[0]), {}, number(words[1]));
}

bool Script::drag(const Words& words)
{
    const Point from{number(words[0]), number(words[1])}, to{number(words[2]), number(words[3])};
    return gesture(from, {to.x - from.x, to.y - from.y}, number(words[4]));
}

bool Script::type(const Words& words)
{
    Panels& panels = Panels::shared();
    // When one of these answers false, the next step begins with the erasing again, so a second
    // attempt doesn't add to the text of the first.
    return panels.eraseAll() && panels.write(words[0]) && panels.enter();
}

bool Script::back(const Words&)
{
    m_program.back();
    return true;
}

bool Script::wait(const Words& words)
{
    return m_passed >= number(words[0]);
}

bool Script::waitScreen(const Words& words)
{
    // The fade has to be over too, as placeOf() gives no place on a node during one.
    return finder::screen() == words[0] && !Director::shared().isFading();
}

bool Script::waitTimeline(const Words& words)
{
    return finder::lastTimeline() == words[0];
}

bool Script::waitText(const Words& words)
{
    const Words onPanels = Panels::shared().texts();
    return finder::withText(words[0]) || std::find(onPanels.begin(), onPanels.end(), words[0]) != onPanels.end();
}

bool Script::expectScreen(const Words& words)
{
    // Unlike wait screen this doesn't wait. The command counts as done even after a failure, so it
    // is reported once.
    if (finder::screen() != words[0])
        m_program.fail("expected screen " + words[0] + ", found " + finder::screen());
    return true;
}

bool Script::answerStore(const Words& words)
{
    // What a script says, and the label of the button it stands for: "cancelled" taps キャンセル. While
    // the panels have no such button, gesture() gets no place and the command waits.
    static constexpr const char* answers[][2] = {{"bought", "購入"}, {"cancelled", "キャンセル"}, {"failed", "失敗"}};
    for (const auto& [word, button] : answers)
        if (words[0] == word)
            return gesture(Panels::shared().findButton(button), {}, TAP_SECONDS);
    m_program.fail("the store has no answer: " + words[0]);
    return true;
}

bool Script::pause(const Words& words)
{
    // Both calls fall into one step, so no frame is played between them. The seconds are handed on
    // as a number and not waited for here.
    m_program.leave();
    m_program.comeBack(number(words[0]));
    return true;
}

bool Script::loseContext(const Words&)
{
    m_program.loseContext();
    return true;
}

bool Script::shot(const Words& words)
{
    m_program.savePicture(words[0]);
    return true;
}

bool Script::texts(const Words&)
{
    std::vector<std::string> texts = finder::texts();
    for (std::string& text : Panels::shared().texts())
        texts.push_back(std::move(text));
    for (const std::string& text : texts)
        std::puts(text.c_str());
    return true;
}

bool Script::tree(const Words&)
{
    // fputs adds no line end of its own, unlike the puts in texts().
    std::fputs(finder::tree().c_str(), stdout);
    return true;
}

bool Script::quit(const Words&)
{
    m_program.end(0);
    return true;
}
