/*
 * Stops the download of the assets at one archive, so that the screen with the heroes stays long
 * enough to be tried. The fixture leads a new player there by taps; a test releases the archive
 * when the download is to go on.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/parts/boot/CCBScenePartsAssetsDownload.h"
#include "ccb/scene/boot/CCBSceneAssetsDownload.h"
#include "common/QNCommon.h"
#include "engine/ui/Button.h"
#include "tests/phone/Road.h"
#include "tests/support/Find.h"

using namespace engine;

namespace {

class Download : public Road {
public:
    // Held at its second part, with the heroes on the screen.
    Download()
    {
        // The hold comes before the taps that start the download, or the archive could slip
        // through.
        server.hold(SECOND_PART);
        press("同意する");
        EXPECT_TRUE(reaches("CCBSceneDataTransfer.ccbi"));
        press("新しくはじめる");
        EXPECT_TRUE(reaches("CCBSceneAssetsDownload.ccbi"));
        frames(2 * 60);
    }
    void turn(const char* arrow)
    {
        fingers.tap(findMember(stage.scene(), arrow));
        frames(60);
    }

    static constexpr char SECOND_PART[] = "dl/010210/a/period_000_image_002.zip";
};

}

TEST_F(Download, TurnsThroughTheHeroesInARing)
{
    EXPECT_TRUE(sees("タニヤ"));
    turn("_ccbLeftArrow");
    EXPECT_TRUE(sees("アイリス"));
    turn("_ccbRightArrow");
    EXPECT_TRUE(sees("タニヤ"));
    for (int page = 0; page < ASSETS_EXPLAIN_CHAR_NUM; ++page) {
        // A drag to the left turns one page forward. The modulo closes the ring: after the last
        // drag, hero 0 is expected again.
        fingers.drag({260, 360}, {100, 360}, 0.2);
        frames(60);
        EXPECT_TRUE(sees(DOWNLOAD_HEROES[(page + 1) % ASSETS_EXPLAIN_CHAR_NUM].name)) << page;
    }
    server.release(SECOND_PART);
    EXPECT_TRUE(arrives());
}

TEST_F(Download, AFullDeviceLeadsToTheSupport)
{
    static constexpr char ERROR[] = "エラーコード 6";

    std::filesystem::remove_all(roots.privateDirectory + "division");
    // A plain file where the game wants a directory makes its writing fail, which takes the place
    // of a full device.
    roots.put(roots.privateDirectory + "division", "in the way");
    server.release(SECOND_PART);
    frames(60);
    EXPECT_TRUE(sees(ERROR));
    press("お問い合わせ");
    EXPECT_FALSE(sees(ERROR));
    press("はい");
    press("戻る");
    EXPECT_TRUE(sees(ERROR));

    std::filesystem::remove_all(roots.privateDirectory + "division");
    kill();
    launch();
    EXPECT_TRUE(arrives());
}
