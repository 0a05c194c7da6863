#pragma once

#include "protocol/Limits.h"
#include "save/SaveData.h"

#include <array>
#include <set>

inline constexpr int NO_CARD = -1;     // in a place of a team
inline constexpr int SHOWN_PLACES = 4; // the leader and three members; the record's fifth place is only carried along

int placeInTeam(const SaveTeamData& team, int inventoryId); // -1 when the card is not in it
int firstEmptyPlace(const SaveTeamData& team);              // of those shown; -1 when the team is full
bool hasSameCards(const SaveTeamData& a, const SaveTeamData& b);
int teamCost(const SaveTeamData& team);
int teamCostLimit();

// The teams as the player edits them. The copy outlasts the screens that come and go meanwhile; server and save
// document see it when the team screen is left.
class LocalTeams {
public:
    enum ChangeResult { CHANGED = 1, LEADER_KEPT = 2 };

    static void initTeamData(); // from the save document, where a team without a leader gets the first team's
    static SaveTeamData& shownTeam() { return m_localTeamData.at(m_nSlot); }
    static int firstOverCostTeam(); // -1 when all fit

    // Of the shown team
    static void setTeamData(const SaveTeamData* team); // all but the voice
    // Puts the card, or NO_CARD, into the selected place. One that is in the team already changes places.
    static ChangeResult changeMember(int inventoryId);
    static void resetMember(int slot); // leaves the leader alone

    // These look at the saved teams, not at the copy.
    static std::set<int> savedMembers();
    static bool checkMemberByInventoryId(int inventoryId) { return savedMembers().contains(inventoryId); }

    // A team takes one card of each character.
    static bool isSameCharacter(int inventoryId, int otherId);
    static bool isExistSameCharacter(int inventoryId, const SaveTeamData& team);

    static inline std::array<SaveTeamData, MOST_TEAMS> m_localTeamData;
    static inline int m_nSlot = 0;                // the shown team
    static inline int m_nFirstSlot = 0;           // the team in use, as the server knows it
    static inline bool m_bChangeTeamData = false; // the copy differs from the saved teams
    static inline bool m_bOpenCostOver = false;   // another screen has warned of a team's cost already
    static inline int m_selectCastType = -1;      // the place that a card is being chosen for
    static inline int m_selectMemberId = NO_CARD; // the card that stood there

protected:
    static int teamCount();
};
