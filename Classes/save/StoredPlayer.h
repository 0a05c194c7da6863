#pragma once

#include "framework/QNSaveDataManager.h"

// A copy of the player's record; the initial values while nothing is loaded.
inline SavePlayerData storedPlayer()
{
    SavePlayerData player;
    QNSaveDataManager::sharedSaveDataManager()->getPlayerData(&player);
    return player;
}
