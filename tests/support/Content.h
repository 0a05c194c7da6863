#pragma once

#include <string>

// The path of a file or folder of the packed content, which lies beside the folder of this program in every build.
std::string inContent(const std::string& name = "");
bool isContentPacked(); // a build of single programs may leave it out
