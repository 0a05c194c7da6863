#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

class QNWebView;

// The base of the screens that show a web page below their caption. Back works once, and neither before the page is
// there nor while the login is checked.
class WebPageScreen : public CCBSceneLayer {
public:
    ~WebPageScreen() override;

    void enter() override;
    void pressedBack(engine::Object* sender, unsigned event) override;
    void onResumeConnectStart() override;
    void onResumeConnectError() override { m_busy = false; }
    void onResumeConnectSuccess() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    virtual void goBack() = 0; // The page is closed by then.
    static void fadeTo(std::string_view screen);
    float captionHeight() const; // in pixels of the device

    engine::Ref<QNWebView> m_webView;
    bool m_busy = true; // until the screen has shown its page

private:
    void showPage(bool visible);

    engine::Ref<engine::Sprite> m_ccbSpriteCaption;
    bool m_leaving = false;
};
