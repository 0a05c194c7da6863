#pragma once

#include "server/Values.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>

namespace server {

// The archives that the game downloads: the zip files of one folder. A file that is written again is a new version.
class Assets {
public:
    explicit Assets(std::string folder) : m_folder(std::move(folder)) {}

    JsonObject list(); // the "assetsList" of a reply

    // The game fetches archives in numbered parts: "dl/010000/a/NAME_003.zip" is the third one of "NAME.zip". Nothing
    // when the path is no part of an archive.
    std::optional<std::string> part(const std::string& path) const;

private:
    struct Archive {
        int64_t version = 0; // the second in which it was written
        size_t size = 0;
        std::string hash;
    };

    std::string m_folder;
    std::map<std::string, Archive> m_archives; // by name, as last listed
};

}
