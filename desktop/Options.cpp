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
    const std::map<std::string_view, bool*> switches{{"--headless", &options.headless}, {"--strict", &options.strict}};
    const std::map<std::string_view, std::string*> texts{{"--profile", &options.profile},
        {"--content", &options.content}, {"--server", &options.server}, {"--play", &options.play}};
    const std::map<std::string_view, std::function<bool(const char*)>> values{
        {"--size",
            [&](const char* value) {
                return std::sscanf(value, "%dx%d", &options.width, &options.height) == 2 && options.width > 0
                       && options.height > 0;
            }},
        {"--seed", [&](const char* value) { return (options.seed = std::atol(value)) > 0; }},
        {"--speed", [&](const char* value) { return (options.speed = std::strtof(value, nullptr)) > 0; }},
    };

    bool understood = true;
    for (int i = 1; i < count && understood; ++i) {
        const std::string_view word = words[i];
        if (const auto found = switches.find(word); found != switches.end()) {
            *found->second = true;
            continue;
        }
        const char* const value = ++i < count ? words[i] : nullptr;
        const auto text = texts.find(word);
        const auto other = values.find(word);
        understood = value && (text != texts.end() || (other != values.end() && other->second(value)));
        if (understood && text != texts.end())
            *text->second = value;
    }
    if (understood)
        return options;
    std::fputs(USAGE, stderr);
    return std::nullopt;
}
