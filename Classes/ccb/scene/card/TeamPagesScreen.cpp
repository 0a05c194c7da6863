/*
 * Shows teams as pages of a round pager and passes touches on to the derived screen. With the
 * layout bound, the derived class calls showTeams once, which builds a panel for each page and
 * announces the first team. When a page has been reached, scrollLayerScrolledToPageNumber updates
 * the dots and calls onTeamShown. Taps and long presses get through while the screen takes input
 * and the pager stands still.
 */
#include "ccb/scene/card/TeamPagesScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/card/TeamPanels.h"
#include "engine/core/Text.h"

using namespace engine;

// The tag under which a page holds its panel; refreshTeams and shownPanel find it by this.
static constexpr int PANEL_TAG = 1;

void TeamPagesScreen::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbDeckNode", m_ccbDeckNode);
    layout.member("_ccbNodePanel", m_ccbNodePanel);
    layout.member("_ccbNodeArrows", m_ccbNodeArrows);
    layout.member("_ccbButtonBack", m_ccbButtonBack);
    m_dots.bind(layout);
    layout.control("pressedPrevTeam:", &TeamPagesScreen::pressedPrevTeam);
    layout.control("pressedNextTeam:", &TeamPagesScreen::pressedNextTeam);
    for (const char* timeline :
        {CCB_TIMELINE_SCENEIDLE, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST, CCB_TIMELINE_SCENETOSTATUS})
        layout.timeline(timeline);
}

void TeamPagesScreen::showTeams(std::span<const SaveTeamData> teams, int first, bool isThreeTeam)
{
    static constexpr float TOUCH_HEIGHT = 258, TURNING_SWIPE = 150, TURNING_FLICK = 10;

    m_teamCount = static_cast<int>(teams.size());
    m_pager = engine::create<RoundPager>(m_teamCount, RoundPager::SINGLE_TURNS, [&](int team) {
        Layer* const page = Layer::create();
        // If the panel cannot be created the page stays empty, which keeps the numbering intact;
        // refreshTeams tests for this case.
        if (CCBScenePartsTeamPanel* const panel = CCBScenePartsTeamPanel::createFromFile()) {
            panel->init(teams[team], team, this, isThreeTeam);
            panel->setPosition(m_ccbNodePanel->position());
            page->addChild(panel, 0, PANEL_TAG);
        }
        return page;
    });
    // The touch area is a band as wide as the screen, centred on the panel's node: with the node
    // at y 400 it reaches from 271 to 529.
    m_pager->setCollisonRect({0, m_ccbNodePanel->y() - TOUCH_HEIGHT / 2, contentSize().width, TOUCH_HEIGHT});
    m_pager->setDelegate(this);
    m_pager->setMinimumTouchLengthToChangePage(TURNING_SWIPE);
    m_pager->setChangePageMoveSize(TURNING_FLICK);
    m_pager->show(first);
    m_ccbDeckNode->addChild(m_pager);
    // Called by hand, after show, so that the dots and onTeamShown start with the first team
    // without a turn.
    scrollLayerScrolledToPageNumber(m_pager, m_pager->getCurrentScreen());
}

void TeamPagesScreen::refreshTeams(std::span<const SaveTeamData> teams)
{
    for (int page = 0; page < m_pager->getTotalScreens(); ++page) {
        // Pages and teams are counted separately. indexOf gives the team of a page, so a team that
        // has more than one page is refreshed on each.
        const int team = m_pager->indexOf(page);
        if (auto* const panel = m_pager->getPage(page)->child<CCBScenePartsTeamPanel>(PANEL_TAG))
            panel->refresh(teams[team], team);
    }
}

void TeamPagesScreen::warnOfCost(const char* finding)
{
    openOwnDialog(askToMendTeam(finding));
}

CCBScenePartsTeamPanel* TeamPagesScreen::shownPanel() const
{
    return m_pager->getPage(m_pager->getCurrentScreen())->child<CCBScenePartsTeamPanel>(PANEL_TAG);
}

// ---- Turning

void TeamPagesScreen::turnPage(int way)
{
    if (!isAtRest())
        return;
    playSe(SE_TAP);
    m_pager->turn(way);
}

void TeamPagesScreen::scrollLayerScrollingStarted(PagedScrollLayer*)
{
    playSe(SE_PAGE);
}

void TeamPagesScreen::scrollLayerScrolledToPageNumber(PagedScrollLayer*, int)
{
    // Comes before shown is read. Dots and onTeamShown take the team from there and not from the
    // page number passed in.
    m_pager->leaveCopy();
    m_dots.show(m_teamCount, m_pager->shown());
    onTeamShown(m_pager->shown());
}

// ---- Input

void TeamPagesScreen::setInputEnabled(bool on)
{
    m_ccbButtonBack->setTouchEnabled(on);
    m_ccbNodeArrows->setVisible(on && !m_arePagesLocked);
    // There is no pager until showTeams has run, but input may be switched before that.
    if (m_pager)
        m_pager->setTouchEnabled(on && !m_arePagesLocked);
}

void TeamPagesScreen::lockPages()
{
    m_arePagesLocked = true;
    // Applies the present input state again, so that the lock takes effect at once.
    setInputEnabled(takesInput());
}

bool TeamPagesScreen::isAtRest() const
{
    return takesInput() && !m_pager->isMoveScroll();
}

void TeamPagesScreen::thumbnailTapEvent(ThumbnailSprite* sender, Touch*)
{
    if (isAtRest())
        tappedPlace(sender->userData());
}

void TeamPagesScreen::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch*)
{
    // Empty places are left out here, whereas tappedPlace gets them too.
    if (isAtRest() && sender->m_kind == THUMBNAIL_KIND_CARD)
        heldCard(sender->getInventoryId());
}
