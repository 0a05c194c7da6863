/*
 * Runs the game in a second process, kills it at changing moments, and loads in this process what
 * it left in the shared private directory. One test interrupts a writer and compares values that
 * must agree; the other interrupts a downloader again and again until one run gets to its end.
 * Each victim is ended and reaped before its files are read, so no writer is at work during the
 * checks.
 */
#include "common/QNCommon.h"
#include "framework/QNSaveDataManager.h"
#include "server/Assets.h"
#include "server/Server.h"
#include "tests/phone/Device.h"
#include "tests/support/Zip.h"

#include <cmath>
#include <csignal>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

using namespace engine;

namespace {

// The game in another process, over this test's private directory.
class Victim {
public:
    explicit Victim(std::vector<std::string> arguments)
    {
        // posix_spawn wants an array of writable char pointers, so the path is copied into a local
        // string. The pointers lead into this copy and into the by-value arguments, which both
        // live until the call returns.
        std::string program = SERVICES_VICTIM;
        std::vector<char*> words{program.data()};
        for (std::string& argument : arguments)
            words.push_back(argument.data());
        words.push_back(nullptr);
        EXPECT_EQ(0, posix_spawn(&m_process, SERVICES_VICTIM, nullptr, nullptr, words.data(), environ));
    }
    // Kills it unless it ended before. True when it ended well.
    bool killAfter(std::chrono::microseconds time)
    {
        // A child that ended earlier stays a zombie until end() reaps it, so the signal changes
        // nothing and its own exit status is still returned.
        std::this_thread::sleep_for(time);
        kill(m_process, SIGKILL);
        return end();
    }
    bool end() const
    {
        // When waitpid fails, -1 stays and does not count as a normal exit.
        int status = -1;
        waitpid(m_process, &status, 0);
        return WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }

private:
    pid_t m_process = 0;
};

using Killed = OnDevice;

}

TEST_F(Killed, DuringAWriteLeavesAccountOptionsAndVersionsWhole)
{
    for (int i = 0; i < 40; ++i) {
        Victim victim({"write", roots.privateDirectory});
        while (!QNCommon::isFileExist("data/list.bin")) // the last file of a round
            std::this_thread::yield();
        // The delay grows from 10,000 to 40,303 microseconds over the 40 passes, so the kills fall
        // on different points of a round.
        victim.killAfter(std::chrono::microseconds(10'000 + 777 * i));
        // Empties the id in memory, so that the one compared below must come from the file.
        QNCommon::clearUserId();
        QNCommon::loadUserKeyData();
        EXPECT_EQ(QNCommon::getUserId(), QNCommon::getUUID());
        // Without a least length, two empty strings would pass as equal.
        EXPECT_GE(QNCommon::getUserId().size(), 50u);
        QNSaveDataManager* const saved = QNSaveDataManager::sharedSaveDataManager();
        EXPECT_EQ(QNSaveDataManager::OPTION_READ, saved->loadOptionData());
        EXPECT_GE(saved->getSaveOptionData()->lastAdviceEventId.size(), 50u);
        QNCommon::loadAssetsVersion();
        EXPECT_EQ(QNCommon::getAssetsTag("first"), QNCommon::getAssetsTag("second"));
        EXPECT_GE(QNCommon::getAssetsTag("first").size(), 50u);
    }
}

TEST_F(Killed, DuringADownloadItGoesOnWhereItWas)
{
    const std::string served = roots.folder + "files/assets/";
    std::filesystem::create_directories(served);
    std::vector<std::string> contents;
    for (const char* name : {"a", "b", "c"}) {
        std::string content;
        // The last product is 2,375,692,081, more than a 32-bit int holds, hence the long factor.
        for (int i = 0; i < 300'000; ++i)
            content += name + std::to_string(i * 7919L);
        makeZip(served + name + ".zip", {{"folder/", ""}, {std::string("folder/") + name, content}});
        contents.push_back(std::move(content));
    }
    server::Server server{{roots.folder + "server", roots.folder + "files"}};
    const std::string list = roots.put(roots.folder + "list", server::Json(server::Assets(served).list()).serialize());
    const std::string url = "http://" + server.address() + "/dl/";

    const auto start = [&] { return Victim({"download", roots.privateDirectory, list, url}); };
    // Victims live 5000, 5750, then 6612.5 microseconds and so on, until one exits with 0 before
    // its kill.
    int kills = 0;
    // A slow machine gets enough time soon, too.
    for (double life = 5000; !start().killAfter(std::chrono::microseconds(std::lround(life))); life *= 1.15) {
        ++kills;
        // Whatever the list says is there, is there whole.
        QNCommon::loadAssetsVersion();
        for (int i = 0; i < 3; ++i) {
            const std::string name(1, static_cast<char>('a' + i));
            // -1 stands for a name that is not in the list; then nothing is asked of its file.
            const bool isListed = QNCommon::getAssetsVersion(name) != -1;
            EXPECT_TRUE(!isListed || files::read(roots.privateDirectory + "data/folder/" + name) == contents[i])
                << name;
        }
    }
    // With four kills or more, the finishing run was allowed at least 5000 * 1.15^4, about 8745
    // microseconds.
    EXPECT_GT(kills, 3);
    QNCommon::loadAssetsVersion();
    for (const char* name : {"a", "b", "c"})
        EXPECT_NE(-1, QNCommon::getAssetsVersion(name)) << name;
}
