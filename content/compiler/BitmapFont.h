#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace content {

struct FontStyle {
    float size = 14, outline = 1, bold = 0; // points
    bool ink = false; // for light grounds: bare letters, spaced as if they had the outline, which a label draws dark
    std::u32string characters;
};

// A font of ready pictures: white glyphs in a dark outline, so that a label's colour tints them and they read on any
// ground. Characters that the font file lacks are left out.
struct DrawnFont {
    std::string description;        // the ".fnt" file
    std::vector<std::string> pages; // PNG files, named NAME_0.png and so on
};
DrawnFont drawFont(const std::string& name, const std::filesystem::path& fontFile, const FontStyle& style);

}
