#pragma once

#include "content/compiler/Source.h"
#include "engine/layout/LayoutFile.h"

namespace content {

// How sources write the values of layouts.
enum class Form {
    place,     // [30, top 40], [50%, right 10 * i]
    size,      // [320, top 150]: the parent's height less 150; [100%, 20]
    pair,      // [0.5, 1], or one number for both
    number,    // 12
    integer,   // 12
    boolean,   // true
    colour,    // ffcc33, with alpha ffcc3380, or [255, 204, 51]
    text,      // anything
    picture,   // images/layout/back.png, or a frame's name
    file,      // effect/fire.plist
    font,      // [font/Some.ttf, 14], or one of both
    insets,    // [left, top, right, bottom], or one number for all
    box,       // [200, 0]: wraps at 200 points
    range,     // [minimum, maximum, value]
    align,     // left, centre, right
    vertical,  // top, centre, bottom
    direction, // horizontal, vertical, both
    blend,     // normal, add
};

// Throws SourceError.
engine::LayoutValue readValue(Form form, const Source& source);
engine::Easing readEasing(const Source& source);
// [inside, outside] as the mask of a control's events.
int readEvents(const Source& source);

inline constexpr char TEXT_FONT[] = "font/KakuminPro-Regular.ttf";
inline constexpr float TEXT_SIZE = 14;

}
