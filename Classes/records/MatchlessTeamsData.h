#pragma once

#include "save/SaveData.h"

// The three teams of a three-team quest while the player edits them. Their places are numbered 0 to 14, team by team.
// Team numbers 0 and 1 name the first two teams, every other number the third.
class MatchlessTeamsData {
public:
    static constexpr int TEAMS = 3;

    static inline SaveMatchlessTeamsData m_localMatchlessTeamsData;
    static inline int m_playerTotalCost = 0; // the limit of all three together
    static inline int m_currentSelectedTeamNo = -1;
    static inline int m_selectCastType = -1; // the kind of member choice in progress

    static void initMatchlessTeams();
    static SaveTeamData getTeamDataBySlot(int slot);
    static SaveTeamData* getTeamDataPointerBySlot(int slot);
    static SaveTeamData getCurrentSelectedTeamData();

    static int getTeamTotalCost();
    static int getMatchlessPlayerTotalCost() { return m_playerTotalCost; }
    static bool isCostOverMatchlessTeams();

    static int existSameInventoryId(int inventoryId);      // its place, or -1
    static int getTeamIndexByInventoryId(int inventoryId); // or -1
    // On the selected team, places 0 to 4. A card that stood elsewhere changes places with the one it replaces.
    static int getMemberId(int team, int place);
    static void setMemberId(int team, int place, int inventoryId);
    static void setInvantoryIdBySameTypeIndex(int place, int inventoryId); // places 0 to 14

    // Places only, without the voices.
    static void copyMatchlessTeamMember(SaveMatchlessTeamsData* copy);
    static bool isExitChangeMember(const SaveMatchlessTeamsData* copy);
};
