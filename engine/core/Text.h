#pragma once

#include <cstdarg>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Bytes of any kind: file contents, reply bodies, packed data. May hold zeros.
using Bytes = std::string;

// printf into a text of any length.
[[gnu::format(printf, 1, 2)]] std::string format(const char* format, ...);
std::string formatList(const char* format, va_list arguments);

// The number a text begins with, after white space. The point is a point in every language of the device.
std::optional<double> parseNumber(std::string_view text);
// With up to 15 digits, and an exponent only when it needs one.
std::string numberText(double number);

// Counting by character. An invalid byte counts as one character; nothing is read past the text's end.
namespace utf8 {
    int length(std::string_view text);
    // Bytes of the character that begins at `at`; 0 at the end.
    int step(std::string_view text, size_t at);
    std::string cut(std::string_view text, int from, int count);
    // Code points; an invalid byte becomes U+FFFD.
    std::u32string decode(std::string_view text);
    std::string encode(std::u32string_view characters);
}

}
