#pragma once

#include "engine/text/BitmapFont.h"

namespace engine {

// A letter that a font of ready pictures lacks, drawn from the system's font in the same manner: white in a dark
// outline.
struct SpareLetter {
    BitmapFont::Glyph glyph;
    Ref<Texture> picture;
};

// For lines of that height in design points. It is drawn once and kept. Null when the system's font lacks it too.
const SpareLetter* spareLetter(char32_t character, float lineHeight);

}
