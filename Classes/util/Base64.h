#pragma once

#include <string>
#include <string_view>

// Standard Base64 without line breaks.
class Base64 {
public:
    static std::string encode(std::string_view bytes);
    // For texts: it ends at the first zero byte, and what is no Base64 gives an empty text.
    static std::string decode(std::string_view text);
};
