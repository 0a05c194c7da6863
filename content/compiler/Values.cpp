/*
 * Turns the parsed sources of a layout's values into the engine's LayoutValue. `readValue` picks a
 * helper by the Form that the caller expects, and the helper checks the shape of the source before
 * it converts anything. Wrong input ends in a SourceError that carries the place of the source, so
 * callers get either a whole value or an exception. `choose` matches words to numbers for all the
 * fixed vocabularies, those of `readEasing` and `readEvents` included.
 */
#include "content/compiler/Values.h"

#include "content/compiler/Expander.h"
#include "engine/ui/Control.h"

#include <initializer_list>

namespace content {

using engine::LayoutUnit;
using engine::LayoutValue;
using Type = engine::LayoutValue::Type;

namespace {
    struct Word {
        std::string_view name;
        int value;
    };

    // Compares the text exactly, so "Left" is not "left". The list for the error message grows
    // while the words fail to match and is therefore complete when the loop ends.
    int choose(const Source& source, std::initializer_list<Word> words)
    {
        std::string known;
        for (const Word& word : words) {
            if (source.text == word.name)
                return word.value;
            known += (known.empty() ? "" : ", ") + std::string(word.name);
        }
        throw SourceError(source.place, "'" + source.text + "' is none of " + known);
    }

    // A list of numbers; one number alone stands for all when `one` allows it.
    std::vector<float> numbers(const Source& source, size_t count, bool one = false)
    {
        // With `one` and a count of 4, the text "5" becomes {5, 5, 5, 5}. Without `one`, a lone
        // number has to pass the count check below like any other source.
        if (one && source.isText())
            return std::vector<float>(count, smallNumber(source));
        if (source.items.size() != count)
            throw SourceError(source.place, engine::format("%zu numbers are expected here", count));
        std::vector<float> all;
        for (const Source& item : source.items)
            all.push_back(smallNumber(item));
        return all;
    }

    // "30", "top 40", "50%": the number and what it is measured from.
    void readLength(const Source& source, bool horizontal, float& length, LayoutUnit& unit)
    {
        struct Edge {
            std::string_view name;
            LayoutUnit unit;
        };
        // The names keep their trailing space, so cutting "top " off "top 40" leaves just "40".
        // Lengths count from the left and the bottom, which makes "right" and "top" the edges
        // measured from the end.
        static constexpr Edge HORIZONTAL[] = {{"left ", LayoutUnit::fromStart}, {"right ", LayoutUnit::fromEnd}};
        static constexpr Edge VERTICAL[] = {{"bottom ", LayoutUnit::fromStart}, {"top ", LayoutUnit::fromEnd}};

        // Works on a copy, because prefix and per cent sign are cut off until only the number is
        // left, while the error message needs the text as it was written.
        Source rest = source;
        unit = LayoutUnit::fromStart;
        for (const Edge& edge : horizontal ? HORIZONTAL : VERTICAL) {
            if (rest.text.starts_with(edge.name)) {
                unit = edge.unit;
                rest.text.erase(0, edge.name.size());
            }
        }
        if (rest.text.ends_with("%")) {
            // "left 50%" passes, as it means the same as "50%"; "top 50%" is refused, since a
            // value has one unit and cannot be both per cent and from the end.
            if (unit == LayoutUnit::fromEnd)
                throw SourceError(source.place, "'" + source.text + "': per cent count from the left and the bottom");
            unit = LayoutUnit::percent;
            rest.text.pop_back();
        }
        length = smallNumber(rest);
    }

    LayoutValue lengths(const Source& source)
    {
        if (source.items.size() != 2)
            throw SourceError(source.place, "two lengths are expected here");
        // Both numbers exist from the start because `readLength` writes into them by reference.
        // Axis 0 is the horizontal one.
        LayoutValue value{.type = Type::place, .numbers = {0, 0}};
        for (int axis = 0; axis < 2; axis++)
            readLength(source.items[axis], axis == 0, value.numbers[axis], value.units[axis]);
        return value;
    }

    // Takes a list of three or four numbers, or six or eight hexadecimal digits with or without a
    // leading "#". Without an alpha part the colour is opaque.
    engine::ColourAlpha colour(const Source& source)
    {
        if (source.isList()) {
            // Any count but four is held against three, so a list of two or five fails with the
            // message that 3 numbers are expected.
            const std::vector<float> parts = numbers(source, source.items.size() == 4 ? 4 : 3);
            for (const float part : parts) {
                if (part < 0 || part > 255)
                    throw SourceError(source.place, "a colour's parts lie between 0 and 255");
            }
            // Drops fractions: 254.9 becomes 254. The range check has to come before, since
            // converting a float that does not fit into uint8_t is undefined.
            const auto part = [&](size_t index) { return static_cast<uint8_t>(parts[index]); };
            return {part(0), part(1), part(2), parts.size() == 4 ? part(3) : uint8_t(255)};
        }
        const std::string_view digits =
            source.text.starts_with("#") ? std::string_view(source.text).substr(1) : source.text;
        // After this check the text holds nothing but 6 or 8 hexadecimal digits, so `std::stoul`
        // below can neither fail nor stop early.
        if ((digits.size() != 6 && digits.size() != 8)
            || digits.find_first_not_of("0123456789abcdefABCDEF") != std::string_view::npos)
            throw SourceError(source.place, "'" + source.text + "' is no colour such as ffcc33");
        // Six digits get "ff" as their alpha, so that one set of shifts serves both lengths:
        // ffcc33 becomes ffcc33ff, which gives 255, 204, 51 and 255.
        const unsigned long bits = std::stoul(std::string(digits) + (digits.size() == 6 ? "ff" : ""), nullptr, 16);
        return {uint8_t(bits >> 24), uint8_t(bits >> 16), uint8_t(bits >> 8), uint8_t(bits)};
    }

    // Starts from the default font and size and replaces what the source names. A part is known by
    // its ending, not by its position: [14, font/Some.ttf] equals [font/Some.ttf, 14], and a part
    // that ends in neither .ttf nor .fnt has to be a number.
    LayoutValue font(const Source& source)
    {
        LayoutValue value{.type = Type::font, .numbers = {TEXT_SIZE}, .file = TEXT_FONT};
        const auto take = [&](const Source& part) {
            if (part.text.ends_with(".ttf") || part.text.ends_with(".fnt"))
                value.file = part.text;
            else
                value.numbers[0] = smallNumber(part);
        };
        if (source.isText())
            take(source);
        for (const Source& part : source.items)
            take(part);
        return value;
    }

    // `choose` and the plain text forms look at `text` alone, so a list is turned away here with a
    // clearer message.
    void demandText(const Source& source)
    {
        if (!source.isText())
            throw SourceError(source.place, "a plain value is expected here");
    }
}

LayoutValue readValue(Form form, const Source& source)
{
    const auto choice = [&](std::initializer_list<Word> words) {
        demandText(source);
        return LayoutValue{.type = Type::integer, .integer = choose(source, words)};
    };
    switch (form) {
    case Form::place:
    case Form::size:
        return lengths(source);
    case Form::pair:
        // One number may stand for both here, while a box below needs its two numbers written out.
        return {.type = Type::numbers, .numbers = numbers(source, 2, true)};
    case Form::box:
        return {.type = Type::numbers, .numbers = numbers(source, 2)};
    case Form::range:
        return {.type = Type::numbers, .numbers = numbers(source, 3)};
    case Form::insets:
        return {.type = Type::numbers, .numbers = numbers(source, 4, true)};
    case Form::number:
        return {.type = Type::numbers, .numbers = {smallNumber(source)}};
    case Form::integer:
        return {.type = Type::integer, .integer = wholeNumber(source)};
    case Form::boolean:
        demandText(source);
        return {.type = Type::boolean, .integer = choose(source, {{"true", 1}, {"false", 0}})};
    case Form::colour:
        return {.type = Type::colour, .colour = colour(source)};
    case Form::text:
    case Form::file:
        demandText(source);
        return {.type = Type::text, .text = source.text};
    case Form::picture:
        demandText(source);
        return {.type = Type::frame, .file = source.text};
    case Form::font:
        return font(source);
    case Form::align:
        return choice({{"left", 0}, {"centre", 1}, {"right", 2}});
    case Form::vertical:
        return choice({{"top", 0}, {"centre", 1}, {"bottom", 2}});
    case Form::direction:
        // The numbers combine as bits: "both" is 3, which is 1 and 2 together.
        return choice({{"horizontal", 1}, {"vertical", 2}, {"both", 3}});
    case Form::blend:
        // Called only for its check, which throws on an unknown word. Its number is dropped,
        // because a blend is stored as the word itself.
        choice({{"normal", 0}, {"add", 1}});
        return {.type = Type::text, .text = source.text};
    }
    return {};
}

engine::Easing readEasing(const Source& source)
{
    using engine::Easing;
    // The words are tied to the enumerators by name, so reordering Easing does not change what a
    // source means.
    return static_cast<Easing>(
        choose(source, {{"none", int(Easing::none)}, {"linear", int(Easing::linear)}, {"in", int(Easing::in)},
                           {"out", int(Easing::out)}, {"inOut", int(Easing::inOut)}, {"backOut", int(Easing::backOut)},
                           {"bounceOut", int(Easing::bounceOut)}}));
}

int readEvents(const Source& source)
{
    int mask = 0;
    // Each word adds its bits, so the order of the words does not matter and naming one twice
    // changes nothing.
    for (const Source& event : source.items)
        mask |= choose(event,
            {{"down", engine::TOUCH_DOWN}, {"inside", engine::TOUCH_UP_INSIDE}, {"outside", engine::TOUCH_UP_OUTSIDE},
                {"cancelled", engine::TOUCH_CANCELLED}, {"changed", engine::VALUE_CHANGED}});
    // An empty list sets no bits and ends here, as a control without events would never call
    // anything.
    if (mask == 0)
        throw SourceError(source.place, "a list such as [inside] is expected here");
    return mask;
}

}
