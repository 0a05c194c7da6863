/*
 * Walks through arbitrary bytes as a zip archive and reads the entries that open to their end.
 */
#include "engine/io/Archive.h"

#include <sys/mman.h>
#include <unistd.h>

// The archive lives in memory, under a path like any other.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    static const int file = memfd_create("archive", 0);
    static const std::string path = "/proc/self/fd/" + std::to_string(file);
    // Emptying the file first removes the tail of a longer input before. Returning -1 keeps the
    // input out of the corpus.
    if (ftruncate(file, 0) != 0 || pwrite(file, data, size, 0) != static_cast<ssize_t>(size))
        return -1;

    engine::ZipReader zip;
    char block[4096];
    for (bool more = zip.open(path); more; more = zip.next()) {
        if (zip.openEntry()) {
            while (zip.read(block, sizeof block) > 0) {
            }
        }
    }
    return 0;
}
