#include "engine/layout/LayoutFile.h"

#include <cstdlib>

using engine::LayoutFile;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const auto file = LayoutFile::parse({reinterpret_cast<const char*>(data), size});
    // What was read once can be written and read again.
    if (file && !LayoutFile::parse(file->write()))
        std::abort();
    return 0;
}
