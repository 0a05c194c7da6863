/*
 * Draws one team of a quest fought with several, and hands its touches to a delegater. init()
 * stores the team's number before it calls refresh(), since refresh() looks up the guest by that
 * number. Button presses and thumbnail taps all pass through report(), which drops them while
 * touch is off or no delegater is set. The end of a timeline takes its own way and is passed on
 * even while touch is off.
 */
#include "ccb/parts/event/teams/CCBScenePartsMatchlessQuestPanel.h"

#include "ccb/LayoutClass.h"
#include "records/DungeonSelect.h"

using namespace engine;
using Panel = CCBScenePartsMatchlessQuestPanel;

LAYOUT_CLASS(CCBScenePartsMatchlessQuestPanel);

void Panel::bindLayout(LayoutBindings& layout)
{
    QuestTeamPanel::bindLayout(layout);
    layout.member("_ccbTeamSelectAllButton", m_ccbTeamSelectAllButton);
    layout.member("_ccbTeamStatusButton", m_ccbTeamStatusButton);
    layout.member("_ccbChangeButton", m_ccbChangeButton);
    layout.member("_ccbLabelTeamName", m_ccbLabelTeamName);
    layout.control("pressedTeamSelectAll:", &Panel::pressedTeamSelectAll);
    layout.control("pressedTeamStatus:", &Panel::pressedTeamStatus);
    layout.control("pressedChange:", &Panel::pressedChange);
    layout.timeline(CHANGE_IN);
    layout.timeline(CHANGE_OUT);
}

void Panel::init(const SaveTeamData* team, int teamNo, Delegater* delegater)
{
    static constexpr std::array NAMES{"１番手", "２番手", "３番手"};

    m_teamNo = teamNo;
    m_delegater = delegater;
    // at() throws for a teamNo outside 0 to 2, so a wrong number stops here instead of reading
    // past the names.
    m_ccbLabelTeamName->setText(NAMES.at(teamNo));
    m_ccbChangeButton->setVisible(teamNo > 0);
    m_ccbChangeButton->setEnabled(teamNo > 0);
    refresh(team);
}

void Panel::refresh(const SaveTeamData* team)
{
    showTeam(*team, DungeonSelect::getMatchLessGuestData(m_teamNo), this);
}

ThumbnailSprite* Panel::createEmptyPlace(int place) const
{
    return place == GUEST_PLACE ? ThumbnailSprite::createWithFriendPartyFile() : ThumbnailSprite::createWithEmptyFile();
}

void Panel::setTouchEnable(bool on)
{
    m_touchEnabled = on;
    // The thumbnails are not switched here; their taps are stopped in report() by m_touchEnabled.
    for (Button* const button : {m_ccbTeamSelectAllButton.get(), m_ccbTeamStatusButton.get(), m_ccbChangeButton.get()})
        button->setTouchEnabled(on);
}

void Panel::thumbnailTapEvent(ThumbnailSprite* sender, Touch*)
{
    report(&Delegater::matchlessQuestPanelThumbnailTapEvent, sender);
}

void Panel::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch*)
{
    report(&Delegater::matchlessQuestPanelThumbnailLongTapEvent, sender);
}

void Panel::report(Event event, const ThumbnailSprite* touched)
{
    if (!m_touchEnabled || !m_delegater)
        return;
    // Stored before the call, so that the delegater can read the place inside its handler. Buttons
    // bring no thumbnail and leave the last place as it was.
    if (touched)
        m_selectedCastType = touched->userData();
    (m_delegater->*event)(this);
}

void Panel::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (m_delegater)
        m_delegater->completedAnimationMatchlessPanel(timeline, this);
}
