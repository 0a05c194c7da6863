/*
 * Starts the game for a new player while the server cuts or empties the replies to sign-up and
 * login check, or while the account's file cannot be written. The tests compare the requests that
 * reached the server with the id that QNCommon holds at the end of the road.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "tests/phone/Road.h"

using namespace engine;

// The server may know a device by now whose player never heard of it, so the next try comes from another one.
TEST_F(Road, EachTryToSignUpHasADeviceIdOfItsOwn)
{
    const auto signUps = watch("tool/signup"), boots = watch("tool/boot");
    server.cut("tool/signup");
    server.cut("tool/boot");
    EXPECT_TRUE(arrives());

    ASSERT_EQ(2u, signUps->size());
    const picojson::object first = json::object(signUps->at(0), "device"),
                           second = json::object(signUps->at(1), "device");
    EXPECT_NE(json::text(first, "device_id"), json::text(second, "device_id"));
    EXPECT_EQ(QNCommon::getUUID(), json::text(second, "device_id"));
    EXPECT_FALSE(json::has(second, "viewer_id"));

    ASSERT_EQ(2u, boots->size());
    // The first call carries 0 and the repeated one 1, both with the same viewer id.
    for (int tries = 0; tries < 2; ++tries) {
        EXPECT_EQ(tries, json::integer(boots->at(tries), "invoker_type", -1));
        EXPECT_EQ(QNCommon::getUserId(), json::text(json::object(boots->at(tries), "device"), "viewer_id"));
    }
}

TEST_F(Road, ASignUpWithoutAnIdIsMadeUpFor)
{
    int signUps = 0;
    const server::Handler signUp = server::allCalls().at("tool/signup");
    server.answer("tool/signup", [&](server::User& user, const server::Call& call) {
        // Only the first call gets the empty object; later ones go to the usual handler, fetched
        // from the table beforehand.
        return ++signUps == 1 ? server::JsonObject() : signUp(user, call);
    });
    EXPECT_TRUE(arrives());
    EXPECT_EQ(9u, QNCommon::getUserId().size());
}

TEST_F(Road, AnAccountThatCannotBeWrittenIsTriedAgain)
{
    const std::string file = roots.privateDirectory + "files/001.bin";
    // A file put below this path makes 001.bin a directory, so nothing can be written there until
    // remove_all clears it.
    roots.put(file + "/in the way", "");
    EXPECT_TRUE(arrives());
    const std::string account = QNCommon::getUserId();
    std::filesystem::remove_all(file);
    // These 360 frames come before the kill, so the game must write the account again by itself,
    // without a new start.
    frames(6 * 60);
    kill();
    launch();
    EXPECT_EQ(account, QNCommon::getUserId());
}
