/*
 * Tests the server through real HTTP requests: accounts and signatures, storage, counters, file
 * downloads, and the faults that a test can order. Each test gets a server of its own in temporary
 * folders, with a fixed clock that moves only when the test sets it. Most register a small handler
 * such as countCalls, call it as a signed-up player and read from the counter whether a request
 * did its work and whether that was kept. Where a reply is held back, the request runs on a second
 * thread, and the test waits for awaitHeld() before it goes on.
 */
#include "server/Server.h"
#include "engine/core/Text.h"
#include "tests/server/Visit.h"
#include "tests/support/Errors.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <future>

using namespace server;

namespace {

// The device that signs by default; the other one plays a stranger or a renewed id.
const std::string DEVICE = "0f8fad5b-d9cb-469f-a165-70867728950e";
const std::string OTHER_DEVICE = "7c9e6679-7425-40de-944b-e07fc1f90ae7";

class GameServer : public testing::Test {
protected:
    void SetUp() override { start(); }

    void start()
    {
        // The old server has to be gone before the new one opens the same folder. Accounts survive
        // this, but handlers do not, so a test registers them again after start().
        server.reset();
        server = std::make_unique<Server>(Server::Options{roots.folder + "state", roots.folder + "files", 0});
        // In milliseconds. Expected times in the tests are counted from here.
        server->setTime(1'700'000'000'000);
    }

    httplib::Result post(const std::string& path, const std::string& body, const std::string& userId,
        const std::string& device = DEVICE, httplib::Headers more = {})
    {
        return signedPost(*server, path, body, userId, device, std::move(more));
    }

    // A failed connection or an unreadable body gives an empty object, whose result code reads as
    // 0 and so matches none of the expected ones.
    JsonObject call(const std::string& path, const std::string& userId, const std::string& device = DEVICE,
        httplib::Headers more = {})
    {
        const httplib::Result result = post(path, "{}", userId, device, std::move(more));
        Json reply;
        if (result)
            picojson::parse(reply, result->body);
        return reply.is<JsonObject>() ? reply.get<JsonObject>() : JsonObject();
    }

    std::string signUp() { return member<std::string>(call(SIGN_UP, ""), "usrId"); }

    // Returns once that many replies are held.
    void awaitHeld(int count)
    {
        // Waits without a limit for exactly this number, so a reply that is never held hangs the
        // test.
        while (server->heldReplies() != count)
            std::this_thread::yield();
    }

    // Declared before the server, and so destroyed after it: the folders outlive their user.
    TemporaryRoots roots;
    std::unique_ptr<Server> server;
};

// The count lives in the account's state, so it tells both that the handler ran and that its
// change was stored. A missing count reads as 0, which makes the first call return 1.
JsonObject countCalls(User& user, const Call&)
{
    const double calls = member<double>(user.state, "calls") + 1;
    user.state["calls"] = Json(calls);
    return {{"calls", Json(calls)}};
}

// An object in an object, so many of them.
std::string nest(int levels)
{
    // nest(3) gives {"a":{"a":{}}}. Levels must be at least 1, or the length of the closing part
    // would wrap around.
    std::string text;
    for (int i = 1; i < levels; ++i)
        text += "{\"a\":";
    return text + "{}" + std::string(levels - 1, '}');
}

double resultCode(const JsonObject& reply)
{
    return member<double>(reply, "result_code");
}

}

TEST(Envelope, SignsAndHidesAsTheGameDoes)
{
    // Made with sha1sum.
    EXPECT_EQ("eb2dcafefd1cffe571fc0e9acc583deca9a7c084", signature("u", "http://h/p", "{}", ""));
    // The last argument is the user id, empty before the sign-up; it changes the signature
    // although the rest is the same.
    EXPECT_EQ("9b27179df89c6a05b55edcedd6b120014c346ef0", signature("u", "http://h/p", "{}", "123456789"));

    EXPECT_EQ(DEVICE, unscramble(scramble(DEVICE)));
    // An empty text survives the round trip, while a text that scramble() did not make yields no
    // value at all. The two must stay distinct.
    EXPECT_EQ("", unscramble(scramble("")));
    for (const std::string text : {"", "123456789", "0000", "00010123456789abcdef", "ffff0123456789abcdef"})
        EXPECT_EQ(std::nullopt, unscramble(text)) << text;
}

TEST_F(GameServer, MakesAnAccountAndKnowsItAfterARestart)
{
    const std::string id = signUp();
    EXPECT_EQ(9u, id.size());
    // The same device may sign up twice and gets two accounts.
    EXPECT_NE(id, signUp());

    server->answer("test/count", countCalls);
    EXPECT_EQ(1, member<double>(call("test/count", id), "calls"));
    start();
    server->answer("test/count", countCalls);
    const JsonObject reply = call("test/count", id);
    EXPECT_EQ(2, member<double>(reply, "calls"));
    EXPECT_EQ(1, resultCode(reply));
    // The reply counts in seconds, the server's clock in milliseconds.
    EXPECT_EQ(1'700'000'000, member<double>(reply, "servertime"));
}

TEST_F(GameServer, AnswersOnlyWhoSignsAsTheAccountsDevice)
{
    const std::string id = signUp();
    server->answer("test/count", countCalls);

    // A wrong device, no id, an unknown id and an id shaped like a path all get the same code, so
    // the reply does not tell which accounts exist.
    EXPECT_EQ(4, resultCode(call("test/count", id, OTHER_DEVICE)));
    EXPECT_EQ(4, resultCode(call("test/count", "")));
    EXPECT_EQ(4, resultCode(call("test/count", "100009999")));
    EXPECT_EQ(4, resultCode(call("test/count", "../../etc")));
    EXPECT_EQ(1, resultCode(call("test/count", id)));
    EXPECT_EQ(4, resultCode(call(SIGN_UP, "", ""))) << "an empty device id is no secret";
}

TEST_F(GameServer, TakesANewDeviceIdOnceAndOnlyWhenItHasAskedForOne)
{
    const std::string id = signUp();
    // Signs with one device id and offers the other in the header.
    const auto renew = [&](const std::string& path, const std::string& from, const std::string& to) {
        return resultCode(call(path, id, from, {{"Http-Vantrel-Rid", scramble(to)}}));
    };
    EXPECT_EQ(4, renew("load", DEVICE, OTHER_DEVICE));

    // This code is the request for a new id. Before it, the header alone gets a 4, even with the
    // right signature.
    server->refuse("tool/boot", 49);
    EXPECT_EQ(49, resultCode(call("tool/boot", id)));
    // The boot call does not take the new id, and neither does an empty id count; both leave the
    // offer open for the next line.
    EXPECT_EQ(4, renew("tool/boot", DEVICE, OTHER_DEVICE));
    EXPECT_EQ(4, renew("load", DEVICE, ""));
    EXPECT_EQ(1, renew("load", DEVICE, OTHER_DEVICE)); // The old one signs the request that brings the new one.
    EXPECT_EQ(4, resultCode(call("tool/boot", id, DEVICE)));
    // The current id signs correctly here, but the one change has been used up.
    EXPECT_EQ(4, renew("load", OTHER_DEVICE, DEVICE));
    EXPECT_EQ(1, resultCode(call("tool/boot", id, OTHER_DEVICE)));
}

TEST_F(GameServer, KeepsACallWholeOrNotAtAll)
{
    const std::string id = signUp(), other = signUp();
    // Changes two accounts in one call, so that a half-stored call would show in either counter.
    const auto countBoth = [=](User& user, const Call& call) {
        countCalls(*call.accounts.find(other), call);
        return countCalls(user, call);
    };
    server->answer("test/count", countCalls);
    server->answer("test/both", countBoth);
    // The comma runs the work first and then returns the refusal, so there is something to undo.
    server->answer("test/refused", [=](User& user, const Call& call) { return countBoth(user, call), refusal(5); });
    // at() throws on the empty object, again after the work is done.
    server->answer("test/thrown",
        [=](User& user, const Call& call) { return countBoth(user, call), JsonObject().at("").get<JsonObject>(); });
    EXPECT_EQ(5, resultCode(call("test/refused", id)));
    EXPECT_EQ(500, post("test/thrown", "{}", id)->status);

    SQLite::Database file(roots.folder + "state/accounts.db", SQLite::OPEN_READWRITE);
    // Lets the caller's row through and stops any other, so test/both fails with one of its two
    // accounts possibly written. FAIL does not roll back by itself; the server has to do that.
    file.exec("CREATE TRIGGER blocked BEFORE INSERT ON users WHEN NEW.id <> '" + id
              + "' BEGIN SELECT RAISE(FAIL, 'full'); END");
    EXPECT_EQ(500, post("test/both", "{}", id)->status);
    EXPECT_EQ(500, post(SIGN_UP, "{}", "")->status);
    file.exec("DROP TRIGGER blocked");
    // From the thrown handler, the blocked call and the blocked sign-up. A refusal is an ordinary
    // answer and logs nothing.
    EXPECT_EQ(3u, engine::takeErrors().size());

    // A first call, as far as the account knows: nothing of the failed ones was kept.
    EXPECT_EQ(1, member<double>(call("test/both", id), "calls"));
    // One from test/both just above and one from this call.
    EXPECT_EQ(2, member<double>(call("test/count", other), "calls"));
}

TEST_F(GameServer, SharesItsProfileWithAnotherServerAndTakesOverOldFiles)
{
    // An account in the older form, one JSON file named after the id. Its count of 4 makes 5 the
    // next.
    roots.put(roots.folder + "state/100000007.json", R"({"device": ")" + DEVICE + R"(", "state": {"calls": 4}})");
    // Moved out so that start() does not end it; from here two servers share one folder.
    std::unique_ptr<Server> first = std::move(server);
    start();
    for (const int expected : {5, 6, 7}) {
        // Alternates between the two, so each has to see the count that the other has just stored.
        std::swap(server, first);
        server->answer("test/count", countCalls);
        EXPECT_EQ(expected, member<double>(call("test/count", "100000007"), "calls"));
    }
    // New ids go on after the one taken over from the file.
    EXPECT_EQ("100000008", signUp());
}

TEST_F(GameServer, LeavesADamagedAccountAsItIs)
{
    const std::string id = signUp(), other = signUp();
    // Looks at the damaged account from another player's call, where it has to count as absent
    // rather than make that call fail.
    server->answer("test/look", [=](User&, const Call& call) {
        return numbers({{"others", call.accounts.findOther(id) ? 1 : 0}});
    });
    SQLite::Database file(roots.folder + "state/accounts.db", SQLite::OPEN_READWRITE);
    // Reads past the server, straight from the table.
    const auto state = [&] { return file.execAndGet("SELECT state FROM users WHERE id = " + id).getString(); };
    const std::string whole = state();
    // Any byte can be hit; one that ends the object early leaves a text that begins well.
    for (const size_t at : {size_t{0}, whole.find(',')}) {
        // Starts from the whole text each time, so exactly one byte is wrong: first the opening
        // brace, then the first comma, where the object now closes too early.
        std::string damaged = whole;
        damaged[at] = '}';
        SQLite::Statement write(file, "UPDATE users SET state = ? WHERE id = " + id);
        write.bind(1, damaged);
        write.exec();
        EXPECT_EQ(500, post("tool/boot", "{}", id)->status);
        EXPECT_EQ(1u, engine::takeErrors().size());
        EXPECT_EQ(0, number(call("test/look", other), "others"));
        // Neither the failed call nor the look from outside may overwrite the row, or what could
        // still be rescued would be lost.
        EXPECT_EQ(damaged, state());
    }
}

TEST_F(GameServer, AnswersARepeatedRequestWithoutActingAgain)
{
    const std::string id = signUp();
    // Only triggertime decides whether a request is a repeat. The second case differs in hint and
    // still gets the first reply; the third has a new time and counts on to 2. The cases depend on
    // their order.
    server->answer("test/count", once(countCalls, {"triggertime"}));
    const struct {
        const char *body, *reply;
    } cases[] = {{R"({"triggertime": 1})", R"("calls":1)"}, {R"({"triggertime": 1, "hint": 2})", R"("calls":1)"},
        {R"({"triggertime": 2})", R"("calls":2)"}};
    for (const auto& c : cases)
        EXPECT_THAT(post("test/count", c.body, id)->body, testing::HasSubstr(c.reply)) << c.body;
}

TEST_F(GameServer, AnswersABodyOfAnyShapeWithAResultCode)
{
    const std::string id = signUp();
    const std::string nested = nest(99);
    // An array, an object cut short, brackets 200,000 deep, and a well-formed object that is
    // merely nested too deeply.
    for (const std::string& body : {std::string("[]"), std::string("{"), std::string(200'000, '['), nested})
        EXPECT_THAT(post("tool/boot", body, id)->body, testing::HasSubstr(R"("result_code":3)"));
    // The same broken body as before, but the signature is checked first, so the code is 4 instead
    // of 3.
    EXPECT_THAT(post("tool/boot", "{", id, OTHER_DEVICE)->body, testing::HasSubstr(R"("result_code":4)"))
        << "a stranger's is not read";
}

TEST_F(GameServer, StoresNoAccountThatItCouldNotReadAgain)
{
    const std::string id = signUp();
    server->answer("test/count", countCalls);
    // The handler itself succeeds; the state it leaves is what the server has to reject when it
    // stores the account.
    server->answer("test/nest", [](User& user, const Call&) {
        picojson::parse(user.state["nested"], nest(100));
        return JsonObject();
    });
    EXPECT_EQ(500, post("test/nest", "{}", id)->status);
    EXPECT_EQ(1u, engine::takeErrors().size());
    // The stored account is still the earlier, readable one.
    EXPECT_EQ(1, resultCode(call("test/count", id)));
}

TEST_F(GameServer, TakesRequestsAsLargeAsTheGamesAndNoLargerOnes)
{
    const std::string id = signUp();
    server->answer("test/count", countCalls);
    // The sizes used are 2,097,152 and 5,242,880 characters, plus 12 for the JSON around them.
    const auto padded = [](size_t size) { return "{\"text\": \"" + std::string(size, 'x') + "\"}"; };
    EXPECT_EQ(200, post("test/count", padded(2 << 20), id)->status);

    const std::string large = padded(5 << 20);
    const auto whole = post("test/count", large, id);
    // The server may close the connection while the client is still sending, and then there is no
    // status to read.
    EXPECT_TRUE(!whole || whole->status == 413);
    // In pieces, so that the server is not told how many will come.
    const std::string url = "http://" + server->address() + "/test/count";
    // Signed correctly by hand, so that the signature cannot be the reason for the refusal.
    const httplib::Headers headers{
        {"Http-Vantrel-Id", id}, {"Http-Vantrel-Param", "=====" + signature(DEVICE, url, large, id)}};
    // Sends up to 65,536 bytes at a time; the last piece holds the 12 bytes left over after 80
    // full ones.
    const auto sendPieces = [&](size_t offset, httplib::DataSink& sink) {
        sink.write(large.data() + offset, std::min<size_t>(large.size() - offset, 1 << 16));
        if (offset + (1 << 16) >= large.size())
            sink.done();
        return true;
    };
    const auto pieces = clientOf(*server).Post("/test/count", headers, sendPieces, "application/json; charset=utf-8");
    // Status 411 asks for a length, which a body sent in pieces does not announce.
    EXPECT_TRUE(!pieces || pieces->status == 411);
    // The small request counted 1 and this one counts 2, so neither large one reached the handler.
    EXPECT_EQ(2, member<double>(call("test/count", id), "calls"));
}

TEST_F(GameServer, KeepsTheAccountsFromOtherUsersOfTheMachine)
{
    using std::filesystem::perms;
    const auto modeOf = [&](const char* name) { return std::filesystem::status(roots.folder + name).permissions(); };
    signUp();
    EXPECT_EQ(perms::owner_all, modeOf("state"));
    // Loosens the rights on purpose; the restart has to tighten them on a file that already
    // exists.
    std::filesystem::permissions(roots.folder + "state/accounts.db", perms{0644});
    start();
    signUp();
    EXPECT_EQ(perms{0600}, modeOf("state/accounts.db"));
}

// Its port is taken, so it ends in any case.
TEST_F(GameServer, AProgramOfItsOwnFindsItsWorldAndDoesNotStartWithoutOne)
{
    // Runs the program in the temporary folder and returns up to 1000 bytes of its output, errors
    // included. The exit status must be 1 each time, so only the text tells the reasons apart.
    const auto run = [&](const std::string& options) {
        const std::string program = "cd '" + roots.folder + "' && '" SERVER_PROGRAM "' --port ";
        FILE* const output = popen((program + std::to_string(server->port()) + options + " 2>&1").c_str(), "r");
        std::string text(1000, '\0');
        text.resize(std::fread(text.data(), 1, text.size(), output));
        EXPECT_EQ(1, WEXITSTATUS(pclose(output))) << text;
        return text;
    };
    // Without the option it finds a world and gets as far as the taken port.
    EXPECT_THAT(run(""), testing::HasSubstr("cannot be used"));
    const std::string file = roots.folder + "world";
    // Nothing, a document cut short, no master, the wrong type at the top and in master, and a
    // quest that is no object. Each has to stop the program before it tries the port.
    for (const char* world :
        {"", "{\"master\": {", "{}", "[]", "{\"master\": 1}", "{\"master\": {\"quest_data\": {\"Q1\": 1}}}"}) {
        roots.put(file, world);
        EXPECT_THAT(run(" --world '" + file + "'"), testing::HasSubstr("holds no world")) << world;
    }
}

TEST_F(GameServer, CountersGrowUpToTheirMaximum)
{
    const std::string id = signUp();
    // Starts with stamina 10 of 50, counted from the present second, and with orbs already full.
    server->answer("test/spend", [](User& user, const Call& call) {
        Json state;
        picojson::parse(state, R"({"player": {"stamina": 10, "staminaMax": 50, "orb": 3, "orbMax": 3}})");
        user.state["savedata"] = state;
        user.state["counted"] = Json(JsonObject{{"stamina", Json(static_cast<double>(call.now))}});
        return JsonObject();
    });
    call("test/spend", id);
    server->answer("test/look", [](User&, const Call&) { return JsonObject(); });

    // A point takes 300 seconds and each case goes on from the one before. At 601 two points are
    // due, so stamina is 12 and the count runs on from 600. When the clock goes back, stamina
    // stays and the count restarts there. 400 seconds later one more point makes 13, counted from
    // -86100. The long wait up to 12000 would give 327 points but stops at 50.
    const struct {
        int seconds, stamina, since;
    } cases[] = {{299, 10, 0}, {601, 12, 600}, {-86400, 12, -86400}, {-86000, 13, -86100}, {12000, 50, 12000},
        {-86400, 50, -86400}};
    for (const auto& c : cases) {
        server->setTime((1'700'000'000ll + c.seconds) * 1000);
        const JsonObject reply = call("test/look", id);
        EXPECT_EQ(c.stamina, member<double>(reply, "apiexecutedstamina")) << c.seconds;
        EXPECT_EQ(1'700'000'000 + c.since, member<double>(reply, "staminaheal_time")) << c.seconds;
        EXPECT_EQ(3, member<double>(reply, "apiexecuted_orb")) << c.seconds;
    }
}

TEST_F(GameServer, ServesFilesAndNothingBesideThem)
{
    roots.put(roots.folder + "files/dl/master.bin", "master");
    roots.put(roots.folder + "files/notes/index.html", "page");
    // Really exists next to the served folder, so a 404 below means that the path was refused, not
    // that there was nothing to find.
    roots.put(roots.folder + "secret", "secret");
    httplib::Client client = clientOf(*server);

    // A path below the folder that names no file, with or without a query, gets the folder's page.
    for (const char* path : {"/notes/", "/notes/7?uid=1"}) {
        EXPECT_EQ("page", client.Get(path)->body) << path;
        EXPECT_EQ("text/html; charset=utf-8", client.Get(path)->get_header_value("Content-Type")) << path;
    }
    EXPECT_EQ("master", client.Get("/dl/master.bin")->body);
    // Files are served for POST as well as for GET.
    EXPECT_EQ("master", client.Post("/dl/master.bin")->body);
    for (const char* path :
        {"/dl/none", "/dl", "/", "/../secret", "/dl/../../secret", "/%2e%2e/secret", "//etc/passwd"})
        EXPECT_EQ(404, client.Get(path)->status) << path;
}

// A thousand ranges would be a thousand copies in one reply.
TEST_F(GameServer, HandsOutFilesWholeOnly)
{
    roots.put(roots.folder + "files/dl/master.bin", "master");
    // Even a single valid range is turned down; the second asks for the six bytes twice.
    for (const char* ranges : {"bytes=0-0", "bytes=0-5,0-5"})
        EXPECT_EQ(416, clientOf(*server).Get("/dl/master.bin", {{"Range", ranges}})->status) << ranges;
}

TEST_F(GameServer, ListsArchivesAndServesThemInParts)
{
    const std::string id = signUp();
    // Large enough to be split into three parts.
    const std::string archive(700'000, 'x');
    const std::string file = roots.put(roots.folder + "files/assets/pictures.zip", archive);
    // The boot reply carries the list; the first entry describes the only archive.
    const auto listed = [&] {
        const JsonObject reply = call("tool/boot", id);
        return member<picojson::array>(member<JsonObject>(reply, "assetsList"), "files").at(0).get<JsonObject>();
    };
    const JsonObject first = listed();
    EXPECT_EQ("pictures", member<std::string>(first, "f"));
    EXPECT_EQ(archive.size(), member<double>(first, "s"));
    EXPECT_EQ(digest("MD5", archive), member<std::string>(first, "h"));

    httplib::Client client = clientOf(*server);
    std::string joined;
    // Parts count from 1. Joined in order they must give the archive byte for byte, while 000 and
    // 004 do not exist.
    for (int part = 1; part <= 3; ++part)
        joined += client.Get(engine::format("/dl/010000/a/pictures_%03d.zip", part))->body;
    EXPECT_TRUE(joined == archive);
    for (const char* path : {"pictures_000", "pictures_004", "none_001", "../assets/pictures_001"})
        EXPECT_EQ(404, client.Get(std::string("/dl/010000/a/") + path + ".zip")->status) << path;

    roots.put(file, "newer");
    // Two writes in quick succession could carry the same time, so it is set a second ahead to
    // make the change certain to show in the version.
    std::filesystem::last_write_time(file, std::filesystem::last_write_time(file) + std::chrono::seconds(1));
    EXPECT_GT(member<double>(listed(), "v"), member<double>(first, "v"));
    EXPECT_EQ(5, member<double>(listed(), "s"));
}

TEST_F(GameServer, HeldRepliesWaitWithTheirWorkDone)
{
    const std::string id = signUp();
    server->answer("test/count", countCalls);
    server->hold("test/count");
    // The call blocks until its reply is released, so it needs a thread of its own.
    auto held = std::async(std::launch::async, [&] { return call("test/count", id); });
    awaitHeld(1);

    // Getting 2 shows that the held call had already counted, and that the hold applies to one
    // reply only.
    EXPECT_EQ(2, member<double>(call("test/count", id), "calls")) << "others go on";
    server->release("test/count");
    EXPECT_EQ(1, member<double>(held.get(), "calls"));
    EXPECT_EQ(0, server->heldReplies());
}

TEST_F(GameServer, LateRepliesFollowTheServersClock)
{
    const std::string id = signUp();
    server->answer("test/late", countCalls);
    server->answer("test/other", countCalls);

    server->delay("test/late", 2);
    auto late = std::async(std::launch::async, [&] { return call("test/late", id); });
    awaitHeld(1);
    // One millisecond short of the two seconds, so the reply still waits.
    server->setTime(1'700'000'001'999);
    EXPECT_EQ(1, server->heldReplies());
    server->setTime(1'700'000'002'000);
    // Already 0 when setTime() returns; no further wait is needed.
    EXPECT_EQ(0, server->heldReplies());
    EXPECT_EQ(1, resultCode(late.get()));

    server->reorder("test/late");
    auto overtaken = std::async(std::launch::async, [&] { return call("test/late", id); });
    awaitHeld(1);
    // The reply that overtakes. The held one also needs the clock to move on, here by 16
    // milliseconds.
    call("test/other", id);
    EXPECT_EQ(1, server->heldReplies()) << "still in the same frame";
    server->setTime(1'700'000'002'016);
    EXPECT_EQ(1, resultCode(overtaken.get()));
}

TEST_F(GameServer, CutsFailsAndRefusesOneReply)
{
    const std::string id = signUp();
    server->answer("test/count", countCalls);

    // Faults for the same path queue up and are used one per request, in the order in which they
    // were set.
    server->fail("test/count", 503);
    server->refuse("test/count", 40);
    server->cut("test/count");
    EXPECT_EQ(503, post("test/count", "{}", id)->status);
    EXPECT_EQ(40, resultCode(call("test/count", id)));
    EXPECT_FALSE(post("test/count", "{}", id));
    // The 503 and the refusal come before the handler; the cut comes after it, so the count stands
    // at 1 before this call.
    EXPECT_EQ(2, member<double>(call("test/count", id), "calls")) << "only the cut call did its work";
    EXPECT_THAT(post("test/count", "no object", id)->body, testing::HasSubstr(R"("result_code":3)"));
}

TEST_F(GameServer, LosesRepliesUntilTheConnectionIsGoodAgain)
{
    const std::string id = signUp();
    server->answer("test/count", countCalls);

    // With 100 no reply is spared, but which way it gets lost is left open: late, cut off or as a
    // status 500.
    server->loseReplies(100);
    auto unlucky = std::async(std::launch::async, [&] { return post("test/count", "{}", id); });
    bool cameLate = false;
    while (unlucky.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) {
        // A late reply waits for the server's clock, which stands still here. It is moved far
        // ahead, and only once, so that the request can end.
        if (server->heldReplies() > 0 && !std::exchange(cameLate, true))
            server->setTime(4'000'000'000'000);
    }
    const auto reply = unlucky.get();
    EXPECT_TRUE(cameLate || !reply || reply->status == 500);

    server->loseReplies(0);
    EXPECT_EQ(1, resultCode(call("test/count", id)));
}

TEST_F(GameServer, EndsWithRepliesHeldAndRefusesATakenPort)
{
    const std::string id = signUp();
    server->answer("test/count", countCalls);
    server->hold("test/count");
    auto held = std::async(std::launch::async, [&] { return post("test/count", "{}", id).error(); });
    awaitHeld(1);

    // A taken port does not throw: the server reports port 0 and logs one error.
    EXPECT_EQ(0, Server({roots.folder + "other", roots.folder + "files", server->port()}).port());
    EXPECT_EQ(1u, engine::takeErrors().size());
    // Must return although a reply is still held; the waiting client then gets a connection error
    // instead of an answer.
    server.reset();
    EXPECT_NE(httplib::Error::Success, held.get());
}
