/*
 * Shows one of a fixed set of local pages under a caption. The number in the scene parameter picks
 * a row of PAGES, and that row supplies the title, the file and the screen behind. The web view is
 * made on entry and made again after a stay in the background, once update finds the check on
 * resume finished.
 */
#include "ccb/scene/boot/CCBSceneWebView.h"

#include "ccb/LayoutClass.h"
#include "engine/core/Values.h"
#include "engine/io/Files.h"
#include "engine/node/Director.h"
#include "framework/QNWebView.h"

#include <algorithm>

using namespace engine;

LAYOUT_CLASS(CCBSceneWebView);

namespace {

struct PageRow {
    const char *file, *title;
    const char* back; // the screen behind it; null: the battle, which waits below
};

}

// By number.
static constexpr PageRow PAGES[] = {
    {"copyright.html", "コピーライト", SCENE_ETC},
    {"credit.html", "クレジット", SCENE_ETC},
    {"terms.html", "利用規約", SCENE_ETC},
    {"aeft.html", "サービス内通貨ガイドライン", SCENE_SHOP_GEM},
    {"asct.html", "特定商取引法に基づく表記", SCENE_SHOP_GEM},
    {"aeft.html", "サービス内通貨ガイドライン", nullptr},
    {"asct.html", "特定商取引法に基づく表記", nullptr},
    {"terms.html", "利用規約", SCENE_AGREEMENT},
};

// A parameter that is no Integer means TERMS. Numbers outside the table are clamped to its ends: 9
// gives row 7, -1 gives row 0.
static const PageRow& pageOf(const Object* parameter)
{
    static constexpr int LAST = std::size(PAGES) - 1;
    const auto* const number = as<const Integer>(parameter);
    return PAGES[std::clamp(number ? number->value() : CCBSceneWebView::TERMS, 0, LAST)];
}

void CCBSceneWebView::bindLayout(LayoutBindings& layout)
{
    WebPageScreen::bindLayout(layout);
    layout.member("_ccbLabelTitle", m_ccbLabelTitle);
}

void CCBSceneWebView::enter()
{
    WebPageScreen::enter();
    m_ccbLabelTitle->setText(pageOf(getSceneParameter()).title);
    openPage();
}

// ---- The page

void CCBSceneWebView::openPage()
{
    // The page fills the room below the caption but is never wider than high: on 2000 x 1200 with
    // a caption of 100 it becomes 1100 x 1100, on 1080 x 1920 it keeps the full width.
    const Size device = CCBEdgeToEdge::getDeviceDotSize();
    const float top = captionHeight();
    const float height = device.height - top;
    m_webView = engine::create<QNWebView>();
    m_webView->showWebView(0, top, std::min(device.width, height), height, false, {});
    m_webView->loadLocalStorage(files::fullPath(pageOf(getSceneParameter()).file));
    m_busy = false;
}

void CCBSceneWebView::goBack()
{
    // A battle is still on the scene stack, so its pages uncover it instead of opening a screen.
    if (const char* const screen = pageOf(getSceneParameter()).back)
        fadeTo(screen);
    else
        Director::shared().popToRoot();
}

// ---- Back from the background: the platform has lost the page

void CCBSceneWebView::onApplicationPause()
{
    // Stays set until openPage has made the new web view.
    m_busy = true;
    CCBSceneLayer::onApplicationPause();
}

void CCBSceneWebView::onApplicationResume()
{
    CCBSceneLayer::onApplicationResume();
    m_webView = nullptr;
    scheduleUpdate();
}

void CCBSceneWebView::update(float)
{
    // Asks again each frame while the check runs; unscheduling afterwards makes the page open once
    // per return.
    if (getCheckOnResume())
        return;
    unscheduleUpdate();
    openPage();
}
