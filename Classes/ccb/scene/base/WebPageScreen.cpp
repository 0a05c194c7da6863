/*
 * Keeps a page with a web view in step with its screen: it is hidden while the login is checked
 * after a resume, and dropped before the screen goes back. m_busy and m_leaving guard the way
 * back.
 */
#include "ccb/scene/base/WebPageScreen.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "common/QNCommon.h"
#include "engine/draw/View.h"
#include "engine/node/Director.h"
#include "framework/QNWebView.h"

using namespace engine;

WebPageScreen::~WebPageScreen() = default;

void WebPageScreen::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbSpriteCaption", m_ccbSpriteCaption);
    layout.control("pressedBack:", &WebPageScreen::pressedBack);
}

void WebPageScreen::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    QNCommon::reloadSpritePixelFormat(m_ccbSpriteBg, BACKGROUND_MENU, PixelFormat::rgb565);
}

float WebPageScreen::captionHeight() const
{
    // The layout's height times the view's vertical scale, so 100 at a scale of 2 gives 200.
    return m_ccbSpriteCaption->contentSize().height * View::shared().scaleY();
}

// ---- Leaving

void WebPageScreen::pressedBack(Object*, unsigned)
{
    // m_busy is tested first, so a press during the check leaves m_leaving false and the player
    // can press again afterwards.
    if (m_busy || std::exchange(m_leaving, true))
        return;
    playSe(SE_BACK);
    m_webView = nullptr;
    goBack();
}

void WebPageScreen::fadeTo(std::string_view screen)
{
    static constexpr float FADE = 0.16f;

    const std::string path = CCBSceneManager::getSceneFilePath(screen);
    // When no scene could be created, the present one stays.
    if (Scene* const scene = CCBSceneManager::sharedCCBSceneManager()->createScene(path, {}, nullptr))
        Director::shared().replace(scene, FADE);
}

// ---- The login is checked when the player comes back

void WebPageScreen::showPage(bool visible)
{
    // The reference is null once pressedBack() has let go of the page.
    if (m_webView)
        m_webView->setVisible(visible);
}

void WebPageScreen::onResumeConnectStart()
{
    showPage(false);
    m_busy = true;
}

void WebPageScreen::onResumeConnectSuccess()
{
    showPage(true);
    m_busy = false;
}
