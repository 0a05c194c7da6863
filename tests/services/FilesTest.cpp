/*
 * Checks the file helpers of QNCommon in a temporary private folder: the list of versions,
 * extraction in the caller's thread and in a worker, removal, and pictures. The list lives in
 * memory and in data/list.bin; flushing writes it and loading replaces what is in memory. The
 * worker does both jobs, as it extracts an archive and then records its version, and waitThread
 * must come before its results are read.
 */
#include "common/QNCommon.h"
#include "engine/draw/Image.h"
#include "engine/draw/Texture.h"
#include "engine/node/Sprite.h"
#include "tests/phone/Device.h"
#include "tests/support/Zip.h"

#include <csignal>
#include <sys/resource.h>

using namespace engine;

namespace {

class PrivateFiles : public OnDevice {
protected:
    std::string path(const std::string& name) const { return roots.privateDirectory + name; }
    std::string read(const std::string& name) const { return files::read(path(name)).value_or("missing"); }
};

Bytes picture(int width, int height)
{
    return Image::create(width, height)->png();
}

}

TEST_F(PrivateFiles, KeepVersionsAndTagsInOneList)
{
    EXPECT_EQ(-1, QNCommon::getAssetsVersion("a"));
    // Flushing does not create the folder, so it has to exist first.
    QNCommon::createDirectory("data");
    QNCommon::setAssetsVersion("a", 7);
    QNCommon::setAssetsTag("page", "x");
    QNCommon::flushAssetsVersion();
    EXPECT_EQ(R"({"a":7,"page":"x"})", read("data/list.bin"));

    QNCommon::setAssetsVersion("a", 8);
    // The 8 was not flushed, so loading brings back the 7 from the file.
    QNCommon::loadAssetsVersion();
    EXPECT_EQ(7, QNCommon::getAssetsVersion("a"));
    EXPECT_EQ("x", QNCommon::getAssetsTag("page"));
    // Versions and tags share one JSON object and differ by type: a number is no tag, and a text
    // is no version.
    EXPECT_EQ("", QNCommon::getAssetsTag("a"));
    EXPECT_EQ(-1, QNCommon::getAssetsVersion("page"));
}

TEST_F(PrivateFiles, TheListGoesWithTheDownloads)
{
    QNCommon::createDirectory("data");
    QNCommon::setAssetsVersion("a", 7);
    QNCommon::flushAssetsVersion();
    std::filesystem::remove_all(path("data"));

    QNCommon::flushAssetsVersion();
    EXPECT_FALSE(QNCommon::isFileExist("data")) << "a list without its files would stop their download";
    QNCommon::loadAssetsVersion();
    EXPECT_EQ(-1, QNCommon::getAssetsVersion("a"));
}

TEST_F(PrivateFiles, ExtractArchivesThatNameTheirFolders)
{
    // The folder's entry comes before the file in it. The empty b checks that a file without
    // content is still created.
    const std::string good = makeZip(path("good.zip"), {{"img/", ""}, {"img/a.png", "picture"}, {"b", ""}});
    const std::string folderless = makeZip(path("folderless.zip"), {{"img/a.png", "picture"}});
    const std::string climbing = makeZip(path("climbing.zip"), {{"../a.png", "picture"}});
    // The target works with and without a slash at its end.
    for (const char* folder : {"one", "two/"}) {
        QNCommon::createDirectory(folder);
        EXPECT_TRUE(QNCommon::uncompress(path(folder), good));
    }
    EXPECT_EQ("picture", read("one/img/a.png"));
    EXPECT_EQ("picture", read("two/img/a.png"));
    EXPECT_EQ("", read("two/b"));

    QNCommon::createDirectory("three");
    // Refused are an unnamed folder, a path that climbs out, an absent archive and a file that is
    // no archive.
    for (const std::string& archive : {folderless, climbing, path("missing.zip"), path("one/img/a.png")})
        EXPECT_FALSE(QNCommon::uncompress(path("three"), archive)) << archive;
    // This is where ../a.png would land when extracted into three.
    EXPECT_EQ("missing", read("a.png"));
}

// A file of more than a megabyte stands for one that the disk has no room for.
TEST_F(PrivateFiles, AnArchiveThatDoesNotFitLeavesNoPartOfAFile)
{
    // By default this signal ends the process; when it is ignored, the write fails with an error
    // instead.
    signal(SIGXFSZ, SIG_IGN);
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    // Only the soft limit drops to 1,048,576 bytes. The hard one stays, so that the usual limit
    // can be restored.
    const rlimit narrow{1 << 20, usual.rlim_max};
    // Made before the limit applies, since the archive itself may be larger than that. Its b takes
    // 2,097,152 bytes.
    const std::string large = makeZip(path("large.zip"), {{"a", "A"}, {"b", std::string(2 << 20, 'B')}, {"c", "C"}});
    setrlimit(RLIMIT_FSIZE, &narrow);
    QNCommon::createDirectory("data");
    EXPECT_FALSE(QNCommon::uncompress(path("data"), large));
    // The limit holds for the whole process, so it is lifted before anything else is written.
    setrlimit(RLIMIT_FSIZE, &usual);
    for (const char* name : {"data/b", "data/c"})
        EXPECT_EQ("missing", read(name)) << name;

    // 9,999 entries that each claim 4,294,967,295 bytes add up to about 43 terabytes. The small d
    // comes first, so it would be on the disk if the sum were not checked beforehand.
    std::vector<ZipEntry> terabytes(10'000, {"e", "", 0100644, UINT32_MAX});
    terabytes.front() = {"d", "D"};
    EXPECT_FALSE(QNCommon::uncompress(path("data"), makeZip(path("terabytes.zip"), terabytes)));
    EXPECT_EQ("missing", read("data/d")) << "it is refused before anything is written";
}

TEST_F(PrivateFiles, AVersionThatCannotBeStoredIsNotDone)
{
    QNCommon::setAssetsVersion("first", 4);
    // A folder in the place of the list makes writing the list fail, though the archive itself is
    // fine.
    std::filesystem::create_directories(path("data/list.bin"));
    // True means that the worker has started; success or failure shows in the thread state after
    // the wait.
    EXPECT_TRUE(QNCommon::uncompressThread(path("data"), makeZip(path("a.zip"), {{"a", "A"}}), 5, "first"));
    QNCommon::waitThread();
    EXPECT_EQ(QNCommon::UNZIP_FAILED, QNCommon::getThreadState());
    EXPECT_EQ(4, QNCommon::getAssetsVersion("first"));
}

TEST_F(PrivateFiles, TheWorkerRecordsWhatItExtracted)
{
    // Waiting is harmless without a worker, and a second time for the same one.
    QNCommon::waitThread();
    EXPECT_FALSE(QNCommon::isThreadAlive());
    QNCommon::createDirectory("data");
    QNCommon::setAssetsVersion("old", 1);

    EXPECT_TRUE(QNCommon::uncompressThread(path("data"), makeZip(path("a.zip"), {{"a", "A"}}), 5, "first"));
    // Holds until waitThread, even if the worker is already through with so small an archive.
    EXPECT_TRUE(QNCommon::isThreadAlive());
    QNCommon::waitThread();
    QNCommon::waitThread();
    EXPECT_FALSE(QNCommon::isThreadAlive());
    EXPECT_EQ("A", read("data/a"));
    EXPECT_EQ("missing", read("a.zip"));
    // The worker writes the whole list, including the old entry that was not flushed before. Names
    // come out sorted.
    EXPECT_EQ(R"({"first":5,"old":1})", read("data/list.bin"));

    EXPECT_TRUE(QNCommon::uncompressThread(path("data"), roots.put(path("b.zip"), "damaged"), 6, "first"));
    QNCommon::waitThread();
    EXPECT_EQ(QNCommon::UNZIP_FAILED, QNCommon::getThreadState());
    // A damaged archive is deleted like a good one, but the version stays at 5.
    EXPECT_EQ("missing", read("b.zip"));
    EXPECT_EQ(5, QNCommon::getAssetsVersion("first"));
    QNCommon::removeThreadData();
    EXPECT_FALSE(QNCommon::isThreadData());
}

TEST_F(PrivateFiles, OnlyThePartsFolderGoesWithItsContent)
{
    for (const char* folder : {"division", "other"}) {
        // Both folders have content, yet removeFile empties and removes just division.
        roots.put(path(folder) + "/a", "x");
        QNCommon::removeFile(folder);
    }
    EXPECT_FALSE(QNCommon::isFileExist("division"));
    EXPECT_TRUE(QNCommon::isFileExist("other/a"));
    QNCommon::removeFile("other/a");
    EXPECT_FALSE(QNCommon::isFileExist("other/a"));
}

TEST_F(PrivateFiles, PicturesComeOutOfArchivesAndInOtherFormats)
{
    const std::string archive = makeZip(path("p.zip"), {{"p/a.png", picture(8, 4)}, {"p/b.png", "damaged"}});
    Texture* const texture = QNCommon::getTextureFromZip(archive, "p/a.png");
    ASSERT_TRUE(texture);
    // The cache knows the picture by its name inside the archive, not by the archive's path.
    EXPECT_EQ(texture, TextureCache::shared().find("p/a.png"));
    EXPECT_FALSE(QNCommon::getTextureFromZip(archive, "p/b.png"));
    EXPECT_FALSE(QNCommon::getTextureFromZip(archive, "p/c.png"));

    roots.put(roots.assets + "wide.png", picture(16, 2));
    // The first name does not exist, so the second is used.
    Sprite* const sprite = QNCommon::createSprite("none.png", "wide.png");
    ASSERT_TRUE(sprite);
    QNCommon::reloadSpritePixelFormat(sprite, "wide.png", PixelFormat::rgb565);
    EXPECT_EQ(PixelFormat::rgb565, sprite->texture()->format());
    // The other format applies to this one reload and must not stay behind as the default.
    EXPECT_EQ(PixelFormat::rgba8888, Texture::defaultFormat());
    TextureCache::shared().removeAll();
}

// An opaque picture is never kept in the format that was asked for, but it remembers that format.
TEST_F(PrivateFiles, AnOpaquePictureIsReadOnceForAllVisitsOfItsScreen)
{
    roots.put(roots.assets + "background.png", Image::create(8, 8, false)->png());
    const DefaultFormatScope game(PixelFormat::rgba4444);
    const auto visit = [] {
        const Ref<Sprite> background = Sprite::create("background.png");
        QNCommon::reloadSpritePixelFormat(background, "background.png", PixelFormat::rgba8888);
        // The reference keeps the texture alive after its sprite is gone.
        return Ref<Texture>(background->texture());
    };
    const Ref<Texture> first = visit();
    EXPECT_EQ(PixelFormat::rgba8888, first->format());
    // The first texture is still held, so a picture read anew could not have the same address.
    EXPECT_EQ(first, visit());
    TextureCache::shared().removeAll();
}
