/*
 * Hashes and signs texts, uncovers hidden ids and parses JSON within bounds. signature() joins its
 * parts and leaves the hashing to digest(). parseObject() first has nestsDeeper() measure the
 * text, then lets picojson parse it, and answers with nothing when either finds it unfit.
 */
#include "server/Envelope.h"

#include "BuildSettings.h"
#include "engine/core/Text.h"

#include <array>
#include <charconv>
#include <openssl/evp.h>

namespace server {

std::string digest(const char* kind, std::string_view bytes)
{
    std::array<unsigned char, EVP_MAX_MD_SIZE> result;
    unsigned size = 0;
    // The length depends on the kind: SHA-1 has 20 bytes and gives 40 digits, MD5 has 16 and gives
    // 32.
    EVP_Digest(bytes.data(), bytes.size(), result.data(), &size, EVP_get_digestbyname(kind), nullptr);
    std::string digits;
    for (unsigned i = 0; i < size; ++i)
        digits += engine::format("%02x", result[i]);
    return digits;
}

std::string signature(std::string_view device, std::string_view url, std::string_view body, std::string_view userId)
{
    std::string text;
    // For device D, URL U, body B and user 7 the text is "D+U?B&7", and without a user "D+U?B".
    // Whoever compares signatures must join them just so.
    text.append(device).append("+").append(url).append("?").append(body);
    if (!userId.empty())
        text.append("&").append(userId);
    return digest("SHA1", text);
}

// Four digits count the bytes; each byte stands shifted behind two random digits and before a third; sixteen more
// random digits end the text.
std::optional<std::string> unscramble(std::string_view text)
{
    constexpr size_t HEAD = 4, GROUP = 4, TAIL = 16;
    size_t count = 0;
    // The shortest length is tested first, as from_chars reads four digits. The exact length keeps
    // the loop below within the text: a count of 0024 is 36 bytes and needs 4 + 4 * 36 + 16 = 164
    // characters.
    if (text.size() < HEAD + TAIL
        || std::from_chars(text.data(), text.data() + HEAD, count, 16).ptr != text.data() + HEAD
        || text.size() != HEAD + GROUP * count + TAIL)
        return std::nullopt;
    std::string plain;
    for (size_t i = 0; i < count; ++i)
        plain += static_cast<char>(text[HEAD + GROUP * i + 2] - settings::ID_SCRAMBLE_SHIFT);
    return plain;
}

// The parser would run out of stack.
static bool nestsDeeper(const std::string& text, int deepest)
{
    int depth = 0;
    bool inText = false;
    for (size_t at = 0; at < text.size() && depth <= deepest; ++at) {
        // Brackets inside strings do not count. There a backslash also skips the letter behind it,
        // so an escaped quote does not end the string.
        if (text[at] == '"')
            inText = !inText;
        else if (inText)
            at += text[at] == '\\';
        else
            depth += (text[at] == '[' || text[at] == '{') - (text[at] == ']' || text[at] == '}');
    }
    return depth > deepest;
}

static bool isBlank(char letter)
{
    return letter == ' ' || letter == '\t' || letter == '\r' || letter == '\n';
}

std::optional<JsonObject> parseObject(const std::string& text, int deepest)
{
    Json value;
    std::string error;
    try {
        if (nestsDeeper(text, deepest))
            return std::nullopt;
        const auto end = picojson::parse(value, text.begin(), text.end(), &error);
        // The parser stops behind the first value, so the rest has to be blank: "{} {}" is
        // refused.
        if (!error.empty() || !value.is<JsonObject>() || !std::all_of(end, text.end(), isBlank))
            return std::nullopt;
    } catch (const std::overflow_error&) { // a number without bounds
        return std::nullopt;
    }
    return std::move(value.get<JsonObject>());
}

}
