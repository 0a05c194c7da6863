/*
 * Checks how a file name is resolved through search paths and resolution folders, how long a found
 * path is remembered, and how writing replaces a file. Each test makes its own TemporaryRoots,
 * with an assets folder for packaged files and a private folder for written ones. The search
 * paths, the remembered paths and the log belong to the whole process, so a test sets what it
 * depends on and calls purgePaths() where a better place for a known name has to be noticed.
 */
#include "engine/io/Files.h"
#include "engine/core/Log.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <thread>

using namespace engine;
using testing::Optional;

TEST(Files, TheFirstSearchPathAndItsResolutionFoldersWin)
{
    const TemporaryRoots roots;
    const std::string data = roots.privateDirectory + "data/";
    // A relative search path lies below the assets, an absolute one stands for itself, and the
    // closing slash may be missing.
    files::setSearchPaths({data, "Published-Android", "Published-Android/images/"});
    // A resolution folder goes between the name's own folder and the file: map/area.png is tried
    // as map/resources-iphonehd/area.png, then as map/resources-auto/area.png, then plain, before
    // the next search path has its turn.
    files::setResolutionFolders({"resources-iphonehd/", "resources-auto/"});
    const auto asset = [&](const char* path) { return roots.assets + "Published-Android/" + path; };

    // The same name is put in place from the last choice to the first, and each one takes over.
    for (const std::string& path : {asset("images/map/area.png"), asset("map/area.png"),
             asset("map/resources-auto/area.png"), asset("map/resources-iphonehd/area.png"), data + "map/area.png"}) {
        // Each file contains its own path, so reading shows which one was opened.
        TemporaryRoots::put(path, path);
        // The previous choice still exists and is remembered; without the purge it would go on
        // winning.
        files::purgePaths();
        EXPECT_EQ(path, files::fullPath("map/area.png"));
        EXPECT_THAT(files::read("map/area.png"), Optional(path));
    }
    // An absolute path is not searched for.
    EXPECT_EQ(data + "map/area.png", files::fullPath(data + "map/area.png"));
    EXPECT_FALSE(files::exists("map")) << "a folder is no file";
    // A name found nowhere comes back unchanged.
    EXPECT_EQ("map/none.png", files::fullPath("map/none.png"));
}

TEST(Files, AMissingFileIsFoundAsSoonAsItIsThere)
{
    const TemporaryRoots roots;
    // The empty path is the assets folder itself, searched after the private one.
    files::setSearchPaths({roots.privateDirectory, ""});
    EXPECT_FALSE(files::exists("new.png"));
    EXPECT_EQ(std::nullopt, files::read("new.png"));

    TemporaryRoots::put(roots.assets + "new.png", "packaged");
    // No purge is needed here, because a miss is not remembered.
    EXPECT_THAT(files::read("new.png"), Optional(std::string("packaged")));

    TemporaryRoots::put(roots.privateDirectory + "new.png", "downloaded");
    // A hit is remembered, so the packaged file hides the downloaded one, although the private
    // folder comes first, until the purge.
    EXPECT_THAT(files::read("new.png"), Optional(std::string("packaged")));
    files::purgePaths();
    EXPECT_THAT(files::read("new.png"), Optional(std::string("downloaded")));

    // The device's clean-ups delete downloads behind the game's back.
    std::filesystem::remove(roots.privateDirectory + "new.png");
    // The remembered path leads nowhere now, and this alone must start a new search.
    EXPECT_THAT(files::read("new.png"), Optional(std::string("packaged")));
}

TEST(Files, AMissIsLoggedOnlyOnRequest)
{
    const TemporaryRoots roots;
    clearLog();
    files::read("none.png");
    EXPECT_TRUE(recentLog().empty());
    files::setMissingFileNotice(true);
    files::read("none.png");
    // Switched off ahead of the ASSERT, which leaves the test at once when it fails and would keep
    // the notice on for later tests.
    files::setMissingFileNotice(false);
    ASSERT_EQ(1u, recentLog().size());
    EXPECT_EQ("none.png is missing", recentLog()[0].text);
}

TEST(Files, WritingReplacesAFileWholeAndMakesItsFolders)
{
    const TemporaryRoots roots;
    EXPECT_EQ(roots.privateDirectory + "files/", files::writableDirectory());
    const std::string path = files::writableDirectory() + "battle/vks.bin";
    const std::string zeros("a\0b", 3);
    // Longer than what follows, so an overwrite in place would leave a tail behind. The folder
    // "battle" is made by this call.
    EXPECT_TRUE(files::write(path, "an older and longer save"));
    EXPECT_TRUE(files::write(path, zeros));
    EXPECT_THAT(files::read(path), Optional(zeros));
    EXPECT_TRUE(files::write(path, ""));
    // An empty file reads as an empty string, not as nullopt.
    EXPECT_THAT(files::read(path), Optional(std::string()));

    EXPECT_TRUE(files::remove(path));
    EXPECT_FALSE(files::remove(path));
    // No temporary file may remain beside the target after the writes.
    EXPECT_TRUE(std::filesystem::is_empty(files::writableDirectory() + "battle"));
}

// The process may write only 100 bytes to a file: once as a full disk, once as a sudden death in the middle.
TEST(Files, AFailedOrInterruptedWriteLeavesTheOldFileWhole)
{
    const TemporaryRoots roots;
    const std::string path = files::writableDirectory() + "001.bin";
    ASSERT_TRUE(files::write(path, "the user's key"));

    for (const bool dies : {false, true}) {
        // The limit and the signal setting below stay in the child, so the parent can still write
        // freely afterwards.
        const pid_t child = fork();
        if (child == 0) {
            const rlimit limit{100, 100};
            setrlimit(RLIMIT_FSIZE, &limit);
            // Going over the limit raises SIGXFSZ. Ignored, it lets the write fail with an error;
            // by default it kills the process.
            signal(SIGXFSZ, dies ? SIG_DFL : SIG_IGN);
            // _exit runs no destructors, so the child leaves the folders of `roots` to the parent.
            // The result is the exit code: a reported failure is false, hence the 0 expected
            // below.
            _exit(files::write(path, std::string(5000, 'x')));
        }
        int status = 0;
        waitpid(child, &status, 0);
        if (dies)
            EXPECT_TRUE(WIFSIGNALED(status));
        else
            EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << "the failure must be reported";
        EXPECT_THAT(files::read(path), Optional(std::string("the user's key")));
    }

    // Whatever the killed child left behind must not block the next write.
    EXPECT_TRUE(files::write(path, "a new key"));
    EXPECT_FALSE(files::write(roots.privateDirectory, "a folder is in the way"));
    EXPECT_FALSE(files::write(path + "/below-a-file", ""));
}

TEST(Files, ThreadsReadWriteAndLookUpSideBySide)
{
    const TemporaryRoots roots;
    // The lookup of "list.bin" passes the assets first and finds the file in the second path.
    files::setSearchPaths({"", files::writableDirectory()});
    const std::string path = files::writableDirectory() + "list.bin";
    ASSERT_TRUE(files::write(path, std::string(3000, 'a')));

    std::vector<std::thread> threads;
    for (const char content : {'a', 'b', 'c'}) {
        threads.emplace_back([&path, content] {
            for (int i = 0; i < 30; ++i) {
                EXPECT_TRUE(files::write(path, std::string(3000, content)));
                const auto bytes = files::read("list.bin");
                ASSERT_TRUE(bytes);
                // Another thread may have written since, so any of the letters is right, but 3000
                // equal ones prove that the file was neither mixed nor half written.
                EXPECT_EQ(std::string(3000, bytes->front()), *bytes);
                // Empties the shared memory of paths while the other threads are looking things up
                // in it.
                files::purgePaths();
            }
        });
    }
    for (std::thread& thread : threads)
        thread.join();
}
