/*
 * Turns XML property lists into dictionaries and back, then stores settings through a file and
 * reloads them. The list tests hold plain pointers from parse(), read() and create() under a
 * PoolScope that stays open for the whole test. The settings live in the process and not in a
 * test, so both settings tests begin with reload(), which drops what is in memory and lets the new
 * temporary folder count. A change is visible at once but outlasts a reload only after flush().
 */
#include "engine/io/PropertyList.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

#include <clocale>

using namespace engine;

namespace {

// Wraps keys and values in a complete document with one root dictionary, so a test spells out only
// the members it is about.
std::string list(const std::string& members)
{
    return R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Example//Lists 1.0//EN" "http://www.example.com/lists.dtd">
<plist version="1.0"><dict>)"
           + members + "</dict></plist>";
}

}

TEST(PropertyList, ReadsEveryKindOfValue)
{
    const PoolScope pool;
    const TemporaryRoots roots;
    TemporaryRoots::put(roots.assets + "a.plist", list(R"(
        <!-- what an editor leaves -->
        <key>angle</key><real>-90.5</real>
        <key>count</key><integer>250</integer>
        <key>typed as text</key><string>12.25</string>
        <key>far</key><integer>1700000000000</integer>
        <key>on</key><true/>
        <key>off</key><false/>
        <key>name</key><string> 炎 &amp; &lt;水&gt; </string>
        <key>bytes</key><data>AP/+</data>
        <key>nothing</key><dict>
        </dict>
        <key>frames</key><array><dict><key>x</key><integer>3</integer></dict><string/></array>)"));
    const Dictionary* root = propertyList::read("a.plist");
    ASSERT_TRUE(root);
    EXPECT_EQ(10, root->count());
    EXPECT_EQ(-90.5, root->number("angle"));
    EXPECT_EQ(250, root->integer("count"));
    // A value can be asked for as another type: the integer as text here, the string as a number
    // in the next line.
    EXPECT_EQ("250", root->text("count"));
    EXPECT_EQ(12.25, root->number("typed as text"));
    // Too large for 32 bits, so it is asked for as text, which keeps all its digits.
    EXPECT_EQ("1700000000000", root->text("far"));
    EXPECT_TRUE(root->boolean("on"));
    // The fallback is true, so false proves that the key was found and not merely missing.
    EXPECT_FALSE(root->boolean("off", true));
    // Outer spaces belong to the text, and the entities are resolved.
    EXPECT_EQ(" 炎 & <水> ", root->text("name"));
    // Data arrives as the raw bytes behind the Base64, including the zero.
    EXPECT_EQ(std::string("\0\xFF\xFE", 3), root->text("bytes"));
    // The line break inside the element must not count as content.
    EXPECT_EQ(0, root->dictionary("nothing")->count());
    ASSERT_EQ(2, root->array("frames")->count());
    EXPECT_EQ(3, root->array("frames")->at<Dictionary>(0)->integer("x"));
}

TEST(PropertyList, GivesNullForAnythingDamaged)
{
    const PoolScope pool;
    // 100,000 arrays opened and none closed: a parser that called itself for each level without a
    // limit would run out of stack before it could refuse.
    std::string deep;
    for (int i = 0; i < 100'000; ++i)
        deep += "<array>";
    // Nothing at all, another format, an array as root, a dictionary without its plist, a key
    // without a value, a value without a key, an unknown element, a bad number, bad Base64, and
    // the endless nesting.
    const std::string damaged[] = {"", "{\"json\": 1}", "<plist><array/></plist>", "<dict/>", list("<key>a</key>"),
        list("<string>no key</string>"), list("<key>a</key><colour/>"), list("<key>a</key><integer>many</integer>"),
        list("<key>a</key><data>*</data>"), list("<key>a</key>" + deep)};
    for (const std::string& xml : damaged)
        EXPECT_EQ(nullptr, propertyList::parse(xml)) << xml.substr(0, 300);
    EXPECT_EQ(nullptr, propertyList::read("none.plist"));
    const std::string whole = list("<key>a</key><string>b</string>");
    // Even the text that lacks only its last ">" is refused.
    for (size_t length = 0; length < whole.size(); ++length)
        EXPECT_EQ(nullptr, propertyList::parse(whole.substr(0, length))) << "cut at " << length;
}

TEST(PropertyList, WritesWhatItReads)
{
    const PoolScope pool;
    auto* root = Dictionary::create();
    // An XML parser turns a bare "\r\n" into "\n", so the "\r" survives only if the writer escapes
    // it.
    root->set("text", "a <b>\r\n & c ");
    root->set("blank", "  ");
    root->set("empty", "");
    root->set("whole", -5);
    // 0.1 has no exact binary form; it comes back equal only if enough digits are written.
    root->set("number", 0.1);
    root->set("on", true);
    auto* array = Array::create();
    // A null still takes a place in the list, hence the count of 2 below.
    array->append(nullptr);
    array->append(Dictionary::create());
    root->set("list", array);

    const std::string xml = propertyList::write(*root);
    const Dictionary* again = propertyList::parse(xml);
    ASSERT_TRUE(again) << xml;
    EXPECT_EQ("a <b>\r\n & c ", again->text("text"));
    EXPECT_EQ("  ", again->text("blank"));
    EXPECT_EQ(0.1, again->number("number"));
    EXPECT_EQ(2, again->array("list")->count());
    // Writing the copy must give the same text, which also covers the members not compared one by
    // one.
    EXPECT_EQ(xml, propertyList::write(*again));
}

TEST(Settings, AreSeenAtOnceAndStoredByFlush)
{
    const TemporaryRoots roots;
    settings::reload();
    // The second argument is the answer for a key that isn't there.
    EXPECT_EQ(-1, settings::integer("HANDLERS", -1));
    EXPECT_EQ("none", settings::text("HANDLER", "none"));

    settings::set("HANDLERS", 2);
    settings::set("HANDLER", "receipt 1,receipt 2");
    EXPECT_EQ(2, settings::integer("HANDLERS", -1));
    EXPECT_TRUE(settings::flush());
    settings::set("HANDLERS", 3);
    // Drops the 3, which was never flushed, so the stored 2 is back.
    settings::reload(); // The process ended without a flush.
    EXPECT_EQ(2, settings::integer("HANDLERS", -1));
    EXPECT_EQ("receipt 1,receipt 2", settings::text("HANDLER"));

    settings::erase("HANDLERS");
    EXPECT_TRUE(settings::flush());
    settings::reload();
    EXPECT_EQ(-1, settings::integer("HANDLERS", -1));
}

TEST(Settings, BeginAnewWhenTheirFileIsDamagedAndTellAFailedFlush)
{
    const TemporaryRoots roots;
    settings::reload();
    settings::set("attention", 7);
    ASSERT_TRUE(settings::flush());
    // The settings are the only file in this new folder, so the first entry is theirs, whatever
    // its name.
    const std::string path = std::filesystem::directory_iterator(files::writableDirectory())->path();
    std::filesystem::resize_file(path, 60);
    settings::reload();
    // The log is cleared after reload(), yet one error is expected: the file is read at the first
    // question, not by reload() itself.
    clearLog();
    EXPECT_EQ(-1, settings::integer("attention", -1));
    EXPECT_EQ(1, loggedErrors());
    clearLog();

    settings::set("attention", 8);
    // The damaged file must not stop the new settings from being stored.
    EXPECT_TRUE(settings::flush());
    settings::reload();
    EXPECT_EQ(8, settings::integer("attention", -1));

    std::filesystem::remove(path);
    // A folder in the file's place makes the write fail.
    std::filesystem::create_directory(path);
    settings::set("attention", 9);
    EXPECT_FALSE(settings::flush());
    EXPECT_EQ(9, settings::integer("attention"));
    // Asked again without a new change, flush() must still fail: the failed change stays pending
    // and isn't taken for stored.
    EXPECT_FALSE(settings::flush());
    // Drops the 9, which could not be stored, before another test asks.
    settings::reload();
}
