/*
 * Inflates arbitrary bytes and aborts if the output is larger than 1 MiB.
 */
#include "engine/io/Archive.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    constexpr size_t LIMIT = 1 << 20;
    const auto bytes = engine::inflate({reinterpret_cast<const char*>(data), size}, size, LIMIT);
    if (bytes && bytes->size() > LIMIT)
        std::abort();
    return 0;
}
