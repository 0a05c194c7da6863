#pragma once

#include "engine/io/Files.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

// Empty asset and private folders for one test; they go with it.
struct TemporaryRoots {
    std::string folder, assets, privateDirectory; // each ends in "/"

    TemporaryRoots()
    {
        std::string made = (std::filesystem::temp_directory_path() / "quorvelline-XXXXXX").string();
        folder = std::string(mkdtemp(made.data())) + "/";
        assets = folder + "assets/";
        privateDirectory = folder + "private/";
        std::filesystem::create_directories(assets);
        std::filesystem::create_directories(privateDirectory);
        engine::files::setSearchPaths({""});
        engine::files::setResolutionFolders({});
        engine::files::setRoots({assets, privateDirectory});
    }
    ~TemporaryRoots() { std::filesystem::remove_all(folder); }
    TemporaryRoots(const TemporaryRoots&) = delete;
    TemporaryRoots& operator=(const TemporaryRoots&) = delete;

    // Puts a file there without the engine's help. Answers its path.
    static std::string put(const std::string& path, std::string_view bytes)
    {
        std::filesystem::create_directories(std::filesystem::path(path).parent_path());
        std::ofstream(path, std::ios::binary) << bytes;
        return path;
    }
};
