/*
 * Notes an area once in the list in memory and marks it in the save document at the same moment.
 */
#include "records/AreaStepAnime.h"

#include "save/StoredPlayer.h"

#include <algorithm>

void AreaStepAnime::addFinishedStepAnime(const std::string& areaId)
{
    const auto known = std::find(areaStepAnimeList.begin(), areaStepAnimeList.end(), areaId);
    if (areaId.empty() || known != areaStepAnimeList.end())
        return;
    areaStepAnimeList.push_back(areaId);

    // The record is read before it is written, so that only its flag changes.
    SaveAreaData area;
    saveStore().getAreaData(areaId, &area);
    area.stepAnime = 1;
    saveStore().setAreaData(areaId, &area);
}
