#pragma once

#include "engine/math/Geometry.h"

// One font for running text, and ready pictures of words and of numbers in two sizes.
inline constexpr char FONT_TEXT[] = "font/KakuminPro-Regular.ttf";
inline constexpr char FONT_WORDS_S[] = "font/BF_UIMenu_S.fnt", FONT_WORDS_L[] = "font/BF_UIMenu_L.fnt";
inline constexpr char FONT_INK_S[] = "font/BF_Ink_S.fnt", FONT_INK_L[] = "font/BF_Ink_L.fnt"; // on light grounds
inline constexpr char FONT_NUMBERS_S[] = "font/BF_UIMenuNum_S.fnt", FONT_NUMBERS_L[] = "font/BF_UIMenuNum_L.fnt";

// Letters that stand out on a dark ground, where a full red can't be read.
inline constexpr engine::Colour INK_HIGHLIGHT{255, 221, 0};
inline constexpr engine::Colour INK_WARNING{255, 140, 150}; // what the player lacks or is about to lose
