/*
 * Holds an editable copy of the player's teams in static members, with the rules for changing it.
 * initTeamData has to run first: it loads the slots, picks the shown one and clears the change
 * flag. Edits then go through changeMember, setTeamData or resetMember, which can raise that flag.
 * The card functions at the end read the save store and master data instead of the copy.
 */
#include "ccb/scene/card/LocalTeams.h"

#include "common/MasterRows.h"
#include "save/StoredPlayer.h"
#include "save/TeamParameter.h"

#include <algorithm>
#include <utility>

// ---- One team

static int findPlace(const SaveTeamData& team, int inventoryId, int places)
{
    for (int place = 0; place < places; ++place) {
        if (team.*TEAM_PLACES[place] == inventoryId)
            return place;
    }
    return -1;
}

int placeInTeam(const SaveTeamData& team, int inventoryId)
{
    // Without this test NO_CARD would match the first empty place and pass for a member.
    return inventoryId == NO_CARD ? -1 : findPlace(team, inventoryId, TEAM_SIZE);
}

int firstEmptyPlace(const SaveTeamData& team)
{
    return findPlace(team, NO_CARD, SHOWN_PLACES);
}

bool hasSameCards(const SaveTeamData& a, const SaveTeamData& b)
{
    return std::ranges::all_of(TEAM_PLACES, [&](auto place) { return a.*place == b.*place; });
}

int teamCost(const SaveTeamData& team)
{
    return TeamParameter().calcTeamCost(&team);
}

int teamCostLimit()
{
    return storedPlayer().totalCost;
}

// ---- The copy

int LocalTeams::teamCount()
{
    return std::clamp(saveStore().getTeamCount(), 1, MOST_TEAMS);
}

void LocalTeams::initTeamData()
{
    const SavePlayerData player = storedPlayer();
    // A stored slot out of range is pulled in: with three teams, 5 opens slot 2.
    m_nSlot = m_nFirstSlot = std::clamp(player.teamSlot, 0, teamCount() - 1);
    for (int slot = 0; slot < teamCount(); ++slot) {
        SaveTeamData& team = m_localTeamData[slot];
        saveStore().getTeamDataFromSlotId(slot, &team);
        if (team.leader != NO_CARD)
            continue;
        // Slot 0 is loaded in the first round, so its leader is known by the time a later slot
        // needs it.
        team.leader = m_localTeamData[0].leader;
        saveStore().setTeamDataFromSlotId(slot, &team);
    }
    m_bChangeTeamData = false;
    m_selectCastType = -1;
    m_selectMemberId = NO_CARD;
}

int LocalTeams::firstOverCostTeam()
{
    for (int slot = 0; slot < teamCount(); ++slot) {
        if (teamCost(m_localTeamData[slot]) > teamCostLimit())
            return slot;
    }
    return -1;
}

// A team that is confirmed as it was does not undo the note of earlier changes, which would be lost then.
void LocalTeams::setTeamData(const SaveTeamData* team)
{
    m_bChangeTeamData |= !hasSameCards(shownTeam(), *team);
    for (const auto place : TEAM_PLACES)
        shownTeam().*place = team->*place;
}

LocalTeams::ChangeResult LocalTeams::changeMember(int inventoryId)
{
    if (m_selectCastType < 0 || m_selectCastType >= TEAM_SIZE)
        return CHANGED;
    // Working on a copy leaves the shown team untouched when the change is refused below.
    SaveTeamData team = shownTeam();
    // The old place must be found before the exchange, or the search could meet the new one.
    // Putting C into place 0 of A, B, C gives C, B, A.
    const int oldPlace = placeInTeam(team, inventoryId);
    const int replaced = std::exchange(team.*TEAM_PLACES[m_selectCastType], inventoryId);
    if (oldPlace >= 0)
        team.*TEAM_PLACES[oldPlace] = replaced;
    // Also catches moving the leader to an empty place, where the swap would bring NO_CARD to
    // place 0.
    if (team.leader == NO_CARD)
        return LEADER_KEPT;
    setTeamData(&team);
    return CHANGED;
}

void LocalTeams::resetMember(int slot)
{
    SaveTeamData& team = m_localTeamData.at(slot);
    team = {.leader = team.leader, .voice = team.voice};
    m_bChangeTeamData = true;
}

// ---- Cards

std::set<int> LocalTeams::savedMembers()
{
    std::set<int> members;
    for (int slot = 0; slot < teamCount(); ++slot) {
        const SaveTeamData team = storedTeam(slot);
        for (const auto place : TEAM_PLACES)
            members.insert(team.*place);
    }
    members.erase(NO_CARD);
    return members;
}

bool LocalTeams::isSameCharacter(int inventoryId, int otherId)
{
    SaveCharacterData one, other;
    // An id for which the store has no record matches nothing.
    if (!saveStore().getCharacterDataFromInventoryId(otherId, &other)
        || !saveStore().getCharacterDataFromInventoryId(inventoryId, &one))
        return false;
    const MasterCharacterData *a = master().findCharacter(one.serialid), *b = master().findCharacter(other.serialid);
    // Equal kinds match even without master data; different kinds need both entries and an equal
    // group.
    return one.serialid == other.serialid || (a && b && a->group == b->group);
}

bool LocalTeams::isExistSameCharacter(int inventoryId, const SaveTeamData& team)
{
    return std::ranges::any_of(TEAM_PLACES, [&](auto place) { return isSameCharacter(inventoryId, team.*place); });
}
