/*
 * Decides which cards a team or a sale can take. Both team lists work out the free cost once in
 * setThumbnailParts(), then mark and dim card by card, while the sell list uses the same step to
 * drop entries. The teams are only read here, so the marks need another pass after a team has
 * changed.
 */
#include "ccb/parts/card/CardLists.h"

#include "ccb/LayoutClass.h"
#include "ccb/scene/card/LocalTeams.h"
#include "records/MatchlessTeamsData.h"

LAYOUT_CLASS(CCBScenePartsTeamSelectList);
LAYOUT_CLASS(CCBScenePartsListMatchlessQuestWarriorSelect);
LAYOUT_CLASS(CCBScenePartsWarriorBoxList);
LAYOUT_CLASS(CCBScenePartsWarriorSellList);

// ---- A team

void CCBScenePartsTeamSelectList::setThumbnailParts()
{
    const SaveTeamData& team = LocalTeams::shownTeam();
    const int replaced = LocalTeams::m_selectMemberId;
    const ThumbnailSprite* const replacedCard = findCard(replaced);
    // The replaced card gives its cost back: with a limit of 100, a team at 90 and 20 for the
    // replaced card, 30 is free. If it isn't listed, nothing is added.
    const int freeCost = teamCostLimit() - teamCost(team) + (replacedCard ? replacedCard->getCost() : 0);
    for (ThumbnailSprite* const card : getThumbnailList()) {
        if (card->isSlot())
            continue;
        const int id = card->getInventoryId(), place = placeInTeam(team, id);
        card->setUsing(place >= 0);
        card->setOverCost(place < 0 && card->getCost() > freeCost);
        // A second copy of a character is refused, unless it takes the place of the first.
        const bool isDouble = LocalTeams::isExistSameCharacter(id, team) && !LocalTeams::isSameCharacter(id, replaced);
        // Members can be chosen whatever they cost, except the one that already stands in the
        // selected place.
        setSelectable(card, place >= 0 ? place != LocalTeams::m_selectCastType : !card->getOverCost() && !isDouble);
    }
}

// ---- Three teams

void CCBScenePartsListMatchlessQuestWarriorSelect::setThumbnailParts()
{
    const int freeCost = MatchlessTeamsData::getMatchlessPlayerTotalCost() - MatchlessTeamsData::getTeamTotalCost();
    for (ThumbnailSprite* const card : getThumbnailList()) {
        if (card->isSlot())
            continue;
        card->setOverCost(card->getCost() > freeCost);
        setSelectable(card, !card->getOverCost());
        // Has to come last, as it lifts the dimming again for cards that are in a team.
        setThumbnailStyleForUsing(card);
    }
}

void CCBScenePartsListMatchlessQuestWarriorSelect::setThumbnailStyleForUsing(ThumbnailSprite* card)
{
    const int team = MatchlessTeamsData::getTeamIndexByInventoryId(card->getInventoryId());
    const bool isInEdited = team >= 0 && team == MatchlessTeamsData::m_currentSelectedTeamNo;
    card->setUsing(isInEdited);
    card->setIsUsingByMatchlessTeam0(!isInEdited && team == 0);
    card->setIsUsingByMatchlessTeam1(!isInEdited && team == 1);
    card->setIsUsingByMatchlessTeam2(!isInEdited && team == 2);
    if (team < 0)
        return;
    card->setOverCost(false);
    setSelectable(card, true);
}

// ---- The box

void CCBScenePartsWarriorSellList::setThumbnailParts()
{
    eraseThumbnails([this](const ThumbnailSprite& entry) { return entry.getFavorite() || isInSavedTeam(entry); });
}
