/*
 * Decodes arbitrary bytes as an image and ignores the result.
 */
#include "engine/draw/Image.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const engine::PoolScope pool;
    engine::Image::decode({reinterpret_cast<const char*>(data), size});
    return 0;
}
