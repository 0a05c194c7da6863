#include "common/Json.h"

#include <climits>
#include <gtest/gtest.h>

TEST(Json, ReadsWhatIsMissingOrOfAnotherTypeAsNothing)
{
    const auto document = json::parse(R"({"text": "12", "number": -3.9, "big": 1e300, "list": [1], "huge": 1e999})");
    ASSERT_TRUE(document);
    const picojson::object& row = json::object(*document);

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

TEST(Json, RefusesDamagedTextAndEndlessNesting)
{
    std::string objects, arrays;
    for (int i = 0; i < 1'000'000; ++i) {
        objects += "{\"a\":";
        arrays += "[";
    }
    for (const std::string& text : {objects, arrays, std::string("{\"a\": 1"), std::string("{a: 1}"), std::string()})
        EXPECT_FALSE(json::parse(text)) << text.substr(0, 20);
}
