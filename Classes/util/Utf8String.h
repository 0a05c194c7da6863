#pragma once

#include <string>
#include <string_view>

// Walks a text by character; a carriage return with its line feed is one.
class Utf8String {
public:
    // Takes the first character of `text`, and answers what follows it. The character is empty at the end.
    static std::string_view GetOneString(std::string_view text, std::string& character);
    static int StrLengthUTF8(std::string_view text);
};
