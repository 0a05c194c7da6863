#pragma once

#include "ccb/obj/base/CCBGaugeBarObj.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "ccb/scene/boot/DownloadHeroes.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"
#include "framework/QNAssetsManager.h"
#include "paged_scroll/PagedScrollLayer.h"

#include <array>

// The screen that downloads what the server's assets list marks as newer, while ten heroes introduce themselves. The
// list itself is checked here for every screen whose reply brings one.
class CCBSceneAssetsDownload : public CCBSceneLayer,
                               public PagedScrollLayerDelegate,
                               public QNAssetsManagerDelegate,
                               public CCBGaugeBarObjDelegate {
public:
    static QNAssetsManager* sharedQNAssetsManager(); // made on first use
    static void purgeSharedQNAssetsManager();
    static void loadAssetsList(const QNHttpResponseData& reply); // its "assetsList"
    static bool checkAssetsVersion();                            // true when something must be downloaded
    static const char* nextSceneFile();                          // this screen then, else the title

    static CCBSceneAssetsDownload* create();
    ~CCBSceneAssetsDownload() override;

    void enter() override;
    void exit() override;
    void update(float seconds) override;
    void setTouchEnabled(bool on) override; // of the carousel and its arrows
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedDialogButtonName(std::string name) override;
    void completeDialogClose(engine::Object* dialog) override;

    void scrollLayerScrollingStarted(PagedScrollLayer* layer) override;
    void scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page) override;

    void downloadProgress(double total, double downloaded) override;
    void downloadAssetsAllCompleted(double total, double downloaded) override;
    void httpResponseError(engine::HttpResponse* response, bool checksumFailed) override;
    void fileSystemError(int code) override;
    void CCBGaugeBarObjCountUpEnd(CCBGaugeBarObj* sender) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void createIdles();
    void createCarousel();
    void createArrows();
    void showHero(int index);
    void pressedNextCharacter(engine::Object* sender, unsigned event);
    void pressedPrevCharacter(engine::Object* sender, unsigned event);

    void coverScreen();
    void uncoverScreen();
    float shownPercent() const;
    void resumeDownload();

    template <class T>
    using ForEachHero = std::array<engine::Ref<T>, ASSETS_EXPLAIN_CHAR_NUM>;

    engine::Ref<engine::Node> m_ccbNodeCharacterPos, m_ccbNodeUnitL, m_ccbNodeUnitR, m_ccbDeckNode, m_ccbNodeChrS;
    engine::Ref<engine::TextLabel> m_ccbLabelName, m_ccbLabelFlavorText, m_ccbLabelDownloadPercent;
    engine::Ref<CCBGaugeBarObj> m_ccbGaugeBar;
    engine::Ref<engine::ColourLayer> m_ccbLayerNGBack;
    ForEachHero<engine::Sprite> m_ccbSpritePageOn;
    engine::Ref<engine::Button> m_ccbRightArrow, m_ccbLeftArrow;

    engine::Ref<PagedScrollLayer> m_carousel;
    int m_page = 2;                                  // of the carousel, where the first hero stands
    ForEachHero<engine::Node> m_idles;               // null where the layout is missing
    std::vector<engine::Ref<engine::Node>> m_arrows; // that move over the buttons
    engine::Ref<engine::Node> m_cover;               // until the first bytes are there

    // The label runs from one report of the manager to the next, at the pace of the reports.
    float m_elapsed = 0, m_lastReport = 0, m_reportBefore = 0; // seconds
    float m_percent = 0, m_startPercent = 0;
    bool m_finished = false; // all is there; the gauge is still on its way

    int m_errorCode = -1;           // of the file system
    bool m_backFromSupport = false; // the player thought better of writing to the support

    static engine::Ref<QNAssetsManager> m_SharedAssetsManager;
};
