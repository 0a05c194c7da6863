#pragma once

#include "ccb/scene/CCBSceneLayer.h"
#include "engine/node/Label.h"

class QNWebView;

// The pages of the web site that are shown inside the game. Screens choose the page and the way back before they open
// it.
class CCBSceneInformation : public CCBSceneLayer {
public:
    enum Page { NOTICES = 0, GACHA_DETAIL, GACHA_RATES, TOWER_GUIDE, PAGES };

    static inline int m_typeKey = NOTICES; // the page that opens next
    static inline std::string m_id;        // of the gacha or quest that it tells of
    static inline std::string m_returnSceneFile;
    static inline bool m_bBootInformation = false; // there are news that the player has not seen

    // The notice that the player has seen last; -1 for none.
    static int getViewTag();
    static void setViewTag(int notice);
    static void clearViewTag() { setViewTag(-1); }

    // The notices as an archive on the device
    static inline std::string m_baseUrlKey;            // its name on the server
    static bool checkVersion(const std::string& name); // true when it has to be fetched
    static bool writeResourceFile(std::string_view archive);

    static CCBSceneInformation* create();
    ~CCBSceneInformation() override;

    void enter() override;
    void pressedBack(engine::Object* sender, unsigned event) override;
    void onResumeConnectStart() override;
    void onResumeConnectError() override;
    void onResumeConnectSuccess() override;

    void setWebViewType(int page);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void showPage(bool visible);

    engine::Ref<engine::Sprite> m_ccbSpriteCaption;
    engine::Ref<engine::BitmapLabel> m_ccbTitle;
    engine::Ref<QNWebView> m_webView;
    int m_nViewType = -1; // the page that is shown
    bool m_bBackPressed = false, m_bBackBlocked = true;
};
