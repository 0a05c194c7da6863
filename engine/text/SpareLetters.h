#pragma once

#include "engine/text/BitmapFont.h"

namespace engine {

// Of outlines, and of the letters of a font of ink.
inline constexpr Colour INK_COLOUR{36, 32, 72};

// A letter that a font of ready pictures lacks, drawn from the system's font in the same manner: white, and in a dark
// outline unless the font is of ink.
struct SpareLetter {
    BitmapFont::Glyph glyph;
    Ref<Texture> picture;
};

// It is drawn once and kept. Null when the system's font lacks it too.
const SpareLetter* spareLetter(char32_t character, const BitmapFont& font);

}
