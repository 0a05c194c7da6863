/*
 * Formats printf-style texts, turns numbers into text and back without asking the locale, and
 * walks UTF-8 by character. All walking rests on read(), which decodes one character and reports
 * how many bytes it took; step(), length(), cut() and decode() go through it, so they agree on
 * where a character begins. For a position inside the text it reports at least one byte, which is
 * what ends their loops. encode() goes the other way and shares no code with them.
 */
#include "engine/core/Text.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

namespace engine {

std::string format(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    std::string text = formatList(format, arguments);
    va_end(arguments);
    return text;
}

std::string formatList(const char* format, va_list arguments)
{
    // The first vsnprintf only measures and uses up `arguments`, so the second one needs its own
    // copy, taken before.
    va_list again;
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    // A negative length is a formatting error and gives an empty text.
    std::string text(length > 0 ? length : 0, '\0');
    // The extra byte is the closing zero, which lands on the terminator the string keeps behind
    // its characters.
    std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(again);
    return text;
}

std::optional<double> parseNumber(std::string_view text)
{
    // In a text of white space alone nothing is found, and min() turns that npos into the whole
    // length, so the text becomes empty and parsing fails.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
    // from_chars takes a minus sign but no plus.
    if (text.starts_with('+'))
        text.remove_prefix(1);
    double number = 0;
    // What follows the number is ignored: "12px" gives 12. A number too large for a double gives
    // nothing, while "nan" and "inf" are accepted, so callers that convert further must expect
    // them.
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec != std::errc())
        return {};
    return number;
}

std::string numberText(double number)
{
    // Sign, 15 digits, point, leading zeros or exponent stay well below 32 characters, so the
    // result of to_chars needs no check. Fifteen digits also hide binary noise: 0.1 + 0.2 becomes
    // "0.3".
    char text[32];
    return {text, std::to_chars(text, std::end(text), number, std::chars_format::general, 15).ptr};
}

namespace utf8 {

    static constexpr char32_t REPLACEMENT = 0xFFFD;

    // The character at `at` and its length in bytes; an invalid byte is one character of one byte.
    static char32_t read(std::string_view text, size_t at, int& bytes)
    {
        const auto byte = [&](size_t index) { return static_cast<unsigned char>(text[index]); };
        const unsigned char first = byte(at);
        // Stays 1 until the whole sequence has proved valid, so each early return below skips just
        // the one bad byte.
        bytes = 1;
        if (first < 0x80)
            return first;
        // 0xC0 and 0xC1 could only begin needlessly long forms, and 0xF5 upwards only values above
        // 0x10FFFF, so they count as invalid, as do stray continuation bytes.
        const int length = first >= 0xC2 && first < 0xE0   ? 2
                           : first >= 0xE0 && first < 0xF0 ? 3
                           : first >= 0xF0 && first < 0xF5 ? 4
                                                           : 1;
        if (length == 1 || at + length > text.size())
            return REPLACEMENT;
        // Keeps the payload bits of the first byte: five, four or three for lengths 2, 3 and 4.
        // For E2 82 AC that is 2, then 0x82, then 0x20AC, the euro sign.
        char32_t character = first & (0xFF >> (length + 1));
        for (int i = 1; i < length; ++i) {
            if ((byte(at + i) & 0xC0) != 0x80)
                return REPLACEMENT;
            character = character << 6 | (byte(at + i) & 0x3F);
        }
        // Indexed by length. A value below its entry would have fitted a shorter sequence; such
        // forms are refused, as are surrogates.
        const char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
        if (character < smallest[length] || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
            return REPLACEMENT;
        bytes = length;
        return character;
    }

    int step(std::string_view text, size_t at)
    {
        if (at >= text.size())
            return 0;
        int bytes = 0;
        read(text, at, bytes);
        return bytes;
    }

    int length(std::string_view text)
    {
        int characters = 0;
        for (size_t at = 0; at < text.size(); at += step(text, at))
            ++characters;
        return characters;
    }

    // Positions count characters, not bytes. A negative `from` acts as 0, a negative `count` gives
    // an empty text, and both stop at the end. Invalid bytes are copied as they are, unlike in
    // decode().
    std::string cut(std::string_view text, int from, int count)
    {
        size_t begin = 0;
        for (int i = 0; i < from && begin < text.size(); ++i)
            begin += step(text, begin);
        size_t end = begin;
        for (int i = 0; i < count && end < text.size(); ++i)
            end += step(text, end);
        return std::string(text.substr(begin, end - begin));
    }

    std::u32string decode(std::string_view text)
    {
        std::u32string characters;
        int bytes = 0;
        // read() sets `bytes` before the loop adds it, so the step always belongs to the character
        // just appended.
        for (size_t at = 0; at < text.size(); at += bytes)
            characters += read(text, at, bytes);
        return characters;
    }

    std::string encode(std::u32string_view characters)
    {
        std::string text;
        for (const char32_t character : characters) {
            if (character < 0x80) {
                text += static_cast<char>(character);
                continue;
            }
            const int length = character < 0x800 ? 2 : character < 0x10000 ? 3 : 4;
            // The shift leaves the length mark in the low byte: 0x3C0, 0x1E0 or 0xF0 for 2, 3 or 4
            // bytes, and the cast drops the rest. 0x20AC gives 0x1E0 | 2, stored as E2, and the
            // loop adds 82 and AC.
            text += static_cast<char>((0xF00 >> length) | character >> (6 * (length - 1)));
            for (int i = length - 2; i >= 0; --i)
                text += static_cast<char>(0x80 | (character >> (6 * i) & 0x3F));
        }
        return text;
    }

}

}
