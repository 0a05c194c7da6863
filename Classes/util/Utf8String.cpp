#include "util/Utf8String.h"

#include "engine/core/Text.h"

std::string_view Utf8String::GetOneString(std::string_view text, std::string& character)
{
    const size_t length = text.starts_with("\r\n") ? 2 : engine::utf8::step(text, 0);
    character = text.substr(0, length);
    return text.substr(length);
}

int Utf8String::StrLengthUTF8(std::string_view text)
{
    int count = 0;
    for (std::string character; !text.empty(); ++count)
        text = GetOneString(text, character);
    return count;
}
