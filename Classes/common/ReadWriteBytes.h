#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Walks over stored bytes and never past their end.
class ByteCursor {
public:
    explicit ByteCursor(std::string_view bytes) : m_rest(bytes) {}

    // The next bytes, or nothing at all when fewer are left; from then on the cursor stands at the end.
    std::string_view take(size_t count);
    bool atEnd() const { return m_rest.empty(); }
    bool isOverrun() const { return m_overrun; } // somebody asked for more than there was

private:
    std::string_view m_rest;
    bool m_overrun = false;
};

// Appends plain integers, most significant byte first.
class ReadWriteBytes {
public:
    static void SetIntPtrBE(std::string* out, int value);
    static int GetIntPtrBE(ByteCursor& cursor, int beyond = 0);
};

// The codec of the option file and the battle save: every value is combined with a fixed mask. Reading past the end
// answers `beyond`, so a field that an older file lacks keeps its default.
class ReadWriteBytesXOR {
public:
    static void SetBoolPtrBE(std::string* out, bool value);
    static bool GetBoolPtrBE(ByteCursor& cursor, bool beyond = false);
    static void SetIntPtrBE(std::string* out, int value);
    static int GetIntPtrBE(ByteCursor& cursor, int beyond = 0);
    static void SetLongPtrBE(std::string* out, int64_t value);
    static int64_t GetLongPtrBE(ByteCursor& cursor, int64_t beyond = 0);
    static void SetStringPtrBE(std::string* out, std::string_view text);
    static std::string GetStringPtrBE(ByteCursor& cursor, std::string_view beyond = {});
};

// The envelope of both files: a magic word, the body's length and checksum, and the body with every byte inverted.
namespace sealedFile {
enum Result { READ = 0, NO_FILE = 1, DAMAGED = 2, WRONG_SIZE = 3 };

std::string seal(std::string body);
Result open(std::string_view file, std::string& body); // changes the body only when all is well
}
