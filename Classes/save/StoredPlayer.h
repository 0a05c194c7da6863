#pragma once

#include "framework/QNSaveDataManager.h"

// The save store by value. A record that it lacks comes with its initial values.

inline QNSaveDataManager& saveStore()
{
    return *QNSaveDataManager::sharedSaveDataManager();
}

inline SavePlayerData storedPlayer()
{
    SavePlayerData player;
    saveStore().getPlayerData(&player);
    return player;
}

inline void storePlayer(const SavePlayerData& player)
{
    saveStore().setPlayerData(&player);
}

inline SaveTeamData storedTeam(int slot)
{
    SaveTeamData team;
    saveStore().getTeamDataFromSlotId(slot, &team);
    return team;
}

inline SaveCharacterData storedCard(int inventoryId)
{
    SaveCharacterData card;
    saveStore().getCharacterDataFromInventoryId(inventoryId, &card);
    return card;
}
