#pragma once

#include <source_location>
#include <string>
#include <vector>

namespace engine {

enum class LogLevel { debug, info, warning, error };

struct LogLine {
    LogLevel level;
    std::string tag, text;
};

// One line to the platform's log. Never give it private letters, keys or receipts.
[[gnu::format(printf, 3, 4)]] void log(LogLevel level, const char* tag, const char* format, ...);

// The line of a failed layout binding: where in the code it was declared.
void logFailedBinding(const std::source_location& where);

// The last 1000 lines, oldest first, and how many error lines there have been since the last clearLog().
std::vector<LogLine> recentLog();
int loggedErrors();
void clearLog();

// Where lines go besides memory: standard error unless the platform sets its own.
void setLogOutput(void (*write)(const LogLine& line));

}
