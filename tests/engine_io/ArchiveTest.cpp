/*
 * Reads zip archives entry by entry and whole, unpacks zlib and gzip streams, and takes Base64
 * both ways. Archives are built by makeZip in a temporary assets folder, and readAll turns one
 * into a list of strings, so that one expectation covers content, order and damage. The damage
 * tests cut a good archive or stream at each length or flip a single bit; the result must then be
 * a report or nothing, or, for a cut archive, possibly the full content.
 */
#include "engine/io/Archive.h"
#include "engine/io/Files.h"
#include "tests/support/TemporaryRoots.h"
#include "tests/support/Zip.h"

#include <gmock/gmock.h>
#include <zlib.h>

using namespace engine;
using testing::Optional;

namespace {

// All entries as "name=content", or "damaged".
std::vector<std::string> readAll(const std::string& path)
{
    std::vector<std::string> entries;
    ZipReader zip;
    // open() already stands on the first entry, so next() is called only from the second one on.
    for (bool more = zip.open(path); more; more = zip.next()) {
        std::string content;
        char block[100];
        // `read` is 0 while all is well, positive for a block just read and negative after a
        // failure. Setting it back to 0 after each block keeps the loop going, so 0 at the end
        // means the entry was read whole.
        int read = zip.openEntry() ? 0 : -1;
        while (read == 0 && (read = zip.read(block, sizeof block)) > 0) {
            content.append(block, read);
            read = 0;
        }
        // An entry that failed halfway is left out, so its partial content can't pass for the real
        // one.
        if (read == 0)
            entries.push_back(zip.name() + "=" + content);
    }
    if (zip.damaged())
        entries.emplace_back("damaged");
    return entries;
}

std::string gzip(std::string_view bytes)
{
    z_stream stream{};
    // Adding 16 to the window bits makes zlib write a gzip header and trailer in place of its own.
    deflateInit2(&stream, 9, Z_DEFLATED, 16 + MAX_WBITS, 8, Z_DEFAULT_STRATEGY);
    // The bound is asked after the set-up, as it depends on the settings, and leaves room for a
    // single Z_FINISH call to complete the stream.
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = bytes.size();
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = packed.size();
    ::deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

}

TEST(ZipReader, ReadsFoldersAndFilesInOrder)
{
    const TemporaryRoots roots;
    // Longer than the block of 100 bytes in readAll, so this entry needs ten reads.
    const std::string large(1000, 'x');
    const std::string path =
        makeZip(roots.assets + "a.zip", {{"data/", ""}, {"data/a.txt", "hello"}, {"b.txt", large}});
    EXPECT_THAT(readAll(path), testing::ElementsAre("data/=", "data/a.txt=hello", "b.txt=" + large));

    ZipReader zip;
    ASSERT_TRUE(zip.open(path));
    EXPECT_EQ(3, zip.count());
    // Moves from "data/" to "data/a.txt", whose five bytes "hello" give the size below.
    EXPECT_TRUE(zip.next());
    EXPECT_EQ(5u, zip.size());

    EXPECT_THAT(files::readZipEntry("a.zip", "b.txt"), Optional(large));
    EXPECT_EQ(std::nullopt, files::readZipEntry("a.zip", "c.txt"));
    EXPECT_EQ(std::nullopt, files::readZipEntry("none.zip", "b.txt"));
}

TEST(ZipReader, RefusesAnArchiveWithAnUnsafeEntryBeforeAnythingIsRead)
{
    const TemporaryRoots roots;
    // In turn: an absolute path, a climb out of the folder, a climb hidden behind a folder, a
    // climb with a backslash, and a symbolic link, which is what the POSIX mode 0120777 means.
    const ZipEntry unsafe[] = {{"/etc/passwd", ""}, {"../001.bin", ""}, {"data/../../001.bin", ""}, {"..\\001.bin", ""},
        {"link", "/", 0120777}};
    for (const ZipEntry& entry : unsafe) {
        // The harmless a.txt comes first and still must not be listed: the names are judged before
        // the first entry is handed out.
        const std::string path = makeZip(roots.assets + "unsafe.zip", {{"a.txt", "hello"}, entry});
        EXPECT_THAT(readAll(path), testing::ElementsAre("damaged")) << entry.name;
    }
}

TEST(ZipReader, ReportsDamageWhereverItIs)
{
    const TemporaryRoots roots;
    std::string noise;
    // A fixed sequence, the same in every run, beginning 0x00, 0xC6. It hardly compresses, so the
    // entry stays about 300 bytes long.
    for (uint32_t i = 0, x = 1; i < 300; ++i, x = x * 1103515245 + 12345)
        noise += static_cast<char>(x >> 16);
    makeZip(roots.assets + "whole.zip", {{"a.txt", noise}});
    const std::string whole = files::read("whole.zip").value();
    ASSERT_THAT(readAll(roots.assets + "whole.zip"), testing::ElementsAre("a.txt=" + noise));

    for (size_t length = 0; length < whole.size(); ++length) {
        const std::string path = TemporaryRoots::put(roots.assets + "cut.zip", whole.substr(0, length));
        // The last bytes tell nothing that reading needs.
        EXPECT_THAT(readAll(path), testing::AnyOf(testing::Contains("damaged"), testing::ElementsAre("a.txt=" + noise)))
            << "cut at " << length;
    }
    std::string changed = whole;
    // Byte 100 lies beyond the entry's header, within its data.
    changed[100] ^= 1;
    const std::string path = TemporaryRoots::put(roots.assets + "changed.zip", changed);
    EXPECT_THAT(readAll(path), testing::ElementsAre("damaged"));
    EXPECT_EQ(std::nullopt, files::readZipEntry("changed.zip", "a.txt"));
}

TEST(Inflate, TakesZlibAndGzipWithAnyHint)
{
    const std::string text = std::string(100'000, 'a') + "end";
    // The same text in both wrappings, so inflate has to tell them apart by itself.
    for (const std::string& packed : {deflate(text), gzip(text)}) {
        // The hint must not decide the result: none, one too small, the exact size, and one that
        // no memory could hold.
        for (const size_t hint : {size_t{0}, size_t{10}, text.size(), size_t{1} << 60})
            EXPECT_THAT(inflate(packed, hint), Optional(text)) << hint;
    }
    // An empty text is a result of its own, distinct from the nullopt of a failure.
    EXPECT_THAT(inflate(deflate("")), Optional(std::string()));
}

TEST(Inflate, RefusesCutChangedAndOversizedStreams)
{
    const std::string text(10'000, 'a');
    const std::string packed = deflate(text);
    for (size_t length = 0; length < packed.size(); ++length)
        EXPECT_EQ(std::nullopt, inflate(packed.substr(0, length))) << "cut at " << length;
    std::string changed = packed;
    // A zlib stream ends with its checksum, so here the content unpacks well and only the
    // comparison at the end can fail.
    changed.back() ^= 1;
    EXPECT_EQ(std::nullopt, inflate(changed));
    EXPECT_EQ(std::nullopt, inflate("plain text"));

    // The third argument limits the unpacked size, inclusively: 10,000 bytes pass a limit of
    // 10,000 but not one of 9,999.
    EXPECT_THAT(inflate(packed, 0, text.size()), Optional(text));
    EXPECT_EQ(std::nullopt, inflate(packed, 0, text.size() - 1));
}

TEST(Base64, DecodesWhatItEncodesAndRefusesTheRest)
{
    // One, two and three bytes cover both paddings and none. The last case holds a zero byte and
    // the two special letters: 00 FF FE splits into 0, 15, 63, 62, which are A, P, / and +.
    const struct {
        std::string bytes, text;
    } cases[] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="},
        {std::string("\0\xFF\xFE", 3), "AP/+"}};
    for (const auto& c : cases) {
        EXPECT_EQ(c.text, base64Encode(c.bytes));
        EXPECT_THAT(base64Decode(c.text), Optional(c.bytes));
    }
    // White space is skipped even between groups, as in text wrapped over lines.
    EXPECT_THAT(base64Decode(" Zm9v\n\tYg==\r\n"), Optional(std::string("foob")));
    // Groups too short, too much padding, text after the padding, a foreign character, and padding
    // alone.
    for (const char* damaged : {"Z", "Zg", "Zg=", "Z===", "Zg==Zg==", "Zm9v*g==", "===="})
        EXPECT_EQ(std::nullopt, base64Decode(damaged)) << damaged;
}
