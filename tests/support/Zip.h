#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct ZipEntry {
    std::string name, content; // folders end in "/"
    uint32_t unixMode = 0100644;
    uint64_t claimedSize = 0; // unpacked; 0: its own
};

// Writes an archive and answers its path.
std::string makeZip(const std::string& path, const std::vector<ZipEntry>& entries);
