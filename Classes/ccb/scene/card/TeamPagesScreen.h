#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/parts/base/RoundPager.h"
#include "ccb/scene/base/FooterScreen.h"
#include "ccb/scene/card/CardWarnings.h"
#include "ccb/scene/card/LocalTeams.h"
#include "engine/ui/Button.h"

#include <span>

class CCBScenePartsTeamPanel;

// A screen that shows one team a page, round and round, with arrows at the sides and a dot for each team. Its layout
// has the include teamPages.
class TeamPagesScreen : public FooterScreen, public ThumbnailSpriteDelegate, PagedScrollLayerDelegate {
public:
    using FooterScreen::FooterScreen;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void setInputEnabled(bool on) override;

    void showTeams(std::span<const SaveTeamData> teams, int first, bool isThreeTeam = false); // once
    void refreshTeams(std::span<const SaveTeamData> teams);
    int shownTeamIndex() const { return m_pager->shown(); } // during a move, the one that comes
    CCBScenePartsTeamPanel* shownPanel() const;
    void turnTo(int team) { m_pager->turnTo(team); }
    void lockPages(); // for good, and hides the arrows
    bool isAtRest() const;
    void warnOfCost(const char* finding = SOME_TEAM_COSTS_TOO_MUCH);

    // Of the shown panel, while it stands still. Places count from the leader's 0.
    virtual void tappedPlace(int place) = 0;
    virtual void heldCard(int inventoryId) = 0;
    virtual void onTeamShown(int team) {}

    engine::Ref<engine::Button> m_ccbButtonBack;

private:
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void scrollLayerScrollingStarted(PagedScrollLayer* layer) override;
    void scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page) override;
    void pressedPrevTeam(engine::Object*, unsigned) { turnPage(-1); }
    void pressedNextTeam(engine::Object*, unsigned) { turnPage(1); }
    void turnPage(int way);

    engine::Ref<engine::Node> m_ccbDeckNode, m_ccbNodePanel, m_ccbNodeArrows;
    PageDots m_dots;
    engine::Ref<RoundPager> m_pager;
    int m_teamCount = 1;
    bool m_arePagesLocked = false;
};
