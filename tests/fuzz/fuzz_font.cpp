/*
 * Parses arbitrary bytes as a bitmap font and looks up one glyph on success.
 */
#include "engine/text/BitmapFont.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const engine::PoolScope pool;
    if (const auto* font = engine::BitmapFont::parse({reinterpret_cast<const char*>(data), size}, ""))
        font->glyph('A');
    return 0;
}
