#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace content {

// What the texts of the game are made of, in order: everything that a keyboard writes, kana, and every character in the
// sources of these folders.
std::u32string charactersIn(const std::vector<std::filesystem::path>& folders);

}
