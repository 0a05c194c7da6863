/*
 * Calls Java methods by class, name and a short signature, and calls a native function the way
 * Java would. The first test needs a process without a machine, so it stands ahead of the
 * WithMachine tests, whose suite starts a real one and keeps it. Replaced methods, recorded calls
 * and the log are shared by the process: SetUp empties the latter two, and a test that replaces a
 * method clears the replacement itself.
 */
#include "engine/java/Java.h"
#include "engine/core/Log.h"
#include "tests/support/Errors.h"

#include <gmock/gmock.h>
#include <thread>

using namespace engine;
using namespace engine::java;

namespace {

// One for the whole program: a process cannot make a second one.
class WithMachine : public testing::Test {
protected:
    // Runs once, before the suite's first test; the machine is never destroyed.
    static void SetUpTestSuite()
    {
        JavaVMInitArgs arguments{};
        arguments.version = NATIVE_INTERFACE;
        JavaVM* machine = nullptr;
        void* environment = nullptr;
        ASSERT_EQ(JNI_OK, JNI_CreateJavaVM(&machine, &environment, &arguments));
        // 65540 is 0x00010004, the number JNI gives to its version 1.4.
        EXPECT_EQ(65540, load(machine));
    }

    void SetUp() override
    {
        clearLog();
        // Called only to empty the list, so that a test counts its own calls.
        takeCalls();
    }
};

// The percent codes in the answer show the exact UTF-8 bytes of the text that reached Java. In the
// signature, S is short for String.
std::string encode(std::string_view text)
{
    return callJava<std::string>("java/net/URLEncoder", "encode", "(SS)S", text, "UTF-8");
}

}

TEST(Java, WithoutAMachineOnlyReplacedMethodsAnswer)
{
    // A call that cannot be made answers with the empty value of its type.
    EXPECT_EQ("", callJava<std::string>("CallLocal", "getVersionString", "()S"));
    replaceMethod("CallLocal", "getVersionString", [](const auto&) { return std::string("1.2.3"); });
    EXPECT_EQ("1.2.3", callJava<std::string>("CallLocal", "getVersionString", "()S"));
    clearReplacements();
    EXPECT_EQ("", callJava<std::string>("CallLocal", "getVersionString", "()S"));
}

TEST_F(WithMachine, CarriesTextsBeyondTheBasicPlane)
{
    // The last character lies beyond the basic plane: two units in Java, but four bytes in UTF-8.
    // JNI's own modified UTF-8 would make six bytes of it.
    EXPECT_EQ("%E6%88%BB%E3%82%8B%F0%A9%B8%BD", encode("戻る𩸽"));
    EXPECT_EQ("戻る𩸽", callJava<std::string>("java/net/URLDecoder", "decode", "(SS)S", encode("戻る𩸽"), "UTF-8"));
    const std::string withZero("a\0b", 3);
    EXPECT_EQ("a%00b", encode(withZero));
    // Half a surrogate pair has no UTF-8 form and becomes U+FFFD, the bytes EF BF BD.
    EXPECT_EQ("\xEF\xBF\xBD", callJava<std::string>("java/lang/Character", "toString", "(I)S", 0xD800));
}

TEST_F(WithMachine, PassesAndAnswersEveryType)
{
    EXPECT_EQ(-7, callJava<int>("java/lang/Integer", "parseInt", "(S)I", "-7"));
    // 2^40 does not fit 32 bits, so it must travel whole both ways. The plain 5 is widened to the
    // J of the signature.
    EXPECT_EQ(int64_t{1} << 40, callJava<int64_t>("java/lang/Math", "max", "(JJ)J", int64_t{1} << 40, 5));
    EXPECT_EQ(2.5, callJava<double>("java/lang/Math", "abs", "(D)D", -2.5));
    EXPECT_EQ(2.5f, callJava<float>("java/lang/Math", "abs", "(F)F", -2.5f));
    EXPECT_TRUE(callJava<bool>("java/lang/Boolean", "logicalXor", "(ZZ)Z", true, false));
    // Java's bytes are signed, so 255 passes through as -1 and must come back as 255.
    const std::vector<uint8_t> bytes{3, 0, 255};
    EXPECT_EQ(bytes, (callJava<std::vector<uint8_t>>("java/util/Arrays", "copyOf", "([BI)[B", bytes, 3)));
}

TEST_F(WithMachine, AnswersNothingForWhatIsMissingOrThrows)
{
    EXPECT_EQ("", callJava<std::string>("NoSuchClass", "name", "()S"));
    EXPECT_FALSE(callJava<bool>("java/lang/Integer", "noSuchMethod", "()Z"));
    // A missing class or method is no error and leaves no line.
    EXPECT_TRUE(recentLog().empty());

    EXPECT_EQ(0, callJava<int>("java/lang/Integer", "parseInt", "(S)I", "a private word"));
    // The line names the exception and the method but not the message, which would repeat the
    // argument.
    EXPECT_THAT(takeErrors(), testing::ElementsAre("java.lang.NumberFormatException in java/lang/Integer.parseInt"));
    EXPECT_EQ("ok", encode("ok")); // the exception is gone
}

TEST_F(WithMachine, AnyThreadMayCall)
{
    std::string answer;
    // A new thread is unknown to the machine and has to be attached before its first call.
    std::thread([&] { answer = encode("あ"); }).join();
    EXPECT_EQ("%E3%81%82", answer);
}

TEST_F(WithMachine, AMethodCanBeTakenAway)
{
    // A null replacement makes the method answer as if it were missing.
    replaceMethod("java/net/URLEncoder", "encode", nullptr);
    EXPECT_EQ("", encode("a"));
    clearReplacements();
    EXPECT_EQ("a", encode("a"));

    const std::vector<Call> calls = takeCalls();
    // Both calls are recorded, the one taken away and the real one.
    ASSERT_EQ(2u, calls.size());
    EXPECT_EQ("encode", calls[0].method);
    EXPECT_EQ(Value(std::string("a")), calls[0].arguments[0]);
}

// The native is given as a template argument, so it is a plain function and needs a place outside
// the test for its results.
static std::vector<std::string> answers;

static void answered(int code, const std::string& text)
{
    answers.push_back(text + std::to_string(code));
}

TEST_F(WithMachine, ANativeOnAnotherThreadRunsInTheNextFrame)
{
    const Native entry = native<answered>("answered");
    // The signature is derived from the C++ parameters: int gives I, the string S, and no result
    // V.
    EXPECT_EQ("(IS)V", entry.signature);
    // What Java would call: the environment and the class come ahead of the declared arguments.
    const auto call = reinterpret_cast<void (*)(JNIEnv*, jclass, jint, jstring)>(entry.function);

    call(environment(), nullptr, 1, text(environment(), "はい"));
    EXPECT_THAT(answers, testing::ElementsAre("はい1"));
    // The thread and its Java references are gone when runPosted() runs, so the text must have
    // been converted before the call was queued.
    std::thread([&] { call(environment(), nullptr, 2, text(environment(), "いいえ")); }).join();
    EXPECT_EQ(1u, answers.size());
    runPosted();
    EXPECT_THAT(answers, testing::ElementsAre("はい1", "いいえ2"));
}
