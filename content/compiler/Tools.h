#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace content {

// Runs another program to its end; true when it succeeded. With a log, all that it prints goes there.
bool run(const std::vector<std::string>& command, const std::filesystem::path& log = {});

// Calls `job` with each number below `count`, on all cores.
void inParallel(size_t count, const std::function<void(size_t)>& job);

}
