#pragma once

#include <cstdint>
#include <optional>
#include <string>

// What the command line says.
struct Options {
    bool headless = false; // no display; frames as fast as the machine can
    bool strict = false;   // an error line in the log ends the program
    int width = 640, height = 960;
    std::string profile; // everything that is kept; empty: the player's own, headless a new one that goes at the end
    std::string content; // empty: what the build has made
    std::string server;  // HOST:PORT; empty: one of its own
    std::string play;    // a file of commands
    long seed = 0;       // 0: different each time, headless always the same
    float speed = 1;
    bool tutorial = true;        // new players of its own server begin with it
    std::optional<int64_t> time; // seconds since 1970 at which the clock starts
};

// Nothing, after a word of help, when they can't be understood.
std::optional<Options> readOptions(int count, const char* const* words);
