#pragma once

#include "engine/input/TouchDispatcher.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace server {
class Server;
}

// Plays a file of commands, one a line, as a player would. Where something has to be pointed at, the command waits
// until it can be pressed. Words with blanks stand in quotes, lines that start with # are comments.
//
//   tap X Y | tap NAME | tap "TEXT"        places are design points, y up; NAME is a member, a selector
//   hold NAME SECONDS | hold X Y SECONDS   ("pressedStart:") or a dialog button's id, TEXT a label's or a panel's;
//                                          of several it is the one on top, or with NAME#2 the second from above
//   drag X Y X Y SECONDS
//   type TEXT                              takes the place of what stood there and ends the entry
//   back
//   wait SECONDS
//   wait screen NAME [LIMIT]               NAME is its class or its layout, with or without ".ccbi"
//   wait timeline NAME [LIMIT]             until the screen's timeline has ended
//   wait text "TEXT" [LIMIT]
//   wait words "TEXT" [LIMIT]              a part of one
//   expect screen NAME
//   answer store bought|cancelled|failed
//   pause SECONDS                          away from the app
//   lose-context
//   shot FILE | texts | tree | quit
//
// And those that know the game, in desktop/game/:
//
//   home                                   from wherever the game is, a first start too, on to my page
//   reach NAME [LIMIT]                     taps through presentations and dialogs up to that screen or button
//   open NAME                              a screen by its layout's name; waits until it takes input
//   grant KIND [ID] COUNT                  the local server gives it; see server/Grants.h
//   fight [LIMIT]                          drags until the running battle is won or lost
//   expect won                             right after it
//   set-out AREA                           from the map's list into that battle, with the first helper
//   pick CARD [COUNT]                      taps so many cards of the open grid and scrolls to them: by the card's name
//                                          or by a kind that desktop/game/Cards.cpp knows, such as "best"
//   clear AREA [NAME]                      sets out, wins without a continue, and goes on to the map or that screen
//   monkey N                               N moves from the seed; fails on a screen where nothing can be pressed
//   lose-replies PERCENT                   from now on so many of the local server's fail, are cut or come late
//   expect synced                          the game's save document is the server's
class Script {
public:
    // What it plays on: the program, or a test.
    struct Host {
        virtual ~Host() = default;
        virtual void touch(engine::TouchPhase phase, int finger, engine::Point point) = 0;
        virtual void back() = 0;
        virtual void stayAway(double seconds) = 0;
        virtual void savePicture(const std::string& file) = 0;
        virtual server::Server* localServer() = 0; // null when the game speaks to another
        virtual long seed() const = 0;
        // Only the program has these.
        virtual bool type(const std::string& text) { return false; } // false when nothing takes it
        virtual void loseContext() {}
        virtual void quit() {}
        virtual std::vector<std::string> panelTexts() const { return {}; }
        virtual std::vector<std::pair<std::string, engine::Point>> panelButtons() const { return {}; }
    };

    explicit Script(Host& host) : host(host) {}

    bool read(const std::string& text, const std::string& name); // false, with a log line, on a line that is no command
    void step(double seconds);                                   // after each frame
    bool hasEnded() const { return m_next == m_lines.size() || !m_failure.empty(); }
    const std::string& failure() const { return m_failure; } // empty as long as all goes well

    // ---- For commands

    using Words = std::vector<std::string>;
    using Step = std::function<bool()>; // called after each frame until it says that it is done; null is done
    struct Command {
        const char* name;   // one word or two
        size_t least, most; // words behind the name
        Step (*begin)(Script& script, const Words& words);
    };
    // A file of commands declares them: static const Script::Commands commands{{"back", 0, 0, back}, ...};
    struct Commands {
        Commands(std::initializer_list<Command> commands);
    };
    static constexpr double LONGEST_WAIT = 30, TAP_SECONDS = 0.05;

    static float number(const std::string& word);
    double passed() const { return m_passed; } // seconds since the command began
    void setLimit(double seconds) { m_limit = seconds; }
    void fail(const std::string& reason);

    // Nothing as long as a player could not press it.
    std::optional<engine::Point> placeOf(const std::string& target) const;
    static std::optional<engine::Point> placeOf(const engine::Node* node);
    Step stroke(std::vector<engine::Point> way, double seconds = TAP_SECONDS, int finger = 0);
    static Step together(Step one, Step other); // at the same time, until both are done
    // Makes the moves that `next` thinks of, one after the other, until `isDone` holds between two. Null is no move.
    static Step moves(std::function<Step()> next, std::function<bool()> isDone);

    Host& host;

private:
    struct Line {
        std::string text;
        int number;
        const Command* command;
        Words words; // behind the command's name
    };

    std::vector<Line> m_lines;
    size_t m_next = 0;
    Step m_step; // of that line, once it has begun
    double m_passed = 0, m_limit = LONGEST_WAIT;
    std::string m_failure;
};
