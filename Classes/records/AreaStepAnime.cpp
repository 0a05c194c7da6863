#include "records/AreaStepAnime.h"

#include "framework/QNSaveDataManager.h"

#include <algorithm>

void AreaStepAnime::addFinishedStepAnime(const std::string& areaId)
{
    const auto known = std::find(areaStepAnimeList.begin(), areaStepAnimeList.end(), areaId);
    if (areaId.empty() || known != areaStepAnimeList.end())
        return;
    areaStepAnimeList.push_back(areaId);

    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    SaveAreaData area;
    save->getAreaData(areaId, &area);
    area.stepAnime = 1;
    save->setAreaData(areaId, &area);
}
