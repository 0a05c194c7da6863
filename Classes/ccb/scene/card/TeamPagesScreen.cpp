#include "ccb/scene/card/TeamPagesScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/card/TeamPanels.h"
#include "engine/core/Text.h"

using namespace engine;

static constexpr int PANEL_TAG = 1;

void TeamPagesScreen::bindLayout(LayoutBindings& layout)
{
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbDeckNode", m_ccbDeckNode);
    layout.member("_ccbNodePanel", m_ccbNodePanel);
    layout.member("_ccbNodeArrows", m_ccbNodeArrows);
    layout.member("_ccbButtonBack", m_ccbButtonBack);
    layout.member("_ccbSpritePageNode", m_ccbSpritePageNode);
    for (size_t i = 0; i < m_dots.size(); ++i) {
        layout.member(format("_ccbSpritePageOn%zu", i + 1), m_litDots[i]);
        layout.member(format("_ccbSpritePageOff%zu", i + 1), m_dots[i]);
    }
    layout.control("pressedBack:", &TeamPagesScreen::pressedBack);
    layout.control("pressedPrevTeam:", &TeamPagesScreen::pressedPrevTeam);
    layout.control("pressedNextTeam:", &TeamPagesScreen::pressedNextTeam);
    for (const char* timeline :
        {CCB_TIMELINE_SCENEIDLE, CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST, CCB_TIMELINE_SCENETOSTATUS})
        layout.timeline(timeline);
}

void TeamPagesScreen::showTeams(std::span<const SaveTeamData> teams, int first, bool isThreeTeam)
{
    static constexpr float TOUCH_HEIGHT = 258, TURNING_SWIPE = 150, TURNING_FLICK = 10, DOT_PITCH = 13;

    m_teamCount = static_cast<int>(teams.size());
    PagedScrollLayer::Pages pages;
    for (int page = 0; page < m_teamCount + 2; ++page) {
        const int team = (page + m_teamCount - 1) % m_teamCount;
        pages.push_back(Layer::create());
        if (CCBScenePartsTeamPanel* const panel = CCBScenePartsTeamPanel::createFromFile()) {
            panel->init(teams[team], team, this, isThreeTeam);
            panel->setPosition(m_ccbNodePanel->position());
            pages.back()->addChild(panel, 0, PANEL_TAG);
        }
    }
    m_pager = PagedScrollLayer::nodeWithLayers(pages, 0);
    m_pager->setCollisonRect({0, m_ccbNodePanel->y() - TOUCH_HEIGHT / 2, contentSize().width, TOUCH_HEIGHT});
    m_pager->setDelegate(this);
    m_pager->setMinimumTouchLengthToChangePage(TURNING_SWIPE);
    m_pager->setChangePageMoveSize(TURNING_FLICK);
    m_pager->selectPage(first + 1);
    m_ccbDeckNode->addChild(m_pager);

    m_ccbSpritePageNode->setContentSize({(m_teamCount - 1) * DOT_PITCH, 0});
    for (int team = 0; team < std::ssize(m_dots); ++team)
        m_dots[team]->setVisible(team < m_teamCount);
    scrollLayerScrolledToPageNumber(m_pager, first + 1);
}

void TeamPagesScreen::refreshTeams(std::span<const SaveTeamData> teams)
{
    for (int page = 0; page < m_pager->getTotalScreens(); ++page) {
        const int team = (page + m_teamCount - 1) % m_teamCount;
        if (auto* const panel = m_pager->getPage(page)->child<CCBScenePartsTeamPanel>(PANEL_TAG))
            panel->refresh(teams[team], team);
    }
}

void TeamPagesScreen::warnOfCost(const char* finding)
{
    openOwnDialog(askToMendTeam(finding));
}

int TeamPagesScreen::shownTeamIndex() const
{
    return (m_pager->getCurrentScreen() + m_teamCount - 1) % m_teamCount;
}

CCBScenePartsTeamPanel* TeamPagesScreen::shownPanel() const
{
    return m_pager->getPage(m_pager->getCurrentScreen())->child<CCBScenePartsTeamPanel>(PANEL_TAG);
}

// ---- Turning

void TeamPagesScreen::turnTo(int team)
{
    if (team != shownTeamIndex())
        m_pager->moveToPageWithNextPageAction(team + 1);
}

void TeamPagesScreen::pressedPrevTeam(Object*, unsigned)
{
    if (!isAtRest())
        return;
    playSe(SE_TAP);
    m_pager->moveToPageWithPreviousPageAction(m_pager->getCurrentScreen() - 1);
}

void TeamPagesScreen::pressedNextTeam(Object*, unsigned)
{
    if (!isAtRest())
        return;
    playSe(SE_TAP);
    m_pager->moveToPageWithNextPageAction(m_pager->getCurrentScreen() + 1);
}

void TeamPagesScreen::scrollLayerScrollingStarted(PagedScrollLayer*)
{
    playSe(SE_PAGE);
}

void TeamPagesScreen::scrollLayerScrolledToPageNumber(PagedScrollLayer*, int page)
{
    const int shown = shownTeamIndex();
    if (page != shown + 1)
        m_pager->selectPage(shown + 1);
    showOnly(m_litDots, shown);
    onTeamShown(shown);
}

// ---- Input

void TeamPagesScreen::setInputEnabled(bool on)
{
    m_ccbButtonBack->setTouchEnabled(on);
    m_ccbNodeArrows->setVisible(on && !m_arePagesLocked);
    if (m_pager)
        m_pager->setTouchEnabled(on && !m_arePagesLocked);
}

void TeamPagesScreen::lockPages()
{
    m_arePagesLocked = true;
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
    if (isAtRest() && sender->m_kind == THUMBNAIL_KIND_CARD)
        heldCard(sender->getInventoryId());
}
