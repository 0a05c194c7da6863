/*
 * Reads zip archives entry by entry through minizip, and packs and unpacks byte strings with zlib
 * and Base64. After a successful open the reader stands at the first entry, and next moves it on.
 * The content of an entry comes from openEntry and then read, repeated until it gives 0 or -1. The
 * state behind the reader holds the position and a damaged flag, which makes next and openEntry
 * refuse.
 */
#include "engine/io/Archive.h"

#include <sys/stat.h>
#include <unzip.h>
#include <zlib.h>

#include <algorithm>
#include <cctype>

namespace engine {

struct ZipReader::State {
    unzFile file = nullptr;
    int count = 0;
    std::string name;
    uint64_t size = 0;
    uint64_t unread = 0; // of the open entry
    bool entryOpen = false, damaged = false;

    // Takes in the name and size of the entry that the library stands at.
    bool readHeader()
    {
        unz_file_info64 info;
        if (unzGetCurrentFileInfo64(file, &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK)
            return false;
        // The first call gives the length of the name, the second copies it into a buffer of just
        // that size.
        name.resize(info.size_filename);
        if (unzGetCurrentFileInfo64(file, nullptr, name.data(), name.size(), nullptr, 0, nullptr, 0) != UNZ_OK)
            return false;
        size = info.uncompressed_size;
        return isSafeName(name) && !S_ISLNK(info.external_fa >> 16); // Unix keeps its file mode there.
    }

    static bool isSafeName(std::string_view name)
    {
        // Dots are looked for anywhere in the name, so a..b is refused as well as ../b.
        return !name.empty() && !name.starts_with('/') && name.find("..") == name.npos && name.find('\\') == name.npos
               && name.find('\0') == name.npos;
    }

    // Every entry is looked at first, so that nothing is extracted from an archive that is refused.
    bool readHeaders()
    {
        unz_global_info64 info;
        if (unzGetGlobalInfo64(file, &info) != UNZ_OK)
            return false;
        count = static_cast<int>(info.number_entry);
        for (int i = 0; i < count; ++i) {
            // The library stands at the first entry after opening, so the step is left out for i =
            // 0.
            if ((i > 0 && unzGoToNextFile(file) != UNZ_OK) || !readHeader())
                return false;
        }
        // An archive that is cut in its last record seems to hold nothing.
        return count > 0 && unzGoToFirstFile(file) == UNZ_OK && readHeader();
    }

    // False when the entry was read to its end and its checksum is wrong.
    bool closeEntry()
    {
        // With no entry open there is nothing to find wrong, so callers need not check first.
        if (!entryOpen)
            return true;
        entryOpen = false;
        return unzCloseCurrentFile(file) == UNZ_OK;
    }
};

ZipReader::ZipReader() : m_state(std::make_unique<State>()) {}

ZipReader::~ZipReader()
{
    close();
}

bool ZipReader::open(const std::string& path)
{
    close();
    m_state->file = unzOpen64(path.c_str());
    m_state->damaged = !m_state->file || !m_state->readHeaders();
    return !m_state->damaged;
}

int ZipReader::count() const
{
    return m_state->count;
}

const std::string& ZipReader::name() const
{
    return m_state->name;
}

uint64_t ZipReader::size() const
{
    return m_state->size;
}

bool ZipReader::next()
{
    State& state = *m_state;
    if (!state.file || state.damaged)
        return false;
    // The result is dropped, since leaving an entry half read is no damage. A wrong checksum is
    // thus reported by read alone, and a caller has to read on until 0 to learn of it.
    state.closeEntry();
    const int result = unzGoToNextFile(state.file);
    // The end of the list leaves damaged unset, which tells it apart from a broken archive.
    if (result == UNZ_END_OF_LIST_OF_FILE)
        return false;
    state.damaged = result != UNZ_OK || !state.readHeader();
    return !state.damaged;
}

bool ZipReader::damaged() const
{
    return m_state->damaged;
}

bool ZipReader::openEntry()
{
    State& state = *m_state;
    if (!state.file || state.damaged)
        return false;
    state.closeEntry();
    state.entryOpen = unzOpenCurrentFile(state.file) == UNZ_OK;
    state.damaged = !state.entryOpen;
    state.unread = state.size;
    return state.entryOpen;
}

int ZipReader::read(char* buffer, int size)
{
    State& state = *m_state;
    // An entry read to its end has closed itself, so further reads go on giving 0.
    if (!state.entryOpen)
        return state.damaged ? -1 : 0;
    const int read = unzReadCurrentFile(state.file, buffer, size);
    if (read > 0) {
        state.unread -= read;
        return read;
    }
    // The checksum only counts when all bytes came: a cut entry has fewer.
    state.damaged = read < 0 || !state.closeEntry() || state.unread > 0;
    return state.damaged ? -1 : 0;
}

void ZipReader::close()
{
    // The entry is closed before the archive it belongs to. The reset afterwards makes a second
    // close do nothing.
    m_state->closeEntry();
    if (m_state->file)
        unzClose(m_state->file);
    *m_state = {};
}

std::optional<Bytes> inflate(std::string_view packed, size_t sizeHint, size_t limit)
{
    constexpr size_t SMALLEST = 1 << 12;
    // Adding 32 lets zlib tell from the header which of the two formats it has.
    constexpr int ZLIB_OR_GZIP = 32 + MAX_WBITS;
    z_stream stream{};
    if (inflateInit2(&stream, ZLIB_OR_GZIP) != Z_OK)
        return {};
    // Releases zlib's memory on the early returns too.
    const std::unique_ptr<z_stream, int (*)(z_stream*)> ending(&stream, inflateEnd);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());

    Bytes bytes(std::min(std::max(sizeHint, SMALLEST), limit), '\0');
    for (;;) {
        // Set again in each round, because resize may move the buffer; total_out tells how much is
        // already written.
        stream.next_out = reinterpret_cast<Bytef*>(bytes.data()) + stream.total_out;
        stream.avail_out = static_cast<uInt>(bytes.size() - stream.total_out);
        const int result = ::inflate(&stream, Z_NO_FLUSH);
        if (result == Z_STREAM_END)
            break;
        // Room left without an end means that the input is cut. With a small hint and a limit of
        // 10000 the buffer grows from 4096 to 8192 to 10000, and output that does not fit gives no
        // result.
        if (result != Z_OK || stream.avail_out > 0 || bytes.size() == limit)
            return {};
        bytes.resize(std::min(2 * bytes.size(), limit));
    }
    bytes.resize(stream.total_out);
    return bytes;
}

Bytes deflate(std::string_view bytes)
{
    // This is the upper bound for the packed size; compress writes the real one back into length.
    uLongf length = compressBound(bytes.size());
    Bytes packed(length, '\0');
    compress(
        reinterpret_cast<Bytef*>(packed.data()), &length, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
    packed.resize(length);
    return packed;
}

static constexpr std::string_view BASE64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::optional<Bytes> base64Decode(std::string_view text)
{
    Bytes bytes;
    uint32_t bits = 0;
    int waiting = 0; // bits that do not make a byte yet
    size_t digits = 0, fills = 0;
    for (const char c : text) {
        if (std::isspace(static_cast<unsigned char>(c)))
            continue;
        if (c == '=') {
            ++fills;
            continue;
        }
        const size_t value = BASE64.find(c);
        // No digit may follow a fill.
        if (value == BASE64.npos || fills)
            return {};
        ++digits;
        bits = bits << 6 | static_cast<uint32_t>(value);
        waiting += 6;
        if (waiting >= 8) {
            waiting -= 8;
            // For TQ== the digits 19 and 16 make 19 * 64 + 16 = 1232 with 12 bits waiting; shifted
            // by 4 that is 77, the letter M. The cast drops older bits above the byte.
            bytes += static_cast<char>(bits >> waiting);
        }
    }
    // The fills are required: TQ alone has 2 digits and is refused.
    if ((digits + fills) % 4 != 0 || fills > 2)
        return {};
    return bytes;
}

std::string base64Encode(std::string_view bytes)
{
    std::string text;
    uint32_t bits = 0;
    int waiting = 0; // bits that do not make a digit yet
    for (const char byte : bytes) {
        bits = bits << 8 | static_cast<unsigned char>(byte);
        waiting += 8;
        for (; waiting >= 6; waiting -= 6)
            text += BASE64[bits >> (waiting - 6) & 63];
    }
    // Left-over bits are padded with zeros on the right. After the letter M, 2 bits wait: 77 << 4
    // & 63 = 16 gives Q, and the text TQ is then filled up to TQ==.
    if (waiting)
        text += BASE64[bits << (6 - waiting) & 63];
    text.resize((text.size() + 3) / 4 * 4, '=');
    return text;
}

}
