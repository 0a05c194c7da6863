#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/draw/Texture.h"
#include "engine/io/Archive.h"
#include "engine/io/Files.h"
#include "engine/node/Sprite.h"
#include "framework/FC.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <optional>
#include <system_error>
#include <thread>
#include <zlib.h>

static constexpr char DATA_FOLDER[] = "data";
static constexpr char VERSION_FILE[] = "data/list.bin";
static constexpr char LOG_FILE[] = "log.bin";

// ---- Files

const std::string& QNCommon::getCachePath()
{
    return engine::files::privateDirectory();
}

bool QNCommon::createDirectoryByFullPath(const std::string& path)
{
    return isFileExistByFullPath(path) || ::mkdir(path.c_str(), 0755) == 0;
}

bool QNCommon::createDirectory(const std::string& path)
{
    return createDirectoryByFullPath(getCachePath() + path);
}

void QNCommon::removeFileByFullPath(const std::string& path)
{
    if (path.ends_with("division"))
        FC::dirDelete(path);
    else
        engine::files::remove(path);
}

void QNCommon::removeFile(const std::string& path)
{
    removeFileByFullPath(getCachePath() + path);
}

bool QNCommon::renameFileByFullPath(const std::string& from, const std::string& to)
{
    return std::rename(from.c_str(), to.c_str()) == 0;
}

bool QNCommon::renameFile(const std::string& from, const std::string& to)
{
    return renameFileByFullPath(getCachePath() + from, getCachePath() + to);
}

bool QNCommon::isFileExistByFullPath(const std::string& path)
{
    return ::access(path.c_str(), R_OK) == 0;
}

bool QNCommon::isFileExist(const std::string& path)
{
    return isFileExistByFullPath(getCachePath() + path);
}

bool QNCommon::writeFile(const std::string& path, std::string_view bytes)
{
    return engine::files::write(getCachePath() + path, bytes);
}

void QNCommon::deleteTmpFile(const std::string& name)
{
    engine::files::remove(getCachePath() + DATA_FOLDER + "/" + name + ".tmp");
}

uint32_t QNCommon::crc32(std::string_view bytes)
{
    return static_cast<uint32_t>(::crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

void QNCommon::writeLog(const std::string& text)
{
    const std::string file = engine::files::writableDirectory() + LOG_FILE;
    engine::files::write(file, engine::files::read(file).value_or("") + text + "\n");
}

// ---- What the unzip worker shares with the GL thread

namespace {

// Never destroyed: the process may end while the worker runs.
struct Unzipping {
    std::thread worker; // the GL thread's own

    std::mutex mutex;                        // guards what follows
    picojson::object versions;               // "list.bin"
    std::optional<QNCommon::UnzipState> job; // none before the first one
    std::string archive;                     // of the last job

    static Unzipping& get()
    {
        static Unzipping& unzipping = *new Unzipping;
        return unzipping;
    }

    bool writeVersions() const;
    bool storeVersion(const std::string& name, int version);
    void run(const std::string& folder, const std::string& archive, int version, const std::string& name);
};

}

// ---- Versions of assets

// Without its folder nothing is downloaded, whatever the list says: then none is written.
bool Unzipping::writeVersions() const
{
    return !QNCommon::isFileExist(DATA_FOLDER)
           || QNCommon::writeFile(VERSION_FILE, picojson::value(versions).serialize());
}

// All or nothing: what only the memory calls current would be fetched again after the next start.
bool Unzipping::storeVersion(const std::string& name, int version)
{
    const picojson::object before = versions;
    versions[name] = json::value(version);
    const bool stored = writeVersions();
    if (!stored)
        versions = before;
    return stored;
}

void QNCommon::loadAssetsVersion()
{
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    const auto file = engine::files::read(getCachePath() + VERSION_FILE);
    shared.versions = json::object(json::parse(file.value_or("")).value_or(picojson::value()));
}

void QNCommon::flushAssetsVersion()
{
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    shared.writeVersions();
}

int QNCommon::getAssetsVersion(const std::string& name)
{
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    return json::integer(shared.versions, name, -1);
}

void QNCommon::setAssetsVersion(const std::string& name, int version)
{
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    shared.versions[name] = json::value(version);
}

std::string QNCommon::getAssetsTag(const std::string& name)
{
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    return json::text(shared.versions, name);
}

void QNCommon::setAssetsTag(const std::string& name, const std::string& text)
{
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    shared.versions[name] = json::value(text);
}

// ---- Archives

// Whether the disk has room for all that the archive holds, in place of the files that are there.
static bool hasRoomFor(const std::string& archive, const std::string& destination)
{
    static constexpr uintmax_t BLOCK = 4096; // Each file takes whole ones.

    std::error_code error;
    uintmax_t free = std::filesystem::space(destination, error).available / BLOCK;
    engine::ZipReader zip;
    for (bool more = zip.open(archive); more; more = zip.next()) {
        const uintmax_t replaced = std::filesystem::file_size(destination + zip.name(), error);
        if (!error)
            free += replaced / BLOCK + 1;
        const uintmax_t needed = zip.size() / BLOCK + 1;
        if (needed > free)
            return false;
        free -= needed;
    }
    return true;
}

static bool copyEntry(engine::ZipReader& zip, std::ostream& file)
{
    std::array<char, 8192> block;
    int size = 0;
    while (file && (size = zip.read(block.data(), block.size())) > 0)
        file.write(block.data(), size);
    return size == 0 && file.flush();
}

// Folders are made one level at a time: an archive names a folder before what lies in it.
static bool extractEntry(engine::ZipReader& zip, const std::string& target)
{
    if (target.ends_with('/'))
        return QNCommon::createDirectoryByFullPath(target);
    std::ofstream file(target, std::ios::binary);
    if (!file)
        return false;
    if (zip.openEntry() && copyEntry(zip, file))
        return true;
    engine::files::remove(target); // Else a full disk stays full.
    return false;
}

// Waits until the disk has all that was written to it.
static bool flushDisk(const std::string& folder)
{
    const int disk = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (disk < 0)
        return false;
    const bool flushed = ::syncfs(disk) == 0;
    ::close(disk);
    return flushed;
}

bool QNCommon::uncompress(const std::string& folder, const std::string& archive)
{
    const std::string destination = folder.ends_with('/') ? folder : folder + "/";
    if (!hasRoomFor(archive, destination)) {
        engine::log(engine::LogLevel::warning, "files", "the disk has no room for %s", archive.c_str());
        return false;
    }
    engine::ZipReader zip;
    for (bool more = zip.open(archive); more; more = zip.next()) {
        if (!extractEntry(zip, destination + zip.name()))
            return false;
    }
    return !zip.damaged() && flushDisk(destination);
}

void Unzipping::run(const std::string& folder, const std::string& archive, int version, const std::string& name)
{
    const engine::PoolScope pool;
    const bool extracted = QNCommon::uncompress(folder, archive);
    const std::lock_guard lock(mutex);
    const bool done = extracted && storeVersion(name, version);
    engine::files::remove(archive);
    job = done ? QNCommon::UNZIP_DONE : QNCommon::UNZIP_FAILED;
}

bool QNCommon::uncompressThread(
    const std::string& folder, const std::string& archive, int version, const std::string& name)
{
    waitThread();
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    try {
        shared.worker = std::thread([=, &shared, work = std::make_shared<engine::BackgroundJob>()] {
            shared.run(folder, archive, version, name);
        });
    } catch (const std::system_error&) {
        return false;
    }
    shared.archive = archive;
    shared.job = UNZIP_RUNNING;
    return true;
}

bool QNCommon::isThreadAlive()
{
    return getThreadState() != UNZIP_TAKEN;
}

void QNCommon::waitThread()
{
    Unzipping& shared = Unzipping::get();
    if (!shared.worker.joinable())
        return;
    shared.worker.join();
    if (shared.job == UNZIP_DONE)
        shared.job = UNZIP_TAKEN;
}

void QNCommon::removeThreadFile()
{
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    engine::files::remove(shared.archive);
}

int QNCommon::getThreadState()
{
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    return shared.job.value_or(UNZIP_TAKEN);
}

bool QNCommon::isThreadData()
{
    Unzipping& shared = Unzipping::get();
    const std::lock_guard lock(shared.mutex);
    return shared.job.has_value();
}

void QNCommon::removeThreadData()
{
    waitThread();
    Unzipping::get().job.reset();
}

// ---- Pictures

engine::Texture* QNCommon::getTextureFromZip(const std::string& archive, const std::string& name)
{
    const auto file = engine::files::readZipEntry(archive, name);
    const engine::Image* const image = file ? engine::Image::decode(*file) : nullptr;
    return image ? engine::TextureCache::shared().add(image, name) : nullptr;
}

engine::Sprite* QNCommon::reloadSpritePixelFormat(
    engine::Sprite* sprite, const std::string& file, engine::PixelFormat format)
{
    if (!sprite)
        return nullptr;
    engine::TextureCache& cache = engine::TextureCache::shared();
    if (sprite->texture() && sprite->texture()->format() != format)
        cache.remove(sprite->texture());
    const engine::DefaultFormatScope scope(format);
    if (engine::Texture* const texture = cache.load(file))
        sprite->showWhole(texture);
    return sprite;
}

engine::Sprite* QNCommon::createSprite(const std::string& file, const std::string& fallback)
{
    engine::Sprite* const sprite = engine::Sprite::create(file);
    return sprite ? sprite : engine::Sprite::create(fallback);
}

engine::Texture* QNCommon::createTexture(const std::string& file, const std::string& fallback)
{
    engine::Texture* const texture = engine::TextureCache::shared().load(file);
    return texture ? texture : engine::TextureCache::shared().load(fallback);
}
