#pragma once

#include "engine/core/Text.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Names become paths through search paths and resolution folders. Everything here may be called on any thread.
//
// A relative name is looked for as search path + folder of the name + resolution folder + file, for each search path in
// order, for each resolution folder in order, last without one. The first hit wins. Hits are remembered, misses never:
// a file that a download adds is found at once.
namespace files {

    struct Roots {
        std::string assets;           // packaged, read only; relative search paths lie under it
        std::string privateDirectory; // ends in "/"
    };

    void setRoots(Roots roots);
    const std::string& privateDirectory();
    const std::string& writableDirectory(); // the private directory + "files/"; the clean-ups never reach it

    void setSearchPaths(std::vector<std::string> paths);
    void setResolutionFolders(std::vector<std::string> folders);
    // Forgets the hits: after a downloaded file took the place of a packaged one.
    void purgePaths();
    // Called by purgePaths(), for caches that are keyed by path.
    void onPurge(void (*forget)());

    std::string fullPath(std::string_view name); // an unknown name comes back unchanged
    bool exists(std::string_view name);
    std::optional<Bytes> read(std::string_view name);
    std::optional<Bytes> readZipEntry(std::string_view archive, std::string_view entry);

    // Left to the system, a write does not wait for the disk. It outlasts a kill, but a power cut may leave the old
    // file or a torn one.
    enum class Flush { toDisk, leftToSystem };

    // All or nothing: the old file stays whole until the new one is. Makes missing folders. The answer is the real
    // result.
    bool write(const std::string& path, std::string_view bytes, Flush flush = Flush::toDisk);
    bool remove(const std::string& path);

    // For measuring: the names that the calling thread reads from now on are added to the list; null ends that.
    void noteReads(std::vector<std::string>* names);

    // When on, a name that is not found goes to the log.
    void setMissingFileNotice(bool on);

}

}
