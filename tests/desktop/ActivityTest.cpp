/*
 * Calls the activity's Java classes through a real Java virtual machine and checks digests,
 * encryption, URL coding, device ids and file deletion. The machine is started once for the suite
 * and handed to the engine's Java bridge, and callJava uses it from then on. Before each test the
 * activity is prepared with that test's own private directory and a fixed seed.
 */
#include "engine/java/Java.h"
#include "tests/support/Errors.h"
#include "tests/support/TemporaryRoots.h"

#include <filesystem>
#include <gmock/gmock.h>

using namespace engine;
using namespace engine::java;
using Bytes8 = std::vector<uint8_t>;

namespace {

const std::string KEY = "0123456789abcdef", VECTOR = "fedcba9876543210";

// The activity's classes answer as the game expects it of the phone.
class CallLocal : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        // JavaVMOption takes a non-const char pointer, hence the array. A process can hold only
        // one machine, so it is made per suite, not per test.
        char classes[] = "-Djava.class.path=" ACTIVITY_JAR;
        JavaVMOption option{classes, nullptr};
        JavaVMInitArgs arguments{NATIVE_INTERFACE, 1, &option, JNI_FALSE};
        JavaVM* machine = nullptr;
        void* environment = nullptr;
        ASSERT_EQ(JNI_OK, JNI_CreateJavaVM(&machine, &environment, &arguments));
        load(machine);
    }
    // In these signatures S marks a string argument, although in plain JNI it means a short.
    void SetUp() override { callJava("quorvelline", "prepare", "(SJ)V", roots.privateDirectory, 1); }

    template <class... A>
    static std::string text(const char* method, const char* signature, A&&... arguments)
    {
        return callJava<std::string>("CallLocal", method, signature, std::forward<A>(arguments)...);
    }
    // Mode 0 encrypts and 1 decrypts; a failure comes back as an empty vector.
    static Bytes8 crypt(int mode, const Bytes8& data, const std::string& key, const std::string& vector)
    {
        return callJava<Bytes8>("CallLocal", "crypt", "(I[BSS)[B", mode, data, key, vector);
    }

    TemporaryRoots roots;
};

}

TEST_F(CallLocal, DigestsBytesAndFiles)
{
    const std::string file = roots.put(roots.privateDirectory + "a", "abc");
    EXPECT_EQ("900150983cd24fb0d6963f7d28e17f72", text("procMD5", "(S)S", file));
    EXPECT_EQ("", text("procMD5", "(S)S", file + "missing"));
    // Only the first three bytes count, so "abcd" gives the digest of "abc". This overload returns
    // nothing, and getMD5 fetches the result.
    callJava("CallLocal", "procMD5", "([BI)V", Bytes8{'a', 'b', 'c', 'd'}, 3);
    EXPECT_EQ("900150983cd24fb0d6963f7d28e17f72", text("getMD5", "()S"));
}

TEST_F(CallLocal, EncryptsWithChainedAndPaddedBlocks)
{
    const Bytes8 plain(16, 'x');
    const Bytes8 secret = crypt(0, plain, KEY, VECTOR);
    // Padding is added even to a full block, so 16 bytes grow to 32.
    EXPECT_EQ(32u, secret.size());
    EXPECT_EQ(plain, crypt(1, secret, KEY, VECTOR));
    // Three bytes are no whole block and cannot be decrypted.
    EXPECT_TRUE(crypt(1, {1, 2, 3}, KEY, VECTOR).empty());
    EXPECT_TRUE(crypt(0, plain, "short", VECTOR).empty());
}

TEST_F(CallLocal, EncodesAndNamesTheDevice)
{
    // Form encoding: a space becomes "+", so a real plus must be written as %2B.
    EXPECT_EQ("%E6%88%BB+%2B%26", text("urlEncode", "(S)S", "戻 +&"));
    EXPECT_EQ("戻 +&", text("urlDecode", "(S)S", "%E6%88%BB+%2B%26"));

    const std::string uuid = text("generateUUID", "()S");
    // The fixed 4 and the [89ab] digit are the version and variant marks of a random UUID.
    EXPECT_THAT(uuid, testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_NE(uuid, text("generateUUID", "()S"));
    SetUp();
    EXPECT_EQ(uuid, text("generateUUID", "()S")) << "the seed repeats it";
}

TEST_F(CallLocal, DeletesOnlyBelowThePrivateDirectory)
{
    const std::string inside = roots.privateDirectory;
    for (const char* file : {"data/100/a", "division/b", "files/c", "other/d"})
        roots.put(inside + file, "x");
    const std::string outside = roots.put(roots.folder + "outside/e", "x");
    // The link lies inside the private directory but leads out of it, so comparing the path's
    // beginning would not be enough.
    std::filesystem::create_directory_symlink(roots.folder + "outside", inside + "link");

    callJava("CallLocal", "deleteFiles", "()V");
    callJava("CallLocal", "deleteDivision", "()V");
    callJava("CallLocal", "deleteDir", "(S)V", inside + "other");
    callJava("CallLocal", "deleteDir", "(S)V", inside + "missing");
    EXPECT_FALSE(std::filesystem::exists(inside + "data"));
    EXPECT_FALSE(std::filesystem::exists(inside + "division"));
    EXPECT_FALSE(std::filesystem::exists(inside + "other"));
    EXPECT_TRUE(std::filesystem::exists(inside + "files/c"));

    // The directory itself, its parent, a path that climbs out and the link must all be refused.
    for (const std::string& folder : {inside, inside + "..", inside + "files/../../outside", inside + "link"})
        callJava("CallLocal", "deleteDir", "(S)V", folder);
    EXPECT_TRUE(std::filesystem::exists(outside));
    EXPECT_TRUE(std::filesystem::exists(inside + "files/c"));
    // One error for each of the four refusals; the missing folder above adds none.
    EXPECT_EQ(4u, takeErrors().size());
}
