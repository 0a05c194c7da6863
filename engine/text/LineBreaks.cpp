#include "engine/text/LineBreaks.h"

#include <utility>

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

static TextLine measured(std::u32string_view characters, const Advance& advance)
{
    float width = 0;
    for (size_t i = 0; i < characters.size(); ++i)
        width += advance(i > 0 ? characters[i - 1] : U'\0', characters[i]);
    return {characters, width};
}

// A clause that would begin at the end of `line` begins the paragraph's last line when that has room for all of it.
static void keepClauseWhole(TextLine& line, TextLine& last, float limit, const Advance& advance)
{
    constexpr std::u32string_view ENDS = U"、。！？";
    constexpr float LEAST_PART = 0.3f; // of the limit: a shorter line would look lost

    const char32_t* const begin = line.characters.data();
    const char32_t* const end = last.characters.data() + last.characters.size();
    const size_t place = line.characters.find_last_of(ENDS) + 1;
    if (place == 0 || place == line.characters.size() || begin[place] == ' '
        || !mayBreak(begin[place - 1], begin[place]))
        return;
    const TextLine kept = measured({begin, place}, advance), clause = measured({begin + place, end}, advance);
    if (kept.width >= limit * LEAST_PART && clause.width <= limit) {
        line = kept;
        last = clause;
    }
}

std::vector<TextLine> breakLines(std::u32string_view text, float limit, const Advance& advance)
{
    std::vector<TextLine> lines;
    size_t begin = 0, place = 0; // of the line, and where it may break
    bool isWrapped = false;      // the line goes on with the paragraph of the one above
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
        isWrapped = true;
    };
    const auto endParagraph = [&](size_t end) {
        lines.push_back({text.substr(begin, end - begin), width});
        if (std::exchange(isWrapped, false))
            keepClauseWhole(lines[lines.size() - 2], lines.back(), limit, advance);
    };

    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n') {
            endParagraph(i);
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
    endParagraph(text.size());
    return lines;
}

}
