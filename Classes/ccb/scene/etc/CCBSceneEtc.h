#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/scene/base/PageScreen.h"

class CCBScenePartsListEtc;

// The footer's last tab: a list of all that has no tab of its own. Who comes back from an entry finds the list where he
// left it.
class CCBSceneEtc : public PageScreen, private CCBScenePartsListButtonDelegate {
public:
    // The entries that do more than open a screen, or are not always there.
    enum Entry {
        TITLE = 0,
        WEB_SITE = 1,
        FRIENDS = 2,
        INVITATION = 3,
        ACHIEVEMENTS = 9,
        SERIAL_CODE = 12,
        TERMS = 13,
        CREDITS = 14,
        ENTRIES
    };
    static const char* getEtcContentName(int index);
    static const char* getEtcContentIcon(int index); // its member in the row's layout
    static bool isOffered(int index);

    static CCBSceneEtc* create();
    CCBSceneEtc();

    void pressedFooterMenu(engine::Object* sender) override;
    void update(float seconds) override;

protected:
    void onEntry() override;
    void onLeaving() override;

private:
    void pressedListButton(CCBScenePartsListButton* row) override;
    void choose(int index);

    static inline std::optional<engine::Point> m_ContentOffset; // of the list, while the player is behind an entry

    CCBScenePartsListEtc* m_list = nullptr; // the scroll view keeps it
};
