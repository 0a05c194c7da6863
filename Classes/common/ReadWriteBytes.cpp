/*
 * Writes and reads the binary form of saved values and wraps a finished body in a checked
 * envelope. The Set functions append to a string, and the Get functions must be called in the same
 * order, since nothing in the bytes tells the type of a field. All reading goes through
 * ByteCursor::take, which turns missing bytes into an empty view and so into the caller's default.
 * seal and open are each other's counterpart around the whole body.
 */
#include "common/ReadWriteBytes.h"

#include "common/QNCommon.h"

namespace {

// Stored files cannot be read any more when one of these changes.
constexpr uint32_t INT_MASK = 0x5A3C71E9;
constexpr uint32_t LONG_HIGH_MASK = 0x93D2480B;
constexpr uint32_t LONG_LOW_MASK = 0x2E8B1FC6;
constexpr uint8_t BOOL_MASK = 0x6D;
constexpr uint8_t TEXT_MASK = 0xB4;

void append(std::string* out, uint32_t value)
{
    // The value 258 is written as the bytes 0, 0, 1, 2.
    for (int shift = 24; shift >= 0; shift -= 8)
        out->push_back(static_cast<char>(value >> shift));
}

uint32_t number(std::string_view bytes)
{
    uint32_t value = 0;
    // Each byte is read as unsigned; a negative char would otherwise fill the upper bits with
    // ones.
    for (const uint8_t byte : bytes)
        value = value << 8 | byte;
    return value;
}

std::string masked(std::string_view bytes, uint8_t mask)
{
    std::string result(bytes);
    // Applying the same mask twice restores the byte, so this serves both writing and reading.
    for (char& byte : result)
        byte ^= mask;
    return result;
}

}

std::string_view ByteCursor::take(size_t count)
{
    const std::string_view taken = count <= m_rest.size() ? m_rest.substr(0, count) : std::string_view();
    // Once set, the mark stays, so one look at the end of reading tells whether any field was
    // short.
    m_overrun |= count > m_rest.size();
    m_rest.remove_prefix(std::min(count, m_rest.size()));
    return taken;
}

void ReadWriteBytes::SetIntPtrBE(std::string* out, int value)
{
    append(out, value);
}

int ReadWriteBytes::GetIntPtrBE(ByteCursor& cursor, int beyond)
{
    const std::string_view bytes = cursor.take(4);
    return bytes.empty() ? beyond : static_cast<int>(number(bytes));
}

void ReadWriteBytesXOR::SetBoolPtrBE(std::string* out, bool value)
{
    out->push_back(static_cast<char>(value ^ BOOL_MASK));
}

bool ReadWriteBytesXOR::GetBoolPtrBE(ByteCursor& cursor, bool beyond)
{
    const std::string_view byte = cursor.take(1);
    // False is stored as the mask itself, and any other byte reads as true.
    return byte.empty() ? beyond : static_cast<uint8_t>(byte[0]) != BOOL_MASK;
}

void ReadWriteBytesXOR::SetIntPtrBE(std::string* out, int value)
{
    append(out, value ^ INT_MASK);
}

int ReadWriteBytesXOR::GetIntPtrBE(ByteCursor& cursor, int beyond)
{
    const std::string_view bytes = cursor.take(4);
    return bytes.empty() ? beyond : static_cast<int>(number(bytes) ^ INT_MASK);
}

void ReadWriteBytesXOR::SetLongPtrBE(std::string* out, int64_t value)
{
    append(out, static_cast<uint32_t>(value >> 32) ^ LONG_HIGH_MASK);
    append(out, static_cast<uint32_t>(value) ^ LONG_LOW_MASK);
}

int64_t ReadWriteBytesXOR::GetLongPtrBE(ByteCursor& cursor, int64_t beyond)
{
    const std::string_view bytes = cursor.take(8);
    if (bytes.empty())
        return beyond;
    // Held in 64 bits, since shifting a 32-bit number by 32 would not give the upper half.
    const uint64_t high = number(bytes.substr(0, 4)) ^ LONG_HIGH_MASK;
    return static_cast<int64_t>(high << 32 | (number(bytes.substr(4)) ^ LONG_LOW_MASK));
}

void ReadWriteBytesXOR::SetStringPtrBE(std::string* out, std::string_view text)
{
    SetIntPtrBE(out, static_cast<int>(text.size()));
    *out += masked(text, TEXT_MASK);
}

std::string ReadWriteBytesXOR::GetStringPtrBE(ByteCursor& cursor, std::string_view beyond)
{
    // The default of -1 tells a missing length from a stored 0: the first leads to `beyond`, the
    // second to an empty text.
    const int length = GetIntPtrBE(cursor, -1);
    if (length == 0)
        return {};
    // A negative length takes no bytes and so also answers `beyond`, without marking an overrun.
    const std::string_view bytes = cursor.take(std::max(length, 0));
    return bytes.empty() ? std::string(beyond) : masked(bytes, TEXT_MASK);
}

namespace sealedFile {
namespace {
    constexpr std::string_view MAGIC = "QTRZ";
    constexpr size_t HEADER_SIZE = 12;
}

std::string seal(std::string body)
{
    body = masked(body, 0xFF);
    std::string file(MAGIC);
    append(&file, static_cast<uint32_t>(body.size()));
    // The checksum covers the body as already inverted, so open has to check it before it turns
    // the bytes back.
    append(&file, QNCommon::crc32(body));
    return file + body;
}

Result open(std::string_view file, std::string& body)
{
    if (file.size() < HEADER_SIZE)
        return WRONG_SIZE;
    if (!file.starts_with(MAGIC))
        return DAMAGED;
    const std::string_view stored = file.substr(HEADER_SIZE);
    // The stored length must match exactly; extra bytes at the end are refused just like missing
    // ones.
    if (number(file.substr(4, 4)) != stored.size())
        return WRONG_SIZE;
    if (number(file.substr(8, 4)) != QNCommon::crc32(stored))
        return DAMAGED;
    body = masked(stored, 0xFF);
    return READ;
}

}
