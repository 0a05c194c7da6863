/*
 * Opens the title screen under changing conditions: schedules for its picture, player ids, early
 * touches, a blocked line and news from the server. The fixture goes there straight through the
 * scene manager, so only the tests that need a player who has been home walk the road first.
 * Clock, user id and touchflg outlive a screen and are therefore set before it opens.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/scene/boot/CCBSceneTitle.h"
#include "common/QNCommon.h"
#include "engine/draw/Texture.h"
#include "engine/io/Archive.h"
#include "engine/ui/Menu.h"
#include "framework/QNHttpClient.h"
#include "tests/phone/Road.h"
#include "tests/support/Find.h"

using namespace engine;

namespace {

class Title : public Road {
public:
    void open()
    {
        CCBSceneManager::sharedCCBSceneManager()->openScene("CCBSceneTitle.ccbi");
        frames(5);
    }
    // The picture that hangs there, or another one.
    bool shows(const std::string& picture) const
    {
        // The texture itself is compared, not a name: the button must show the very one that the
        // cache keeps under this path. Without the button the answer is false.
        const auto* const item = findMember<ImageItem>(stage.scene(), "_ccbMenuItemStart");
        return item && item->normalSprite()->texture() == TextureCache::shared().find(picture);
    }
    void tapPicture() { fingers.tap(Point{160, 240}); }
};

// As the downloads bring it.
std::string scheduleFile(const std::string& json, int lengthError = 0)
{
    // A lengthError of 1 makes the file announce one byte more than the text has.
    const size_t length = json.size() + lengthError;
    std::string file;
    // The length goes in front as four bytes, lowest first: 300 is 0x012C and becomes 2C 01 00 00.
    for (int byte = 0; byte < 4; ++byte)
        file += static_cast<char>(length >> 8 * byte);
    return file + deflate(json);
}

}

TEST_F(Title, ChangesItsPictureByTheSchedule)
{
    static constexpr int64_t NOON = 1'743'390'000; // 31 March 2025, 12:00 in Japan
    static constexpr char USUAL[] = "images/layout/title.png", OTHER[] = "images/layout/door.png",
                          THIRD[] = "images/layout/caption.png";
    // This span ends at the very second of NOON, so the cases that show its picture prove that the
    // end still belongs to it.
    static const std::string DAY = R"("st":"2025/03/31 00:00:00","et":"2025/03/31 12:00:00","key":)";

    // Of two open entries the later one, b, wins, but if its picture does not exist, a stays. A
    // start one second after NOON, a missing end, a wrong length or a file that is no schedule
    // leaves the usual picture.
    const struct {
        std::string file;
        const char* picture;
    } cases[] = {
        {scheduleFile("{\"TT\":{\"a\":{" + DAY + "\"door\"}}}"), OTHER},
        {scheduleFile("{\"TT\":{\"a\":{" + DAY + "\"door\"},\"b\":{" + DAY + "\"caption\"}}}"), THIRD},
        {scheduleFile("{\"TT\":{\"a\":{" + DAY + "\"door\"},\"b\":{" + DAY + "\"no such picture\"}}}"), OTHER},
        {scheduleFile(R"({"TT":{"a":{"st":"2025/03/31 12:00:01","et":"2026/01/01 00:00:00","key":"door"}}})"), USUAL},
        {scheduleFile(R"({"TT":{"a":{"st":"2025/03/31 00:00:00","key":"door"}}})"), USUAL},
        {scheduleFile("{\"TT\":{\"a\":{" + DAY + "\"door\"}}}", 1), USUAL},
        {scheduleFile("[]"), USUAL},
        {"no", USUAL},
        {"", USUAL},
    };
    for (const auto& [file, picture] : cases) {
        SCOPED_TRACE(file.size());
        roots.put(roots.privateDirectory + "data/100/data/condtion.bin", file);
        // Set anew in each round, because the frames of the round before have moved the time on.
        // The wall clock takes milliseconds, the server's clock seconds.
        stage.clock().setWallMilliseconds(NOON * 1000);
        QNCommon::setServerClock(NOON);
        open();
        EXPECT_TRUE(shows(picture));
    }
}

TEST_F(Title, ShowsTheCautionFirstAndThePlayersId)
{
    const struct {
        const char *id, *group;
    } players[] = {{"123456789", "789"}, {"12345678", ""}};
    for (const auto& [id, group] : players) {
        QNCommon::setUserId(id);
        open();
        EXPECT_FALSE(sees("ID:"));
        frames(6 * 60 + 30);
        EXPECT_TRUE(sees("ID:"));
        // True for the id of nine digits and false for the one of eight, whose group is empty.
        EXPECT_EQ(*group != 0, sees("789"));
    }
}

TEST_F(Title, ATouchCutsOnlyTheFirstCautionShort)
{
    // The flag is static, so a touch in an earlier test would still count here. Both openings then
    // get the same 120 frames and the same tap, and only the first shows the id by then.
    CCBSceneTitle::touchflg = false;
    open();
    frames(30);
    tapPicture();
    frames(90);
    EXPECT_TRUE(sees("ID:"));
    open();
    frames(30);
    tapPicture();
    frames(90);
    EXPECT_FALSE(sees("ID:"));
}

TEST_F(Title, ComesAlsoWhenTheLineWasBlockedAtFirst)
{
    static constexpr int MOST_REQUESTS = 4;

    EXPECT_TRUE(arrives());
    // These calls take up all the places of the client, so the title's own request finds none.
    // Each hold needs a release of its own, hence the same count below.
    for (int i = 0; i < MOST_REQUESTS; ++i) {
        server.hold("tool/boot");
        QNHttpClient::sharedQNHttpClient()->request("tool/boot", {}, {});
    }
    open();
    press("OK");
    for (int i = 0; i < MOST_REQUESTS; ++i)
        server.release("tool/boot");
    press("OK");
    EXPECT_TRUE(arrives());
}

TEST_F(Title, TellsTheNewsOfTheServer)
{
    EXPECT_TRUE(arrives());
    const server::JsonObject news{{"future", server::Json("新しい土地")}, {"update_time", server::Json("3/31")}};
    server.answer("load/topinfo", [=](server::User&, const server::Call&) {
        return server::JsonObject{{"info", server::Json(news)}};
    });
    open();
    EXPECT_TRUE(findMember(stage.scene(), "_ccbNodeBalloon")->isVisible());
    frames(9 * 60);
    press("今後の方針");
    EXPECT_TRUE(sees("新しい土地"));
    press("OK");
    // A failed reply costs only this page: after OK, the tap on the picture still starts the
    // loading.
    server.fail("load/topinfo");
    press("サポート情報");
    press("OK");
    tapPicture();
    EXPECT_TRUE(reaches("CCBSceneLoading.ccbi"));
}
