/*
 * Checks the steps that turn source material into packed game content: expressions and series,
 * picture templates, sprite sheets, the output folder, drawn fonts and the search for named files.
 * Inputs are built in memory or written to temporary folders. Sheets and fonts are read back
 * through the engine's own readers, which holds writer and reader to the same format. Broken input
 * has to surface as a SourceError or as a line in Problems.
 */
#include "content/compiler/BitmapFont.h"
#include "content/compiler/Expander.h"
#include "content/compiler/NamedFiles.h"
#include "content/compiler/Output.h"
#include "content/compiler/PictureSources.h"
#include "content/compiler/Sheet.h"
#include "engine/io/PropertyList.h"
#include "engine/text/BitmapFont.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

using namespace content;
using engine::Image;

namespace {

// The value is wrapped in single quotes, so that the parser takes it as one text and not as syntax
// of its own. It must therefore not hold a single quote itself.
Source text(const std::string& value, const NamesRef& names = nullptr)
{
    Source source = parseSource("'" + value + "'", "test");
    source.names = names;
    return source;
}

// A clear picture with a filled part.
engine::Ref<Image> picture(int width, int height, int left, int top, int right, int bottom, uint8_t shade)
{
    Image* image = Image::create(width, height);
    // Right and bottom are exclusive, and the shade goes into all four channels, alpha included.
    // Equal edges leave the picture clear.
    for (int y = top; y < bottom; y++)
        std::fill_n(image->pixels() + (size_t(y) * width + left) * 4, (right - left) * 4, shade);
    return image;
}

}

TEST(Expression, ComputesAsWritten)
{
    // The range 7..7 has a single element, which makes i stand for 7: 200 + 14 * 7 is 298, and 7
    // div 5 is 1.
    const NamesRef names = numbered(text("7..7"), nullptr, "i", nullptr).at(0);
    const struct {
        const char* expression;
        double value;
    } cases[] = {
        {"200 + 14 * i", 298},
        {"2 + 3 * 4 - 1", 13},
        {"(2 + 3) * -4", -20},
        {"i mod 5", 2},
        {"i div 5", 1},
        {"-1 mod 5", 4},
        {"7 / 2", 3.5},
        {" .5*2 ", 1},
        {"10 - 2 - 3", 5},
    };
    // A negative number's remainder is brought up into the divisor's range: -1 mod 5 is 4, where
    // C++ would give -1. Subtraction groups from the left, so 10 - 2 - 3 is 5 and not 9.
    for (const auto& c : cases)
        EXPECT_DOUBLE_EQ(c.value, number(text(c.expression, names))) << c.expression;
    // Not all of these are errors of syntax: width is a name that is not in names, and 1e308 * 10
    // is too large for a double.
    for (const char* broken : {"", "1 +", "(1", "1 2", "i mod 0", "width", "1e308 * 10", "2)"})
        EXPECT_THROW(number(text(broken, names)), SourceError) << broken;
}

TEST(Series, NumbersAndValuesFillTexts)
{
    // Numbers and values pair up by position, and n is the number itself: the second item has 8
    // and b, which gives unit08_, b and 16.
    const Source series =
        parseSource("{name: 'unit%02d_$(id)$(n * 2)', numbers: [3, 8..9], values: {id: [a, b, c]}}", "test");
    std::vector<std::string> names;
    for (const SeriesItem& item : readSeries(series))
        names.push_back(item.name);
    EXPECT_THAT(names, testing::ElementsAre("unit03_a6", "unit08_b16", "unit09_c18"));
}

TEST(PictureSources, TemplatesTakeInOthersByFilledNames)
{
    const TemporaryFolder temporary;
    const std::filesystem::path folder = temporary.folder;
    writeFile(folder / "cards.yaml", "{template: card, series: {name: card%d, numbers: 1, values: {who: fox}}}");
    writeFile(folder / "templates/card.svg", "<svg><?include cast/$(who)?><?include eye?></svg>");
    writeFile(folder / "templates/eye.svg", "<eye of='$(who)'/>");
    // $(who) is filled in before the file is looked up, so the card asks for cast/fox.svg, which
    // does not exist yet.
    EXPECT_THROW(PictureSources(folder, folder), SourceError) << "the fox has no drawing";

    writeFile(folder / "templates/cast/fox.svg", "<fox><?include eye?></fox>");
    // The eye is taken in twice, through the fox and directly, and has the name filled in both
    // times. Using a file twice is no circle.
    EXPECT_EQ("<svg><fox><eye of='fox'/></fox><eye of='fox'/></svg>", PictureSources(folder, folder).all().at(0).svg);

    // Now the card takes in the eye and the eye the card, which must end in an error and not in
    // endless recursion.
    writeFile(folder / "templates/eye.svg", "<?include card?>");
    EXPECT_THROW(PictureSources(folder, folder), SourceError) << "a circle";
}

TEST(Sheet, FramesKeepTheirSizeWhenBordersAreCut)
{
    // One picture fills its frame, one has clear borders, and one has no filled pixel that it
    // could be cut down to.
    std::vector<SheetFrame> frames{{"whole.png", picture(20, 30, 0, 0, 20, 30, 50)},
        {"small.png", picture(40, 40, 4, 10, 14, 16, 90)}, {"clear.png", picture(8, 8, 0, 0, 0, 0, 0)}};
    const Sheet sheet = packSheet(frames, "sheet.png");
    const engine::Dictionary* list = engine::propertyList::parse(sheet.list);
    ASSERT_TRUE(list);
    EXPECT_EQ("sheet.png", list->dictionary("metadata")->text("textureFileName"));
    const engine::Dictionary* small = list->dictionary("frames")->dictionary("small.png");
    // The filled part runs from 4 to 14 and from 10 to 16, so 10 by 6 pixels remain of 40 by 40.
    EXPECT_EQ(10, small->integer("w"));
    EXPECT_EQ(6, small->integer("h"));
    EXPECT_EQ(40, small->integer("originalW"));
    // Offsets lead from the middle of the whole picture to the middle of the cut part: (4 + 14) /
    // 2 - 20 = -11, and 20 - (10 + 16) / 2 = 7.
    EXPECT_EQ(-11, small->integer("offsetX"));
    EXPECT_EQ(7, small->integer("offsetY")); // upwards

    const engine::Ref<Image> packed = Image::decode(sheet.picture);
    const int x = small->integer("x"), y = small->integer("y");
    // The first and the last pixel of the cut part are looked up where the list places them; + 3
    // picks the alpha byte.
    for (const auto& [dx, dy] : {std::pair(0, 0), {9, 5}})
        EXPECT_EQ(90, packed->pixels()[(size_t(y + dy) * packed->width() + x + dx) * 4 + 3]);
}

TEST(Output, TouchesOnlyWhatChangedAndRemovesOnlyItsOwn)
{
    const TemporaryFolder temporary;
    const std::filesystem::path folder = temporary.folder;
    // Every run makes a new Output on the same two paths, as a later build would, so it can know
    // of earlier runs only from the disk.
    const auto run = [&](const std::vector<std::pair<std::string, std::string>>& files) {
        Output output(folder / "out", folder / "written.txt");
        for (const auto& [name, bytes] : files)
            output.write(name, bytes);
        output.finish();
        return output.changed();
    };
    EXPECT_EQ(2, run({{"a/one", "1"}, {"two", "2"}}));
    writeFile(folder / "out/foreign", "3");
    // The file two is not written this time and has to go, while foreign, which no run wrote,
    // stays. The removal does not add to the count of 1.
    EXPECT_EQ(1, run({{"a/one", "new"}}));
    EXPECT_EQ("new", readFile(folder / "out/a/one"));
    EXPECT_FALSE(std::filesystem::exists(folder / "out/two"));
    EXPECT_TRUE(std::filesystem::exists(folder / "out/foreign"));
}

TEST(BitmapFont, TheGameReadsWhatWasDrawn)
{
    FontStyle style;
    // The last character is one without a glyph in the font; it must be left out, not packed as an
    // empty one.
    style.characters = U"A札\U000E0001";
    const DrawnFont drawn = drawFont("Test", JAPANESE_FONT, style);
    const engine::Ref<engine::BitmapFont> font = engine::BitmapFont::parse(drawn.description, "font/");
    ASSERT_TRUE(font);
    ASSERT_TRUE(font->glyph(U'札'));
    EXPECT_FALSE(font->glyph(0xE0001));
    EXPECT_GT(font->glyph(U'札')->advance, font->glyph(U'A')->advance);
    // The kanji's lower edge has to stay within the line height, or lines would run into each
    // other.
    EXPECT_GE(font->lineHeight(), font->glyph(U'札')->offset.y + font->glyph(U'札')->rect.size.height);
    const engine::Ref<Image> page = Image::decode(drawn.pages.at(0));
    ASSERT_TRUE(page);
    EXPECT_GE(page->height(), font->glyph(U'札')->rect.maxY());
}

TEST(NamedFiles, OneThatTheCodeNamesAndThatIsNotPackedIsAnError)
{
    TemporaryRoots roots;
    for (const char* file : {"images/resources-auto/coin.png", "interface/obj/CCBUnit07.ccbi"})
        roots.put(roots.assets + file, "");
    // A key in a list counts as a packed picture, which is why star.png needs no file of its own.
    roots.put(roots.assets + "images/resources-auto/icons.plist", "<key>star.png</key>");
    roots.put(roots.folder + "downloads/archive/100/tips.plist", "");
    // The first two loads must pass: coin.png with or without its folder, CCBUnit07 without its
    // ending, CCBUnit%02d as a pattern that CCBUnit07 fits, and a name put together from pieces.
    // In the third, oin.png shows that the tail of a packed name is not enough.
    roots.put(roots.folder + "code/a.cpp", R"(#include "obj/CCBLost.h"
        load("images/coin.png", "coin.png", "star.png", "obj/CCBUnit07", "CCBUnit%02d.ccbi");
        load("data/100/tips.plist", "ch_" + id + "_icon.png");
        load("images/gem.png", "oin.png", "obj/CCBUnit08", "CCBEnemy%02d.ccbi");)");
    Problems problems;
    checkNamedFiles(roots.assets, roots.folder + "downloads", {roots.folder + "code"}, problems);
    using testing::HasSubstr;
    EXPECT_THAT(
        problems.lines(), testing::ElementsAre(HasSubstr("a.cpp:4: 'images/gem.png' has no source"),
                              HasSubstr("'oin.png'"), HasSubstr("'obj/CCBUnit08'"), HasSubstr("'CCBEnemy%02d.ccbi'")));
}
