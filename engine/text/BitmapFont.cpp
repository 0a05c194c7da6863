/*
 * Reads the text form of a bitmap font line by line into tables of glyphs, kernings and page
 * files, and keeps every font that load() could parse in one map under its full path. load() looks
 * there first, then hands the file's text and its folder to parse(). Afterwards glyph() and
 * kerning() only look up, while page() fetches a texture when it is first asked for.
 */
#include "engine/text/BitmapFont.h"

#include "engine/core/Log.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <charconv>

namespace engine {

namespace {

    constexpr int LONGEST = 32767; // No number of a picture or a glyph is larger.
    constexpr int MOST_PAGES = 64;
    constexpr int LAST_CHARACTER = 0x10FFFF;

    // The value behind " key=" in a line such as `char id=65 x=2 y=0`, without its quotes.
    std::string_view field(std::string_view line, std::string_view key)
    {
        // The key brings its leading blank and its equals sign, so that " x=" cannot match within
        // " xoffset=". A quoted value may hold blanks; a bare one ends at the next blank or with
        // the line.
        const size_t found = line.find(key);
        if (found == line.npos)
            return {};
        const std::string_view value = line.substr(found + key.size());
        return value.starts_with('"') ? value.substr(1, value.find('"', 1) - 1) : value.substr(0, value.find(' '));
    }

    int number(std::string_view line, std::string_view key, int limit = LONGEST)
    {
        const std::string_view text = field(line, key);
        int value = 0;
        // from_chars leaves the 0 in place when the text is empty, is no number or overflows an
        // int, so a missing key reads as 0.
        std::from_chars(text.data(), text.data() + text.size(), value);
        return std::clamp(value, -limit, limit);
    }

    uint64_t pairOf(char32_t first, char32_t second)
    {
        // Widened before the shift, because a char32_t has only 32 bits. The order counts: 65 and
        // 86 make another key than 86 and 65.
        return uint64_t{first} << 32 | second;
    }

    auto& loadedFonts()
    {
        static std::map<std::string, Ref<BitmapFont>> fonts;
        return fonts;
    }

}

BitmapFont* BitmapFont::load(std::string_view file)
{
    const std::string path = files::fullPath(file);
    const auto found = loadedFonts().find(path);
    if (found != loadedFonts().end())
        return found->second;
    const auto text = files::read(path);
    BitmapFont* font = text ? parse(*text, path.substr(0, path.rfind('/') + 1)) : nullptr;
    if (!font) {
        // A failure is not stored, so the next load() of this path reads the file and logs again.
        log(LogLevel::warning, "text", "the font %s is missing or damaged", path.c_str());
        return nullptr;
    }
    loadedFonts()[path] = font;
    return font;
}

BitmapFont* BitmapFont::parse(std::string_view text, std::string_view folder)
{
    BitmapFont* font = engine::create<BitmapFont>();
    // Turns the file's pixels into design points: at a content scale of 2, lineHeight=48 becomes
    // 24.
    const float scale = 1 / View::shared().contentScale();
    const auto length = [&](std::string_view line, std::string_view key) {
        return static_cast<float>(number(line, key)) * scale;
    };

    for (size_t begin = 0; begin < text.size();) {
        const std::string_view line = text.substr(begin, text.find_first_of("\r\n", begin) - begin);
        // Skips one line-end character; "\r\n" therefore yields an extra empty line, which matches
        // no branch.
        begin += line.size() + 1;
        if (line.starts_with("common ")) {
            font->m_lineHeight = length(line, " lineHeight=");
            font->m_isInk = number(line, " ink=") != 0;
        } else if (line.starts_with("page ")) {
            const int page = number(line, " id=");
            // Checked before the resize below, so that an id in the file can neither index below 0
            // nor grow the list past 64.
            if (page < 0 || page >= MOST_PAGES)
                return nullptr;
            if (page >= static_cast<int>(font->m_pageFiles.size()))
                font->m_pageFiles.resize(page + 1);
            font->m_pageFiles[page] = std::string(folder).append(field(line, " file="));
        } else if (line.starts_with("char ")) {
            font->m_glyphs[number(line, " id=", LAST_CHARACTER)] = {
                {length(line, " x="), length(line, " y="), length(line, " width="), length(line, " height=")},
                {length(line, " xoffset="), length(line, " yoffset=")}, length(line, " xadvance="),
                number(line, " page=")};
        } else if (line.starts_with("kerning ")) {
            font->m_kernings[pairOf(number(line, " first=", LAST_CHARACTER),
                number(line, " second=", LAST_CHARACTER))] = length(line, " amount=");
        }
    }
    font->m_pages.resize(font->m_pageFiles.size());
    return font->m_lineHeight > 0 && !font->m_pages.empty() ? font : nullptr;
}

void BitmapFont::purge()
{
    // A count of 1 is the map's own Ref.
    std::erase_if(loadedFonts(), [](const auto& entry) { return Counting::count(entry.second) == 1; });
}

const BitmapFont::Glyph* BitmapFont::glyph(char32_t character) const
{
    const auto found = m_glyphs.find(character);
    return found != m_glyphs.end() ? &found->second : nullptr;
}

float BitmapFont::kerning(char32_t first, char32_t second) const
{
    const auto found = m_kernings.find(pairOf(first, second));
    return found != m_kernings.end() ? found->second : 0;
}

Texture* BitmapFont::page(int index) const
{
    // parse() takes a glyph's page number unchecked, so this test keeps it within the list.
    if (index < 0 || index >= static_cast<int>(m_pages.size()))
        return nullptr;
    if (!m_pages[index])
        m_pages[index] = TextureCache::shared().load(m_pageFiles[index]);
    return m_pages[index];
}

}
