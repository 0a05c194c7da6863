/*
 * Writes layouts to bytes and reads them back, scans them for the files they name, and feeds the
 * parser damaged or foreign input. everyValue() is the common sample: most tests start from its
 * bytes, and several refer to its parts by position. A refused layout gives an empty result and
 * one logged error, which takeErrors() collects and counts.
 */
#include "engine/layout/LayoutFile.h"

#include "tests/support/Errors.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

using Type = LayoutValue::Type;

// The tests count on this order: property 4 is the colour, 5 the text and 9 the selector, 13 in
// all. Another value belongs at the end of the list, and the count and perhaps the scan test must
// follow it.
LayoutFile everyValue()
{
    LayoutFile file;
    file.timelines = {{"SceneIn", "SceneIdle", 0.4f, true, {{0.1f, "shown:"}}, {{0.2f, "se.ogg"}}}, {"SceneIdle"}};
    file.root.className = "CCBSceneShop";
    file.root.kind = "Layer";
    // The reference stays valid only as long as no further child is added to the root.
    LayoutNode& child = file.root.children.emplace_back();
    child.kind = "Sprite";
    child.member = "_ccbSprite";
    child.properties = {
        {"place", {.type = Type::place, .numbers = {50, 40}, .units = {LayoutUnit::percent, LayoutUnit::fromEnd}}},
        {"scale", {.type = Type::numbers, .numbers = {1, 2}}},
        {"z", {.type = Type::integer, .integer = -7}},
        {"visible", {.type = Type::boolean, .integer = 1}},
        {"colour", {.type = Type::colour, .colour = {1, 2, 3, 4}}},
        {"text", {.type = Type::text, .text = "ショップ"}},
        {"frame", {.type = Type::frame, .text = "sheet.plist", .file = "a.png"}},
        {"texture", {.type = Type::texture, .file = "b.png"}},
        {"container", {.type = Type::layout, .file = "rows.ccbi"}},
        {"press", {.type = Type::selector, .integer = 32, .text = "pressed:"}},
        {"font", {.type = Type::font, .numbers = {24}, .file = "font/a.ttf"}},
        {"serial", {.type = Type::customText, .text = "001"}},
        {"factor", {.type = Type::customNumber, .numbers = {0.5f}}},
    };
    // Two keys with frames: the first names a picture without a sheet, the second one within a
    // sheet.
    child.tracks = {{"SceneIn", "frame",
        {{0, Easing::none, 1, {.type = Type::frame, .text = "", .file = "c.png"}},
            {0.4f, Easing::out, 2, {.type = Type::frame, .text = "other.plist", .file = "d.png"}}}}};
    return file;
}

// Collects what the scan reports in a single list, so that the order across the three kinds can be
// compared. A frame is noted as sheet:file, and one without a sheet begins with the colon.
struct Found : LayoutVisitor {
    std::vector<std::string> names;

    void spriteFrame(const std::string& sheet, const std::string& file) override
    {
        names.push_back(sheet + ":" + file);
    }
    void texture(const std::string& file) override { names.push_back(file); }
    void layout(const std::string& file) override { names.push_back(file); }
};

}

TEST(LayoutFile, ReadsBackEveryKindOfValue)
{
    const Bytes bytes = everyValue().write();
    const auto read = LayoutFile::parse(bytes);
    ASSERT_TRUE(read);
    // Equal bytes after a second writing prove that parse() lost nothing that write() stores. A
    // field that write() itself left out would go unnoticed, so the lines below look at single
    // values.
    EXPECT_EQ(bytes, read->write());

    EXPECT_EQ("SceneIdle", read->timelines[0].follower);
    EXPECT_EQ("se.ogg", read->timelines[0].sounds[0].name);
    const LayoutNode& child = read->root.children[0];
    EXPECT_EQ("_ccbSprite", child.member);
    ASSERT_EQ(13u, child.properties.size());
    EXPECT_EQ(LayoutUnit::fromEnd, child.properties[0].value.units[1]);
    EXPECT_EQ("ショップ", child.properties[5].value.text);
    EXPECT_EQ((ColourAlpha{1, 2, 3, 4}), child.properties[4].value.colour);
    EXPECT_EQ(32, child.properties[9].value.integer);
    EXPECT_EQ(Easing::out, child.tracks[0].keys[1].easing);
}

TEST(LayoutFile, ScanReportsPicturesAndSubLayoutsInOrder)
{
    Found found;
    EXPECT_TRUE(scanLayout(everyValue().write(), found));
    // A node's properties come before its tracks, each in the order of the file. The font and the
    // sound of the sample are not reported.
    EXPECT_THAT(found.names, ElementsAre("sheet.plist:a.png", "b.png", "rows.ccbi", ":c.png", "other.plist:d.png"));
}

TEST(LayoutFile, CutAnywhereGivesNullAndOneLogLine)
{
    const Bytes bytes = everyValue().write();
    for (size_t length = 0; length < bytes.size(); ++length) {
        // A buffer of its own, so that the address checker sees a read past its end.
        const std::vector<char> cut(bytes.begin(), bytes.begin() + length);
        EXPECT_FALSE(LayoutFile::parse({cut.data(), cut.size()})) << length;
        // takeErrors() also empties the list, so each length is counted by itself.
        EXPECT_EQ(1u, takeErrors().size()) << length;
    }
}

TEST(LayoutFile, AnotherVersionIsNamedInTheLog)
{
    Bytes bytes = everyValue().write();
    // The version stands after the first four bytes; its lowest byte is changed here from 5 to 4.
    bytes[4] = 4;
    EXPECT_FALSE(LayoutFile::parse(bytes));
    EXPECT_THAT(takeErrors(), ElementsAre("WARNING! Incompatible ccbi file version (file: 4 reader: 5)"));
}

TEST(LayoutFile, SkipsAPropertyOfAnUnknownType)
{
    LayoutFile file;
    // The number has four different bytes, stored lowest first as 04 03 02 01, so its place can be
    // found in the output.
    file.root.properties = {{"z", {.type = Type::integer, .integer = 0x01020304}}, {"tag", {.integer = 5}}};
    Bytes bytes = file.write();
    bytes[bytes.find("\x04\x03\x02\x01") - 1] = 99; // the type stands before its value
    const auto read = LayoutFile::parse(bytes);
    ASSERT_TRUE(read);
    // The unknown property is passed over without knowing its type, and the next one is still read
    // and keeps its index.
    EXPECT_EQ(5, read->root.properties[1].value.integer);
}

TEST(LayoutFile, IsNoDeeperThanAReaderGoes)
{
    LayoutFile file;
    LayoutNode* deepest = &file.root;
    // Adds 63 levels below the root, which makes 64, the deepest layout that is accepted.
    for (int depth = 1; depth < 64; ++depth)
        deepest = &deepest->children.emplace_back();
    EXPECT_TRUE(LayoutFile::parse(file.write()));
    deepest->children.emplace_back();
    // With level 65 write() refuses and gives empty bytes, so that no file is produced that
    // parse() would not take.
    EXPECT_EQ("", file.write());
    EXPECT_EQ(1u, takeErrors().size());
}
