#pragma once

#include "engine/io/Files.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

// An empty folder for one test; it goes with it. It lies in memory where there is room: the game flushes all that it
// writes, and a disk takes its time for that.
struct TemporaryFolder {
    const std::string folder = make(); // ends in "/"

    TemporaryFolder() = default;
    ~TemporaryFolder() { std::filesystem::remove_all(folder); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

private:
    static std::string make()
    {
        constexpr uintmax_t ROOM = 1 << 30; // for all programs that are tested side by side
        const std::filesystem::path memory = "/dev/shm";
        std::error_code error;
        const auto space = std::filesystem::space(memory, error);
        const bool fits = !error && space.available >= ROOM;
        std::string made = ((fits ? memory : std::filesystem::temp_directory_path()) / "quorvelline-XXXXXX").string();
        return std::string(mkdtemp(made.data())) + "/";
    }
};

// Empty asset and private folders for one test.
struct TemporaryRoots : TemporaryFolder {
    const std::string assets = folder + "assets/", privateDirectory = folder + "private/";

    TemporaryRoots()
    {
        std::filesystem::create_directories(assets);
        std::filesystem::create_directories(privateDirectory);
        engine::files::setSearchPaths({""});
        engine::files::setResolutionFolders({});
        engine::files::setRoots({assets, privateDirectory});
    }

    // Puts a file there without the engine's help. Answers its path.
    static std::string put(const std::string& path, std::string_view bytes)
    {
        std::filesystem::create_directories(std::filesystem::path(path).parent_path());
        std::ofstream(path, std::ios::binary) << bytes;
        return path;
    }
};
