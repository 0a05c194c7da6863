#pragma once

#include "ccb/parts/gacha/CCBScenePartsListGacha.h"
#include "ccb/scene/base/FooterScreen.h"
#include "ccb/scene/home/CCBSceneInformation.h"
#include "engine/ui/ScrollView.h"
#include "records/GachaLayoutData.h"

class CCBScenePartsListScrollView;
class CCBScrollbarObj;

// The choice of gachas. It fetches the banners that the device lacks before it lists the offers.
class CCBSceneGacha : public FooterScreen, public CCBScenePartsListGachaDelegate, public GachaLayoutDataDelegate {
public:
    static void downloadCountClear() { m_nGachaBannerFileDownloadCount = 0; }

    static CCBSceneGacha* create();
    CCBSceneGacha();
    ~CCBSceneGacha() override;

    // Two ways on that no offer has a button for: to its featured cards, and to its rates as a list of the game's own.
    void openDownloadInfoFileDialog(const std::string& layoutId);
    void requestRates(int type, const std::string& layoutId);

    void pressedListBanner(const char* layoutId) override;
    void pressedListGachaButoon(int type, std::string layoutId) override;
    void pressedListOffer(int type, std::string layoutId) override;
    void downloadAssetsAllCompleted() override;
    void httpResponseError(engine::HttpResponse* response) override;
    void fileSystemError() override;
    void completeDialogClose(engine::Object* dialog) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void onLeaving() override;
    void onExit() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;

private:
    enum Download { NONE = -1, BANNERS = 0, FEATURED = 1 }; // the kinds of the archives
    static constexpr int MOST_RETRIES = 3;

    void startCheck();
    void startDownload(Download kind, float delay);
    void answerDownloadError();
    void showOffers();
    bool takesPress() const;
    void openPage(CCBSceneInformation::Page page, const std::string& layoutId);

    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView;
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
    engine::Ref<engine::Node> m_ccbNodeTutorialArrow1;
    std::string m_featuredLayoutId;
    Download m_download = NONE;
    bool m_isTutorial = false, m_cannotStore = false;

    static inline int m_nGachaBannerFileDownloadCount = 0; // tries to fetch its banners since a main screen opened
};
