/*
 * Opens the loading screen again for a player who is already home, and meets it with damaged
 * tables, replies without the save, failing calls or an unfinished purchase. The tests check that
 * the data from before stays in use after a bad reply and that the road still leads home. The last
 * test walks with a new player instead and looks at his first cards.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/scene/boot/CCBSceneLoading.h"
#include "common/QNCommon.h"
#include "framework/QNHttpClient.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "save/PurchaseQueue.h"
#include "save/SaveData.h"
#include "tests/phone/Road.h"
#include "tests/support/Content.h"
#include "tests/support/Documents.h"

using namespace engine;

namespace {

class Loading : public Road {
public:
    Loading() { EXPECT_TRUE(arrives()); }
    void open()
    {
        CCBSceneManager::sharedCCBSceneManager()->openScene("CCBSceneLoading.ccbi");
        frames(1);
    }
};

}

TEST_F(Loading, RefusesDamagedTablesAndKeepsTheOldOnes)
{
    static constexpr char SMALL_ZLIB_STREAM[] = "\x78\x9c\xab\xae\x05\x00\x01\x75\x00\xf9"; // {}

    const std::string good = files::read(inContent("served/dl/master.bin")).value();
    // The stream has a zero byte inside, so its length is given; otherwise the string would end
    // there. The -1 drops the zero that closes the literal.
    const std::string stream(SMALL_ZLIB_STREAM, sizeof(SMALL_ZLIB_STREAM) - 1);
    // The third and fourth files begin with a length, lowest byte first: 3 for a text of 2 bytes,
    // then the largest number that 32 bits hold. The last one breaks off halfway. Only the empty
    // file has the code 14.
    const struct {
        std::string file;
        const char* error;
    } cases[] = {
        {"", "エラーコード -1 : 14"},
        {"abc", "エラーコード -1 : 13"},
        {std::string("\x03\0\0\0", 4) + stream, "エラーコード -1 : 13"},
        {std::string("\xff\xff\xff\xff", 4) + stream, "エラーコード -1 : 13"},
        {good.substr(0, good.size() / 2), "エラーコード -1 : 13"},
    };
    const int cards = QNMasterDataManager::sharedMasterDataManager()->getCharacterDataSize();
    const server::Server damaged{{roots.folder + "other", roots.folder + "damaged"}};
    const std::string usual = ASSETS_MASTER_ULR;
    for (const auto& [file, error] : cases) {
        SCOPED_TRACE(file.size());
        // The second server hands out this folder, so the file must lie there before the screen
        // asks for it.
        roots.put(roots.folder + "damaged/dl/master.bin", file);
        ASSETS_MASTER_ULR = "http://" + damaged.address() + "/dl/";
        open();
        frames(3 * 60);
        EXPECT_TRUE(sees(error));
        EXPECT_EQ(cards, QNMasterDataManager::sharedMasterDataManager()->getCharacterDataSize());
        // OK starts the next try, so the usual address has to be back before it is pressed.
        ASSETS_MASTER_ULR = usual;
        press("OK");
        EXPECT_TRUE(arrives());
    }
}

TEST_F(Loading, AReplyWithoutTheSaveDocumentLeavesTheOldOne)
{
    // One reply lacks the document, the other has an empty one. Step 90 belongs to the old save,
    // so seeing it shows that neither took its place.
    for (const char* reply : {"{}", R"({"savedata":{}})"}) {
        server.answer("load", [=](server::User&, const server::Call&) { return parsed(reply); });
        open();
        frames(2 * 60);
        EXPECT_EQ(90, screenAs<CCBSceneLayer>()->getTutorialStep()) << reply;
        server.answer("load", server::allCalls().at("load"));
        press("OK");
        EXPECT_TRUE(arrives()) << reply;
    }
}

TEST_F(Loading, GoesOnAfterTwoFailuresOfTheLoginCheckOnTopOfItsOwn)
{
    server.fail("load");
    open();
    // Coming back sends the login check, so the refusal is set up before the game is left; the
    // failure waits for the check after it.
    server.refuse("tool/boot", 4);
    leaveAndComeBack();
    frames(60);
    server.fail("tool/boot");
    EXPECT_TRUE(arrives());
}

// And then everything comes anew, with the gems.
TEST_F(Loading, APurchaseIsFinishedFirst)
{
    purchaseQueue::store({{"gems", "receipt", "signature"}});
    int payments = 0;
    server.answer("payment_android/finish", [&](server::User&, const server::Call&) {
        // The purchase has to be reported once and then leave the queue, or a later loading could
        // report it again.
        ++payments;
        return server::JsonObject();
    });
    const auto loads = watch("load");
    open();
    EXPECT_TRUE(arrives());
    EXPECT_EQ(1, payments);
    EXPECT_EQ(3u, loads->size()) << "the base asks for the new state too";
    EXPECT_TRUE(purchaseQueue::load().empty());
}

TEST_F(Road, GivesANewPlayerHisFirstCards)
{
    server::Server tutorial{{roots.folder + "tutorial", inContent("served"), 0, inContent("world.json"), true}};
    CONNECT_SERVER_DOMAIN = tutorial.address() + "/";
    // Both calls that set up the cards and the party fail at first, so arriving also shows that
    // the game repeats them.
    tutorial.fail("update/new_player");
    tutorial.fail("box/changeparty");
    EXPECT_TRUE(arrives());

    const QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    SavePlayerData player;
    save->getPlayerData(&player);
    EXPECT_EQ(10, player.tutorial);
    EXPECT_EQ(3, save->getCharacterDataNum());
    SaveCharacterData card;
    // Inventory ids count from 0, so 1 is the second of the three cards.
    EXPECT_TRUE(save->getCharacterDataFromInventoryId(1, &card));
    EXPECT_EQ("CH36000003", card.serialid);

    // What the lesson feeds brings the card to its highest level.
    MasterCharacterData master;
    QNMasterDataManager::sharedMasterDataManager()->getCharacterData(card.serialid, &master);
    const SaveCharacterData* const lesson = CCBSceneLoading::getTutorialPowerupCharacterSaveData();
    EXPECT_EQ(card.lv, lesson->lv);
    EXPECT_EQ(card.exp, lesson->exp);
    EXPECT_GT(lesson->exp, 0);
    // A card already at max_level would have nothing to gain in the lesson.
    EXPECT_LT(lesson->lv, master.max_level);
}
