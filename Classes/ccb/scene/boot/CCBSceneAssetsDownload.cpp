/*
 * Downloads assets through one shared manager while a carousel of heroes can be leafed through,
 * then moves on to the title. The assets list is loaded into that manager before this screen
 * exists, and the download starts only when the scene-in timeline has ended. Progress reports feed
 * both the gauge and a percent label that is redrawn every frame. When all has arrived, the screen
 * waits for the gauge to finish before it plays the scene-out timeline. Connection errors can be
 * resumed, while file system errors lead to the support dialogs.
 */
#include "ccb/scene/boot/CCBSceneAssetsDownload.h"

#include "AppDelegate.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/boot/CCBScenePartsAssetsDownload.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/java/Java.h"
#include "engine/net/HttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNResourceManager.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneAssetsDownload);

static constexpr float CREEP = 0.01f;   // percent that the label reaches without any bytes
static constexpr int NOT_EXTRACTED = 4; // goes on from the manager's error codes

// ---- The assets list

Ref<QNAssetsManager> CCBSceneAssetsDownload::m_SharedAssetsManager;

// The pointer is borrowed from the static reference, so do not keep it beyond
// purgeSharedQNAssetsManager().
QNAssetsManager* CCBSceneAssetsDownload::sharedQNAssetsManager()
{
    if (!m_SharedAssetsManager)
        m_SharedAssetsManager = engine::create<QNAssetsManager>();
    return m_SharedAssetsManager;
}

void CCBSceneAssetsDownload::purgeSharedQNAssetsManager()
{
    m_SharedAssetsManager = nullptr;
}

void CCBSceneAssetsDownload::loadAssetsList(const QNHttpResponseData& reply)
{
    picojson::object list;
    reply.getObject(list, "assetsList");
    sharedQNAssetsManager()->loadAssetsList(list);
}

bool CCBSceneAssetsDownload::checkAssetsVersion()
{
    return sharedQNAssetsManager()->checkVersion();
}

// The answer depends on the list held by the shared manager, so loadAssetsList() has to come
// first.
const char* CCBSceneAssetsDownload::nextSceneFile()
{
    return checkAssetsVersion() ? SCENE_ASSETS_DOWNLOAD : SCENE_TITLE;
}

// ---- Entering

CCBSceneAssetsDownload::~CCBSceneAssetsDownload()
{
    // The manager has this screen as its delegate, so the shared reference is given up along with
    // the screen. The next use makes a fresh manager, which needs its list loaded again.
    purgeSharedQNAssetsManager();
}

void CCBSceneAssetsDownload::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbNodeCharacterPos", m_ccbNodeCharacterPos);
    layout.member("_ccbNodeUnitL", m_ccbNodeUnitL);
    layout.member("_ccbNodeUnitR", m_ccbNodeUnitR);
    layout.member("_ccbLabelName", m_ccbLabelName);
    layout.member("_ccbLabelFlavorText", m_ccbLabelFlavorText);
    layout.member("_ccbGaugeBar", m_ccbGaugeBar);
    layout.member("_ccbLabelDownloadPercent", m_ccbLabelDownloadPercent);
    layout.member("_ccbLayerNGBack", m_ccbLayerNGBack);
    layout.member("m_ccbDeckNode", m_ccbDeckNode);
    // The layout counts from one: index 0 is bound to "_ccbSpritePageOn01".
    for (int i = 0; i < ASSETS_EXPLAIN_CHAR_NUM; ++i)
        layout.member(format("_ccbSpritePageOn%02d", i + 1), m_ccbSpritePageOn[i]);
    layout.member("_ccbNodeChrS", m_ccbNodeChrS);
    layout.member("_ccbRightArrow", m_ccbRightArrow);
    layout.member("_ccbLeftArrow", m_ccbLeftArrow);
    layout.control("pressedNextCharacter:", &CCBSceneAssetsDownload::pressedNextCharacter);
    layout.control("pressedPrevCharacter:", &CCBSceneAssetsDownload::pressedPrevCharacter);
    layout.timeline(CCB_TIMELINE_SCENEIN);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

// The order matters. setTouchEnabled() uses the carousel and hides the arrows, so both must be
// made before it, and showHero() can only show an idle figure that createIdles() has already
// loaded. The deck stays hidden until the scene-in timeline is over.
void CCBSceneAssetsDownload::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    QNCommon::reloadSpritePixelFormat(m_ccbSpriteBg, BACKGROUND_DOWNLOAD, PixelFormat::rgb565);
    const auto [left, right] = createSoldiers();
    m_ccbNodeUnitL->addChild(left);
    m_ccbNodeUnitR->addChild(right);
    createCarousel();
    createArrows();
    setTouchEnabled(false);
    createIdles();
    showHero(0);
    m_ccbDeckNode->setVisible(false);
    m_ccbGaugeBar->setActionPercent(0);
    m_ccbGaugeBar->setDelegate(this);
    sharedQNAssetsManager()->setDelegate(this);
    scheduleUpdate();
    coverScreen();
    // exit() takes this back; without that the screen would be kept on in later scenes too.
    AppDelegate::setKeepScreenFlag(true);
}

void CCBSceneAssetsDownload::exit()
{
    AppDelegate::setKeepScreenFlag(false);
    CCBSceneLayer::exit();
}

void CCBSceneAssetsDownload::createIdles()
{
    for (int i = 0; i < ASSETS_EXPLAIN_CHAR_NUM; ++i) {
        const std::string file = format("idle/heroes/ch_%d_idle.ccbi", DOWNLOAD_HEROES[i].id);
        m_idles[i] = CCBSceneManager::readCCBFromFile(file);
        // A missing layout is reported and its place stays null, while the other heroes are still
        // loaded.
        if (!m_idles[i]) {
            java::alert(format("chibikyara(id:[%d]) has NOT found at the file path[%s], absolute path is[%s]",
                            DOWNLOAD_HEROES[i].id, file.c_str(), files::fullPath(file).c_str()),
                "file not found");
            continue;
        }
        Timelines::of(m_idles[i])->run("idle");
        m_idles[i]->setVisible(false);
        m_ccbNodeChrS->addChild(m_idles[i]);
    }
}

// ---- The carousel. It is endless: copies of the last two pages stand before the first, and of the first two behind
// the last.

static constexpr int COPIES = 2, PAGES = ASSETS_EXPLAIN_CHAR_NUM + 2 * COPIES;

// With ten heroes there are 14 pages, and the first hero stands on page 2. The panel receives i -
// 1, so that page passes 1, while the copies at the ends pass -1 and 0 or 11 and 12.
void CCBSceneAssetsDownload::createCarousel()
{
    static constexpr float SHORTEST_SWIPE = 20;

    PagedScrollLayer::Pages pages;
    for (int i = 0; i < PAGES; ++i) {
        Texture::setDefaultFormat(PixelFormat::rgba8888);
        Layer* const page = Layer::create();
        if (auto* const panel = CCBScenePartsAssetsDownload::readObjFile()) {
            panel->init(i - 1);
            panel->setPosition(m_ccbNodeCharacterPos->position());
            page->addChild(panel);
        }
        // A page is added even if its panel could not be read, because the page arithmetic relies
        // on the full number of pages.
        pages.push_back(page);
    }
    m_carousel = PagedScrollLayer::nodeWithLayers(pages, 0);
    m_carousel->setDelegate(this);
    m_carousel->setMinimumTouchLengthToChangePage(SHORTEST_SWIPE);
    m_carousel->selectPage(m_page);
    m_ccbDeckNode->addChild(m_carousel);
}

void CCBSceneAssetsDownload::createArrows()
{
    const struct {
        const char* file;
        Button* button;
    } arrows[] = {{"interface/obj/CCBDownloadArrowLObj.ccbi", m_ccbLeftArrow},
        {"interface/obj/CCBDownloadArrowRObj.ccbi", m_ccbRightArrow}};
    for (const auto& [file, button] : arrows) {
        Node* const arrow = CCBSceneManager::readCCBFromFile(file);
        // m_arrows can therefore hold fewer than two nodes, so do not index it by side.
        if (!arrow)
            continue;
        arrow->setPosition(button->position());
        button->parent()->addChild(arrow, 1);
        m_arrows.emplace_back(arrow);
    }
}

void CCBSceneAssetsDownload::setTouchEnabled(bool on)
{
    m_carousel->setTouchEnabled(on);
    m_ccbLeftArrow->setVisible(on);
    m_ccbRightArrow->setVisible(on);
    for (const Ref<Node>& arrow : m_arrows)
        arrow->setVisible(on);
}

void CCBSceneAssetsDownload::showHero(int index)
{
    for (int i = 0; i < ASSETS_EXPLAIN_CHAR_NUM; ++i) {
        m_ccbSpritePageOn[i]->setVisible(i == index);
        showNode(m_idles[i], i == index);
    }
    m_ccbLabelName->setText(DOWNLOAD_HEROES[index].name);
    m_ccbLabelFlavorText->setText(DOWNLOAD_HEROES[index].text);
}

void CCBSceneAssetsDownload::scrollLayerScrollingStarted(PagedScrollLayer*)
{
    playSe(SE_PAGE);
}

// Turns a page into its hero and, if it was a copy, jumps to the real page. With ten heroes, page
// 12 gives hero (12 - 2 + 10) % 10 = 0 and moves to page 2; page 1 gives hero 9 and moves to page
// 11. Adding the number of heroes keeps pages 0 and 1 from giving a negative remainder.
void CCBSceneAssetsDownload::scrollLayerScrolledToPageNumber(PagedScrollLayer*, int page)
{
    const int hero = (page - COPIES + ASSETS_EXPLAIN_CHAR_NUM) % ASSETS_EXPLAIN_CHAR_NUM;
    m_page = hero + COPIES;
    if (m_page != page)
        m_carousel->selectPage(m_page);
    showHero(hero);
}

void CCBSceneAssetsDownload::pressedNextCharacter(Object*, unsigned)
{
    // m_page is raised before the move is done, and scrollLayerScrolledToPageNumber() brings it
    // back into range afterwards. Accepting taps during a move could count it past the last copy.
    if (m_carousel->isMoveScroll())
        return;
    playSe(SE_PAGE);
    m_carousel->moveToPageWithNextPageAction(++m_page);
}

void CCBSceneAssetsDownload::pressedPrevCharacter(Object*, unsigned)
{
    if (m_carousel->isMoveScroll())
        return;
    playSe(SE_PAGE);
    m_carousel->moveToPageWithPreviousPageAction(--m_page);
}

// ---- The cover, until the first bytes are there

void CCBSceneAssetsDownload::coverScreen()
{
    const Size size = CCBEdgeToEdge::getEtoEResolutionSize();
    m_cover = ColourLayer::create({0, 0, 0, 255}, size.width, size.height);
    // One below Z_TOP, so that whatever is placed at Z_TOP stays visible over the black.
    getEtoENode()->addChild(m_cover, Z_TOP - 1);
    openReadyWaiting();
}

void CCBSceneAssetsDownload::uncoverScreen()
{
    closeReadyWaiting();
    m_cover->removeFromParent();
    // A null m_cover also tells downloadProgress() and resumeDownload() that the waiting sign is
    // no longer needed.
    m_cover = nullptr;
}

// ---- The download

void CCBSceneAssetsDownload::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEIN) {
        m_ccbDeckNode->setVisible(true);
        setTouchEnabled(true);
        QNResourceManager::sharedSoundManager()->playSoundBgm(BGM_TITLE, true, true);
        sharedQNAssetsManager()->startDownload();
    } else if (timeline == CCB_TIMELINE_SCENEOUT) {
        QNResourceManager::sharedSoundManager()->stopSoundBgm();
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_TITLE);
    }
}

// Shifts the last report into the "before" fields and then stores the new one. After reports of 10
// percent at second 3 and 25 percent at second 5, the label has 3 and 5 as its times and 10 and 25
// as its values.
void CCBSceneAssetsDownload::downloadProgress(double total, double downloaded)
{
    static constexpr float GAUGE_TIME = 0.4f;

    m_reportBefore = m_lastReport;
    m_lastReport = m_elapsed;
    // m_percent still holds the previous report here, so the cover goes with the first report that
    // follows one above zero.
    if (m_percent > 0 && m_cover)
        uncoverScreen();
    m_startPercent = m_percent > 0 ? m_percent : CREEP;
    m_percent = static_cast<float>(downloaded / total * 100);
    // The gauge takes whole percents, so 25.9 moves it to 25, while the label keeps the fraction.
    m_ccbGaugeBar->setActionToPercent(static_cast<int>(m_percent), GAUGE_TIME);
}

float CCBSceneAssetsDownload::shownPercent() const
{
    static constexpr float CREEP_TIME = 10;

    // Exactly zero means that no progress has been reported yet; the label then creeps by CREEP so
    // that it does not seem stuck.
    if (m_percent == 0)
        return QNCommon::getPosToPosMoveFirst(0, m_elapsed, CREEP_TIME, 0, 0, CREEP);
    // m_elapsed can be later than m_lastReport, so the result is capped to keep the label from
    // passing 100.
    return std::min(
        QNCommon::getPosToPosMoveFirst(m_reportBefore, m_elapsed, m_lastReport, m_startPercent, m_percent, 0), 100.0f);
}

void CCBSceneAssetsDownload::update(float seconds)
{
    m_elapsed += seconds;
    m_ccbLabelDownloadPercent->setText(format("%3.2f/100%%", shownPercent()));
    // A failed extraction is noticed by polling the thread state. fileSystemError() sets
    // m_errorCode to 4, which makes this test false in the next frame, so the dialog opens once;
    // an earlier file system error blocks it in the same way.
    if (m_errorCode < 0 && QNCommon::isThreadData() && QNCommon::getThreadState() == QNCommon::UNZIP_FAILED) {
        sharedQNAssetsManager()->setStopDownload(true);
        fileSystemError(NOT_EXTRACTED);
    }
}

// Leaving is left to CCBGaugeBarObjCountUpEnd(), as the gauge may still be moving. Updates stop
// here, or the next frame would overwrite the final text.
void CCBSceneAssetsDownload::downloadAssetsAllCompleted(double, double)
{
    setTouchEnabled(false);
    m_finished = true;
    m_ccbLabelDownloadPercent->setText("100/100%");
    unscheduleUpdate();
}

void CCBSceneAssetsDownload::CCBGaugeBarObjCountUpEnd(CCBGaugeBarObj*)
{
    // The gauge also reports the end of its earlier movements, and those are ignored. Clearing the
    // flag makes the scene-out timeline start only once.
    if (!m_finished)
        return;
    m_finished = false;
    getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
}

// ---- Failures

void CCBSceneAssetsDownload::httpResponseError(HttpResponse* response, bool checksumFailed)
{
    closeReadyWaiting();
    if (checksumFailed)
        openConnectionErrorDialog(-1, ConnectError::assetsDamaged);
    else
        openConnectionErrorDialog(QNHttpResponseData(response).getResultCode(), ConnectError::assetsNotSent);
    m_ccbLayerNGBack->setVisible(true);
}

void CCBSceneAssetsDownload::resumeDownload()
{
    playSe(SE_TAP);
    closeConnectionErrorDialog();
    // httpResponseError() closed the waiting sign, so it has to return if the cover is still up.
    if (m_cover)
        openReadyWaiting();
    m_ccbLayerNGBack->setVisible(false);
    setTouchEnabled(true);
    sharedQNAssetsManager()->resumeDownload();
}

// From here on only the support can help, or a new start.
void CCBSceneAssetsDownload::fileSystemError(int code)
{
    // Kept for completeDialogClose(), which may have to open the same error dialog again.
    m_errorCode = code;
    closeReadyWaiting();
    openAssetsErrorDialog(code);
    setTouchEnabled(false);
    sharedQNAssetsManager()->removeDownloadingElemTmpFile();
    sharedQNAssetsManager()->removeDivisionDir();
}

void CCBSceneAssetsDownload::pressedDialogButtonName(std::string name)
{
    if (name == ERROR_DIALOG_OK) {
        resumeDownload();
    } else if (name == "suport_ok") {
        closeAssetsErrorDialog();
        openPrivacyCheckDialog();
    } else if (name == "privacy_ok") {
        launchSupportURL1();
    } else if (name == "privacy_return") {
        // Set before closing, so that completeDialogClose() finds it however soon the dialog is
        // gone.
        m_backFromSupport = true;
        closePrivacyCheckDialog();
    } else {
        answerDialogButton(name);
    }
}

void CCBSceneAssetsDownload::completeDialogClose(Object* dialog)
{
    CCBSceneLayer::completeDialogClose(dialog);
    // Only a return from the privacy dialog reopens the error. Closing the error dialog on the way
    // to the privacy one passes here with the flag down and opens nothing.
    if (m_backFromSupport)
        openAssetsErrorDialog(m_errorCode);
    m_backFromSupport = false;
}
