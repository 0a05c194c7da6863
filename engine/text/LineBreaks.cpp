#include "engine/text/LineBreaks.h"

namespace engine {

static bool mayBreak(char32_t before, char32_t after)
{
    constexpr std::u32string_view NEVER_FIRST =
        U"、。，．・：；？！ー〜…’”）〕］｝〉》」』】々ゝゞぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ｡｣､･!?)]}.,:;";
    constexpr std::u32string_view NEVER_LAST = U"‘“（〔［｛〈《「『【｢([{";
    const auto inWord = [](char32_t character) { return character > ' ' && character < 0x7F; };
    return NEVER_FIRST.find(after) == NEVER_FIRST.npos && NEVER_LAST.find(before) == NEVER_LAST.npos
           && !(inWord(before) && inWord(after));
}

std::vector<TextLine> breakLines(std::u32string_view text, float limit, const Advance& advance)
{
    std::vector<TextLine> lines;
    size_t begin = 0, place = 0; // of the line, and where it may break
    float width = 0, widthToPlace = 0;
    // Blanks at a break belong to neither line.
    const auto wrap = [&] {
        size_t end = place;
        float lineWidth = widthToPlace;
        for (; end > begin && text[end - 1] == ' '; --end)
            lineWidth -= advance(end - 1 > begin ? text[end - 2] : U'\0', U' ');
        lines.push_back({text.substr(begin, end - begin), lineWidth});
        begin = place;
        width -= widthToPlace;
    };

    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n') {
            lines.push_back({text.substr(begin, i - begin), width});
            begin = place = i + 1;
            width = 0;
            continue;
        }
        if (i > begin && mayBreak(text[i - 1], text[i])) {
            place = i;
            widthToPlace = width;
        }
        // A blank that finds no room hangs over the edge.
        while (limit > 0 && text[i] != ' ' && i > begin && width + advance(text[i - 1], text[i]) > limit) {
            if (place == begin) {
                place = i;
                widthToPlace = width;
            }
            wrap();
        }
        width += advance(i > begin ? text[i - 1] : U'\0', text[i]);
    }
    lines.push_back({text.substr(begin), width});
    return lines;
}

}
