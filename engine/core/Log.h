#pragma once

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

// A place in the code, as std::source_location tells it to newer compilers than clang 14.
struct CodePlace {
    const char* file;
    const char* function;
    int line;

    static constexpr CodePlace current(
        const char* file = __builtin_FILE(), const char* function = __builtin_FUNCTION(), int line = __builtin_LINE())
    {
        return {file, function, line};
    }
};

// The line of a failed layout binding: where in the code it was declared.
void logFailedBinding(const CodePlace& where);

// The last 1000 lines, oldest first, and how many error lines there have been since the last clearLog().
std::vector<LogLine> recentLog();
int loggedErrors();
void clearLog();

// Where lines go besides memory: standard error unless the platform sets its own.
void setLogOutput(void (*write)(const LogLine& line));

}
