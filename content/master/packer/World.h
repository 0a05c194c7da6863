#pragma once

#include "content/compiler/Source.h"

#include <picojson.h>

namespace content {

// All sections of the world in a folder of sources. What is wrong with it is added to the errors; then it is not whole.
picojson::object readWorld(const std::filesystem::path& folder, std::vector<SourceError>& errors);

// "master.bin": the length of the text in 4 bytes, the lowest first, then a zlib stream.
std::string packed(const std::string& text);

}
