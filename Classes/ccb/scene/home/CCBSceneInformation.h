#pragma once

#include "ccb/scene/base/WebPageScreen.h"
#include "engine/node/Label.h"

// The pages of the web site that are shown inside the game. Screens choose the page and the way back before they open
// it.
class CCBSceneInformation : public WebPageScreen {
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
    static void open(Page page, const std::string& id, const char* backTo);

    void enter() override;
    void setWebViewType(int page);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void goBack() override { fadeTo(m_returnSceneFile); }

private:
    engine::Ref<engine::BitmapLabel> m_ccbTitle;
    int m_nViewType = -1; // the page that is shown
};
