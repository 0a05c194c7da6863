/*
 * Feeds server replies to the shared layout manager and checks what it offers, which counters it
 * sets and which pictures it downloads. Each parse replaces the layouts of the one before and also
 * fills static data such as RingData and GachaStepData. Whether something is on offer depends on
 * the server clock at the time of the question. Downloads go through a local server, and the
 * fixture records their callbacks as the delegate.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/draw/Texture.h"
#include "engine/net/HttpClient.h"
#include "engine/node/Sprite.h"
#include "framework/QNHttpClient.h"
#include "records/GachaCounterData.h"
#include "records/GachaLayoutData.h"
#include "server/Server.h"
#include "tests/phone/Device.h"
#include "tests/support/Zip.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class GachaLayouts : public OnDevice, public GachaLayoutDataDelegate {
protected:
    GachaLayouts() { ASSETS_DOWNLOAD_ULR = "http://" + server.address() + "/dl/"; }
    // The manager is shared by the process, so it is purged lest its layouts reach the next test.
    ~GachaLayouts() override { GachaLayoutDataManager::purgeSharedGachaLayoutManager(); }

    void downloadAssetsAllCompleted() override { events.emplace_back("completed"); }
    void httpResponseError(HttpResponse* response) override
    {
        events.push_back("http " + std::to_string(response->status));
    }
    void fileSystemError() override { events.emplace_back("file"); }

    void parse(const std::string& reply)
    {
        manager->removeGachaLayoutList();
        // The reply has to be valid JSON, as the result is used without a check.
        manager->parseGachaLayoutData(json::object(*json::parse(reply)));
    }
    std::vector<std::string> download(int archiveKind)
    {
        manager->m_delegate = this;
        manager->startDownload(archiveKind);
        stage.runUntil([this] { return !events.empty(); });
        // Another second shows whether a further event follows the first, which ElementsAre would
        // then reject.
        stage.seconds(1);
        return std::exchange(events, {});
    }
    std::string onOffer(int buttonType, int64_t now) const
    {
        // Sets the clock for the whole process, so the same layouts can be asked at different
        // times without parsing again.
        QNCommon::setServerClock(now);
        GachaLayoutConfigData config;
        return manager->getGachaLayoutConfigData(buttonType, &config) ? config.banner_name : "none";
    }

    server::Server server{{roots.folder + "server", roots.folder + "files"}};
    GachaLayoutDataManager* manager = GachaLayoutDataManager::sharedGachaLayoutManager();
    std::vector<std::string> events;
};

}

TEST_F(GachaLayouts, OffersWhatIsInItsPeriod)
{
    parse(
        R"({"ring": {"r": {"config": {"button_type": 8, "commence_date": -1, "complete_date": -1, "banner_name": "ring",
                  "item": {"1": {"serialid": "CH1", "ring_num": 3, "view_type": 2}}}}},
              "rare": {"a": {"config": {"button_type": 1, "commence_date": 1000, "complete_date": 2000,
                                        "banner_name": "first"}},
                       "b": {"config": {"button_type": 1, "commence_date": 1500, "complete_date": 3000,
                                        "banner_name": "second"}},
                       "c": {"config": {"button_type": 9, "commence_date": -1, "complete_date": -1}},
                       "d": {"config": {"button_type": 7, "commence_date": -1, "complete_date": 9000}}}})");
    ASSERT_EQ(2u, manager->getGachaLayoutLists().size());
    // Kinds are sorted by name, so rare has index 0 although ring comes first in the text. An
    // index past the end gives null.
    EXPECT_EQ("a", manager->getGachaLayoutElementList(0)->at(0).layoutId);
    EXPECT_EQ(nullptr, manager->getGachaLayoutElementList(2));

    EXPECT_EQ("none", onOffer(1, 999));
    // Both ends of a period belong to it. At 2000 the second layout is in its period too, but the
    // earlier one wins; from 2001 on just the second is left.
    EXPECT_EQ("first", onOffer(1, 1000));
    EXPECT_EQ("first", onOffer(1, 2000));
    EXPECT_EQ("second", onOffer(1, 2001));
    EXPECT_EQ("none", onOffer(1, 3001));
    EXPECT_EQ("ring", onOffer(8, 1)) << "alone of its kind, without a period";
    EXPECT_EQ("none", onOffer(7, 1)) << "without a period beside others";
    EXPECT_EQ("none", onOffer(9, 1));
    // Parsing alone fills the ring's static data, whether or not its layout was asked for.
    EXPECT_EQ("r", RingData::layoutId);
    EXPECT_EQ(3, RingData::cardList.at(0).ring_num);
}

TEST_F(GachaLayouts, SetTheCounters)
{
    parse(R"({"beginner": {"a": {"config": {"button_type": 2, "count": 3, "next_stone": 5, "end_time": 2000}}},
              "serial": {"b": {"config": {"button_type": 3, "count": 1, "next_stone": 0, "complete_date": 3000}}},
              "step": {"c": {"config": {"button_type": 4, "count": 2, "next_stone": 4, "end_time": 4000,
                                        "draw_count": 10, "step_max_count": 5, "step_text": "step"}}}})");
    // Lies after the beginner's end at 2000 and before the ends of the others at 3000 and 4000. It
    // is set after parsing, so the periods are compared when the question is asked.
    QNCommon::setServerClock(2500);
    // The count stays readable after the period has ended.
    EXPECT_EQ(3, GachaBeginnerData::count);
    EXPECT_FALSE(GachaBeginnerData::isBeginnerGacha());
    EXPECT_TRUE(GachaSerialData::isSerialGacha());
    EXPECT_TRUE(GachaStepData::isStepGacha());
    EXPECT_EQ("c", GachaStepData::layout_id);
    EXPECT_EQ(10, GachaStepData::draw_count);
    // A reply without these kinds resets their counters, with -1 for no count.
    parse("{}");
    EXPECT_FALSE(GachaStepData::isStepGacha());
    EXPECT_EQ(-1, GachaSerialData::count);
}

TEST_F(GachaLayouts, DownloadTheirPicturesOnce)
{
    std::filesystem::create_directories(roots.folder + "files/dl");
    makeZip(roots.folder + "files/dl/summer.zip", {{"summer/banner.png", Image::create(8, 4)->png()}});
    // Two layouts share one archive, while "null" and a path that climbs out count as no archive.
    parse(R"({"rare": {"a": {"config": {"button_type": 1, "dl_name": "summer"}},
                       "b": {"config": {"button_type": 1, "dl_name": "summer"}},
                       "c": {"config": {"button_type": 1, "dl_name": "null"}},
                       "d": {"config": {"button_type": 1, "dl_name": "../summer"}}}})");
    EXPECT_TRUE(manager->checkVersion(0));
    EXPECT_FALSE(manager->checkVersion(1));
    // There is no kind 1, so the download completes with nothing fetched and no folder made.
    EXPECT_THAT(download(1), ElementsAre("completed"));
    EXPECT_FALSE(QNCommon::isFileExist("data"));

    server.cut("dl/summer.zip");
    // The status arrived before the connection broke, so a failed download can carry a 200. The
    // archive is still missing, and the next try fetches it.
    EXPECT_THAT(download(0), ElementsAre("http 200"));
    EXPECT_TRUE(manager->checkVersion(0));
    EXPECT_THAT(download(0), ElementsAre("completed"));
    EXPECT_FALSE(manager->checkVersion(0));
    // Nothing is left to fetch, and completion is reported all the same.
    EXPECT_THAT(download(0), ElementsAre("completed"));

    EXPECT_TRUE(GachaLayoutElementData::getLayoutImageFromKey("a", "banner.png", 0));
    EXPECT_TRUE(manager->getGachaLayoutElementList(0)->at(1).getLayoutImage("banner.png", 0));
    // No picture comes from a kind out of range, a layout without an archive or an unknown id.
    for (const auto& [id, kind] : {std::pair("a", 1), {"a", -1}, {"c", 0}, {"d", 0}, {"none", 0}})
        EXPECT_FALSE(GachaLayoutElementData::getLayoutImageFromKey(id, "banner.png", kind)) << id << kind;
    TextureCache::shared().removeAll();
}

TEST_F(GachaLayouts, WaitForRoomInTheClient)
{
    std::filesystem::create_directories(roots.folder + "files/dl");
    makeZip(roots.folder + "files/dl/a.zip", {{"a", ""}});
    parse(R"({"rare": {"a": {"config": {"button_type": 1, "dl_name": "a"}}}})");
    // Fills the client's queue with requests for something else, so the download finds no place at
    // first and has to start later by itself.
    for (int i = 0; i < QNHttpClient::QUEUE_MAX; ++i)
        QNHttpClient::sharedQNHttpClient()->requestUrlGet("http://" + server.address() + "/none", "other", {});
    EXPECT_THAT(download(0), ElementsAre("completed"));
}
