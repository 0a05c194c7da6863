/*
 * Saves and loads the option file in a temporary directory and checks what the options hold
 * afterwards. The body is a plain sequence of values without names, so reader and writer depend on
 * the same order, and the version at its front decides how far the reader goes. sealedFile::seal()
 * wraps the body so that damage can be noticed on loading.
 */
#include "common/ReadWriteBytes.h"
#include "framework/QNSaveDataManager.h"
#include "tests/support/TemporaryRoots.h"

#include <gtest/gtest.h>

using Codec = ReadWriteBytesXOR;

// The members are set up in the order written here: the temporary roots come first, and options
// needs save. options points into the shared manager, so values outlive a test unless they are
// reset.
class OptionFile : public testing::Test {
protected:
    std::string path() const { return engine::files::writableDirectory() + "000.bin"; }
    // ASSERT_TRUE leaves just this helper on failure; the calling test goes on.
    void store(const std::string& file) { ASSERT_TRUE(engine::files::write(path(), file)); }

    TemporaryRoots m_roots;
    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    SaveOptionData* options = save->getSaveOptionData();
};

// The stream of an older build: version, four ints, two flags, and so on up to the filter.
static std::string oldBody(int version)
{
    std::string body;
    // The third value, 80, is read back as bgmVolume. Ints take four bytes and flags one, so the
    // whole body has 38 bytes.
    for (const int value : {version, 0, 80, 0, 1})
        Codec::SetIntPtrBE(&body, value);
    Codec::SetBoolPtrBE(&body, true);
    Codec::SetBoolPtrBE(&body, false);
    Codec::SetIntPtrBE(&body, 6);
    for (int i = 0; i < 3; ++i)
        Codec::SetBoolPtrBE(&body, false);
    Codec::SetIntPtrBE(&body, 1);
    Codec::SetBoolPtrBE(&body, true);
    Codec::SetIntPtrBE(&body, 9);
    return body;
}

TEST_F(OptionFile, KeepsWhatWasSaved)
{
    options->bgmVolume = 35;
    options->sortTarget = SortTarget::rarity;
    options->evolutionListMode = true;
    options->extraFlag4 = true;
    options->lastAdviceEventId = "SQ421000";
    // Saving writes the current version, 5, whatever stands here.
    options->version = 1;
    ASSERT_TRUE(save->saveOptionData());
    // The text has 8 characters. The other 62 bytes are the 38 of oldBody(), 12 for the later
    // fields including the length of the text, and 12 for the seal.
    EXPECT_EQ(62 + 8, std::filesystem::file_size(path()));

    *options = {};
    EXPECT_EQ(QNSaveDataManager::OPTION_READ, save->loadOptionData());
    EXPECT_EQ(5, options->version);
    EXPECT_EQ(35, options->bgmVolume);
    EXPECT_EQ(SortTarget::rarity, options->sortTarget);
    EXPECT_TRUE(options->evolutionListMode);
    EXPECT_TRUE(options->extraFlag4);
    EXPECT_EQ("SQ421000", options->lastAdviceEventId);
}

TEST_F(OptionFile, OlderFilesLeaveNewerFieldsAtTheirDefaults)
{
    for (const int version : {0, 1}) {
        std::string body = oldBody(version);
        // One flag more than version 0 knows. Version 1 reads it as leaderSkillDisplayOn, version
        // 0 leaves it unread, and the load succeeds both times.
        Codec::SetBoolPtrBE(&body, true);
        store(sealedFile::seal(body));
        *options = {};
        EXPECT_EQ(QNSaveDataManager::OPTION_READ, save->loadOptionData());
        EXPECT_EQ(80, options->bgmVolume);
        EXPECT_EQ(RefinementTarget(9), options->refinementTarget);
        EXPECT_EQ(version == 1, options->leaderSkillDisplayOn);
        EXPECT_TRUE(options->extraFlag2);
        EXPECT_EQ("", options->lastAdviceEventId);
    }
}

TEST_F(OptionFile, ABodyThatEndsEarlyKeepsTheRest)
{
    std::string body = oldBody(5);
    for (int i = 0; i < 3; ++i)
        Codec::SetBoolPtrBE(&body, false);
    Codec::SetIntPtrBE(&body, 1);
    Codec::SetBoolPtrBE(&body, true);
    Codec::SetIntPtrBE(&body, 2'000'000'000); // the length of a text that is not there
    store(sealedFile::seal(body));
    *options = {};
    EXPECT_EQ(QNSaveDataManager::OPTION_READ, save->loadOptionData());
    EXPECT_EQ(1, options->unitMode);
    // The same filter 9 is kept as it is from files of version 0 and 1.
    EXPECT_EQ(RefinementTarget::all, options->refinementTarget) << "an unknown filter shows all";
    EXPECT_EQ("", options->lastAdviceEventId);
}

TEST_F(OptionFile, DamagedFilesAreDeletedAndTheDefaultsStay)
{
    std::string good = sealedFile::seal(oldBody(0));
    std::string wrongSum = good, wrongMagic = good;
    // Byte 11 is the last of the 12-byte seal, so the body itself stays intact.
    wrongSum[11] ^= 1;
    wrongMagic[0] = 'q';
    // The length is now wrong as well, yet the expected result is OPTION_DAMAGED: the first bytes
    // are judged before the size.
    wrongMagic += "longer";
    const struct {
        std::string file;
        int result;
    } cases[] = {{good.substr(0, 11), QNSaveDataManager::OPTION_WRONG_SIZE},
        {good + "x", QNSaveDataManager::OPTION_WRONG_SIZE}, {wrongSum, QNSaveDataManager::OPTION_DAMAGED},
        {wrongMagic, QNSaveDataManager::OPTION_DAMAGED}};
    for (const auto& c : cases) {
        store(c.file);
        EXPECT_EQ(c.result, save->loadOptionData());
        // The body holds 80, so 50 shows that nothing was taken from the damaged file.
        EXPECT_EQ(50, options->bgmVolume);
        EXPECT_EQ(QNSaveDataManager::OPTION_NO_FILE, save->loadOptionData());
    }
}

TEST(Codec, ReadsBackWhatItWrote)
{
    std::string bytes;
    Codec::SetLongPtrBE(&bytes, -1);
    Codec::SetLongPtrBE(&bytes, 5'000'000'000);
    // The length 5 is given because a plain literal would end at the zero byte: one for a, one for
    // the zero and three for the last character.
    Codec::SetStringPtrBE(&bytes, std::string("a\0猫", 5));
    Codec::SetStringPtrBE(&bytes, "");
    Codec::SetBoolPtrBE(&bytes, true);
    Codec::SetIntPtrBE(&bytes, INT32_MIN);
    EXPECT_EQ(8 + 8 + 9 + 4 + 1 + 4, bytes.size());

    // The reads have to repeat the order of the writes, since the bytes carry no types.
    ByteCursor cursor(bytes);
    EXPECT_EQ(-1, Codec::GetLongPtrBE(cursor));
    EXPECT_EQ(5'000'000'000, Codec::GetLongPtrBE(cursor)) << "a time after 2038";
    EXPECT_EQ(std::string("a\0猫", 5), Codec::GetStringPtrBE(cursor));
    // A stored empty text wins over the default "x"; the default 7 below is used because the bytes
    // have run out.
    EXPECT_EQ("", Codec::GetStringPtrBE(cursor, "x"));
    EXPECT_TRUE(Codec::GetBoolPtrBE(cursor));
    EXPECT_EQ(INT32_MIN, Codec::GetIntPtrBE(cursor));
    EXPECT_EQ(7, Codec::GetIntPtrBE(cursor, 7));
}
