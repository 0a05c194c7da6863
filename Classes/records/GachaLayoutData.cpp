/*
 * Turns the gacha layouts of a server reply into lists, picks those on offer now, and downloads
 * and reads the archives with their pictures. Parsing fills the lists and also the static counters
 * in GachaCounterData. A download run first removes archives that no layout names, then fetches
 * the missing ones one at a time: each finished request takes its name off the queue and starts
 * the next, until the delegate hears that all are there. Pictures are read straight from the
 * stored zip files, so they can be had only after the run. The lists must therefore be filled
 * before a run starts.
 */
#include "records/GachaLayoutData.h"

#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/draw/Texture.h"
#include "engine/net/HttpClient.h"
#include "engine/node/Sprite.h"
#include "framework/QNAssetsManager.h"
#include "framework/QNHttpClient.h"
#include "protocol/Ids.h"
#include "records/GachaCounterData.h"

#include <algorithm>
#include <iterator>
#include <utility>

static constexpr char ARCHIVE_FOLDER[] = "data/800/";
static constexpr char ARCHIVE_ENDING[] = ".zip";
static constexpr int NO_ARCHIVE_KIND = -1, MAIN_ARCHIVE_KIND = 0;
static constexpr float SECONDS_TO_NEXT_TRY = 0.5f; // while the client has no room

GachaLayoutDataManager* GachaLayoutDataManager::m_SharedGachaLayoutDataManager = nullptr;

GachaLayoutDataManager* GachaLayoutDataManager::sharedGachaLayoutManager()
{
    if (!m_SharedGachaLayoutDataManager)
        m_SharedGachaLayoutDataManager = new GachaLayoutDataManager;
    return m_SharedGachaLayoutDataManager;
}

void GachaLayoutDataManager::purgeSharedGachaLayoutManager()
{
    // The pointer is null before the object is let go, so the next call of
    // sharedGachaLayoutManager() builds a new manager.
    engine::Ref<GachaLayoutDataManager>::adopt(std::exchange(m_SharedGachaLayoutDataManager, nullptr));
}

GachaLayoutDataManager::GachaLayoutDataManager() = default;

GachaLayoutDataManager::~GachaLayoutDataManager()
{
    // Requests name this object as their target, so they must be dropped before it goes.
    QNHttpClient::sharedQNHttpClient()->clearTargetRequestQueue(this);
}

// Call this before parsing a reply that is to replace the lists, since parsing appends. Pointers
// to elements handed out earlier die here. The download queue and the delegate stay.
void GachaLayoutDataManager::removeGachaLayoutList()
{
    m_lists.clear();
}

void GachaLayoutDataManager::clear()
{
    // Requests go before the queue does, because onHttpRequestCompleted() reads the front of the
    // queue without asking whether there is one. The counters in GachaCounterData keep their
    // values until the next parse.
    QNHttpClient::sharedQNHttpClient()->clearTargetRequestQueue(this);
    m_lists.clear();
    m_downloadQueue.clear();
    m_delegate = nullptr;
}

// ---- Reading the reply

// Sets what the button type needs, in the layout and in the counters that the screens ask.
static void readButton(GachaLayoutConfigData& config, const picojson::object& row, const std::string& layoutId)
{
    const auto readCounter = [&] {
        config.count = json::integer(row, "count");
        config.next_stone = json::integer(row, "next_stone");
    };
    // Needs button_type and complete_date to be read already. Types without a case, such as
    // GACHA_FRIEND, need nothing more. When two layouts share a counted type, the static counters
    // keep the values of the one read last.
    switch (config.button_type) {
    case GACHA_RARE:
        config.draw_gacha_type = json::integer(row, "draw_gacha_type");
        config.gacha_popup_text = json::text(row, "gacha_popup_text");
        break;
    case GACHA_BEGINNER:
        readCounter();
        config.end_time = json::integer64(row, "end_time");
        GachaBeginnerData::setBeginnerData(config.count, config.next_stone, config.end_time);
        break;
    case GACHA_SERIAL:
        readCounter();
        // The serial gacha has no end time of its own here: it ends with the period of its layout.
        config.end_time = config.complete_date;
        GachaSerialData::setSerialData(config.count, config.next_stone, config.end_time);
        break;
    case GACHA_STEP:
        readCounter();
        config.end_time = json::integer64(row, "end_time");
        GachaStepData::setLoadStepData(config.count, json::integer(row, "draw_count"), config.next_stone,
            json::integer(row, "step_max_count"), json::text(row, "step_text"), layoutId, config.end_time);
        break;
    case GACHA_RING:
        // The id is set apart from the cards, as RingData::parse() does not touch it.
        RingData::layoutId = layoutId;
        RingData::parse(row);
        break;
    }
}

static GachaLayoutConfigData readConfig(const picojson::object& row, const std::string& layoutId)
{
    // A missing key gives NO_ID, the same as the default of these fields.
    const auto name = [&](const char* key) { return json::has(row, key) ? json::text(row, key) : NO_ID; };

    GachaLayoutConfigData config;
    // A missing date becomes -1, which getAllOnOffer() takes as having no period.
    config.commence_date = json::integer64(row, "commence_date", -1);
    config.complete_date = json::integer64(row, "complete_date", -1);
    config.banner_name = json::text(row, "banner_name");
    // The name becomes part of a file path and of a URL. One that fails the test leaves dl_name
    // empty, and the layout then counts as having no archive.
    if (isAssetName(json::text(row, "dl_name")))
        config.dl_name = json::text(row, "dl_name");
    config.button_type = json::integer(row, "button_type");
    config.bonus_serialid = json::text(row, "bonus_serialid");
    config.bonus_start_time = json::integer64(row, "bonus_start_time", -1);
    config.bonus_end_time = json::integer64(row, "bonus_end_time", -1);
    // Comes after the type and the dates, which readButton() uses.
    readButton(config, row, layoutId);
    config.big_banner_name = name("big_banner_name");
    config.banner_effect = name("banner_effect");
    return config;
}

void GachaLayoutDataManager::parseGachaLayoutData(const picojson::object& reply)
{
    // The place in this table is the kind stored in each element, so the order must match the
    // numbers listed at GachaLayoutElementData::kind.
    static constexpr const char* KINDS[] = {"serial", "beginner", "step", "rare", "friend", "ring"};

    // The counters go back to unknown first, or a gacha that this reply leaves out would keep its
    // old values.
    GachaBeginnerData::setBeginnerData(-1, -1, -1);
    GachaStepData::setLoadStepData(-1, -1, -1, -1, "", "", -1);
    GachaSerialData::setSerialData(-1, -1, -1);
    RingData::clear();

    for (int kind = 0; kind < static_cast<int>(std::size(KINDS)); ++kind) {
        if (!json::has(reply, KINDS[kind]))
            continue;
        // A kind that is absent gets no list, so position and kind can differ: with only "serial"
        // and "rare" in the reply, the rare list is at position 1 while its elements have kind 3.
        std::vector<GachaLayoutElementData>& list = m_lists.emplace_back();
        for (const auto& [id, layout] : json::object(reply, KINDS[kind]))
            list.push_back({kind, id, readConfig(json::object(json::object(layout), "config"), id)});
    }
}

// ---- What is on offer

const std::vector<GachaLayoutElementData>* GachaLayoutDataManager::getGachaLayoutElementList(int position) const
{
    // The position counts the lists present and is not a kind. The pointer holds only until the
    // lists change.
    return position >= 0 && position < static_cast<int>(m_lists.size()) ? &m_lists[position] : nullptr;
}

std::vector<const GachaLayoutElementData*> GachaLayoutDataManager::getAllOnOffer() const
{
    const int64_t now = QNCommon::getServerClock();
    std::vector<const GachaLayoutElementData*> current;
    for (const auto& list : m_lists) {
        for (const GachaLayoutElementData& element : list) {
            // Both ends of the period count: from 100 to 200, a gacha is on offer at 100 and at
            // 200. One missing date is enough to be without a period.
            const int64_t start = element.config.commence_date, end = element.config.complete_date;
            // One without a period stands in only where it has no rivals.
            if (start == -1 || end == -1 ? list.size() == 1 : start <= now && now <= end)
                current.push_back(&element);
        }
    }
    return current;
}

const GachaLayoutElementData* GachaLayoutDataManager::findOnOffer(int buttonType) const
{
    // The first match in the order of the lists wins. GACHA_TUTORIAL gives null even if a layout
    // has that type.
    for (const GachaLayoutElementData* const element : getAllOnOffer()) {
        if (element->config.button_type == buttonType && buttonType != GACHA_TUTORIAL)
            return element;
    }
    return nullptr;
}

const GachaLayoutElementData* GachaLayoutDataManager::findElement(const std::string& layoutId) const
{
    // Looks at all layouts, whether or not they are in their period.
    for (const auto& list : m_lists) {
        if (const auto found = std::ranges::find(list, layoutId, &GachaLayoutElementData::layoutId);
            found != list.end())
            return &*found;
    }
    return nullptr;
}

bool GachaLayoutDataManager::getGachaLayoutConfigData(int buttonType, GachaLayoutConfigData* config) const
{
    // Without a match the caller's config is left untouched and the result is false.
    const GachaLayoutElementData* const element = findOnOffer(buttonType);
    if (element)
        *config = element->config;
    return element;
}

// ---- Archives

std::string GachaLayoutConfigData::archive(int kind) const
{
    return kind == MAIN_ARCHIVE_KIND && dl_name != NO_ID ? dl_name : "";
}

static std::string archiveFile(const std::string& name)
{
    // The name "abc" gives "data/800/abc.zip". Where a full path is needed, the caller puts
    // getCachePath() in front.
    return ARCHIVE_FOLDER + name + ARCHIVE_ENDING;
}

std::vector<std::string> GachaLayoutDataManager::archives(int kind) const
{
    std::vector<std::string> names;
    for (const auto& list : m_lists) {
        for (const GachaLayoutElementData& element : list) {
            // Layouts that share an archive put its name in the result more than once.
            if (!element.config.archive(kind).empty())
                names.push_back(element.config.archive(kind));
        }
    }
    return names;
}

static bool isMissing(const std::string& archive)
{
    return !QNCommon::isFileExist(archiveFile(archive));
}

bool GachaLayoutDataManager::checkVersion(int archiveKind) const
{
    // Tests only that the files exist, not what is in them. A kind without archives, such as -1,
    // gives false.
    const auto names = archives(archiveKind);
    return std::any_of(names.begin(), names.end(), isMissing);
}

// With nothing to fetch, the delegate is told of completion before this call returns, so
// m_delegate must be set beforehand.
void GachaLayoutDataManager::startDownload(int archiveKind)
{
    createDownloadQueueAndCleanUp(archiveKind);
    download();
}

void GachaLayoutDataManager::createDownloadQueueAndCleanUp(int archiveKind)
{
    if (archiveKind == NO_ARCHIVE_KIND)
        return;
    removeStaleArchives();
    const auto names = archives(archiveKind);
    // Adds to what is still queued from before, and may add a name twice.
    std::copy_if(names.begin(), names.end(), std::back_inserter(m_downloadQueue), isMissing);
}

void GachaLayoutDataManager::removeStaleArchives() const
{
    // With no layouts loaded this list is empty and every file found in the folder is removed.
    const auto used = archives(MAIN_ARCHIVE_KIND);
    const std::string folder = QNCommon::getCachePath() + ARCHIVE_FOLDER;
    std::vector<std::string> files;
    QNCommon::getFileList(files, folder);
    for (const std::string& file : files) {
        const auto isOf = [&](const std::string& name) { return file.find(name) != file.npos; };
        if (std::none_of(used.begin(), used.end(), isOf))
            QNCommon::removeFileByFullPath(folder + file);
    }
}

static std::string archiveUrl(const std::string& name)
{
    return ASSETS_DOWNLOAD_ULR + name + ARCHIVE_ENDING;
}

void GachaLayoutDataManager::download()
{
    // Only the front name is requested, and it stays in the queue until its file is written.
    if (!m_downloadQueue.empty())
        requestDownload(m_downloadQueue.front());
    else if (m_delegate)
        m_delegate->downloadAssetsAllCompleted();
}

void GachaLayoutDataManager::requestDownload(const std::string& name)
{
    QNHttpClient* const client = QNHttpClient::sharedQNHttpClient();
    if (client->isRequestUrl(archiveUrl(name)))
        return; // Another screen has started the run.
    // When the client does not take the request, the queue is unchanged and the same name is tried
    // again after SECONDS_TO_NEXT_TRY.
    if (!client->requestUrlGet(
            archiveUrl(name), "tool/resource", {this, &GachaLayoutDataManager::onHttpRequestCompleted}))
        scheduleOnce({this, &GachaLayoutDataManager::tryAgain}, SECONDS_TO_NEXT_TRY);
}

void GachaLayoutDataManager::tryAgain(float)
{
    // With an empty queue, download() would report completion once more.
    if (!m_downloadQueue.empty()) // else the run has ended meanwhile
        download();
}

void GachaLayoutDataManager::onHttpRequestCompleted(engine::Node*, engine::Object* object)
{
    auto* const response = engine::as<engine::HttpResponse>(object);
    // An empty body counts as a failure too. The name stays at the front after an error, so a
    // later download() asks for the same archive again.
    if (!response->succeeded || response->body.empty()) {
        if (m_delegate)
            m_delegate->httpResponseError(response);
        return;
    }
    // Requests run one by one in queue order, so the front is the archive that has just come. It
    // is copied because the erasing below removes that very element.
    const std::string name = m_downloadQueue.front();
    if (!writeFile(name, response->body)) {
        if (m_delegate)
            m_delegate->fileSystemError();
        return;
    }
    // Taking out all equal names at once spares a second download of the same file.
    std::erase(m_downloadQueue, name); // Layouts may share an archive.
    download();
}

bool GachaLayoutDataManager::writeFile(const std::string& name, std::string_view bytes)
{
    return QNCommon::writeFile(archiveFile(name), bytes);
}

// ---- Pictures

static engine::Texture* readPicture(const GachaLayoutElementData& element, const std::string& file, int archiveKind)
{
    const std::string name = element.config.archive(archiveKind);
    if (name.empty() || file.empty())
        return nullptr;
    // Inside the zip the pictures lie in a folder named like the archive: "a.png" of archive "abc"
    // is read as "abc/a.png" from "abc.zip".
    return QNCommon::getTextureFromZip(QNCommon::getCachePath() + archiveFile(name), name + "/" + file);
}

static engine::Sprite* spriteOf(engine::Texture* texture)
{
    return texture ? engine::Sprite::create(texture) : nullptr;
}

engine::Sprite* GachaLayoutElementData::getLayoutImage(const std::string& file, int archiveKind) const
{
    return spriteOf(readPicture(*this, file, archiveKind));
}

engine::Texture* GachaLayoutElementData::getLayoutTextureFromKey(
    const std::string& layoutId, const std::string& file, int archiveKind)
{
    // Sets the default pixel format for the reading below. getLayoutImage() does without this and
    // takes the format in force.
    const engine::DefaultFormatScope scope(engine::PixelFormat::rgba8888);
    for (const auto& list : GachaLayoutDataManager::sharedGachaLayoutManager()->getGachaLayoutLists()) {
        const auto isWanted = [&](const GachaLayoutElementData& element) { return element.layoutId == layoutId; };
        const auto found = std::find_if(list.begin(), list.end(), isWanted);
        engine::Texture* const texture = found == list.end() ? nullptr : readPicture(*found, file, archiveKind);
        // A layout found without the picture does not end the search: a later list may hold the
        // same id with an archive that has it.
        if (texture)
            return texture;
    }
    return nullptr;
}

engine::Sprite* GachaLayoutElementData::getLayoutImageFromKey(
    const std::string& layoutId, const std::string& file, int archiveKind)
{
    return spriteOf(getLayoutTextureFromKey(layoutId, file, archiveKind));
}
