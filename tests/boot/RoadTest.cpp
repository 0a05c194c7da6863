/*
 * Walks the road from the start of the game to the home screen and disturbs it by trouble with a
 * single reply, by kills and by absences at later and later moments. Account, assets version and
 * number of errors tell whether anything was lost. Removing folders from the private directory
 * makes the game walk a part of the road again.
 */
#include "tests/phone/Road.h"
#include "common/QNCommon.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "tests/phone/Troubles.h"

using namespace engine;

TEST_F(Road, LeadsANewPlayerHomeAndAKnownOnePastTheTerms)
{
    EXPECT_EQ("CCBSceneAgreement.ccbi", screen());
    EXPECT_TRUE(arrives());
    const std::string account = QNCommon::getUserId();
    EXPECT_EQ(9u, account.size());
    SavePlayerData player;
    EXPECT_TRUE(QNSaveDataManager::sharedSaveDataManager()->getPlayerData(&player));
    EXPECT_EQ(account, player.usrId);
    EXPECT_GT(QNMasterDataManager::sharedMasterDataManager()->getCharacterDataSize(), 0);

    kill();
    launch();
    EXPECT_EQ("CCBSceneBoot.ccbi", screen());
    EXPECT_TRUE(reaches("CCBSceneTitle.ccbi")) << "nothing is left to download or to choose";
    EXPECT_TRUE(arrives());
    EXPECT_EQ(account, QNCommon::getUserId());
    EXPECT_EQ(0, errors);
}

// ---- Any single reply

namespace {

// What the player must have lost to be on this part of the road, and the next screen. Some refusals lead past it.
constexpr struct {
    const char *path, *lost, *next;
} REPLIES[] = {
    {"tool/signup", "files", "CCBSceneDataTransfer.ccbi"},
    {"tool/boot", "files", "CCBSceneDataTransfer.ccbi"},
    {"tool/get_transitionflg", "files", "CCBSceneTitle.ccbi"},
    {"tool/update_transitionflg", "files", "CCBSceneTitle.ccbi"},
    {"dl/010210/a/period_000_image_002.zip", "data", "CCBSceneTitle.ccbi"},
    {"load/topinfo", "", "CCBSceneLoading.ccbi"},
    {"load", "", Road::HOME},
    {"dl/master.bin", "", Road::HOME},
};

}

TEST_F(Road, HoldsWhateverHappensToAReply)
{
    EXPECT_TRUE(arrives());
    for (const auto& [path, lost, next] : REPLIES) {
        for (const Trouble& trouble : TROUBLES) {
            // As a view it is compared by its letters; == on the bare pointers would compare
            // addresses.
            const std::string_view what = path;
            if (trouble.isRenewal() && what == "tool/signup")
                continue; // There is no account yet.
            SCOPED_TRACE(std::string(path) + " " + trouble.name);
            kill();
            // An empty name means that nothing is lost. Without this check remove_all would get
            // the private directory itself and delete everything in it.
            if (*lost)
                std::filesystem::remove_all(roots.privateDirectory + lost);
            launch();
            // Set back after the launch, so that the count belongs to this one trouble.
            errors = 0;
            trouble.befall(server, path);
            EXPECT_TRUE(arrives(150, next)) << screen();
            const bool isNews = what == "load/topinfo"; // nobody waits for them
            const bool isLeftToTheOk = trouble.isRenewal() && !what.ends_with("transitionflg");
            // The condition becomes 0 or 1, so one notice at most is allowed. A renewal at
            // tool/boot gives 1, at tool/get_transitionflg isNoticed alone decides, and at
            // load/topinfo it is 0 for every trouble.
            EXPECT_EQ((trouble.isNoticed || isLeftToTheOk) && !isNews, errors);
        }
    }
}

// ---- Kills

TEST_F(Road, GoesOnWithItsAccountAndAssetsAfterAKillAtAnyMoment)
{
    static constexpr char ASSETS[] = "period_000_image";

    std::string account;
    int version = -1;
    // Each walk gets one second more than the last, so the kill falls later on the road each time.
    // The loop ends with the first walk that arrives within its time.
    for (int seconds = 1; !arrives(seconds); ++seconds) {
        ASSERT_LT(seconds, 60);
        kill();
        launch();
        QNCommon::loadAssetsVersion();
        // While no account is known, any id may follow; from then on it must stay the same. The
        // version may stay or grow, and the -1 at the beginning lets any first one pass.
        EXPECT_TRUE(account.empty() || account == QNCommon::getUserId()) << seconds;
        EXPECT_LE(version, QNCommon::getAssetsVersion(ASSETS)) << seconds;
        account = QNCommon::getUserId();
        version = QNCommon::getAssetsVersion(ASSETS);
    }
    EXPECT_EQ(account, QNCommon::getUserId());
    EXPECT_EQ(0, errors);
}

// On most screens the login is checked again, which fails here at first.
TEST_F(Road, GoesOnWhenThePlayerWasAwayAtAnyMoment)
{
    for (int seconds = 0; !arrives(seconds); ++seconds) {
        ASSERT_LT(seconds, 60);
        server.fail("tool/boot");
        leaveAndComeBack();
        EXPECT_TRUE(arrives()) << seconds;
        kill();
        // Every round needs the full road of a new player. With the folders left in place, the
        // later seconds would fall on a shorter one.
        std::filesystem::remove_all(roots.privateDirectory + "files");
        std::filesystem::remove_all(roots.privateDirectory + "data");
        launch();
    }
}
