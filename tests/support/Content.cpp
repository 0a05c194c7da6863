/*
 * Finds the packed content from the program's own path, not the working directory: /b/tests/t
 * leads to /b/content.
 */
#include "tests/support/Content.h"

#include <filesystem>

namespace fs = std::filesystem;

std::string inContent(const std::string& name)
{
    static const fs::path folder = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "content";
    return folder / name;
}

bool isContentPacked()
{
    return fs::exists(inContent("world.json"));
}
