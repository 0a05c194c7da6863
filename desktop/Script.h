#pragma once

#include "engine/math/Geometry.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Program;

// Plays a file of commands, one a line, as a player would. Where something has to be pointed at, the command waits
// until it is there. Words with blanks stand in quotes, lines that start with # are comments.
//
//   tap X Y | tap NAME | tap "TEXT"        places are design points, y up; NAME is a member, a selector
//   hold NAME SECONDS                      ("pressedStart:") or a dialog button's id, TEXT a label's or a panel's
//   drag X Y X Y SECONDS
//   type TEXT                              takes the place of what stood there and ends the entry
//   back
//   wait SECONDS
//   wait screen NAME [LIMIT]
//   wait timeline NAME [LIMIT]             until the screen's timeline has ended
//   wait text "TEXT" [LIMIT]
//   expect screen NAME
//   answer store bought|cancelled|failed
//   pause SECONDS                          away from the app
//   lose-context
//   shot FILE | texts | tree | quit
class Script {
public:
    explicit Script(Program& program) : m_program(program) {}

    bool read(const std::string& file); // false, with a log line, when a command can't be understood

    void step(double seconds); // after each frame

private:
    using Words = std::vector<std::string>;
    struct Command {
        const char* name;   // one word or two
        size_t least, most; // words behind the name
        bool (Script::*run)(const Words& words);
    };
    struct Line {
        std::string text;
        const Command* command;
        Words words; // behind the command's name
    };
    static const Command COMMANDS[];
    static const Command* findCommand(Words& words);

    // Each answers whether it is done; if not, it is called again after the next frame.
    bool tap(const Words& words);
    bool hold(const Words& words);
    bool drag(const Words& words);
    bool back(const Words& words);
    bool type(const Words& words);
    bool wait(const Words& words);
    bool waitScreen(const Words& words);
    bool waitTimeline(const Words& words);
    bool waitText(const Words& words);
    bool expectScreen(const Words& words);
    bool answerStore(const Words& words);
    bool pause(const Words& words);
    bool loseContext(const Words& words);
    bool shot(const Words& words);
    bool texts(const Words& words);
    bool tree(const Words& words);
    bool quit(const Words& words);

    static std::optional<engine::Point> placeOf(const std::string& target);
    // One finger goes down, once there is a place, and along the way.
    bool gesture(std::optional<engine::Point> from, engine::Point way, double seconds);
    double limit(const Line& line) const; // seconds

    Program& m_program;
    std::vector<Line> m_lines;
    size_t m_next = 0;
    double m_passed = 0;                   // since the command began
    std::optional<engine::Point> m_finger; // where the running gesture began, and when
    double m_fingerDown = 0;
};
