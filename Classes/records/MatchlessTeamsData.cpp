/*
 * Edits the static working copy of three teams. Functions that take a place from 0 to 14 go
 * through placeAt(), while the member functions use the selected team and a place from 0 to 4. A
 * search by inventory id links the two numberings, and setMemberId() relies on it to keep a card
 * from standing twice.
 */
#include "records/MatchlessTeamsData.h"

#include "save/TeamParameter.h"

// One of the fifteen places; null for another number.
static int* placeAt(int place)
{
    if (place < 0 || place >= MatchlessTeamsData::TEAMS * TEAM_SIZE)
        return nullptr;
    // With five places a team, place 7 is team 7 / 5 = 1, member 7 % 5 = 2.
    return &(MatchlessTeamsData::m_localMatchlessTeamsData.teams[place / TEAM_SIZE].*TEAM_PLACES[place % TEAM_SIZE]);
}

void MatchlessTeamsData::initMatchlessTeams()
{
    m_localMatchlessTeamsData = {};
    for (SaveTeamData& team : m_localMatchlessTeamsData.teams)
        team.voice = 0;
}

SaveTeamData MatchlessTeamsData::getTeamDataBySlot(int slot)
{
    return *getTeamDataPointerBySlot(slot);
}

SaveTeamData* MatchlessTeamsData::getTeamDataPointerBySlot(int slot)
{
    return &m_localMatchlessTeamsData.teams[slot == 0 || slot == 1 ? slot : 2];
}

SaveTeamData MatchlessTeamsData::getCurrentSelectedTeamData()
{
    return getTeamDataBySlot(m_currentSelectedTeamNo);
}

int MatchlessTeamsData::getTeamTotalCost()
{
    int cost = 0;
    for (const SaveTeamData& team : m_localMatchlessTeamsData.teams)
        cost += TeamParameter().calcTeamCost(&team);
    return cost;
}

bool MatchlessTeamsData::isCostOverMatchlessTeams()
{
    // A total equal to the limit is still allowed.
    return m_playerTotalCost < getTeamTotalCost();
}

int MatchlessTeamsData::existSameInventoryId(int inventoryId)
{
    // -1 marks an empty place, so it is never searched for. The loop ends when placeAt() returns
    // null after the last place.
    for (int place = 0; inventoryId != -1 && placeAt(place); ++place) {
        if (*placeAt(place) == inventoryId)
            return place;
    }
    return -1;
}

int MatchlessTeamsData::getTeamIndexByInventoryId(int inventoryId)
{
    const int place = existSameInventoryId(inventoryId);
    return place == -1 ? -1 : place / TEAM_SIZE;
}

int MatchlessTeamsData::getMemberId(int, int place)
{
    return place >= 0 && place < TEAM_SIZE ? getCurrentSelectedTeamData().*TEAM_PLACES[place] : -1;
}

void MatchlessTeamsData::setMemberId(int, int place, int inventoryId)
{
    int replaced = -1;
    // Looked up before the write below, or the search could find the new place instead. If card 50
    // stands at place 7 and replaces card 30, place 7 receives 30. For -1 this is null, and the
    // edited place is simply emptied.
    int* const oldPlace = placeAt(existSameInventoryId(inventoryId));
    if (place >= 0 && place < TEAM_SIZE) {
        int& edited = getTeamDataPointerBySlot(m_currentSelectedTeamNo)->*TEAM_PLACES[place];
        replaced = edited;
        edited = inventoryId;
        if (&edited == oldPlace)
            return;
    }
    // With a place outside 0 to 4 nothing was replaced, so the card is just taken off its old
    // place by the -1.
    if (oldPlace)
        *oldPlace = replaced;
}

void MatchlessTeamsData::setInvantoryIdBySameTypeIndex(int place, int inventoryId)
{
    // Writes directly, with no exchange and no search for the same card elsewhere.
    if (int* found = placeAt(place))
        *found = inventoryId;
}

void MatchlessTeamsData::copyMatchlessTeamMember(SaveMatchlessTeamsData* copy)
{
    for (int team = 0; team < TEAMS; ++team) {
        for (const auto place : TEAM_PLACES)
            copy->teams[team].*place = m_localMatchlessTeamsData.teams[team].*place;
    }
}

bool MatchlessTeamsData::isExitChangeMember(const SaveMatchlessTeamsData* copy)
{
    for (int team = 0; team < TEAMS; ++team) {
        for (const auto place : TEAM_PLACES) {
            if (copy->teams[team].*place != m_localMatchlessTeamsData.teams[team].*place)
                return true;
        }
    }
    return false;
}
