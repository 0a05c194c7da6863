#include "util/Crypt.h"

#include "engine/core/Text.h"

#include <bit>

static constexpr size_t BLOCK = 64;

void Crypt::SHA1(const unsigned char* block)
{
    uint32_t words[80];
    for (int i = 0; i < 16; ++i)
        words[i] = block[4 * i] << 24 | block[4 * i + 1] << 16 | block[4 * i + 2] << 8 | block[4 * i + 3];
    for (int i = 16; i < 80; ++i)
        words[i] = std::rotl(words[i - 3] ^ words[i - 8] ^ words[i - 14] ^ words[i - 16], 1);

    auto [a, b, c, d, e] = m_hash;
    for (int i = 0; i < 80; ++i) {
        uint32_t mixed;
        if (i < 20)
            mixed = ((b & c) | (~b & d)) + 0x5A827999;
        else if (i < 40)
            mixed = (b ^ c ^ d) + 0x6ED9EBA1;
        else if (i < 60)
            mixed = ((b & c) | (b & d) | (c & d)) + 0x8F1BBCDC;
        else
            mixed = (b ^ c ^ d) + 0xCA62C1D6;

        const uint32_t next = std::rotl(a, 5) + mixed + e + words[i];
        e = d;
        d = c;
        c = std::rotl(b, 30);
        b = a;
        a = next;
    }
    const uint32_t result[] = {a, b, c, d, e};
    for (int i = 0; i < 5; ++i)
        m_hash[i] += result[i];
}

std::string Crypt::getSHA1(std::string_view text)
{
    std::string message(text);
    message += '\x80';
    // The length in bits ends the last block.
    message.resize((message.size() + 8 + BLOCK - 1) / BLOCK * BLOCK - 8);
    for (int shift = 56; shift >= 0; shift -= 8)
        message += static_cast<char>(static_cast<uint64_t>(text.size()) * 8 >> shift);

    for (size_t at = 0; at < message.size(); at += BLOCK)
        SHA1(reinterpret_cast<const unsigned char*>(message.data()) + at);
    return engine::format("%08x%08x%08x%08x%08x", m_hash[0], m_hash[1], m_hash[2], m_hash[3], m_hash[4]);
}
