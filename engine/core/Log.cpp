/*
 * Formats each message, hands it to the current output and keeps it in a bounded memory for
 * recentLog(). One mutex guards the output function, the lines and the error count, so lines from
 * several threads are written in the order they are kept.
 */
#include "engine/core/Log.h"

#include "engine/core/Text.h"

#include <cstdio>
#include <deque>
#include <mutex>

namespace engine {

static constexpr size_t KEPT_LINES = 1000;

static void writeToStandardError(const LogLine& line)
{
    // The letter is picked by the level's number, so the string must follow the order of LogLevel.
    std::fprintf(stderr, "%c %s: %s\n", "DIWE"[static_cast<int>(line.level)], line.tag.c_str(), line.text.c_str());
}

// Never destroyed: objects that go at the end of the program still log.
struct LogMemory {
    std::mutex mutex;
    std::deque<LogLine> lines;
    int errors = 0;
    void (*write)(const LogLine&) = writeToStandardError;

    static LogMemory& get()
    {
        static LogMemory& memory = *new LogMemory;
        return memory;
    }
};

void log(LogLevel level, const char* tag, const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    LogLine line{level, tag, formatList(format, arguments)};
    va_end(arguments);

    LogMemory& memory = LogMemory::get();
    const std::lock_guard lock(memory.mutex);
    // Runs under the lock, so an output function must not log itself: std::mutex cannot be locked
    // twice by one thread. It comes before the move below, which takes the line's text away.
    memory.write(line);
    memory.errors += level == LogLevel::error;
    memory.lines.push_back(std::move(line));
    // One line comes in, so at most one goes out. An error stays counted after its line is
    // dropped.
    if (memory.lines.size() > KEPT_LINES)
        memory.lines.pop_front();
}

void logFailedBinding(const CodePlace& where)
{
    log(LogLevel::error, "assert", "%s function:%s line:%d", where.file, where.function, where.line);
}

std::vector<LogLine> recentLog()
{
    LogMemory& memory = LogMemory::get();
    const std::lock_guard lock(memory.mutex);
    return {memory.lines.begin(), memory.lines.end()};
}

int loggedErrors()
{
    LogMemory& memory = LogMemory::get();
    const std::lock_guard lock(memory.mutex);
    return memory.errors;
}

void clearLog()
{
    LogMemory& memory = LogMemory::get();
    const std::lock_guard lock(memory.mutex);
    memory.lines.clear();
    memory.errors = 0;
}

void setLogOutput(void (*write)(const LogLine& line))
{
    LogMemory& memory = LogMemory::get();
    const std::lock_guard lock(memory.mutex);
    memory.write = write ? write : writeToStandardError;
}

}
