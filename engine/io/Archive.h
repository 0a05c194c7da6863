#pragma once

#include "engine/core/Text.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Reads a zip archive entry by entry. An archive with an entry that is a link, or whose name is absolute or holds ".."
// or a backslash, counts as damaged: open() and next() answer false.
class ZipReader {
public:
    ZipReader();
    ~ZipReader();

    bool open(const std::string& path);
    int count() const;
    // The current entry; the first one after open(). Folders end in "/".
    const std::string& name() const;
    uint64_t size() const;
    bool next(); // false at the end; damaged() tells whether that is all
    bool damaged() const;
    bool openEntry();
    // Bytes read, 0 at the end of the entry, -1 when it is damaged or its checksum is wrong.
    int read(char* buffer, int size);
    void close();

private:
    struct State;
    std::unique_ptr<State> m_state;
};

inline constexpr size_t INFLATE_LIMIT = 64 << 20;

// One zlib or gzip stream, whole. Nothing when it is damaged, cut or grows past the limit. The hint only sizes the
// buffer.
std::optional<Bytes> inflate(std::string_view packed, size_t sizeHint = 0, size_t limit = INFLATE_LIMIT);
Bytes deflate(std::string_view bytes);

std::optional<Bytes> base64Decode(std::string_view text);
std::string base64Encode(std::string_view bytes);

}
