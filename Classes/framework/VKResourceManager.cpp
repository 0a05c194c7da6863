/*
 * Reads pictures, layouts and sounds on a thread of its own and turns the pictures into textures
 * on the GL thread. Requests join one list under a lock; the thread reads them in order, and
 * update finishes what has been read. Scanning a layout requests the files it shows, so one
 * request can bring in many. Entries are found by full path and counted by reference, and can be
 * freed singly or by group. The battle methods at the end fill the list with what a battle shows
 * and plays.
 */
#include "framework/VKResourceManager.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Threads.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/GlState.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"
#include "engine/layout/LayoutFile.h"
#include "engine/sound/Sound.h"
#include "framework/QNResourceManager.h"
#include "framework/QNSaveDataManager.h"
#include "records/DungeonSelect.h"
#include "save/CharacterParameter.h"
#include "save/SaveData.h"
#include "save/TeamParameter.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

using namespace engine;

namespace {

// One requested file. Its thread reads it, the GL thread makes its texture.
struct Resource {
    // The order matters, as clearRows compares with >=. A missing or damaged file passes through
    // all four states too, only without a picture.
    enum State { QUEUED = 0, READING = 1, READ = 2, DONE = 3 };

    std::string path; // full
    ResourceType type;
    ResourceGroup group;
    PixelFormat format;
    State state = QUEUED;
    // The request that makes the entry counts as the first.
    int references = 1;
    std::optional<DecodedPicture> picture{}; // between the two threads
    int clearRows = 0;                       // of the picture, from its top
    Ref<Texture> texture{};
    std::unique_ptr<BackgroundJob> work = std::make_unique<BackgroundJob>();
};

}

struct VKResourceManager::Loader {
    mutable std::mutex mutex; // guards what follows
    std::condition_variable changed;
    // Shared, so that an entry freed while the thread reads it lives until the thread lets go.
    std::vector<std::shared_ptr<Resource>> resources; // in order of request
    bool ending = false;

    // Declared after the mutex, the condition and the list: members are built in this order, and
    // run uses them at once.
    std::thread thread{&Loader::run, this};

    ~Loader();
    void request(const std::string& name, ResourceType type, ResourceGroup group, PixelFormat format);
    Resource* find(const std::string& path) const; // with the lock held
    std::optional<int> clearRows(const std::string& path) const;
    template <class Is>
    void free(const Is& isMeant, bool force);
    void makeTextures();

    void run();
    std::shared_ptr<Resource> next();
    void read(Resource& resource);

    // Requests what a layout shows, for the layout's group.
    class UsedFiles : public LayoutVisitor {
    public:
        UsedFiles(Loader& loader, ResourceGroup group) : m_loader(loader), m_group(group) {}
        void spriteFrame(const std::string& sheet, const std::string& file) override;
        void texture(const std::string& file) override;
        void layout(const std::string& file) override;

    private:
        void picture(const std::string& file);

        Loader& m_loader;
        const ResourceGroup m_group;
    };
};

// ---- The thread

VKResourceManager::Loader::~Loader()
{
    {
        // Set under the lock, so that the thread cannot miss it between its check and its wait.
        const std::lock_guard lock(mutex);
        ending = true;
    }
    changed.notify_all();
    // Waits for the file being read; requests still queued are dropped.
    thread.join();
}

void VKResourceManager::Loader::run()
{
    while (std::shared_ptr<Resource> resource = next()) {
        const PoolScope pool;
        // Runs without the lock, so the GL thread is not held up by a slow file. The picture may
        // be written freely here because others look at it only from READ on.
        read(*resource);
        const std::lock_guard lock(mutex);
        // If the entry was freed meanwhile, it is no longer in the list and never gets a texture;
        // it dies here with the last owner.
        resource->state = Resource::READ;
        resource->work.reset();
        // From the lock's end on it can have a texture, which must not die on this thread.
        resource.reset();
    }
}

// Waits for something to read. Null at the end.
std::shared_ptr<Resource> VKResourceManager::Loader::next()
{
    std::unique_lock lock(mutex);
    for (;;) {
        // Checked before the queue, so ending does not wait for the remaining requests.
        if (ending)
            return nullptr;
        const auto isQueued = [](const auto& resource) { return resource->state == Resource::QUEUED; };
        // The oldest request comes first; files found in a layout go to the back.
        const auto found = std::find_if(resources.begin(), resources.end(), isQueued);
        if (found != resources.end()) {
            (*found)->state = Resource::READING;
            return *found;
        }
        // Gives up the lock while waiting. The loop then searches again, since a wake-up does not
        // promise that something is queued.
        changed.wait(lock);
    }
}

static int countClearRows(const Image& image)
{
    // Steps over the alpha bytes, four bytes to a pixel. A picture without alpha gives 0, and so
    // does one that is wholly clear.
    for (size_t alpha = 3; image.hasAlpha() && alpha < image.byteCount(); alpha += 4) {
        // With a width of 100 and the first visible pixel at number 250, alpha is 1003: 1003 / 4 =
        // 250, and 250 / 100 = 2 clear rows.
        if (image.pixels()[alpha] > 0)
            return static_cast<int>(alpha / 4) / image.width();
    }
    return 0;
}

// Leaves it out when it is damaged or too large; who wants to show it then tries by himself.
static void decode(std::string_view file, Resource& resource)
{
    const Image* const image = Image::decode(file);
    // The entry still becomes READ and then DONE, with no texture and 0 clear rows.
    if (!image || std::max(image->width(), image->height()) > glState::maxTextureSize())
        return;
    const PixelFormat kept = Texture::formatFor(image->hasAlpha(), resource.format);
    // The pixels are converted here already, off the GL thread.
    resource.picture = DecodedPicture{image->converted(kept), image->width(), image->height(), kept, resource.format,
        image->hasAlpha(), image->premultiplied()};
    // Counted on the decoded image, as the converted one may have fewer than four bytes to a
    // pixel.
    resource.clearRows = countClearRows(*image);
}

void VKResourceManager::Loader::read(Resource& resource)
{
    if (resource.type == ResourceType::sound) {
        sound::preload(resource.path);
        return;
    }
    const std::optional<Bytes> file = files::read(resource.path);
    if (!file) {
        // Only logged: the entry moves on, so nobody waits for it forever.
        log(LogLevel::warning, "VKResourceManager", "%s is missing", resource.path.c_str());
    } else if (resource.type == ResourceType::image) {
        decode(*file, resource);
    } else {
        UsedFiles used(*this, resource.group);
        // The visitor calls request, which takes the lock, so read must never be called with the
        // lock held.
        scanLayout(*file, used, resource.path);
    }
}

void VKResourceManager::Loader::UsedFiles::spriteFrame(const std::string& sheet, const std::string& file)
{
    if (sheet.empty()) {
        picture(file);
        return;
    }
    // The frame's own name does not matter here: the whole picture of the sheet is requested. An
    // unreadable sheet gives an empty name, which picture ignores.
    const std::string path = files::fullPath(sheet);
    const Dictionary* const list = propertyList::read(path);
    picture(list ? sheetPicture(path, *list) : "");
}

void VKResourceManager::Loader::UsedFiles::texture(const std::string& file)
{
    log(LogLevel::debug, "loader", "parseCCB_parsePropTypeTexture: %s", file.c_str());
    picture(file);
}

void VKResourceManager::Loader::UsedFiles::picture(const std::string& file)
{
    if (!file.empty())
        m_loader.request(file, ResourceType::image, m_group, PixelFormat::rgba4444);
}

void VKResourceManager::Loader::UsedFiles::layout(const std::string& file)
{
    // Swaps the extension, so "a/b.ccb" becomes "a/b.ccbi"; a name without a dot just gets it
    // added. A layout already in the list is not scanned again, so layouts that contain each other
    // come to an end.
    const std::string name = file.substr(0, file.rfind('.')) + ".ccbi";
    m_loader.request(name, ResourceType::layout, m_group, PixelFormat::rgba4444);
}

// ---- Requests, from both threads

void VKResourceManager::Loader::request(
    const std::string& name, ResourceType type, ResourceGroup group, PixelFormat format)
{
    const std::string path = files::fullPath(name);
    const std::lock_guard lock(mutex);
    // The type, group and format of the first request stay. A second request under another group
    // only adds a reference, and the entry is still freed with its first group.
    if (Resource* const known = find(path)) {
        ++known->references;
        return;
    }
    resources.push_back(std::make_shared<Resource>(Resource{path, type, group, format}));
    changed.notify_all();
}

Resource* VKResourceManager::Loader::find(const std::string& path) const
{
    const auto found =
        std::find_if(resources.begin(), resources.end(), [&](const auto& resource) { return resource->path == path; });
    return found == resources.end() ? nullptr : found->get();
}

// Nothing until the picture has been read.
std::optional<int> VKResourceManager::Loader::clearRows(const std::string& path) const
{
    const std::lock_guard lock(mutex);
    const Resource* const resource = find(path);
    // DONE counts as well, since the number of rows outlasts the pixels.
    return resource && resource->state >= Resource::READ ? std::optional(resource->clearRows) : std::nullopt;
}

// ---- The GL thread

template <class Is>
void VKResourceManager::Loader::free(const Is& isMeant, bool force)
{
    const std::lock_guard lock(mutex);
    std::erase_if(resources, [&](const auto& resource) {
        // Entries not meant keep their count. With three references, a plain free leaves two and
        // the entry stays; with force it goes at once.
        if (!isMeant(*resource) || (--resource->references > 0 && !force))
            return false;
        TextureCache::shared().remove(resource->texture);
        return true;
    });
}

void VKResourceManager::Loader::makeTextures()
{
    const std::lock_guard lock(mutex);
    for (const auto& resource : resources) {
        // QUEUED and READING entries still belong to the thread.
        if (resource->state != Resource::READ)
            continue;
        // Sounds, layouts and failed pictures have none and simply become DONE.
        if (resource->picture)
            resource->texture = TextureCache::shared().add(std::move(*resource->picture), resource->path);
        // Moving from the picture leaves the optional filled, so it is emptied explicitly.
        resource->picture.reset();
        resource->state = Resource::DONE;
    }
}

// ---- The manager

VKResourceManager* VKResourceManager::m_SharedResourceManager = nullptr;

VKResourceManager* VKResourceManager::getInstance()
{
    // The first call also starts the reading thread.
    if (!m_SharedResourceManager)
        m_SharedResourceManager = new VKResourceManager;
    return m_SharedResourceManager;
}

void VKResourceManager::destroyInstance()
{
    // The static pointer is null before the temporary Ref lets go, so a later getInstance starts
    // afresh.
    Ref<VKResourceManager>::adopt(std::exchange(m_SharedResourceManager, nullptr));
}

VKResourceManager::VKResourceManager() : m_loader(std::make_unique<Loader>())
{
    // Textures are made in update, so without this no entry would get past READ.
    scheduleUpdate();
}

// Defined here because unique_ptr needs the complete Loader to delete it.
VKResourceManager::~VKResourceManager() = default;

void VKResourceManager::update(float)
{
    m_loader->makeTextures();
}

// True means only that the request is in the list, even if the file turns out to be missing.
bool VKResourceManager::readResourceRequest(
    const std::string& path, ResourceType type, ResourceGroup group, PixelFormat format)
{
    if (path.empty())
        return false;
    m_loader->request(path, type, group, format);
    return true;
}

void VKResourceManager::freeResource(const std::string& name)
{
    const std::string path = files::fullPath(name);
    m_loader->free([&](const Resource& resource) { return resource.path == path; }, false);
}

void VKResourceManager::freeResource(ResourceGroup group, bool force)
{
    m_loader->free([=](const Resource& resource) { return resource.group == group; }, force);
}

bool VKResourceManager::isReadedResource(const std::string& name) const
{
    const std::lock_guard lock(m_loader->mutex);
    return m_loader->find(files::fullPath(name));
}

// Looks at the whole list whatever the group, and an empty list gives true. A layout requests its
// files before it becomes READ itself, so the answer cannot turn true between the two. DONE is set
// in update, so a caller must let frames pass while it waits.
bool VKResourceManager::isReadedResource(ResourceGroup) const
{
    const std::lock_guard lock(m_loader->mutex);
    return std::all_of(m_loader->resources.begin(), m_loader->resources.end(),
        [](const auto& resource) { return resource->state == Resource::DONE; });
}

// Null until update has made the texture. The pointer is borrowed from the entry.
Texture* VKResourceManager::getTexture(const std::string& name) const
{
    const std::lock_guard lock(m_loader->mutex);
    const Resource* const resource = m_loader->find(files::fullPath(name));
    return resource ? resource->texture.get() : nullptr;
}

// A resumed battle asks before the thread has come to its pictures.
float VKResourceManager::getClearTop(const std::string& name) const
{
    const std::string path = files::fullPath(name);
    std::optional<int> rows = m_loader->clearRows(path);
    if (!rows) {
        // Reads the picture on the calling thread, without adding it to the list. An unreadable
        // one counts as 0 rows.
        const Image* const image = Image::read(path);
        rows = image ? countClearRows(*image) : 0;
    }
    // From pixels to view units: 12 rows at a scale of 2 give 6.
    return static_cast<float>(*rows) / View::shared().contentScale();
}

// ---- What a battle needs

void VKResourceManager::readBattleResource()
{
    const auto readLayout = [this](const std::string& name, ResourceGroup group) {
        readResourceRequest("interface/" + name + ".ccbi", ResourceType::layout, group);
    };

    // Comes before the requests, because it also drops battleAssets. For the same reason the other
    // battle requests below must follow this method, not precede it.
    freeBattleResource();
    // The files this layout shows join battleScene too, apart from the assets.
    readLayout("scene/CCBScenePuzzle", ResourceGroup::battleScene);
    for (int layer = 1; layer <= 4; ++layer)
        readLayout(format("map/CCBPuzzleBG%03d", layer), ResourceGroup::battleAssets);

    MasterAreaData area;
    master().getAreaCommonData(DungeonSelect::areaId, &area);
    const std::string background = QNCommon::withoutKind(area.area_bg_id);
    // Pictures count from 0, the layouts above from 1. For background "012", layer 2 gives
    // "battle_bg/bg_012/bg_012_bg02.png".
    for (int layer = 0; layer < 4; ++layer) {
        const std::string picture =
            format("battle_bg/bg_%s/bg_%s_bg%02d.png", background.c_str(), background.c_str(), layer);
        readResourceRequest(picture, ResourceType::image, ResourceGroup::battleAssets);
    }

    for (const char* name :
        {"CCBPuzzleGridObj", "CCBPuzzleTargetMarkerObj", "CCBPuzzleLeaderSkillInfo_L", "CCBPuzzleLeaderSkillInfo_R",
            "CCBPuzzleTargetLowerObj", "CCBPuzzleTargetUpperObj", "CCBPuzzleDamageNumObj"})
        readLayout(std::string("obj/") + name, ResourceGroup::battleAssets);
}

void VKResourceManager::readBattleCharacterResource()
{
    const auto readLayout = [this](const std::string& name) {
        readResourceRequest(name + ".ccbi", ResourceType::layout, ResourceGroup::battleAssets);
    };

    if (QNCommon::isMatchLessQuest(DungeonSelect::questId))
        return; // Its three teams load their own.
    const QNSaveDataManager* const saved = QNSaveDataManager::sharedSaveDataManager();
    SavePlayerData player;
    SaveTeamData slots;
    // The player block names the team slot, so it is read before the team.
    saved->getPlayerData(&player);
    saved->getTeamDataFromSlotId(player.teamSlot, &slots);
    TeamParameter team;
    team.calcTeamParameter(&slots);

    for (int place = 0; place < TEAM_SIZE; ++place) {
        const CharacterParameter* const card = team.getParameter(place);
        // An empty place still shows a plate and an idle layout, those numbered zero.
        if (!card) {
            readLayout("interface/obj/CCBPuzzlePlate00");
            readLayout("interface/obj/CCBPuzzleActiveIdle000");
            continue;
        }
        const std::string id = QNCommon::withoutKind(card->getSerialId());
        // Becomes the two-digit plate number: 3 gives CCBPuzzlePlate03. Two cards of one colour
        // share the entry, with two references.
        const int colour = QNCommon::getUnitRegionIDFromRegionID(QNCommon::getRegionIdFromRegion(card->getRegion()));
        readResourceRequest("character/unit/ch_" + id + "_unit.png", ResourceType::image, ResourceGroup::battleAssets);
        readLayout(format("interface/obj/CCBPuzzlePlate%02d", colour));
        // Not every card need have an idle layout; asking first avoids a request for a missing
        // file.
        if (const std::string idle = "idle/ccb/ch_" + id + "_idle"; files::exists(idle + ".ccbi"))
            readLayout(idle);
    }
}

void VKResourceManager::readBattleObjectResource()
{
    for (const char* name : {"interface/cutin/CCBPuzzleWave.ccbi", "interface/obj/CCBPuzzleBossWarningObj.ccbi"})
        readResourceRequest(name, ResourceType::layout, ResourceGroup::battleAssets);
}

void VKResourceManager::readBattleSoundResource()
{
    // The thread only preloads these; no texture comes of them.
    for (int i = 0; i < GetPuzzleSECount(); ++i)
        readResourceRequest(
            QNResourceManager::convertSoundFileKey(GetPuzzleSE(i)), ResourceType::sound, ResourceGroup::battleAssets);
}

void VKResourceManager::freeBattleResource()
{
    // Forced, because plates and pictures used by several layouts hold more than one reference and
    // would outlast a plain free.
    for (const ResourceGroup group : {ResourceGroup::battleScene, ResourceGroup::battleAssets, ResourceGroup::enemies,
             ResourceGroup::battleCharacters})
        freeResource(group, true);
}
