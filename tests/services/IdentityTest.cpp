/*
 * Checks how the user's id and the device's UUID are stored in 001.bin and how texts are hidden
 * for sending. The file is a vector of 16 bytes followed by an encrypted record. Saving goes from
 * QNCommon's memory to the file and loading the other way, and forget does what a restart would:
 * it clears the id and loads the file again.
 */
#include "common/QNCommon.h"
#include "engine/java/Java.h"
#include "tests/phone/Device.h"

#include "BuildSettings.h"

using namespace engine;

namespace {

class Identity : public OnDevice {
protected:
    std::string file() const { return files::read(files::writableDirectory() + "001.bin").value_or("missing"); }
    static void forget()
    {
        QNCommon::clearUserId();
        QNCommon::loadUserKeyData();
    }
};

}

TEST_F(Identity, IsKeptEncrypted)
{
    QNCommon::setUserId("123456789");
    QNCommon::setUUID("a-uuid");
    QNCommon::saveUserKeyData();
    const std::string first = file();
    EXPECT_EQ(first.npos, first.find("123456789"));
    forget();
    EXPECT_EQ("123456789", QNCommon::getUserId());
    EXPECT_EQ("a-uuid", QNCommon::getUUID());

    QNCommon::saveUserKeyData();
    // The first 16 bytes are the vector, so saving the same data twice gives different files.
    EXPECT_NE(first.substr(0, 16), file().substr(0, 16)) << "each file has a vector of its own";
    QNCommon::setUserId("");
    QNCommon::saveUserKeyData();
    forget();
    EXPECT_EQ("", QNCommon::getUserId());
    EXPECT_EQ("a-uuid", QNCommon::getUUID());
}

TEST_F(Identity, StaysWhenThePlatformFails)
{
    QNCommon::setUserId("123456789");
    QNCommon::setUUID("a-uuid");
    QNCommon::saveUserKeyData();
    const std::string before = file();

    // Replaced by nothing, the platform's encryption and UUID calls give no result.
    java::replaceMethod("CallLocal", "crypt", {});
    java::replaceMethod("CallLocal", "generateUUID", {});
    QNCommon::calcUUID();
    EXPECT_EQ("a-uuid", QNCommon::getUUID());
    QNCommon::saveUserKeyData();
    QNCommon::loadUserKeyData();
    // A new save would have a new vector, so equal bytes prove that the file was left alone.
    EXPECT_EQ(before, file());
    EXPECT_EQ("123456789", QNCommon::getUserId());
}

TEST_F(Identity, IgnoresDamagedFiles)
{
    using namespace std::string_literals;
    const std::string vector = "0123456789abcdef";
    const std::string path = files::writableDirectory() + "001.bin";
    // A record is two texts, the id and the UUID, each after its length in four bytes with the
    // highest first.
    const auto encrypted = [&](const std::string& record) {
        return vector + QNCommon::AES128Encode(record, settings::USERID_CRYPT_KEY, vector);
    };
    QNCommon::setUserId("old");
    // The records claim 9 bytes where 5 follow, 2 where 1 follows, and a length of all ones. The
    // suffix s keeps the zeros in the text, and "12345" is added separately because \x09 would
    // take its digits in.
    for (const std::string& bytes : {""s, vector, vector + "short", encrypted("\0\0\0\x09"s + "12345"),
             encrypted("\0\0\0\1x\0\0\0\2y"s), encrypted("\xff\xff\xff\xff"s)}) {
        roots.put(path, bytes);
        QNCommon::loadUserKeyData();
        EXPECT_EQ("old", QNCommon::getUserId());
    }
    roots.put(path, encrypted("\0\0\0\1x\0\0\0\1y"s));
    QNCommon::loadUserKeyData();
    EXPECT_EQ("x", QNCommon::getUserId());
}

TEST_F(Identity, AFileThatCouldNotBeReadIsKeptBesideTheNextAccounts)
{
    const auto kept = [] {
        std::vector<std::string> contents;
        for (const auto& entry : std::filesystem::directory_iterator(files::writableDirectory())) {
            if (entry.path().filename() != "001.bin")
                contents.push_back(files::read(entry.path().string()).value_or("missing"));
        }
        return contents;
    };
    roots.put(files::writableDirectory() + "001.bin", "damaged");
    forget();
    // Loading leaves the unreadable file in place; the first save moves it aside.
    EXPECT_THAT(kept(), testing::IsEmpty()) << "the next start may be able to read it";
    QNCommon::setUserId("123456789");
    QNCommon::saveUserKeyData();
    forget();
    EXPECT_EQ("123456789", QNCommon::getUserId());
    // The second save replaces a readable file, so no further copy appears.
    QNCommon::saveUserKeyData();
    EXPECT_THAT(kept(), testing::ElementsAre("damaged"));
}

TEST_F(Identity, HidesTextsAmongRandomDigits)
{
    // Four hex digits for the length and 16 digits at the end, with four characters for each one
    // of the text: 4 + 36 * 4 + 16 = 164 for a UUID.
    EXPECT_EQ(20u, QNCommon::encode("").size());
    const std::string uuid = QNCommon::generateUUID(), hidden = QNCommon::encode(uuid);
    EXPECT_EQ(164u, hidden.size());
    // The first character sits at 6, after the length and two random digits, and the others follow
    // at steps of 4, so number 7 is at 34.
    EXPECT_EQ(uuid[7] + settings::ID_SCRAMBLE_SHIFT, hidden[6 + 4 * 7]);
    EXPECT_NE(hidden, QNCommon::encode(uuid));
    EXPECT_EQ(uuid, QNCommon::decode(hidden));

    const std::string long_text(2000, 'x');
    EXPECT_EQ(long_text, QNCommon::decode(QNCommon::encode(long_text)));
    // The stated length may exceed what follows, as ffff means 65535, so decoding has to stop at
    // the end of the text.
    for (const char* damaged : {"", "00", "ffff", "ffff12", "zzzz123456789"})
        EXPECT_LE(QNCommon::decode(damaged).size(), 3u) << damaged;
}
