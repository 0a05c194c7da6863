// A part of the game in a process of its own, which the tests kill at any moment.
//   write PRIVATE_DIRECTORY              stores account, options and versions again and again
//   download PRIVATE_DIRECTORY LIST URL  fetches what the file LIST names, and ends when it is there
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Threads.h"
#include "engine/io/Files.h"
#include "framework/QNAssetsManager.h"
#include "framework/QNHttpClient.h"
#include "framework/QNSaveDataManager.h"
#include "tests/phone/Platform.h"

#include <thread>

// All values of one round are the same number, so that a mixture shows.
static void write()
{
    QNCommon::createDirectory("data");
    for (int round = 0;; ++round) {
        const std::string text(50 + round % 500, static_cast<char>('a' + round % 26));
        QNCommon::setUserId(text);
        QNCommon::setUUID(text);
        QNCommon::saveUserKeyData();
        QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->lastAdviceEventId = text;
        QNSaveDataManager::sharedSaveDataManager()->saveOptionData();
        QNCommon::setAssetsTag("first", text);
        QNCommon::setAssetsTag("second", text);
        QNCommon::flushAssetsVersion();
    }
}

struct Screen : QNAssetsManagerDelegate {
    bool completed = false, failed = false;

    void downloadProgress(double, double) override {}
    void downloadAssetsAllCompleted(double, double) override { completed = true; }
    void httpResponseError(engine::HttpResponse*, bool) override { failed = true; }
    void fileSystemError(int) override { failed = true; }
};

static int download(const char* list, const char* url)
{
    ASSETS_DOWNLOAD_ULR = url;
    Screen screen;
    const auto manager = engine::Ref<QNAssetsManager>::adopt(new QNAssetsManager);
    manager->setDelegate(&screen);
    manager->loadAssetsList(json::object(json::parse(engine::files::read(list).value()).value()));
    manager->startDownload();
    while (!screen.completed && !screen.failed) {
        engine::runPosted();
        engine::drainPool();
        std::this_thread::yield();
    }
    return screen.completed ? 0 : 1;
}

int main(int count, char** words)
{
    engine::claimGlThread();
    replacePlatform();
    engine::files::setRoots({"", words[2]});
    if (count == 5)
        return download(words[3], words[4]);
    write();
}
