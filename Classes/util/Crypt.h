#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// A SHA-1 digest. Each instance serves for one.
class Crypt {
public:
    void SHA1(const unsigned char* block);      // 64 bytes
    std::string getSHA1(std::string_view text); // 40 lower-case hex digits

private:
    uint32_t m_hash[5] = {0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0};
};
