#pragma once

#include <string>

// Deletes downloaded files through the platform.
class FC {
public:
    static void fileClean();
    static void divisionClean(); // parts of unfinished archives
    static void dirDelete(const std::string& path);
};
