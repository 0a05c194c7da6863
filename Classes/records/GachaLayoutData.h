#pragma once

#include "engine/core/Object.h"
#include "protocol/Ids.h"

#include <cstdint>
#include <picojson.h>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class HttpResponse;
class Node;
class Sprite;
class Texture;
}

// The kind of a gacha, as a layout's button and a draw's result name it.
enum GachaType {
    GACHA_FRIEND = 0,
    GACHA_RARE = 1,
    GACHA_BEGINNER = 2,
    GACHA_SERIAL = 3,
    GACHA_STEP = 4,
    GACHA_TICKET = 5, // from the bag, never in the menu
    GACHA_RING = 8,   // the ring exchange, only in the menu
    GACHA_TUTORIAL = 9,
};

// How one gacha looks in the menu. Times are seconds, -1 for none.
struct GachaLayoutConfigData {
    int64_t commence_date = -1;
    int64_t complete_date = -1;
    std::string banner_name;
    int button_type = 0; // a GachaType
    int draw_gacha_type = 0;
    std::string gacha_popup_text;
    std::string dl_name; // the archive of its pictures
    int64_t bonus_start_time = -1;
    int64_t bonus_end_time = -1;
    std::string bonus_serialid;
    int count = -1;
    int next_stone = -1;
    int64_t end_time = -1;
    std::string big_banner_name = NO_ID;
    std::string banner_effect = NO_ID;
    std::string flag_picture, description, fine_print; // in no reply yet

    // Empty when there is none: replies name archives of kind 0 only.
    std::string archive(int kind) const;
};

// One gacha on offer. Pictures come out of its archive and are null when it has none of that name.
struct GachaLayoutElementData {
    int kind = 0; // of the gacha: 0 serial, 1 beginner, 2 step, 3 rare, 4 friend, 5 ring
    std::string layoutId;
    GachaLayoutConfigData config;
    std::vector<std::string> featuredCards = {}; // serial ids; in no reply yet

    engine::Sprite* getLayoutImage(const std::string& file, int archiveKind) const;
    static engine::Texture* getLayoutTextureFromKey(
        const std::string& layoutId, const std::string& file, int archiveKind);
    static engine::Sprite* getLayoutImageFromKey(const std::string& layoutId, const std::string& file, int archiveKind);
};

class GachaLayoutDataDelegate {
public:
    virtual ~GachaLayoutDataDelegate() = default;
    virtual void downloadAssetsAllCompleted() = 0;
    virtual void httpResponseError(engine::HttpResponse* response) = 0;
    virtual void fileSystemError() = 0;
};

// The gachas of the home reply, and the download of their pictures.
class GachaLayoutDataManager : public engine::Object {
public:
    static GachaLayoutDataManager* sharedGachaLayoutManager();
    static void purgeSharedGachaLayoutManager();
    ~GachaLayoutDataManager() override;

    void parseGachaLayoutData(const picojson::object& reply); // appends; sets the counters anew
    void removeGachaLayoutList();
    void clear();
    // One list for each kind that a reply had, in the order of the kinds; null when there is none at all.
    const std::vector<GachaLayoutElementData>* getGachaLayoutElementList(int position) const;
    const std::vector<std::vector<GachaLayoutElementData>>& getGachaLayoutLists() const { return m_lists; }
    bool getGachaLayoutConfigData(int buttonType, GachaLayoutConfigData* config) const; // the one on offer now
    std::vector<const GachaLayoutElementData*> getAllOnOffer() const; // in their period now, in the lists' order
    const GachaLayoutElementData* findOnOffer(int buttonType) const;  // null when there is none
    const GachaLayoutElementData* findElement(const std::string& layoutId) const;

    // Archives by kind; -1 for none. A run ends with one call of the delegate.
    bool checkVersion(int archiveKind) const; // true when one is missing
    void startDownload(int archiveKind);
    void createDownloadQueueAndCleanUp(int archiveKind);
    void download(); // goes on with the first one that is missing, also after an error
    void requestDownload(const std::string& name);
    bool writeFile(const std::string& name, std::string_view bytes);
    virtual void onHttpRequestCompleted(engine::Node* sender, engine::Object* response);

    GachaLayoutDataDelegate* m_delegate = nullptr; // set before a run

private:
    GachaLayoutDataManager();

    std::vector<std::string> archives(int kind) const; // of all layouts
    void removeStaleArchives() const;
    void tryAgain(float seconds);

    static GachaLayoutDataManager* m_SharedGachaLayoutDataManager;

    std::vector<std::vector<GachaLayoutElementData>> m_lists;
    std::vector<std::string> m_downloadQueue;
};
