/*
 * Shows one local HTML page in a web view under the caption and knows which screen lies behind it.
 * The scene parameter picks a table row that supplies the file, the title and the way back, and
 * the row is looked up afresh at each use. enter() sets the title and opens the page;
 * pressedBack() drops the view and leaves. After a return from the background the old view is
 * dropped, and update() builds a new one once the resume check is over. One flag holds the back
 * button while the page is unavailable, another once leaving has begun.
 */
#include "ccb/scene/CCBSceneWebView.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/node/Director.h"
#include "framework/QNResourceManager.h"
#include "framework/QNWebView.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneWebView);

namespace {

// The page number is the index into the table, so the rows must keep the order of the Page enum.
// Rows 3 and 5 show the same file and differ only in where back leads.
struct PageRow {
    const char *file, *title;
    const char* back; // the screen behind it; null: the battle, which waits below
};

}

static constexpr char OTHER_MENU[] = "CCBSceneEtc.ccbi", GEM_SHOP[] = "CCBSceneShopGem.ccbi";

// By number.
static constexpr PageRow PAGES[] = {
    {"copyright.html", "コピーライト", OTHER_MENU},
    {"credit.html", "クレジット", OTHER_MENU},
    {"terms.html", "利用規約", OTHER_MENU},
    {"aeft.html", "サービス内通貨ガイドライン", GEM_SHOP},
    {"asct.html", "特定商取引法に基づく表記", GEM_SHOP},
    {"aeft.html", "サービス内通貨ガイドライン", nullptr},
    {"asct.html", "特定商取引法に基づく表記", nullptr},
    {"terms.html", "利用規約", "CCBSceneAgreement.ccbi"},
};

// Numbers outside the table are clamped to its ends: -1 gives row 0 and 9 gives row 7. A parameter
// that is no Integer gives the terms, row 2.
static const PageRow& pageOf(const Object* parameter)
{
    static constexpr int LAST = std::size(PAGES) - 1;
    const auto* const number = as<const Integer>(parameter);
    return PAGES[std::clamp(number ? number->value() : CCBSceneWebView::TERMS, 0, LAST)];
}

CCBSceneWebView* CCBSceneWebView::create()
{
    return engine::create<CCBSceneWebView>();
}

CCBSceneWebView::~CCBSceneWebView() = default;

void CCBSceneWebView::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbSpriteCaption", m_ccbSpriteCaption);
    layout.member("_ccbLabelTitle", m_ccbLabelTitle);
    layout.control("pressedBack:", &CCBSceneWebView::pressedBack);
}

void CCBSceneWebView::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    QNCommon::reloadSpritePixelFormat(m_ccbSpriteBg, "images/layout/background001.jpg", PixelFormat::rgb565);
    m_ccbLabelTitle->setText(pageOf(getSceneParameter()).title);
    openPage();
}

// ---- The page

void CCBSceneWebView::openPage()
{
    const Size device = CCBEdgeToEdge::getDeviceDotSize();
    // The caption is measured in layout units but the web view in device dots, hence the scale: a
    // caption of 100 at scale 2 starts the page at 200, and a device 2000 high leaves it 1800.
    const float top = m_ccbSpriteCaption->contentSize().height * View::shared().scaleY();
    const float height = device.height - top;
    m_webView = engine::create<QNWebView>();
    // The width is capped at the height, so where the device is wider than the space below the
    // caption the page becomes a square starting at x 0.
    m_webView->showWebView(0, top, std::min(device.width, height), height, false, {});
    m_webView->loadLocalStorage(files::fullPath(pageOf(getSceneParameter()).file));
    m_busy = false;
}

void CCBSceneWebView::showPage(bool on)
{
    if (m_webView)
        m_webView->setVisible(on);
}

// ---- Leaving

void CCBSceneWebView::pressedBack(Object*, unsigned)
{
    static constexpr float FADE = 0.16f;

    // The second flag is not reset after the first press, so another press during the fade cannot
    // start a second transition.
    if (m_busy || m_leaving)
        return;
    m_leaving = true;
    m_webView = nullptr;
    QNResourceManager::sharedSoundManager()->playEffectSe(SE_BACK);
    const char* const back = pageOf(getSceneParameter()).back;
    // Rows 5 and 6 pop to the root scene, so the one waiting there goes on instead of being built
    // anew.
    if (!back) {
        Director::shared().popToRoot();
        return;
    }
    const std::string path = CCBSceneManager::getSceneFilePath(back);
    if (Scene* const scene = CCBSceneManager::sharedCCBSceneManager()->createScene(path, {}, nullptr))
        Director::shared().replace(scene, FADE);
}

// ---- Back from the background: the platform has lost the page

void CCBSceneWebView::onApplicationPause()
{
    m_busy = true;
    CCBSceneLayer::onApplicationPause();
}

void CCBSceneWebView::onApplicationResume()
{
    // The base may start the resume check here, which calls onResumeConnectStart() and hides the
    // old view. Only then is that view dropped and the polling in update() begun.
    CCBSceneLayer::onApplicationResume();
    m_webView = nullptr;
    scheduleUpdate();
}

void CCBSceneWebView::update(float)
{
    // The base clears this flag after a successful check. If no check was started, the first frame
    // already opens the page.
    if (getCheckOnResume())
        return;
    unscheduleUpdate();
    openPage();
}

void CCBSceneWebView::onResumeConnectStart()
{
    showPage(false);
    m_busy = true;
}

void CCBSceneWebView::onResumeConnectError()
{
    // The page stays hidden after a failure, yet the back button is released.
    showPage(false);
    m_busy = false;
}

void CCBSceneWebView::onResumeConnectSuccess()
{
    // Does nothing if the view was already dropped on resume; update() then makes the new one.
    showPage(true);
    m_busy = false;
}
