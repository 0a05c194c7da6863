/*
 * Turns a key of the daily roulette into the name of the timeline that lands on it, and gives the
 * eight fields their pictures. Binding registers sprites and timelines by number, 1 to 8. Two
 * tables tie those numbers to keys, so a change in the layout's order has to be made in them too.
 */
#include "ccb/obj/home/CCBLoginBonusRouletteObj.h"

#include "ccb/LayoutClass.h"
#include "common/Json.h"
#include "engine/core/Text.h"

using namespace engine;

LAYOUT_CLASS(CCBLoginBonusRouletteObj);

// The key that each field shows, and the one on which each timeline comes to rest, both from number 1.
static constexpr std::string_view KEYS_OF_FIELDS[] = {"5", "1", "3", "2", "4", "1", "3", "2"};
// Keys 4 and 5 trade places against the table above: timeline 1 rests on key 4, which field 5
// shows.
static constexpr std::string_view KEYS_OF_TIMELINES[] = {"4", "1", "3", "2", "5", "1", "3", "2"};

void CCBLoginBonusRouletteObj::bindLayout(LayoutBindings& layout)
{
    for (size_t field = 0; field < m_numbers.size(); ++field) {
        layout.member(format("ccbSpriteResultNum%zu", field + 1), m_numbers[field]);
        layout.timeline(format("Roulette%zu", field + 1));
        layout.timeline(format("Stop%zu", field + 1));
    }
}

bool CCBLoginBonusRouletteObj::isRouletteSequence(std::string_view timeline)
{
    return timeline.starts_with("Roulette") || timeline.starts_with("Stop");
}

std::string CCBLoginBonusRouletteObj::getRouletteSpinSequenceName(std::string_view key, int variant, bool stop)
{
    static constexpr int OF_UNKNOWN_KEY = 2;

    std::vector<int> numbers;
    for (int number = 1; number <= std::ssize(KEYS_OF_TIMELINES); ++number) {
        if (KEYS_OF_TIMELINES[number - 1] == key)
            numbers.push_back(number);
    }
    // Key "1" has the numbers 2 and 6, so variant 1 gives "Roulette6". The remainder lets a key
    // with a single number, such as "5", accept either variant.
    const int number = numbers.empty() ? OF_UNKNOWN_KEY : numbers[variant % numbers.size()];
    return format("%s%d", stop ? "Stop" : "Roulette", number);
}

void CCBLoginBonusRouletteObj::showNumbers(
    const picojson::object& keys, const char* column, std::string (*pictureOf)(int number))
{
    for (size_t field = 0; field < m_numbers.size(); ++field) {
        const picojson::object& key = json::object(keys, std::string(KEYS_OF_FIELDS[field]));
        m_numbers[field]->setFile(pictureOf(json::integer(key, column)));
    }
}
