#pragma once

#include <string>
#include <vector>

namespace engine {

// An error line in the log that a test does not take fails it.
void watchErrors();

// The error lines since the test began or took them last.
std::vector<std::string> takeErrors();

}
