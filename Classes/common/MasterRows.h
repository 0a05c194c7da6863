#pragma once

#include "common/QNCommon.h"
#include "framework/QNMasterDataManager.h"

// Rows of the master data by value. One that it lacks comes with its initial values.

inline const QNMasterDataManager& master()
{
    return *QNMasterDataManager::sharedMasterDataManager();
}

inline MasterCharacterData masterCard(const std::string& serialId)
{
    MasterCharacterData card;
    master().getCharacterData(serialId, &card);
    return card;
}

inline const MasterCharacterData* findMasterCard(const std::string& serialId) // null when it lacks it
{
    return master().findCharacter(serialId);
}

inline MasterItemData masterItem(const std::string& serialId)
{
    MasterItemData item;
    master().getItemData(serialId, &item);
    return item;
}

inline MasterUserRankExpData masterRank(int rank)
{
    MasterUserRankExpData row;
    master().getUserRankExpData(QNCommon::getRankSerialIdFromRank(rank), &row);
    return row;
}
