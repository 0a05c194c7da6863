#include "server/Envelope.h"

#include "BuildSettings.h"
#include "engine/core/Text.h"

#include <charconv>
#include <openssl/sha.h>

namespace server {

std::string signature(std::string_view device, std::string_view url, std::string_view body, std::string_view userId)
{
    std::string text;
    text.append(device).append("+").append(url).append("?").append(body);
    if (!userId.empty())
        text.append("&").append(userId);

    unsigned char digest[SHA_DIGEST_LENGTH];
    SHA1(reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest);
    std::string digits;
    for (const unsigned char byte : digest)
        digits += engine::format("%02x", byte);
    return digits;
}

// Four digits count the bytes; each byte stands shifted behind two random digits and before a third; sixteen more
// random digits end the text.
std::optional<std::string> unscramble(std::string_view text)
{
    constexpr size_t HEAD = 4, GROUP = 4, TAIL = 16;
    size_t count = 0;
    if (text.size() < HEAD + TAIL
        || std::from_chars(text.data(), text.data() + HEAD, count, 16).ptr != text.data() + HEAD
        || text.size() != HEAD + GROUP * count + TAIL)
        return std::nullopt;
    std::string plain;
    for (size_t i = 0; i < count; ++i)
        plain += static_cast<char>(text[HEAD + GROUP * i + 2] - settings::ID_SCRAMBLE_SHIFT);
    return plain;
}

}
