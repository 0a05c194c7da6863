#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/scene/base/FooterScreen.h"
#include "ccb/scene/card/CardWarnings.h"
#include "ccb/scene/card/LocalTeams.h"
#include "engine/ui/Button.h"
#include "paged_scroll/PagedScrollLayer.h"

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
    int shownTeamIndex() const; // during a move, the one that comes
    CCBScenePartsTeamPanel* shownPanel() const;
    void turnTo(int team);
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
    void pressedPrevTeam(engine::Object* sender, unsigned event);
    void pressedNextTeam(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_ccbDeckNode, m_ccbNodePanel, m_ccbNodeArrows, m_ccbSpritePageNode;
    std::array<engine::Ref<engine::Sprite>, LocalTeams::MOST_TEAMS> m_litDots, m_dots;
    engine::Ref<PagedScrollLayer> m_pager; // a copy of the last team, the teams, a copy of the first
    int m_teamCount = 1;
    bool m_arePagesLocked = false;
};
