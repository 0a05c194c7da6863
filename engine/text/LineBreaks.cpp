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
    const auto endLine = [&](size_t end, float lineWidth) {
        lines.push_back({text.substr(begin, end - begin), lineWidth});
        begin = place = end;
        width -= lineWidth;
    };

    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n') {
            endLine(i, width);
            begin = place = i + 1;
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
            endLine(place, widthToPlace);
        }
        width += advance(i > begin ? text[i - 1] : U'\0', text[i]);
    }
    endLine(text.size(), width);
    return lines;
}

}
