#pragma once

#include "ccb/scene/CCBSceneLayer.h"
#include "engine/node/Label.h"

class QNWebView;

// Shows one of the game's own documents below a caption: terms, credits and legal notices. Its parameter is the page's
// number.
class CCBSceneWebView : public CCBSceneLayer {
public:
    enum Page {
        COPYRIGHT = 0,
        CREDITS = 1,
        TERMS = 2,
        CURRENCY_GUIDELINE = 3,
        TRANSACTIONS_NOTICE = 4,
        CURRENCY_GUIDELINE_IN_BATTLE = 5,
        TRANSACTIONS_NOTICE_IN_BATTLE = 6,
        TERMS_OF_NEW_PLAYER = 7,
    };

    static CCBSceneWebView* create();
    ~CCBSceneWebView() override;

    void enter() override;
    void update(float seconds) override;
    void pressedBack(engine::Object* sender, unsigned event) override;
    void onApplicationPause() override;
    void onApplicationResume() override;
    void onResumeConnectStart() override;
    void onResumeConnectError() override;
    void onResumeConnectSuccess() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void openPage();
    void showPage(bool on);

    engine::Ref<engine::Sprite> m_ccbSpriteCaption; // the page lies below it
    engine::Ref<engine::BitmapLabel> m_ccbLabelTitle;
    engine::Ref<QNWebView> m_webView;
    bool m_leaving = false;
    bool m_busy = true; // the page is not there yet, or the player is coming back
};
