#pragma once

#include <cstdlib>
#include <string>

// The path of a file or folder of the packed content, which the variable CONTENT names.
inline std::string inContent(const std::string& name = "")
{
    const char* const folder = std::getenv("CONTENT");
    return std::string(folder ? folder : "") + "/" + name;
}
