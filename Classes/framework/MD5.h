#pragma once

#include <string>
#include <string_view>

// MD5 digests as 32 lower-case hex digits, calculated by the platform.
class MD5 {
public:
    static std::string calcFileStream(const std::string& path);
    static std::string calc(std::string_view bytes);
};
