/*
 * Tests the local mailbox and the text functions for letters directly, without screens or a
 * server. Small helpers build mail records, feed them in as a batch and read back the ids in
 * order, so that most checks come down to comparing short lists. The mailbox tests cover merging,
 * the limit, expiry, deletion and the file format; the last two tests cover counting, wrapping and
 * cutting text, broken UTF-8 included.
 */
#include "save/MailStore.h"

#include "ccb/scene/friend/MailText.h"
#include "common/Json.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

static constexpr int64_t NOW = 1'700'000'000, TWO_WEEKS = 14 * 24 * 3600;

static picojson::value mail(const std::string& id, int type = MAIL_NOTICE, int64_t time = NOW)
{
    return *json::parse(
        format(R"({"mail_id": "%s", "type": %d, "time": %lld, "text": "", "newmail": 1, "user": {"rank": 1}})",
            id.c_str(), type, static_cast<long long>(time)));
}

static void receive(MailStore& store, const std::vector<picojson::value>& mails)
{
    picojson::object batch;
    // The batch is a map sorted by key, so the zero-padded numbers "0000", "0001" keep the records
    // in the order given.
    for (const picojson::value& record : mails)
        batch.emplace(format("%04zu", batch.size()), record);
    store.receiptLocalMailData(batch);
}

static std::vector<std::string> idsOf(const MailStore& store)
{
    std::vector<std::string> ids;
    for (const picojson::value& record : store.mails())
        ids.push_back(json::text(json::object(record), "mail_id"));
    return ids;
}

TEST(MailStore, PutsABatchInFrontAndAsksOnFromItsNewest)
{
    MailStore store;
    EXPECT_EQ(R"({"count":200})", picojson::value(store.createPostData()).serialize());
    receive(store, {mail("1")});
    // The plain string, the record with a number as id and the known mail "1" are passed over
    // without spoiling the rest. Three mails remain, so 200 - 3 = 197 are asked for.
    receive(store, {mail("3"), json::value("no mail"), *json::parse(R"({"mail_id": 7})"), mail("2"), mail("1")});
    EXPECT_THAT(idsOf(store), ElementsAre("3", "2", "1"));
    EXPECT_EQ(R"({"count":197,"mail_id":"3","receive_time":1700000000})",
        picojson::value(store.createPostData()).serialize());
}

TEST(MailStore, TakesNoBatchOnceItIsFull)
{
    MailStore store;
    for (int id = 1; id < 200; ++id)
        receive(store, {mail(std::to_string(id))});
    // With 199 mails there is still room, so a batch of two goes in whole and makes 201. The next
    // batch is refused, and the count to ask for becomes 200 - 201 = -1.
    receive(store, {mail("201"), mail("200")});
    receive(store, {mail("202")});
    EXPECT_EQ(201, store.getLocalMailDataMailCount());
    EXPECT_EQ("201", json::text(store.createPostData(), "mail_id"));
    EXPECT_EQ(-1, json::integer(store.createPostData(), "count"));
}

TEST(MailStore, KeepsLettersAndWhatIsYoungerThanTwoWeeks)
{
    MailStore store;
    // An age of exactly two weeks is too old and one second less is not. A notice from the future
    // goes as well, while the letter stays despite its age.
    receive(store, {mail("future", MAIL_NOTICE, NOW + 1), mail("young", MAIL_REQUEST, NOW - TWO_WEEKS + 1),
                       mail("old", MAIL_NOTICE, NOW - TWO_WEEKS), mail("letter", MAIL_LETTER, 1)});
    EXPECT_TRUE(store.deleteExpirationTarmLocalMailData(NOW));
    EXPECT_THAT(idsOf(store), ElementsAre("young", "letter"));
}

TEST(MailStore, DeletesOnlyTheReadAndUnprotectedOfOneType)
{
    MailStore store;
    receive(store, {mail("a119", MAIL_LETTER), mail("120", MAIL_LETTER), mail("99", MAIL_LETTER), mail("none")});
    // Compared as numbers: as text, "99" would come after "120".
    EXPECT_EQ("120", store.largestMailId());
    for (const char* id : {"120", "99", "none"})
        store.readLocalMailData(id);
    store.setProtectLocalMailData("99", true);
    EXPECT_TRUE(store.deleteAllReadLocalMailData(MAIL_LETTER));
    // Only "120" goes: "a119" is unread, "99" is protected and "none" is of another type.
    EXPECT_THAT(idsOf(store), ElementsAre("a119", "99", "none"));
}

TEST(MailStore, WritesInvertedJsonAndKnowsEveryCutOfItAsDamage)
{
    const TemporaryRoots roots;
    MailStore store, read;
    receive(store, {mail("1")});
    ASSERT_TRUE(store.flushLocalMailData());
    ASSERT_TRUE(read.loadLocalMailData());
    EXPECT_EQ(store.mails(), read.mails());

    std::string file = files::read(files::writableDirectory() + "002.bin").value();
    // Each shorter beginning of the file must be rejected, the empty one included, and afterwards
    // the store holds none of the mail it had loaded.
    for (size_t length = 0; length < file.size(); ++length)
        EXPECT_FALSE(read.decode(file.substr(0, length))) << length;
    EXPECT_FALSE(read.createPostData().contains("mail_id"));
    // Inverting the bits a second time gives back the plain JSON.
    for (char& byte : file)
        byte = static_cast<char>(~byte);
    EXPECT_THAT(file, testing::StartsWith(R"({"mail_id":"1","maillist":[{)"));
    EXPECT_THAT(file, testing::EndsWith(R"(}],"receive_time":1700000000,"version":1})"));
}

TEST(MailText, CountsCharactersAndLines)
{
    const std::string forty(40, 'x');
    const struct {
        // A byte order mark in front is not counted, a line break counts as a character, and a
        // lone lead byte counts as one.
        std::string text;
        int characters, lines;
    } cases[] = {{"あいう", 3, 1}, {"\xEF\xBB\xBFあいう", 3, 1}, {"a\nb", 3, 2}, {"a\n", 2, 2}, {forty, 40, 1},
        {forty + "\n", 41, 4}, {"a\n" + forty, 42, 3}, {"a\xE3", 2, 1}};
    for (const auto& c : cases) {
        EXPECT_EQ(c.characters, mailText::count(c.text)) << c.text;
        EXPECT_EQ(c.lines, mailText::countReturns(c.text)) << c.text;
    }
}

TEST(MailText, BreaksAndCutsWhateverComes)
{
    const std::string full(19, 'x');
    // Leading and trailing breaks vanish, and \r\n is one break. The full line of 19 characters
    // already ends by itself, so the two breaks after it leave two empty lines.
    EXPECT_THAT(mailText::parseMessage("\n\n" + full + "\r\n\nあ\n"), ElementsAre(full, "", "", "あ"));
    EXPECT_EQ("あい", mailText::title("\nあいう\nえ", 2));
    EXPECT_EQ("a\uFFFD", mailText::title("a\xF0", 12));
    EXPECT_EQ("", mailText::shown("\n"));
    // Even a huge broken text is cut to a bounded number of lines.
    EXPECT_EQ(18, std::ranges::count(mailText::shown(std::string(100'000, '\xE3')), '\n'));
}
