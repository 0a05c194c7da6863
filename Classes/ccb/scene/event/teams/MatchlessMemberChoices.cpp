/*
 * Fits the two general card choosers to the store of three teams. One writes a single card
 * straight to the selected place; the other works on m_team and writes all its places when it is
 * stored. Both rely on the screen before them having set the selected team and the way back. The
 * cost is reckoned over all three teams.
 */
#include "ccb/scene/event/teams/MatchlessMemberChoices.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/card/CardLists.h"
#include "ccb/scene/event/teams/ThreeTeams.h"
#include "records/MatchlessTeamsData.h"

using Teams = MatchlessTeamsData;

LAYOUT_CLASS(CCBSceneMatchlessQuestWarriorSelectNormal);
LAYOUT_CLASS(CCBSceneMatchlessQuestWarriorSelect);

// ---- One place

CCBSceneMatchlessQuestWarriorSelectNormal::CCBSceneMatchlessQuestWarriorSelectNormal()
    : CCBSceneTeamSelect({.marquee = "MQ000611", .backTo = m_backSceneFile},
        {.mode = SortTargetMode::threeTeams, .context = LIST_THREE_TEAMS, .hasRemoveSlot = true})
{}

int CCBSceneMatchlessQuestWarriorSelectNormal::currentMember() const
{
    return Teams::getMemberId(Teams::m_currentSelectedTeamNo, Teams::m_selectCastType);
}

bool CCBSceneMatchlessQuestWarriorSelectNormal::putMember(int inventoryId)
{
    // The cost is not checked here. Teams that are too dear are accepted and held up later, on the
    // way back from the team screen or at the start.
    Teams::setMemberId(Teams::m_currentSelectedTeamNo, Teams::m_selectCastType, inventoryId);
    return true;
}

// ---- The whole team

CCBSceneMatchlessQuestWarriorSelect::CCBSceneMatchlessQuestWarriorSelect()
    : CCBSceneTeamSelectAll({.marquee = "MQ000611", .backTo = m_backSceneFileName},
        {.mode = SortTargetMode::threeTeams, .context = LIST_THREE_TEAMS})
{}

void CCBSceneMatchlessQuestWarriorSelect::onEntry()
{
    CCBSceneTeamSelectAll::onEntry();
    lockFooter(true); // Only the top saves the teams.
}

SaveTeamData CCBSceneMatchlessQuestWarriorSelect::storedTeam() const
{
    return Teams::getCurrentSelectedTeamData();
}

bool CCBSceneMatchlessQuestWarriorSelect::storeTeam()
{
    // Empty places are written too, so that cards taken out of m_team also leave the store.
    for (int place = 0; place < TEAM_SIZE; ++place)
        Teams::setMemberId(Teams::m_currentSelectedTeamNo, place, m_team.*TEAM_PLACES[place]);
    return true;
}

// The other teams count without the cards that this one has taken from them.
int CCBSceneMatchlessQuestWarriorSelect::totalCost() const
{
    int cost = teamCost(m_team);
    for (int number = 0; number < threeTeams::COUNT; ++number) {
        // The selected team is counted from m_team above; its stored state is out of date while
        // the player is choosing.
        if (number == Teams::m_currentSelectedTeamNo)
            continue;
        SaveTeamData other = Teams::getTeamDataBySlot(number);
        for (const auto place : TEAM_PLACES) {
            // `other` is a copy, so the store keeps the card until storeTeam. Left in, a card of
            // cost 15 taken from another team would count twice, as 30.
            if (placeInTeam(m_team, other.*place) >= 0)
                other.*place = NO_CARD;
        }
        cost += teamCost(other);
    }
    return cost;
}

int CCBSceneMatchlessQuestWarriorSelect::costLimit() const
{
    return Teams::getMatchlessPlayerTotalCost();
}

// A card of another team is paid for already.
bool CCBSceneMatchlessQuestWarriorSelect::markOutsider(ThumbnailSprite* card, int freeCost) const
{
    CCBScenePartsListMatchlessQuestWarriorSelect::setThumbnailStyleForUsing(card);
    const int team = Teams::getTeamIndexByInventoryId(card->getInventoryId());
    // A negative index means that the card is in no team. With 10 left to spend, such a card of
    // cost 12 is marked and one of 10 is not. The same card of 12 in another team stays open,
    // since moving it leaves the shared total as it was.
    const bool isFree = team < 0 || team == Teams::m_currentSelectedTeamNo;
    card->setOverCost(isFree && card->getCost() > freeCost);
    return !card->getOverCost();
}
