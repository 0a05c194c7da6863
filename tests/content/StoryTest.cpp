/*
 * Compiles short stories held in strings and compares commands, messages and problems with the
 * exact text expected. Two small functions answer which pictures exist, so no picture files are
 * needed.
 */
#include "content/compiler/Story.h"

#include <gmock/gmock.h>

using namespace content;

// An empty name means that the card has no picture.
static const StoryPictures PICTURES{[](const std::string& place) { return place == "river"; },
    [](const std::string& card) { return card == "旅はじめのアカリ" ? "ch_1_main" : ""; }};

TEST(StorySources, BecomeCommandsAndMessages)
{
    Problems problems;
    const StoryFiles story =
        compileStory("# note\nplace river\ncast 2 アカリ 旅はじめのアカリ\nact アカリ walk-left\n== top\n"
                     "アカリ (large slow): a, b/c\nmessage ask Q\nchoice : @ask | y -> top | n -> top",
            "s.story", PICTURES, problems);
    EXPECT_THAT(problems.lines(), testing::IsEmpty());
    EXPECT_EQ("7,river\n8,1,ch_1_main\n10,1,4\n18,top\n28,1\n16,m1,1,2\n17\n20,m2,m3,top,m4,top\n1\n", story.commands);
    // Messages are numbered in the order of the source, choices included. The slash becomes a line
    // break, and the quotes keep the comma from splitting the row.
    EXPECT_EQ("m1,\"アカリ\",\"a, b\nc\"\nm2,\"\",\"Q\"\nm3,\"\",\"y\"\nm4,\"\",\"n\"\n", story.messages);
}

TEST(StorySources, StopTheBuildWithFileAndLine)
{
    const struct {
        const char *line, *problem;
    } cases[] = {
        {"jump nowhere", "there is no label 'nowhere'"},
        {"a: @hello", "there is no message 'hello'"},
        {"place moon", "there is no picture of the place 'moon'"},
        {"cast 1 a だれか", "there is no picture of the card 'だれか'"},
        {"act a in", "'a' is not in the cast"},
        {"screen dance", "'dance' cannot be done here"},
        {"a: [player]12345678901", "there is room for 3 lines of 19 letters"},
        {"sound a,b", "'a,b' may not hold a comma"},
    };
    for (const auto& c : cases) {
        Problems problems;
        compileStory(std::string("fade-in\n") + c.line, "s.story", PICTURES, problems);
        EXPECT_THAT(problems.lines(), testing::ElementsAre(std::string("s.story:2: ") + c.problem));
    }
}
