#pragma once

#include <string>
#include <string_view>

namespace engine::settings {

// The key-value store of the device. Reads see a set value at once; flush() stores all keys in one atomic write.
int integer(std::string_view key, int missing = 0);
std::string text(std::string_view key, std::string_view missing = {});
void set(std::string_view key, int value);
void set(std::string_view key, std::string_view value);
void erase(std::string_view key);
bool flush();

// Drops what is in memory and reads the file again at the next call: a new start over the same profile.
void reload();

}
