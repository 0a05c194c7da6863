#include "desktop/Options.h"

#include <cstdio>
#include <cstdlib>
#include <functional>
#include <map>
#include <string_view>

static constexpr char USAGE[] =
    "quorvelline [--headless] [--size 640x960] [--profile DIR] [--content DIR] [--server HOST:PORT] [--seed N]\n"
    "            [--speed X] [--strict] [--play FILE]\n";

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
                return std::sscanf(value, "%dx%d", &options.width, &options.height) == 2 && options.width > 0
                       && options.height > 0;
            }},
        {"--seed", [&](const char* value) { return (options.seed = std::atol(value)) > 0; }},
        {"--speed", [&](const char* value) { return (options.speed = std::strtof(value, nullptr)) > 0; }},
    };

    for (int i = 1; i < count; ++i) {
        if (const auto found = switches.find(words[i]); found != switches.end()) {
            *found->second = true;
            continue;
        }
        const auto found = values.find(words[i]);
        if (found == values.end() || ++i == count || !found->second(words[i])) {
            std::fputs(USAGE, stderr);
            return std::nullopt;
        }
    }
    return options;
}
