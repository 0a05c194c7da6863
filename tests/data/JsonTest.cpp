/*
 * Checks that single values are read leniently and whole documents strictly. A field that is
 * missing or of another type becomes a default, while damaged text or a damaged download yields no
 * result at all.
 */
#include "common/Json.h"
#include "engine/io/Archive.h"

#include <climits>
#include <gtest/gtest.h>

TEST(Json, ReadsWhatIsMissingOrOfAnotherTypeAsNothing)
{
    const auto document = json::parse(R"({"text": "12", "number": -3.9, "big": 1e300, "list": [1], "huge": 1e999})");
    ASSERT_TRUE(document);
    const picojson::object& row = json::object(*document);

    // Fractions are cut towards zero, and 1e300 is held at the largest integer. 1e999 does not
    // even fit a double and reads as 0.
    EXPECT_EQ(-3, json::integer(row, "number"));
    EXPECT_EQ(INT_MAX, json::integer(row, "big"));
    EXPECT_EQ(INT64_MAX, json::integer64(row, "big"));
    EXPECT_EQ(0, json::integer(row, "huge"));
    EXPECT_EQ(0, json::integer(row, "text"));
    EXPECT_EQ(7, json::integer(row, "absent", 7));
    EXPECT_EQ("", json::text(row, "number"));
    EXPECT_TRUE(json::array(row, "text").empty());
    EXPECT_TRUE(json::object(row, "list").empty());
    EXPECT_FALSE(json::boolean(row, "number"));
}

TEST(Json, ReadsEveryFormOfNumber)
{
    const std::pair<const char*, double> cases[] = {{"0", 0}, {" 12 ", 12}, {"-7", -7}, {"123456789", 123456789},
        {"1234567890", 1234567890}, {"1234567890123", 1234567890123}, {"12.5", 12.5}, {"125e-1", 12.5}, {"2E3", 2000}};
    for (const auto& [text, number] : cases) {
        // The second element shows that reading a number stops exactly at the comma.
        const auto document = json::parse("[" + std::string(text) + ", 1]");
        ASSERT_TRUE(document) << text;
        EXPECT_EQ(picojson::value(number), json::array(*document)[0]) << text;
    }
    // Each text begins like a number or has a stray sign; none may be read up to the fault and
    // accepted.
    for (const char* text : {"[1-2]", "[1x]", "[+1]", "[1.2.3]"})
        EXPECT_FALSE(json::parse(text)) << text;
}

TEST(Json, UnpacksADownloadOnlyWhole)
{
    const std::string packed = engine::deflate("{\"a\": 1}");
    // Four bytes with the unpacked length, lowest first, come before the packed data; {"a": 1} has
    // 8 characters. The size 4 is given because the zeros would end a C string.
    const auto withLength = [&](const char* length) { return std::string(length, 4) + packed; };
    EXPECT_EQ("{\"a\": 1}", json::unpack(withLength("\x08\0\0\0")));
    // In turn: a length one too large, a huge one, a cut header, a header without data, cut data,
    // and nothing.
    for (const std::string& file : {withLength("\x09\0\0\0"), withLength("\xFF\xFF\xFF\xFF"), std::string("\x08\0", 2),
             std::string("\x08\0\0\0", 4), withLength("\x08\0\0\0").substr(0, 9), std::string()})
        EXPECT_FALSE(json::unpack(file)) << file.size();
}

TEST(Json, RefusesDamagedTextAndEndlessNesting)
{
    std::string objects, arrays;
    // A million open levels would use up the stack of a parser that goes down without a limit.
    for (int i = 0; i < 1'000'000; ++i) {
        objects += "{\"a\":";
        arrays += "[";
    }
    for (const std::string& text : {objects, arrays, std::string("{\"a\": 1"), std::string("{a: 1}"), std::string()})
        EXPECT_FALSE(json::parse(text)) << text.substr(0, 20);
}
