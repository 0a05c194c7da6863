#pragma once

#include "ccb/scene/base/WebPageScreen.h"
#include "engine/node/Label.h"

// Shows one of the game's own documents below a caption: terms, credits and legal notices. Its parameter is the page's
// number.
class CCBSceneWebView : public WebPageScreen {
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

    void enter() override;
    void update(float seconds) override;
    void onApplicationPause() override;
    void onApplicationResume() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void goBack() override;

private:
    void openPage();

    engine::Ref<engine::BitmapLabel> m_ccbLabelTitle;
};
