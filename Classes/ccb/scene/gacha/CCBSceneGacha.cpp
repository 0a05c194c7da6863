/*
 * Lists the gacha offers after bringing their banner archives up to date, and leads from a press
 * to the matching screen. On entry startCheck() either starts a download or shows the offers; a
 * finished download leads back to the check, a failed one through the error dialog to a retry or
 * to the offers as they are. m_download records which of the two kinds of download is running and
 * decides what its end or failure means. Input is held from the start of a download until the
 * offers are shown or the download is given up.
 */
#include "ccb/scene/gacha/CCBSceneGacha.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/scene/gacha/CCBSceneGachaInfo.h"
#include "ccb/scene/gacha/CCBSceneGachaPercent.h"
#include "ccb/scene/gacha/GachaScreen.h"
#include "common/Json.h"
#include "engine/net/HttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "records/GachaCounterData.h"
#include "records/GachaResultData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneGacha);

static constexpr char FEATURED_YES[] = "_button_downloadInfoFile_yes", FEATURED_NO[] = "_button_downloadInfoFile_no";

static GachaLayoutDataManager& layouts()
{
    return *GachaLayoutDataManager::sharedGachaLayoutManager();
}

CCBSceneGacha::CCBSceneGacha()
    : FooterScreen({.marquee = "MQ001911",
        .background = BACKGROUND_GACHA,
        .readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST}})
{}

CCBSceneGacha::~CCBSceneGacha() = default;

void CCBSceneGacha::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.member("m_ccbScrollBar", m_ccbScrollBar);
    layout.member("m_ccbNodeTutorialArrow1", m_ccbNodeTutorialArrow1);
}

void CCBSceneGacha::onEntry()
{
    ThumbnailSprite::removeUnusedTexture();
    // Data of a rare gacha chosen on an earlier visit is dropped here; pressedListGachaButoon()
    // sets it anew.
    GachaRareWarriorData::gachaRareWarriorDataClear();
    m_isTutorial = getTutorialStep() == LESSON_GACHA;
    lockFooter(m_isTutorial);
    m_ccbScrollBar->setVisible(false);
    startCheck();
}

void CCBSceneGacha::onReady(std::string_view)
{
    if (m_isTutorial)
        showFinger(m_ccbNodeTutorialArrow1);
}

void CCBSceneGacha::onLeaving()
{
    hideFinger(m_ccbNodeTutorialArrow1);
}

void CCBSceneGacha::onExit()
{
    // The manager is shared and outlives the screen, so it must not keep a pointer to it. Another
    // object that has registered in the meantime is left in place.
    if (layouts().m_delegate == this)
        layouts().m_delegate = nullptr;
}

// ---- The archives

void CCBSceneGacha::startCheck()
{
    // Once the retries are used up the offers appear even if the check still asks for a download.
    // The count is raised only in answerDownloadError().
    if (layouts().checkVersion(BANNERS) && m_nGachaBannerFileDownloadCount < MOST_RETRIES)
        startDownload(BANNERS, 1);
    else
        showOffers();
}

void CCBSceneGacha::startDownload(Download kind, float delay)
{
    // The kind and the delegate must both be set before the manager starts, because the run may
    // end, and call back, within that call.
    m_download = kind;
    holdInput(true);
    openConnectionDialog(delay); // first: a run with nothing to fetch ends at once
    layouts().m_delegate = this;
    layouts().startDownload(kind);
}

void CCBSceneGacha::downloadAssetsAllCompleted()
{
    closeConnectionDialog();
    // Taking the kind out marks the run as over. Featured pictures lead on to their page; banners
    // are checked again, which shows the offers once nothing is left to fetch.
    if (std::exchange(m_download, NONE) == FEATURED)
        setSceneOut(
            SCENE_GACHA_INFO, {.parameter = CCBSceneGachaInfo::createParameterFromLayoutId(m_featuredLayoutId)});
    else
        startCheck();
}

void CCBSceneGacha::httpResponseError(HttpResponse* response)
{
    openConnectionErrorDialog(QNHttpResponseData(response).getResultCode(), ConnectError::gachaLayout);
}

void CCBSceneGacha::answerDownloadError()
{
    // A retry continues the same run with download(), so m_download and the delegate stay as they
    // are. If MOST_RETRIES were 3, three failures would be retried and the fourth would show the
    // offers.
    if (m_download == BANNERS && m_nGachaBannerFileDownloadCount < MOST_RETRIES) {
        ++m_nGachaBannerFileDownloadCount;
        openConnectionDialog(1);
        layouts().download();
        return;
    }
    switch (std::exchange(m_download, NONE)) {
    case BANNERS:
        return showOffers(); // with the pictures of their layouts
    case FEATURED:
        // The offers are already on the screen in this case, so giving the input back is enough.
        return holdInput(false);
    // An error outside a download has no offers to fall back on and leads home.
    case NONE:
        return setSceneOut(SCENE_HOME);
    }
}

void CCBSceneGacha::fileSystemError()
{
    closeConnectionDialog();
    openAssetsErrorDialog(-1);
    m_cannotStore = true;
}

void CCBSceneGacha::completeDialogClose(Object* dialog)
{
    FooterScreen::completeDialogClose(dialog);
    // None of these methods clears m_cannotStore, so after a storage error the message returns
    // whenever a dialog closes.
    if (m_cannotStore)
        openAssetsErrorDialog(-1);
}

void CCBSceneGacha::answerButton(const std::string& name)
{
    // The error dialog is answered here, so a retry waits for the player's tap.
    if (name == ERROR_DIALOG_OK) {
        playSe(SE_TAP);
        answerDownloadError();
    } else if (name == FEATURED_YES || name == FEATURED_NO) {
        playSe(SE_TAP);
        closeOwnDialog();
        if (name == FEATURED_YES)
            startDownload(FEATURED, 0);
    }
}

// ---- The offers

void CCBSceneGacha::showOffers()
{
    if (auto* const list = as<CCBScenePartsListGacha>(m_ccbScrollView->container())) {
        // The tutorial flag and the delegate are in place before the rows are rebuilt.
        list->setTutorialFlag(m_isTutorial);
        list->setDelegate(this);
        list->reloadContainer();
        list->callMenuSceneIdle();
    }
    m_ccbScrollBar->follow(m_ccbScrollView);
    m_ccbScrollBar->setVisible(!m_isTutorial);
    // Also releases the input that startDownload() held; without it the list would stay locked
    // after a download.
    holdInput(false);
}

void CCBSceneGacha::setInputEnabled(bool on)
{
    m_ccbScrollView->setTouchLockFlag(!on);
}

bool CCBSceneGacha::takesPress() const
{
    // A touch that stops a moving list is not meant as a press.
    return takesInput() && !m_ccbScrollView->getMoveFlag();
}

void CCBSceneGacha::pressedListGachaButoon(int type, std::string layoutId)
{
    static const std::map<int, const char*> SCREENS = {
        {GACHA_FRIEND, SCENE_GACHA_FRIEND},
        {GACHA_RARE, SCENE_GACHA_RARE_WARRIOR},
        {GACHA_BEGINNER, SCENE_GACHA_BEGINNERS},
        {GACHA_SERIAL, SCENE_GACHA_SERIAL_CODE},
        {GACHA_STEP, SCENE_GACHA_STEP},
        {GACHA_RING, SCENE_RING},
        {GACHA_TUTORIAL, SCENE_GACHA_RARE_WARRIOR},
    };

    if (!takesPress())
        return;
    playSe(SE_TAP);
    // The rare and the tutorial gacha open the same screen, but only the rare one passes a layout
    // id to it, and that has to happen before the screen changes.
    if (type == GACHA_RARE)
        GachaRareWarriorData::setRareWarriorData(layoutId);
    // A type without an entry makes the tap sound and stays here.
    if (SCREENS.contains(type))
        setSceneOut(SCREENS.at(type));
}

void CCBSceneGacha::pressedListBanner(const char* layoutId)
{
    openPage(CCBSceneInformation::GACHA_DETAIL, layoutId);
}

void CCBSceneGacha::pressedListOffer(int, std::string layoutId)
{
    openPage(CCBSceneInformation::GACHA_RATES, layoutId);
}

void CCBSceneGacha::openPage(CCBSceneInformation::Page page, const std::string& layoutId)
{
    if (m_isTutorial || !takesPress())
        return;
    playSe(SE_TAP);
    // Held before the page opens, so that a second tap cannot open another one.
    holdInput(true);
    CCBSceneInformation::open(page, layoutId, SCENE_GACHA);
}

// ---- The featured cards and the rates

void CCBSceneGacha::openDownloadInfoFileDialog(const std::string& layoutId)
{
    // The answer arrives in answerButton() as a button name only, so the id waits here until the
    // download has finished and the page's parameter is made from it.
    m_featuredLayoutId = layoutId;
    openOwnDialog({"オススメユニット一覧", {"オススメユニット一覧の画像を取得します。\n通信を行いますか？"},
        {{"はい", FEATURED_YES, DIALOG_BUTTON_STRONG}, {"いいえ", FEATURED_NO}}});
}

void CCBSceneGacha::requestRates(int type, const std::string& layoutId)
{
    // A rare gacha is named by kind and id, the beginner and serial ones by kind alone. Other
    // types send an empty body.
    picojson::object body;
    if (type == GACHA_RARE)
        body = {{"gacha", json::value("rare")}, {"gacha_id", json::value(layoutId)}};
    else if (type == GACHA_BEGINNER || type == GACHA_SERIAL)
        body = {{"gacha", json::value(type == GACHA_BEGINNER ? "beginner" : "serial")}};
    const auto show = [this](QNHttpResponseData& reply) {
        // The rates are put in static storage because this screen is left before the next one
        // reads them.
        GachaParcentData::dataObject = json::object(reply.getBody(), "ratedata");
        // The flag is static too and would otherwise keep its value from an earlier visit.
        CCBSceneGachaPercent::g_bReturnToGachaTicket = false;
        setSceneOut(SCENE_GACHA_PERCENT);
    };
    request({.api = "gacha/ratedata", .body = body, .done = show, .givesUp = ScreenRequest::always});
}
