/*
 * Checks how the tips are read from a list in the private directory, counted, and drawn at random.
 * The fixture writes the list before a test creates the tips, since creating them reads it. The
 * instance is shared until it is released, which the destructor does for the next test.
 */
#include "master/TipsData.h"
#include "tests/phone/Device.h"

namespace {

class Tips : public OnDevice {
protected:
    Tips()
    {
        // The number 0003 is left out on purpose: counting ends at the gap, so getTitleMax gives 3
        // and 0004 is out of reach.
        roots.put(roots.privateDirectory + "data/100/data/tips_data.plist", R"({"tips": {
            "0000": {"key": "A", "title": "a", "subitem": {"0000": {"subtitle": "a0", "description": "d"}}},
            "0001": {"key": "B", "title": "b", "subitem": {"0000": {"subtitle": "b0", "description": "d"},
                                                           "0001": {"subtitle": "b1", "description": "d"}}},
            "0002": {"key": "A", "title": "c"},
            "0004": {"key": "C", "title": "behind a gap"}}})");
    }
    ~Tips() override { TipsData::releaseTipsData(); }
};

}

TEST_F(Tips, AreNumbered)
{
    EXPECT_EQ(nullptr, TipsData::getInstance());
    const TipsData* const tips = TipsData::createTipsData();
    EXPECT_EQ(tips, TipsData::createTipsData());
    EXPECT_EQ(3, tips->getTitleMax());
    EXPECT_EQ(2, tips->getSubTitleMax(1));
    // The text starts with a value of its own, to show that a failed call leaves it alone.
    std::string title, text = "unchanged";
    EXPECT_TRUE(tips->getTitle(1, title));
    EXPECT_EQ("b", title);
    EXPECT_FALSE(tips->getTitle(3, title));
    // Title 1 has the subtitles 0 and 1, so 2 is the first index past the end.
    EXPECT_FALSE(tips->getSubTitle(1, 2, title, text));
    EXPECT_EQ("unchanged", text);
}

TEST_F(Tips, AreDrawnBesideAnIgnoredKey)
{
    const TipsData* const tips = TipsData::createTipsData();
    std::string subtitle, description;
    // The draw is random, hence the many rounds. With key A ignored, titles 0 and 2 drop out and 1
    // is the only one left.
    for (int i = 0; i < 50; ++i) {
        EXPECT_EQ(1, tips->getRandTitleIndexWithIgnoreKey("A"));
        EXPECT_TRUE(tips->getRandSelectSubTitle(subtitle, description, "A"));
        EXPECT_EQ('b', subtitle[0]);
    }
}

TEST_F(Tips, WithoutAFileThereAreNone)
{
    std::filesystem::remove_all(roots.privateDirectory + "data");
    const TipsData* const tips = TipsData::createTipsData();
    std::string subtitle = "unchanged", description;
    EXPECT_EQ(0, tips->getTitleMax());
    EXPECT_EQ(0, tips->getRandTitleIndexWithIgnoreKey("A"));
    // With nothing to draw from, the call still returns true and leaves the subtitle as it was.
    for (const char* key : {"A", "null"})
        EXPECT_TRUE(tips->getRandSelectSubTitle(subtitle, description, key));
    EXPECT_EQ("unchanged", subtitle);
}
