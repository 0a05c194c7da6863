/*
 * Compares the server's list of archives with the versions on the device and fetches what is
 * missing or older, one queue entry at a time. startDownload() fills m_queue, and download() works
 * on its first entry: it requests missing parts or, once all are stored, joins, checks and unpacks
 * them and goes on to the next. A stored reply calls download() again, so the files on the disk
 * decide the next step. Request and file errors go to the delegate and leave the queue as it is,
 * for resumeDownload() to carry on.
 */
#include "framework/QNAssetsManager.h"

#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/net/HttpClient.h"
#include "framework/MD5.h"
#include "framework/QNHttpClient.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

// Below the private directory
static constexpr char DATA_FOLDER[] = "data";
static constexpr char PARTS_FOLDER[] = "division";
static constexpr char MOVIE_FILE[] = "data/op_640x960.mp4";

static constexpr char MOVIE[] = "op_movie";
static constexpr double MOVIE_BYTES = 5242880; // a guess: the list does not know which movie fits the screen
static constexpr char REQUEST_TAG[] = "tool/resource";
static constexpr float SECONDS_TO_NEXT_TRY = 0.5f; // while the client has no room

enum FileSystemError {
    NOT_JOINED = 2,
    NOT_UNPACKED = 3,
    PART_UNKNOWN = 5,
    PART_NOT_WRITTEN = 6,
    MOVIE_NOT_WRITTEN = 7
};

int QNAssetsManager::m_MultiFileNo = 0;

bool isAssetName(const std::string& name)
{
    // Names become parts of paths, so "a/b" passes while "/a" and "a/../b" do not. A zero byte
    // would end the path early wherever it is used as a C string.
    return !name.empty() && !name.starts_with('/') && name.find("..") == name.npos && name.find('\0') == name.npos;
}

QNAssetsManager::QNAssetsManager() = default;

QNAssetsManager::~QNAssetsManager()
{
    // The client's requests hold this object as their target; cancelled ones no longer call it.
    QNHttpClient::sharedQNHttpClient()->clearTargetRequestQueue(this);
    if (QNCommon::getThreadState() == QNCommon::UNZIP_FAILED)
        QNCommon::removeThreadData(); // The next download begins without this one's failure.
}

// ---- Names and places

static std::string numbered(std::string name, const std::string& number)
{
    // The name comes from the server, so the marker is replaced as text and the name is never used
    // as a format.
    QNCommon::strReplace(name, "%03d", number);
    return name;
}

static std::string lastName(const std::string& path)
{
    // Without a slash rfind() gives npos, and npos + 1 is 0, so the whole path is returned.
    return path.substr(path.rfind('/') + 1);
}

static std::string partName(const AssetsDataElement& file, int part)
{
    return numbered(file.file + "_%03d.zip", engine::format("%03d", part));
}

static std::string partFile(const AssetsDataElement& file, int part)
{
    // Parts lie side by side whatever folder their archive names: part 7 of "a/b" is
    // "division/b_007.zip".
    return std::string(PARTS_FOLDER) + "/" + lastName(partName(file, part));
}

// Version 1.2.10 of the app finds its archives under "010210".
static std::string archivesUrl()
{
    std::string group;
    for (const std::string& number : QNCommon::split(QNCommon::getAppliVersionString(), "."))
        group += engine::format("%02d", std::atoi(number.c_str()));
    return ASSETS_DOWNLOAD_ULR + group + "/a/";
}

static std::string joinedFile(const AssetsDataElement& file)
{
    // Parts are joined under this name, and only a checked archive is renamed to archiveFile().
    return std::string(DATA_FOLDER) + "/" + file.name + ".tmp";
}

// The whole archive, from its check to the end of its extraction.
static std::string archiveFile(const AssetsDataElement& file)
{
    return std::string(DATA_FOLDER) + "/" + lastName(numbered(file.file, "999"));
}

// -1 for what is no file.
static int64_t sizeOf(const std::string& file)
{
    // With an error code file_size() does not throw; the -1 for a missing file equals no expected
    // size.
    std::error_code error;
    const auto size = std::filesystem::file_size(QNCommon::getCachePath() + file, error);
    return error ? -1 : static_cast<int64_t>(size);
}

static bool isWhole(const std::string& archive, const AssetsDataElement& file)
{
    // The length is compared first, so the hash is calculated only for a file that can match.
    return sizeOf(archive) == file.size && MD5::calcFileStream(QNCommon::getCachePath() + archive) == file.hash;
}

// ---- The server's list against the device's

void QNAssetsManager::loadAssetsList(const picojson::object& list)
{
    m_files.clear();
    for (const picojson::value& value : json::array(list, "files")) {
        const picojson::object& file = json::object(value);
        const std::string& name = json::text(file, "f");
        if (!isAssetName(name)) {
            engine::log(engine::LogLevel::warning, "assets", "not a name for a file: %s", name.c_str());
            continue;
        }
        // The server's "f" serves twice, as the key of the version and as the base of the part
        // names.
        m_files.push_back({name, json::integer(file, "v"), name, static_cast<uint32_t>(json::integer64(file, "s")),
            json::text(file, "outpath"), json::integer(file, "p"), json::text(file, "h")});
    }
    m_splitSize = json::integer(json::object(list, "metadata"), "splitsize");
    // partCount() divides by this, so zero or a negative number must not stay.
    if (m_splitSize < 1)
        m_splitSize = SPLIT_SIZE;
}

// One archive of sounds took the place of several.
static bool isReplaced(const AssetsDataElement& file)
{
    return file.name.find("period_000_snd") != file.name.npos && QNCommon::getAssetsVersion("period_000_sound") != -1;
}

static bool isMissing(const AssetsDataElement& file)
{
    // A version of -1 means that none is recorded. Without the data folder the recorded versions
    // no longer count.
    return !QNCommon::isFileExist(DATA_FOLDER) || QNCommon::getAssetsVersion(file.name) == -1;
}

static bool isNewer(const AssetsDataElement& file)
{
    return file.version > QNCommon::getAssetsVersion(file.name);
}

bool QNAssetsManager::checkVersion() const
{
    QNCommon::loadAssetsVersion();
    return std::any_of(m_files.begin(), m_files.end(),
        [](const AssetsDataElement& file) { return !isReplaced(file) && (isMissing(file) || isNewer(file)); });
}

void QNAssetsManager::startDownload()
{
    m_totalBytes = m_downloadedBytes = 0;
    m_archivesUrl = archivesUrl();
    QNHttpClient::sharedQNHttpClient()->clearTargetRequestQueue(this);
    QNCommon::waitThread(); // It may finish one of them.
    m_queue.clear();
    // Read after the worker has ended, else an archive it has just finished would be queued again.
    QNCommon::loadAssetsVersion();
    for (const AssetsDataElement& file : m_files) {
        if (!isReplaced(file))
            queue(file);
    }
    download();
    reportProgress();
}

void QNAssetsManager::queue(const AssetsDataElement& file)
{
    if (file.name == MOVIE) {
        if (isNewer(file)) {
            m_queue.push_back(file);
            m_totalBytes += MOVIE_BYTES;
        }
        return;
    }
    if (!isMissing(file)) {
        if (!isNewer(file))
            return;
        // From here on the archive is known but outdated.
        QNCommon::removeFile(file.file);
    }
    if (!isWhole(archiveFile(file), file)) // else the last run ended during its extraction
        QNCommon::removeFile(archiveFile(file));
    m_queue.push_back(file);
    m_totalBytes += file.size;
    // Parts left by an earlier run count as downloaded from the start, so the progress does not
    // begin at zero again.
    m_downloadedBytes += storedBytes(file);
}

// ---- One step after the other: each stored part leads to the next

// False when the last archive could not be extracted. The screen watches the worker and reports that.
static bool waitForWorker()
{
    // The state is read after the wait; before it, a failure still to come would be missed.
    QNCommon::waitThread();
    return QNCommon::getThreadState() != QNCommon::UNZIP_FAILED;
}

void QNAssetsManager::download()
{
    while (!m_queue.empty()) {
        // A reference into the queue, valid only until the first entry is erased below.
        const AssetsDataElement& file = m_queue.front();
        if (m_stopDownload) {
            QNCommon::deleteTmpFile(file.name);
            removeDivisionDir();
            return;
        }
        setDownloadingElem(file.name);
        if (file.name == MOVIE)
            return requestMovie();
        // After a request the loop is left; the reply's handler or tryAgain() enters download()
        // anew.
        if (storedBytes(file) < file.size)
            return requestParts(file);
        if (!unpack(file))
            return;
        // The worker may still be extracting this archive while the parts of the next one are
        // fetched; the next unpack() waits for it.
        m_queue.erase(m_queue.begin());
    }
    // The last archive has to be extracted before the end is reported; after a failed extraction
    // no completion is sent.
    if (waitForWorker() && m_delegate)
        m_delegate->downloadAssetsAllCompleted(m_totalBytes, m_downloadedBytes);
}

void QNAssetsManager::tryAgain(float)
{
    if (!m_queue.empty()) // else the run has ended meanwhile
        download();
}

void QNAssetsManager::resumeDownload()
{
    // Queue and sums stay those of the interrupted run, and the stored parts show where to go on.
    m_MultiFileNo = 0;
    download();
    reportProgress();
}

// With nothing to fetch, everything is there.
void QNAssetsManager::reportProgress()
{
    if (!m_delegate)
        return;
    if (m_totalBytes > 0)
        m_delegate->downloadProgress(m_totalBytes, m_downloadedBytes);
    else
        m_delegate->downloadProgress(1, 1);
}

// ---- Parts

int QNAssetsManager::partCount(const AssetsDataElement& file) const
{
    // Rounds up: 700000 bytes in parts of 307200 give 1007199 / 307200 = 3 parts. The sum is made
    // in 64 bits, as a size near the 32-bit limit would overflow.
    return static_cast<int>((int64_t{file.size} + m_splitSize - 1) / m_splitSize);
}

int64_t QNAssetsManager::partSize(const AssetsDataElement& file, int part) const
{
    // Parts count from 1. Of 700000 bytes, part 3 gets 700000 - 614400 = 85600, the others the
    // full 307200.
    return std::min<int64_t>(m_splitSize, file.size - int64_t{m_splitSize} * (part - 1));
}

// A part of another length counts as missing.
bool QNAssetsManager::isStored(const AssetsDataElement& file, int part) const
{
    return sizeOf(partFile(file, part)) == partSize(file, part);
}

int64_t QNAssetsManager::storedBytes(const AssetsDataElement& file) const
{
    // Once the archive is in place its parts are removed, so it has to count in full by itself.
    if (sizeOf(archiveFile(file)) == file.size)
        return file.size;
    int64_t bytes = 0;
    for (int part = 1; part <= partCount(file); ++part)
        bytes += isStored(file, part) ? partSize(file, part) : 0;
    return bytes;
}

// Asks for as many more as there are archives to fetch, if the client has room for them.
void QNAssetsManager::requestParts(const AssetsDataElement& file)
{
    QNHttpClient* const client = QNHttpClient::sharedQNHttpClient();
    size_t asked = 0;
    bool isWaiting = false;
    // With three archives queued, each call asks for up to three more parts. As every stored part
    // leads to another call, the requests on their way grow until the client is full.
    for (int part = 1; part <= partCount(file) && asked < m_queue.size(); ++part) {
        const std::string url = m_archivesUrl + partName(file, part);
        if (isStored(file, part))
            continue;
        // Already on its way: it is not asked for twice, but its reply will lead back to
        // download().
        if (client->isRequestUrl(url)) {
            isWaiting = true;
            continue;
        }
        // A refusal means that the client is full, so further parts need not be tried.
        if (!client->requestUrlGet(url, REQUEST_TAG, {this, &QNAssetsManager::onHttpRequestCompleted}))
            break;
        m_MultiFileNo = part;
        ++asked;
    }
    // With nothing asked and nothing on its way, no reply would ever continue the run, so a timer
    // has to.
    if (!asked && !isWaiting)
        scheduleOnce({this, &QNAssetsManager::tryAgain}, SECONDS_TO_NEXT_TRY);
}

void QNAssetsManager::onHttpRequestCompleted(engine::Node*, engine::Object* object)
{
    auto* const response = engine::as<engine::HttpResponse>(object);
    if (!hasBody(response))
        return;
    // Parts are requested for the first archive only, so the reply is looked up among its URLs. If
    // none matches, part ends at partCount() + 1.
    const AssetsDataElement& file = m_queue.front();
    int part = 1;
    while (part <= partCount(file) && m_archivesUrl + partName(file, part) != response->request->url)
        ++part;
    if (part > partCount(file))
        return moveToFileSystemError(PART_UNKNOWN);
    // Written to the disk, a part of the wrong length would count as missing and be requested over
    // and over; it is reported as a failure instead.
    if (static_cast<int64_t>(response->body.size()) != partSize(file, part))
        return failRequest(response, false);
    if (!QNCommon::writeFile(partFile(file, part), response->body))
        return moveToFileSystemError(PART_NOT_WRITTEN);
    m_downloadedBytes += static_cast<double>(response->body.size());
    reportProgress();
    // This may erase the first entry, so file must not be used afterwards.
    download();
}

// ---- Archives

bool QNAssetsManager::unpack(const AssetsDataElement& file)
{
    if (!waitForWorker())
        return false;
    // An archive of the right size has passed its hash check already, in queue() or in
    // buildArchive(), so the size is enough here.
    if (sizeOf(archiveFile(file)) != file.size && !buildArchive(file))
        return false;
    const std::string folder = file.p ? "" : DATA_FOLDER;
    // Version and name go along with the archive, as nothing here records them the way the movie's
    // handler does.
    if (QNCommon::uncompressThread(
            QNCommon::getCachePath() + folder, QNCommon::getCachePath() + archiveFile(file), file.version, file.name))
        return true;
    moveToFileSystemError(NOT_UNPACKED);
    return false;
}

// The parts stay until the archive is in its place: a kill on the way costs nothing.
bool QNAssetsManager::buildArchive(const AssetsDataElement& file)
{
    if (!joinParts(file)) {
        // Works by m_downloadingElem, which download() has set to this archive's name.
        removeDownloadingElemTmpFile();
        moveToFileSystemError(NOT_JOINED);
        return false;
    }
    if (!isWhole(joinedFile(file), file)) {
        removeDownloadingElemTmpFile();
        // The hash covers the whole archive and does not tell which part is bad, so all of them
        // are fetched again and their bytes leave the sum. This is done before the delegate hears
        // of it, since it may answer with resumeDownload().
        removeDivisionDir();
        m_downloadedBytes = std::max(0.0, m_downloadedBytes - file.size);
        failRequest(nullptr, true);
        return false;
    }
    if (!QNCommon::renameFile(joinedFile(file), archiveFile(file))) {
        moveToFileSystemError(NOT_UNPACKED);
        return false;
    }
    removeDivisionDir();
    return true;
}

bool QNAssetsManager::joinParts(const AssetsDataElement& file) const
{
    QNCommon::createDirectory(DATA_FOLDER);
    std::ofstream joined(QNCommon::getCachePath() + joinedFile(file), std::ios::binary);
    for (int part = 1; part <= partCount(file); ++part) {
        const auto bytes = engine::files::read(QNCommon::getCachePath() + partFile(file, part));
        if (!bytes)
            return false;
        joined << *bytes;
    }
    // A write error, such as a full disk, may show only when the buffer is flushed. A file that
    // could not be opened also ends here as false.
    return static_cast<bool>(joined.flush());
}

void QNAssetsManager::removeDownloadingElemTmpFile()
{
    if (!m_downloadingElem.empty())
        QNCommon::deleteTmpFile(m_downloadingElem);
}

void QNAssetsManager::removeDivisionDir()
{
    QNCommon::removeFile(PARTS_FOLDER);
}

// ---- The movie

static std::string movieName()
{
    const engine::Size screen = engine::View::shared().frameSize();
    // Sizes must match exactly, except above 768x1024: 800x1280 gets the largest movie, while
    // 720x1280 falls through to 640x960.
    const auto is = [=](float width, float height) { return screen.width == width && screen.height == height; };
    if (is(320, 480))
        return "op_320x480.mp4";
    if (is(640, 1136))
        return "op_640x1136.mp4";
    if (is(768, 1024) || (screen.width > 768 && screen.height > 1024))
        return "op_768x1024.mp4";
    return "op_640x960.mp4";
}

void QNAssetsManager::requestMovie()
{
    QNHttpClient* const client = QNHttpClient::sharedQNHttpClient();
    const std::string url = ASSETS_DOWNLOAD_ULR + "movie/" + movieName();
    // A movie already on its way needs nothing more; if the client refuses the request, the timer
    // tries again.
    if (!client->isRequestUrl(url)
        && !client->requestUrlGet(url, REQUEST_TAG, {this, &QNAssetsManager::onHttpRequestMovieCompleted}))
        scheduleOnce({this, &QNAssetsManager::tryAgain}, SECONDS_TO_NEXT_TRY);
}

void QNAssetsManager::onHttpRequestMovieCompleted(engine::Node*, engine::Object* object)
{
    auto* const response = engine::as<engine::HttpResponse>(object);
    if (!hasBody(response))
        return;
    // Whichever movie was chosen for the screen, it is stored under the same name.
    if (!QNCommon::writeFile(MOVIE_FILE, response->body))
        return moveToFileSystemError(MOVIE_NOT_WRITTEN);
    // The total holds MOVIE_BYTES for the movie but the real length is added here, so the two sums
    // need not meet.
    m_downloadedBytes += static_cast<double>(response->body.size());
    reportProgress();
    // The version is recorded after the file is written, so a kill in between only means fetching
    // the movie again.
    QNCommon::setAssetsVersion(m_queue.front().name, m_queue.front().version);
    QNCommon::flushAssetsVersion();
    QNCommon::loadAssetsVersion();
    if (isNewer(m_queue.front())) // The disk has not taken the version.
        return moveToFileSystemError(MOVIE_NOT_WRITTEN);
    m_queue.erase(m_queue.begin());
    download();
}

// ---- Failures. The player's answer to a failed request is resumeDownload().

bool QNAssetsManager::hasBody(engine::HttpResponse* response)
{
    if (!response || !response->succeeded) {
        failRequest(response, false);
        return false;
    }
    if (!response->body.empty())
        return true;
    // An empty body is reported with its response, and the other requests stay on their way.
    if (m_delegate)
        m_delegate->httpResponseError(response, false);
    return false;
}

void QNAssetsManager::failRequest(engine::HttpResponse* response, bool checksumFailed)
{
    m_MultiFileNo = 0;
    // Cancels the requests of all targets, so no late reply continues the run while the error is
    // shown. It comes before the report, else it would also cancel what the delegate requests in
    // answer.
    QNHttpClient::sharedQNHttpClient()->clearAllRequestQueue();
    if (m_delegate)
        m_delegate->httpResponseError(response, checksumFailed);
}

void QNAssetsManager::moveToFileSystemError(int code)
{
    QNHttpClient::sharedQNHttpClient()->clearAllRequestQueue();
    if (m_delegate)
        m_delegate->fileSystemError(code);
}
