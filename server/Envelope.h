#pragma once

#include "server/Values.h"

#include <optional>
#include <string>
#include <string_view>

namespace server {

// In lower-case hex digits. The kind is "SHA1" or "MD5".
std::string digest(const char* kind, std::string_view bytes);

// What a request is signed with: SHA-1 of the device's UUID, the whole URL, the body and, once there is one, the
// user's id.
std::string signature(std::string_view device, std::string_view url, std::string_view body, std::string_view userId);

// A UUID as the game hides it in header lines; nothing when the text is no such thing.
std::optional<std::string> unscramble(std::string_view text);

// Levels of nesting, far more than the game's documents have. An account keeps parts of requests within its own levels.
inline constexpr int DEEPEST_REQUEST = 50, DEEPEST_DOCUMENT = 100;

// Nothing when the text is no JSON object, holds more than one, or nests deeper.
std::optional<JsonObject> parseObject(const std::string& text, int deepest = DEEPEST_DOCUMENT);

}
