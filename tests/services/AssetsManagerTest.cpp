/*
 * Runs the download manager against a real local HTTP server and watches what it leaves in the
 * private folder. A test zips entries into the served folder with offer, hands the server's list
 * to the manager with readList and starts the download. The fixture is the manager's delegate, so
 * callbacks turn into short texts in events, which outcome collects while it runs frames. The list
 * has to be read after the archives are offered and before the download starts.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/draw/View.h"
#include "engine/math/Random.h"
#include "engine/net/HttpClient.h"
#include "framework/QNAssetsManager.h"
#include "framework/QNHttpClient.h"
#include "master/TipsData.h"
#include "server/Assets.h"
#include "server/Server.h"
#include "tests/phone/Device.h"
#include "tests/support/Content.h"
#include "tests/support/Zip.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Random bytes hardly compress, so an archive stays about as large as its content and the number
// of its parts can be foreseen. A fixed seed repeats the same bytes in each run.
std::string noise(size_t size, unsigned seed)
{
    std::string bytes(size, '\0');
    EffectRandom generator(seed);
    for (char& byte : bytes)
        byte = static_cast<char>(generator.next());
    return bytes;
}

class Downloads : public OnDevice, public QNAssetsManagerDelegate {
protected:
    Downloads()
    {
        stage.setHeld([this] { return server.heldReplies(); });
        ASSETS_DOWNLOAD_ULR = "http://" + server.address() + "/dl/";
        manager->setDelegate(this);
    }

    void downloadProgress(double total, double downloaded) override
    {
        // A positive total is needed for the division below, even when there is nothing to fetch.
        EXPECT_GT(total, 0);
        EXPECT_LE(downloaded, total);
        progress = downloaded / total;
    }
    void downloadAssetsAllCompleted(double, double) override { events.emplace_back("completed"); }
    void httpResponseError(HttpResponse* response, bool checksumFailed) override
    {
        events.push_back(checksumFailed ? "checksum" : "http " + std::to_string(response->status));
    }
    void fileSystemError(int code) override { events.push_back("file " + std::to_string(code)); }

    void offer(const std::string& name, const std::vector<ZipEntry>& entries)
    {
        std::filesystem::create_directories(served);
        makeZip(served + name + ".zip", entries);
    }
    void readList() { manager->loadAssetsList(server::Assets(served).list()); }

    // Runs until the manager reports something.
    std::vector<std::string> outcome(int frames = 600)
    {
        // An event raised inside startDownload ends the wait before the first frame. An empty
        // result means that all the frames passed in silence.
        for (int i = 0; i < frames && events.empty(); ++i)
            stage.frames();
        return std::exchange(events, {});
    }
    std::string read(const std::string& name) const
    {
        return files::read(roots.privateDirectory + name).value_or("missing");
    }

    // The base class owns roots, so the folders are known when the server is built. The manager is
    // declared later and is therefore released before the server.
    server::Server server{{roots.folder + "server", roots.folder + "files"}};
    const std::string served = roots.folder + "files/assets/";
    Ref<QNAssetsManager> manager = Ref<QNAssetsManager>::adopt(new QNAssetsManager);
    std::vector<std::string> events;
    // Stays at -1 until the first progress report, which no real fraction can equal.
    double progress = -1;
};

}

TEST_F(Downloads, BringTheDeviceUpToTheServersList)
{
    // A million bytes make four parts of 307200, so this archive has to be joined, while the texts
    // fit into one.
    const std::string large = noise(1'000'000, 1);
    offer("pictures", {{"100/", ""}, {"100/a.png", large}});
    offer("texts", {{"200/", ""}, {"200/b.txt", "text"}});
    readList();
    EXPECT_TRUE(manager->checkVersion());
    manager->startDownload();
    EXPECT_THAT(outcome(), ElementsAre("completed"));
    EXPECT_EQ(1, progress);
    // Compared as a plain truth so that a failure does not print a megabyte of bytes.
    EXPECT_TRUE(read("data/100/a.png") == large);
    EXPECT_EQ("text", read("data/200/b.txt"));
    EXPECT_FALSE(QNCommon::isFileExist("division"));
    EXPECT_FALSE(QNCommon::isFileExist("data/pictures.tmp"));
    EXPECT_FALSE(manager->checkVersion());

    // A newer archive comes alone.
    offer("texts", {{"200/", ""}, {"200/b.txt", "new"}});
    // Both archives may be written within the same second, so the new one's time is moved on by
    // one to make it differ.
    std::filesystem::last_write_time(
        served + "texts.zip", std::filesystem::last_write_time(served + "texts.zip") + std::chrono::seconds(1));
    readList();
    EXPECT_TRUE(manager->checkVersion());
    manager->startDownload();
    // No frame has run yet: the first element is chosen inside startDownload, and the unchanged
    // pictures are passed over.
    EXPECT_EQ("texts", manager->getDownloadingElem());
    EXPECT_THAT(outcome(), ElementsAre("completed"));
    EXPECT_EQ("new", read("data/200/b.txt"));
}

TEST_F(Downloads, BringWhatTheContentHolds)
{
    if (!isContentPacked())
        GTEST_SKIP() << "no content";
    std::filesystem::create_directories(served);
    // Without options copy takes the files directly in the folder and does not descend into
    // subfolders.
    std::filesystem::copy(inContent("served/assets"), served);
    readList();
    manager->startDownload();
    EXPECT_THAT(outcome(), ElementsAre("completed"));

    const TipsData* const tips = TipsData::createTipsData();
    std::string subtitle, description;
    for (const int item : {3, 4}) // the tutorial battles show these
        EXPECT_TRUE(tips->getSubTitle(1, item, subtitle, description));
    for (int title = 0; title < tips->getTitleMax(); ++title)
        EXPECT_GT(tips->getSubTitleMax(title), 0) << title;
    TipsData::releaseTipsData();
}

TEST_F(Downloads, NothingToFetchIsCompleteAtOnce)
{
    // The delegate must still hear of completion, and of progress with a positive total, or a
    // screen that waits for them would stay.
    manager->loadAssetsList({});
    EXPECT_FALSE(manager->checkVersion());
    manager->startDownload();
    EXPECT_THAT(outcome(), ElementsAre("completed"));
    EXPECT_EQ(1, progress);
}

TEST_F(Downloads, FetchMissingAndWrongPartsOnly)
{
    // About 1,500,000 bytes make five parts: four full ones and a rest of some 271,000 bytes.
    offer("a", {{"a.bin", noise(1'500'000, 2)}});
    const std::string archive = files::read(served + "a.zip").value();
    // Parts count from 1, so part 3 starts at byte 614400. substr shortens the last one by itself.
    const auto part = [&](int number) { return archive.substr((number - 1) * 307200, 307200); };
    for (const int number : {1, 2, 4})
        roots.put(roots.privateDirectory + format("division/a_%03d.zip", number), part(number));
    // Part 3 exists with the wrong size and part 5 not at all, so both are still to be fetched,
    // beginning with 3.
    roots.put(roots.privateDirectory + "division/a_003.zip", "too short");
    readList();

    std::vector<std::string> fetched;
    // Static, so the sender below can reach the list without capturing anything.
    static std::vector<std::string>* log;
    log = &fetched;
    HttpClient::shared().setSender([](HttpRequest* request) {
        log->push_back(request->url.substr(request->url.rfind('/') + 1));
        // The sender removes itself before it passes the request on, otherwise send would lead
        // back here. So just the first request is logged, and part 5 does not appear.
        HttpClient::shared().setSender(nullptr);
        HttpClient::shared().send(request);
    });
    manager->startDownload();
    // Checked before a frame runs: the three whole parts count at once, 921600 of about 1,500,000
    // bytes or 0.61, and the short one adds nothing.
    EXPECT_NEAR(3 * 307200.0 / static_cast<double>(archive.size()), progress, 1e-9);
    EXPECT_THAT(fetched, ElementsAre("a_003.zip"));
    EXPECT_THAT(outcome(), ElementsAre("completed"));
    EXPECT_EQ(1, progress);
}

TEST_F(Downloads, ADamagedPartIsFetchedAgain)
{
    offer("a", {{"a.bin", noise(700'000, 3)}});
    // The size is right, so the part is taken as present and the mistake shows only in the
    // checksum of the whole.
    roots.put(roots.privateDirectory + "division/a_002.zip", std::string(307200, 'x'));
    readList();
    manager->startDownload();
    EXPECT_THAT(outcome(), ElementsAre("checksum"));
    // The parts go too, because the checksum does not tell which one is bad. Resuming then fetches
    // all three anew.
    EXPECT_FALSE(QNCommon::isFileExist("division"));
    EXPECT_FALSE(QNCommon::isFileExist("data/a.tmp"));
    manager->resumeDownload();
    EXPECT_THAT(outcome(), ElementsAre("completed"));
}

TEST_F(Downloads, GoOnAfterFailuresHoweverQuicklyThePlayerConfirms)
{
    // Seven parts, of which the first three each meet a different trouble: an error status, a
    // reply held back and a broken connection.
    offer("a", {{"a.bin", noise(2'000'000, 4)}});
    for (const char* name : {"b", "c", "d"})
        offer(name, {{std::string(name) + ".txt", name}});
    readList();
    server.fail("dl/010210/a/a_001.zip", 503);
    server.hold("dl/010210/a/a_002.zip");
    server.cut("dl/010210/a/a_003.zip");
    manager->startDownload();
    std::string failures;
    for (int i = 0; i < 20; ++i) {
        // The local name hides the method, hence the explicit this.
        const auto outcome = this->outcome();
        if (outcome == std::vector<std::string>{"completed"})
            break;
        failures += outcome.empty() ? "silence " : outcome[0] + " ";
        // The held reply is let go just before resuming, without a frame between, so an answer to
        // the old run can arrive during the new one.
        server.release("dl/010210/a/a_002.zip");
        manager->resumeDownload();
    }
    EXPECT_THAT(failures, testing::StartsWith("http 503"));
    EXPECT_EQ(failures.npos, failures.find("silence"));
    for (const char* name : {"b", "c", "d"})
        EXPECT_EQ(name, read(std::string("data/") + name + ".txt"));
}

TEST_F(Downloads, AnArchiveThatCannotBeExtractedEndsTheRunWithoutCompletion)
{
    // The entry lies in a folder that the archive does not name, which makes extraction fail after
    // a good download.
    offer("a", {{"missing-folder/a", "x"}});
    offer("b", {{"b", "x"}});
    readList();
    manager->startDownload();
    EXPECT_THAT(outcome(60), ElementsAre()) << "the screen sees the worker's failure";
    EXPECT_EQ(QNCommon::UNZIP_FAILED, QNCommon::getThreadState());
    // The version stays unknown, so a later run will fetch the archive again.
    EXPECT_EQ(-1, QNCommon::getAssetsVersion("a"));

    manager = nullptr;
    EXPECT_FALSE(QNCommon::isThreadData()) << "the next run begins anew";
}

TEST_F(Downloads, StopLeavesNothingBehind)
{
    offer("a", {{"a.bin", noise(700'000, 5)}});
    readList();
    manager->startDownload();
    // Two frames are enough to create the parts folder, but not to finish three parts.
    stage.frames(2);
    EXPECT_TRUE(QNCommon::isFileExist("division"));
    manager->setStopDownload(true);
    EXPECT_THAT(outcome(10), ElementsAre());
    EXPECT_FALSE(QNCommon::isFileExist("division"));
}

TEST_F(Downloads, ListRules)
{
    const auto entry = [](const std::string& name, int version) {
        return picojson::value(picojson::object{{"f", json::value(name)}, {"v", json::value(version)}});
    };
    // Loads a list with this single entry and tells whether it would be downloaded.
    const auto needs = [&](const std::string& name, int version) {
        manager->loadAssetsList({{"files", picojson::value(picojson::array{entry(name, version)})}});
        return manager->checkVersion();
    };
    EXPECT_TRUE(needs("a", 1)) << "without the data folder everything is missing";
    roots.put(roots.privateDirectory + "data/list.bin", R"({"a":5,"period_000_sound":1})");
    EXPECT_FALSE(needs("a", 5));
    EXPECT_TRUE(needs("a", 6));
    // An unknown name has version -1, so even version 0 is newer.
    EXPECT_TRUE(needs("b", 0));
    EXPECT_FALSE(needs("period_000_snd_01", 9)) << "one archive holds all sounds now";
    // Names that are empty or lead out of the data folder are dropped from the list.
    for (const char* name : {"../a", "/etc/passwd", "", "a/../../b"})
        EXPECT_FALSE(needs(name, 9)) << name;
    // One line for each of the four refused names; the skipped sound archive adds none.
    EXPECT_EQ(4u, recentLog().size());
}

TEST_F(Downloads, TheMovieFitsTheScreen)
{
    const struct {
        float width, height;
        const char* file;
    } cases[] = {
        {320, 480, "op_320x480"}, {640, 1136, "op_640x1136"}, {1080, 1920, "op_768x1024"}, {720, 1280, "op_640x960"}};
    for (const auto& c : cases) {
        View::shared().setFrameSize({c.width, c.height});
        // Each file holds its own name, so the content tells which one was chosen, although it is
        // stored under the same name for every screen.
        roots.put(roots.folder + "files/dl/movie/" + c.file + ".mp4", c.file);
        // Removes the stored version with the last movie, so that the next case has to download
        // again.
        std::filesystem::remove_all(roots.privateDirectory + "data");
        manager->loadAssetsList({{"files", picojson::value(picojson::array{picojson::value(picojson::object{
                                               {"f", json::value("op_movie")}, {"v", json::value(1)}})})}});
        manager->startDownload();
        EXPECT_THAT(outcome(), ElementsAre("completed"));
        EXPECT_EQ(c.file, read("data/op_640x960.mp4"));
        EXPECT_EQ(1, QNCommon::getAssetsVersion("op_movie"));
    }
    // The view is shared by the whole process and would carry the last size into other tests.
    View::shared() = {};
}
