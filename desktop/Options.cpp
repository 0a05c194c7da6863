/*
 * Turns the words of the command line into Options by looking them up in two tables: switches,
 * which stand alone, and options that take the next word as their value. A value's entry both
 * stores it and says whether it is acceptable. The first word that fails ends the reading with the
 * help text, so the caller gets complete options or nothing.
 */
#include "desktop/Options.h"

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <functional>
#include <map>
#include <string_view>

static constexpr char USAGE[] = R"(quorvelline [OPTION...]
  --headless                  no window; frames as fast as the machine can
  --size 640x960              of the screen, in pixels
  --profile DIR               where account, downloads and the server's players are kept
  --content DIR               the packed content, in place of the build's
  --server HOST:PORT          a running server, in place of one of its own
  --tutorial on|off           whether new players of its own server begin with the tutorial
  --time "2026/01/10 12:00"   what the clock shows at the start, in Japan; with --server the server's own clock counts
  --seed N                    of all that is random, the monkey too
  --speed X                   of the game in a window
  --strict                    an error line in the log ends the program
  --play FILE                 plays a file of commands; see desktop/play/Script.h
)";

// The fields are read as UTC, whatever the machine's zone, and then moved back nine hours:
// "2026/01/10 12:00" becomes 03:00 UTC, 1768014000. Text left over after the minutes makes it
// nothing.
static std::optional<int64_t> japanTime(const char* text)
{
    static constexpr int64_t JAPAN = 9 * 3600;

    tm fields{};
    const char* const rest = strptime(text, "%Y/%m/%d %H:%M", &fields);
    return rest && !*rest ? std::optional(timegm(&fields) - JAPAN) : std::nullopt;
}

// --seed 0 is refused: atol gives 0 for a word without a number, and in Options 0 means that no
// seed was chosen.
std::optional<Options> readOptions(int count, const char* const* words)
{
    Options options;
    const auto text = [](std::string& option) {
        return [&option](const char* value) {
            option = value;
            return true;
        };
    };
    const std::map<std::string_view, bool*> switches{{"--headless", &options.headless}, {"--strict", &options.strict}};
    // Each answers whether it understands the value.
    const std::map<std::string_view, std::function<bool(const char*)>> values{
        {"--profile", text(options.profile)},
        {"--content", text(options.content)},
        {"--server", text(options.server)},
        {"--play", text(options.play)},
        {"--size",
            [&](const char* value) {
                // "640" alone yields one number and is refused, as is a side of 0 or less.
                return std::sscanf(value, "%dx%d", &options.width, &options.height) == 2 && options.width > 0
                       && options.height > 0;
            }},
        {"--tutorial", [&](std::string_view value) { return (options.tutorial = value == "on") || value == "off"; }},
        {"--time", [&](const char* value) { return (options.time = japanTime(value)).has_value(); }},
        {"--seed", [&](const char* value) { return (options.seed = std::atol(value)) > 0; }},
        {"--speed", [&](const char* value) { return (options.speed = std::strtof(value, nullptr)) > 0; }},
    };

    for (int i = 1; i < count; ++i) {
        if (const auto found = switches.find(words[i]); found != switches.end()) {
            *found->second = true;
            continue;
        }
        const auto found = values.find(words[i]);
        // ++i steps to the value, and the order of the tests matters: with "--seed" as the last
        // word i reaches count, and words[i] is not read. An unknown word such as "--help" ends
        // here too.
        if (found == values.end() || ++i == count || !found->second(words[i])) {
            std::fputs(USAGE, stderr);
            return std::nullopt;
        }
    }
    return options;
}
