/*
 * Plays short CSV stories to an Audience that notes what reaches it, and compares its notes with
 * the expected ones. Each update carries the story on by one frame, while the audience's isBusy
 * and answer decide how long it waits and where a choice leads. Messages are tested on their own,
 * from raw rows to text with a colour for each character.
 */
#include "tests/story/Audience.h"

#include <gtest/gtest.h>

static constexpr char MESSAGES[] = "a,,A\nb,,B\n";

// A damaged file shows nothing first: without an end row it gives just "end", not "A end". A
// missing message is only left out, and a choice that lacks one is not asked, so the rows below it
// run on.
TEST(StoryPlayer, RunsWhatTheFileSaysAndEndsOnWhatIsDamaged)
{
    const struct {
        const char *commands, *seen;
        // The index of the answer taken: 1 goes to label y and passes over A. With -1 the choice
        // stays open and the end is not reached.
        int answer = 0;
    } cases[] = {
        {"16,a,0,0\n17\n\n\n7,river,\n1", "A place river end"},
        {"16,a,0,0\n17\n", "end"},                        // no end
        {"16,a,0,0,,\n1\n", "end"},                       // an empty cell is code 0
        {"16,a,0,0\n31\n1\n", "end"},                     // no such code
        {"7,river\r\n1\r\n", "place river\r end"},        // a carriage return belongs to the text
        {"16,none,0,0\n26,none,9\n16,b,0,0\n1", "B end"}, // messages that are missing
        {"19,y\n16,a,0,0\n18,x\n18,y\n16,b,0,0\n1", "B end"},
        {"19,nowhere\n16,a,0,0\n1", "end"},
        {"18,x\n19,x\n1", "end"}, // a loop in which nothing waits
        {"20,a,a,x,b,y\n18,x\n16,a,0,0\n18,y\n16,b,0,0\n1", "choice A B end", 0},
        {"20,a,a,x,b,y\n18,x\n16,a,0,0\n18,y\n16,b,0,0\n1", "choice B end", 1},
        {"20,a,a,x,b,y\n18,x\n18,y\n1", "choice", -1},
        {"20,a,none,x,b,y\n18,x\n16,a,0,0\n18,y\n1", "A end", 1},
        {"2,nan\n2,inf\n1", "end"},
        {"3\n4\n5\n6\n8,0,p\n9,0,1\n10,0,1\n11,0\n12,0\n13,0\n14,0,1\n15,0\n21,1\n22\n23\n24\n25\n26,a,1\n27\n28,0\n29,"
         "s\n30,s\n1",
            "fadeIn fadeOut whiteIn whiteOut charaImage charaPosition playCharaAnime stopCharaAnime charaFront "
            "charaColor charaActive playSceneAnime stopSceneAnime talkMode narrationMode showNarration clearNarration "
            "charaActiveInstant playBGM playSE end"},
    };
    for (const auto& c : cases) {
        Audience audience;
        audience.answer = c.answer;
        ScenarioPlayer player(audience);
        player.playCsv(c.commands, MESSAGES, "");
        for (int frame = 0; frame < 20; ++frame)
            player.update(1);
        EXPECT_EQ(c.seen, audience.seen) << c.commands;
    }
}

TEST(StoryPlayer, StaysOnAWaitingCommandAndGoesOnInTheFrameAfterItsEnd)
{
    Audience audience;
    ScenarioPlayer player(audience);
    player.playCsv("7,x\n16,a,0,0\n17\n2,1.5\n1", MESSAGES, "");
    audience.isBusy = true;
    for (int frame = 0; frame < 5; ++frame)
        player.update(1);
    EXPECT_EQ("place x A", audience.seen);

    audience.isBusy = false;
    // The 9 seconds end the wait for the audience but do not count towards the 1.5 that follow, or
    // the end would come one frame later. The last update adds no time: going on takes a frame of
    // its own.
    for (const float seconds : {9.0f, 1.0f, 0.5f, 0.25f})
        player.update(seconds);
    EXPECT_EQ("place x A", audience.seen);
    player.update(0);
    EXPECT_EQ("place x A end", audience.seen);
}

TEST(StoryMessages, ResolveTheirTags)
{
    // Tags in the player's name are resolved too, but [player] within it gives nothing, so it
    // cannot go round in circles. Colours count characters, not bytes: a橋b has five bytes and
    // three colours.
    const struct {
        const char *raw, *name, *text, *colours; // white or green
    } cases[] = {
        {"a[color1]橋[color0]b", "", "a橋b", "wgw"}, {"[player]![player1char]", "旅人", "旅人!旅", "wwww"},
        {"[player]!", "[color1]x", "x!", "gg"}, {"[player]!", "[player]", "!", "w"},
        {"a[unknown]b[col[or1]c[open", "", "abc", "wwg"},
        {"\x80"
         "a\xE6",
            "",
            "\x80"
            "a\xE6",
            "www"}, // no lead byte, and one that is cut off
    };
    for (const auto& c : cases) {
        const ScenarioMessage message = ScenarioMessageManager::parseMessage(c.raw, c.name);
        std::string colours;
        for (const engine::Colour colour : message.colours)
            colours += colour == engine::WHITE ? 'w' : 'g';
        EXPECT_EQ(c.text, message.text);
        EXPECT_EQ(c.colours, colours) << c.raw;
    }
}

TEST(StoryMessages, AreRowsOfThreeCellsWithQuotes)
{
    ScenarioMessageManager messages;
    // The second row of a replaces the first. Its quotes keep the comma and the line break in the
    // text, and the 2 behind them is joined on. A row without text gives no message.
    messages.setCsv("a,old,x\n\na,,\"1,\n\"2,\nempty,who,,\nb,who,y", "");
    EXPECT_EQ("1,\n2", messages.getMessage("a")->text);
    EXPECT_EQ("", messages.getMessage("a")->speaker);
    EXPECT_EQ(nullptr, messages.getMessage("empty"));
    EXPECT_EQ("who", messages.getMessage("b")->speaker);

    EXPECT_EQ("い", ScenarioMessage::getString("あいう", 1, 1));
    // 99 characters are counted but 100 give 0, so 0 does not mean that a text is empty.
    EXPECT_EQ(99, ScenarioMessage::getStringLength(std::string(99, 'x')));
    EXPECT_EQ(0, ScenarioMessage::getStringLength(std::string(100, 'x')));
}
