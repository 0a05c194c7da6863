/*
 * Answers questions about the quest and area that DungeonSelect names at the moment of the call.
 * No answer is kept here, so a change of DungeonSelect shows in the next call.
 */
#include "ccb/scene/quest/ChosenQuest.h"

#include "ccb/CCBPictureNames.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/text/BitmapFont.h"
#include "framework/QNMasterDataManager.h"
#include "master/QuestData.h"
#include "records/DungeonSelect.h"

using namespace engine;

MasterAreaData chosenQuest::area()
{
    MasterAreaData area;
    master().getAreaCommonData(DungeonSelect::areaId, &area);
    return area;
}

std::string chosenQuest::name()
{
    MasterQuestData quest;
    QNMasterDataManager::getQuestCommonData(DungeonSelect::questId, &quest);
    return quest.name;
}

std::string chosenQuest::areaName()
{
    return QNCommon::getQuestAreaName(DungeonSelect::areaId, area().name);
}

bool chosenQuest::takesThreeTeams()
{
    return QNCommon::isMatchLessQuest(DungeonSelect::questId);
}

std::vector<Dictionary*> chosenQuest::helpers()
{
    // For three teams the list of guests replaces the single one. Empty places are taken out, so
    // callers need no null check: a guest, null and another guest give two entries, and no guest
    // at all gives an empty list.
    std::vector<Dictionary*> helpers{DungeonSelect::geustData};
    if (takesThreeTeams())
        helpers.assign(DungeonSelect::matchlessTeamsGuestsData.begin(), DungeonSelect::matchlessTeamsGuestsData.end());
    std::erase(helpers, nullptr);
    return helpers;
}

void chosenQuest::showBackground(Sprite* country, Sprite* ground)
{
    const bool isNormal = !DungeonSelect::isSpecial() && !DungeonSelect::isAdvanced();
    std::string picture = BACKGROUND_QUEST_LISTS;
    // The tower picture wins over the others. Otherwise a normal quest takes the map of its story
    // type: type 7 gives "worldmap007.png".
    if (QNCommon::isTowerQuest(DungeonSelect::questId))
        picture = BACKGROUND_TOWER;
    else if (isNormal)
        picture = format("images/layout/worldmap%03d.png", QuestData::getStoryType(DungeonSelect::questId));
    QNCommon::reloadSpritePixelFormat(isNormal ? country : ground, picture, PixelFormat::rgb565);
    if (Sprite* const other = isNormal ? ground : country)
        other->setVisible(false);
}

void chosenQuest::returnToItsAreas()
{
    CCBSceneQuest::m_nStartViewMode = CCBSceneQuest::VIEW_AREAS;
}

picojson::object describeHelper(const Dictionary& helper)
{
    // The id is read as "userId" but sent as "usrId"; the two spellings must stay different.
    return {{"friend", json::value(helper.integer("friend"))}, {"usrId", json::value(helper.text("userId"))}};
}
