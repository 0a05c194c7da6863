/*
 * Pins down how the value containers and text helpers answer at their edges: indexes out of range,
 * values read as another type, missing keys, another locale and broken UTF-8. Tables set the input
 * beside the expected result, and a loop puts each row through the functions, naming the key or
 * text on failure.
 */
#include "engine/core/Values.h"
#include "engine/core/Text.h"

#include <gtest/gtest.h>

#include <clocale>

using namespace engine;

TEST(Array, KeepsOrderAndReadsNullPastItsEnds)
{
    const PoolScope pool;
    auto* array = Array::create();
    auto *a = String::create("a"), *b = String::create("b"), *c = String::create("c");
    array->append(a);
    array->append(c);
    array->insert(b, 1);
    // An index past the end appends and a negative one inserts at the front, so the order becomes
    // a, a, b, c, c.
    array->insert(c, 99);
    array->insert(a, -1);
    ASSERT_EQ(5, array->count());
    EXPECT_EQ(b, array->at(2));
    EXPECT_EQ(nullptr, array->at(-1));
    EXPECT_EQ(nullptr, array->at(5));
    EXPECT_EQ(nullptr, array->at<Dictionary>(0));
    EXPECT_EQ(0, array->indexOf(a));

    array->remove(a);
    // Objects are compared by identity: this new "a" is not in the array, so nothing goes and the
    // count stays at 4.
    array->remove(String::create("a"));
    array->removeAt(7);
    // Null overwrites the slot without shortening the array, and the last a goes with it.
    array->set(0, nullptr);
    EXPECT_EQ(4, array->count());
    EXPECT_EQ(nullptr, array->at(0));
    EXPECT_EQ(-1, array->indexOf(a));
    array->clear();
    EXPECT_EQ(0, array->count());
    EXPECT_EQ(1, Counting::count(b));
}

TEST(Dictionary, ReadsItsValuesAsTheTypeThatIsAskedFor)
{
    const PoolScope pool;
    auto* dictionary = Dictionary::create();
    dictionary->set("integer", 7);
    dictionary->set("number", 2.75);
    dictionary->set("large", 1.7e12);
    dictionary->set("text", "12.5");
    dictionary->set("word", "many");
    dictionary->set("on", true);
    dictionary->set("yes", "true");

    const struct {
        const char* key;
        int integer;
        double number;
        const char* text;
        bool boolean;
    } cases[] = {
        {"integer", 7, 7, "7", true},
        {"number", 2, 2.75, "2.75", true},
        {"large", INT32_MAX, 1.7e12, "1700000000000", true},
        {"text", 12, 12.5, "12.5", false},
        {"word", -1, -1, "many", false},
        {"on", 1, 1, "none", true},
        {"yes", -1, -1, "true", true},
        {"missing", -1, -1, "none", false},
    };
    // A fraction is cut off (2.75 gives 2), a number too large for int stops at INT32_MAX, and
    // text is parsed if it starts with a number. Where there is no conversion the fallback comes
    // back, as for the text of a boolean.
    for (const auto& c : cases) {
        EXPECT_EQ(c.integer, dictionary->integer(c.key, -1)) << c.key;
        EXPECT_EQ(c.number, dictionary->number(c.key, -1)) << c.key;
        EXPECT_EQ(c.text, dictionary->text(c.key, "none")) << c.key;
        EXPECT_EQ(c.boolean, dictionary->boolean(c.key)) << c.key;
    }
    // Setting null removes the key. The cast picks the overload for objects.
    dictionary->set("on", static_cast<Object*>(nullptr));
    EXPECT_EQ((std::vector<std::string>{"integer", "large", "number", "text", "word", "yes"}), dictionary->keys());
}

TEST(Dictionary, SetsAValueAgainWithoutLosingIt)
{
    const auto dictionary = Ref<Dictionary>::adopt(new Dictionary);
    dictionary->set("a", Ref<Object>::adopt(new String("kept")).get());
    // Old and new value are the same object, so releasing the old one before retaining the new one
    // could destroy it.
    dictionary->set("a", dictionary->get("a"));
    EXPECT_EQ("kept", dictionary->text("a"));
}

TEST(Text, NumbersReadTheSameInEveryLanguageOfTheDevice)
{
    const struct {
        const char* text;
        std::optional<double> number;
    } cases[] = {{"0.5", 0.5}, {" \n-1.5e3 px", -1500}, {"+7", 7}, {"", {}}, {"-", {}}, {"abc", {}}};
    // Copied, because a later setlocale call may overwrite the string it returned.
    const std::string before = std::setlocale(LC_NUMERIC, nullptr);
    std::setlocale(LC_NUMERIC, "de_DE.UTF-8"); // Where the system has it, its point is a comma.
    for (const auto& c : cases)
        EXPECT_EQ(c.number, parseNumber(c.text)) << c.text;
    EXPECT_EQ("0.1", numberText(0.1));
    EXPECT_EQ("-1700000000000", numberText(-1.7e12));
    std::setlocale(LC_NUMERIC, before.c_str());
}

TEST(Text, FormatsWithoutALengthLimit)
{
    const std::string large(100'000, 'x');
    EXPECT_EQ(large + " 炎 042", format("%s %s %03d", large.c_str(), "炎", 42));
}

TEST(Utf8, CountsStepsAndCutsByCharacter)
{
    // The characters take 1, 3, 2, 4 and 1 bytes. length() and cut() count characters, but step()
    // takes a byte position and gives the size of the character there: 3 at position 1, where 炎
    // starts.
    const std::string text = "a炎é😀z";
    EXPECT_EQ(5, utf8::length(text));
    EXPECT_EQ("炎é", utf8::cut(text, 1, 2));
    EXPECT_EQ("😀z", utf8::cut(text, 3, 99));
    EXPECT_EQ("", utf8::cut(text, 5, 1));
    EXPECT_EQ(3, utf8::step(text, 1));
    EXPECT_EQ(0, utf8::step(text, text.size()));
    EXPECT_EQ(text, utf8::encode(utf8::decode(text)));
}

TEST(Utf8, AnInvalidByteIsOneCharacterAndNothingIsReadPastTheEnd)
{
    // Each byte outside a valid sequence counts as one character, so a lone FF before a complete 炎
    // gives 2.
    const struct {
        std::string_view text;
        int length;
    } cases[] = {
        {"\x80", 1},             // a byte from the middle
        {"\xE7\x82", 2},         // cut
        {"\xE7z\x82", 3},        // interrupted
        {"\xC0\xAF", 2},         // longer than it needs to be
        {"\xED\xA0\x80", 3},     // half of a pair
        {"\xF4\x90\x80\x80", 4}, // past the last character
        {"\xFF\xE7\x82\x8E", 2},
    };
    for (const auto& c : cases) {
        // A copy of exactly this size, so that the address checker sees any byte too many.
        const std::vector<char> bytes(c.text.begin(), c.text.end());
        EXPECT_EQ(c.length, utf8::length({bytes.data(), bytes.size()})) << c.text;
        EXPECT_EQ(c.length, static_cast<int>(utf8::decode({bytes.data(), bytes.size()}).size())) << c.text;
    }
}
