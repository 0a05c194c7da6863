/*
 * Breaks texts at several limits and compares the lines, encoded back to UTF-8, with the expected
 * ones.
 */
#include "engine/text/LineBreaks.h"

#include "engine/core/Text.h"

#include <gmock/gmock.h>

using namespace engine;

TEST(LineBreaks, FallWhereJapaneseAndLatinTextAllowsThem)
{
    // A limit of 0 means no limit. A 。 may not start a line, so 一二三。四 at 3 moves 三 down with it.
    // At 6, 一二三。四五六七 breaks after the 。 although two more characters would fit, but with ten
    // characters besides the 。 the line is filled instead.
    const struct {
        const char* text;
        float limit;
        std::vector<std::string> lines;
    } cases[] = {
        {"一二三四五", 0, {"一二三四五"}},
        {"一二三四五", 2, {"一二", "三四", "五"}},
        {"一\n\n二\n", 2, {"一", "", "二", ""}},
        {"一二三。四", 3, {"一二", "三。四"}},
        {"「一」「二」", 4, {"「一」", "「二」"}},
        {"、、、、、", 2, {"、、", "、、", "、"}},
        {"一二三。四五六七", 6, {"一二三。", "四五六七"}},
        {"一二三。四五六七八九十", 6, {"一二三。四五", "六七八九十"}},
        {"一、二三四五六七", 7, {"一、二三四五六", "七"}},
        {"得点1,234", 4, {"得点", "1,23", "4"}},
        {"to the end", 6, {"to the", "end"}},
        {"to  the  end ", 3, {"to", "the", "end "}},
    };
    for (const auto& c : cases) {
        const std::u32string characters = utf8::decode(c.text);
        std::vector<std::string> lines;
        // Each character is 1 wide, so the limit counts characters and a line's width must equal
        // its length.
        for (const TextLine& line : breakLines(characters, c.limit, [](char32_t, char32_t) { return 1.0f; })) {
            lines.push_back(utf8::encode(line.characters));
            EXPECT_EQ(line.characters.size(), line.width);
        }
        EXPECT_EQ(c.lines, lines) << c.text << " at " << c.limit;
    }
}
