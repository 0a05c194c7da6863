/*
 * Checks the numeric helpers against fixed results: random sequences, movement curves, running
 * counters, digests and text encodings. Random results can be repeated because each sequence
 * follows from its seed, and the counters move by the time passed to update(), so no real clock is
 * involved.
 */
#include "common/QNCommon.h"
#include "puzzle/PuzzleRandom.h"
#include "util/Base64.h"
#include "util/CntValue.h"
#include "util/Crypt.h"
#include "util/QNRandom.h"
#include "util/Utf8String.h"

#include <gtest/gtest.h>

TEST(Random, SequencesRepeatFromTheirSeeds)
{
    QNRandom::setSeed(0);
    // The expected values fit next = seed * 1103515245 + 12345, kept to 31 bits: 0 gives 12345,
    // and that gives 1406932606.
    EXPECT_EQ(12345, QNRandom::next());
    QNRandom first(7), second(-1);
    // The second constructor replaced the seed 7 with -1, which kept to 31 bits is INT32_MAX.
    EXPECT_EQ(INT32_MAX, first.getSeed()) << "instances share one sequence";

    PuzzleRandom own(0), unseeded;
    EXPECT_EQ(12345, own.next());
    EXPECT_EQ(1406932606, own.next());
    // The default seed is stored as -1 without the cut to 31 bits, while setSeed(-5) below stores
    // 2^31 - 5.
    EXPECT_EQ(-1, unseeded.getSeed());
    EXPECT_EQ(1043980748, unseeded.next());
    own.setSeed(-5);
    EXPECT_EQ(2147483643, own.getSeed());
    EXPECT_EQ(INT32_MAX, QNRandom::getSeed()) << "the shared sequence did not move";
}

TEST(Random, RangesIncludeBothEndsAndMayBeEmpty)
{
    QNRandom::setSeed(1);
    bool seen[3] = {};
    for (int i = 0; i < 100; ++i)
        seen[QNCommon::getRandValue(4, 6) - 4] = true;
    EXPECT_TRUE(seen[0] && seen[1] && seen[2]);

    // An empty range gives 0. From 0 to INT32_MAX there are 2^31 values, one more than an int can
    // count, and the result must still not turn negative.
    for (const auto draw : {QNCommon::getRandValue, QNCommon::getRandValueArc4, QNCommon::getRandom}) {
        EXPECT_EQ(3, draw(3, 3));
        EXPECT_EQ(0, draw(0, -1));
        EXPECT_GE(draw(0, INT32_MAX), 0);
    }
}

TEST(Moves, StandBetweenTheirEnds)
{
    EXPECT_FLOAT_EQ(15, QNCommon::getPosToPosMoveNormal(0, 1, 2, 10, 20));
    // Halfway, this curve has covered the cube of 0.5: 10 + 10 * 0.125 = 11.25.
    EXPECT_FLOAT_EQ(11.25f, QNCommon::getPosToPosMoveHigh(0, 1, 2, 10, 20));
    EXPECT_FLOAT_EQ(15, QNCommon::getPosToPosMoveEaseInOut(0, 1, 2, 10, 20));
    for (const auto move : {QNCommon::getPosToPosMoveNormal, QNCommon::getPosToPosMoveHigh,
             QNCommon::getPosToPosMoveEaseIn, QNCommon::getPosToPosMoveEaseOut, QNCommon::getPosToPosMoveEaseInOut}) {
        EXPECT_FLOAT_EQ(10, move(1, 1, 2, 10, 20));
        EXPECT_NEAR(20, move(1, 3, 2, 10, 20), 1e-5);
        EXPECT_FLOAT_EQ(20, move(1, 9, 2, 10, 20));
        // A third argument of 0 puts the position on the target at once.
        EXPECT_FLOAT_EQ(20, move(1, 1, 0, 10, 20));
    }
    EXPECT_FLOAT_EQ(15, QNCommon::getPosToPosMoveFirst(2, 5, 4, 10, 20, 0));
    EXPECT_FLOAT_EQ(20, QNCommon::getPosToPosMoveFirst(2, 7, 4, 10, 20, 0));
    EXPECT_FLOAT_EQ(20, QNCommon::getPosToPosMoveFirst(4, 4, 4, 10, 20, 0));
    EXPECT_FLOAT_EQ(0.005f, QNCommon::getPosToPosMoveFirst(0, 5, 10, 0, 0, 0.01f));
}

TEST(RunningNumber, ShowsTheStartFirstAndLandsOnTheTarget)
{
    int coins = 0;
    CntValue number;
    number.init(&coins, 0.25f);
    EXPECT_FALSE(number.update(0.1f));

    coins = 100;
    // The counter watches coins through the pointer. The first update after a change still shows
    // the old value; then 0.1 of 0.25 seconds gives 40, 0.2 gives 80, and 0.3 is past the end and
    // stops at 100.
    for (const int expected : {0, 40, 80, 100}) {
        EXPECT_TRUE(number.update(0.1f));
        EXPECT_EQ(expected, number.getValueDraw());
    }
    EXPECT_FALSE(number.update(0.1f));

    number.setMoveTime(0);
    coins = 7;
    EXPECT_TRUE(number.update(0.1f));
    EXPECT_EQ(7, number.getValueDraw());
}

TEST(RunningNumber, ASecondHitHoldsTheBarForAMoment)
{
    int hitPoints = 50;
    CntValueScale bar;
    bar.init(&hitPoints, 0.5f, 100);
    hitPoints = 40;
    bar.update(0.25f);
    bar.update(0.25f);
    // Values are drawn times 100: halfway from 50 to 40 is 45, shown as 4500.
    EXPECT_EQ(4500, bar.getValueDraw());

    // The target changes while the bar is still moving, so short updates report no change at
    // first. The new move then starts from 45, not from 40, and takes its full 0.5 seconds to 30.
    hitPoints = 30;
    EXPECT_FALSE(bar.update(0.02f));
    EXPECT_FALSE(bar.update(0.02f));
    EXPECT_TRUE(bar.update(0.5f));
    EXPECT_EQ(4500, bar.getValueDraw()) << "it goes on from where it stood";
    EXPECT_TRUE(bar.update(0.5f));
    EXPECT_EQ(3000, bar.getValueDraw());

    hitPoints = 20;
    EXPECT_TRUE(bar.update(0.02f)) << "a resting bar starts at once";
}

TEST(Crypt, DigestsLikeEverybodyElse)
{
    // The 56-byte text leaves no room for the padding and length in its 64-byte block and needs a
    // second one; the last text fills 15625 blocks exactly.
    const struct {
        std::string text, digest;
    } cases[] = {{"", "da39a3ee5e6b4b0d3255bfef95601890afd80709"}, {"abc", "a9993e364706816aba3e25717850c26c9cd0d89d"},
        {"abcdbcdecdefdefgefghfghighijhijkijkljklmklmnlmnomnopnopq", "84983e441c3bd26ebaae4aa1f95129e5e54670f1"},
        {std::string(1'000'000, 'a'), "34aa973cd4c4daa4f61eeb2bdbad27316534016f"}};
    for (const auto& c : cases)
        EXPECT_EQ(c.digest, Crypt().getSHA1(c.text)) << c.text.size();
}

TEST(Texts, AreEncodedAndWalkedByCharacter)
{
    EXPECT_EQ("cXVl", Base64::encode("que"));
    EXPECT_EQ("cXU=", Base64::encode("qu"));
    EXPECT_EQ("qu", Base64::decode("cXU="));
    EXPECT_EQ("", Base64::decode("no Base64!"));
    // The pair \r\n adds one to the length, not two.
    EXPECT_EQ(4, Utf8String::StrLengthUTF8("火水\r\na"));
    EXPECT_EQ(0xCBF43926, QNCommon::crc32("123456789"));
}
