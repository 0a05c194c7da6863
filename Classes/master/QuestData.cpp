/*
 * Builds the quest lists that the screens choose from, joining the player's saved area progress
 * with the master rows. Normal and character lists start from the saved areas and pass through
 * addOwnedAreas(), while the event list starts from the master tables and looks the progress up.
 * Each builder clears the caller's list and refills it. getAreaContentData() and
 * getMapContentData() then turn such a list into dictionaries, and when told to mark animations
 * they change both the list and the record in AreaStepAnime. The rest answers single questions
 * about quests, stories and cards, or gives the player new character areas.
 */
#include "master/QuestData.h"

#include "common/Json.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "protocol/Campaigns.h"
#include "protocol/Ids.h"
#include "protocol/ProgressStates.h"
#include "protocol/Quests.h"
#include "records/AreaStepAnime.h"
#include "records/CampaignDataList.h"
#include "records/DungeonSelect.h"
#include "scenario/ScenarioPlayer.h"
#include "util/CCTime_t.h"

#include <algorithm>
#include <cctype>

using engine::Array;
using engine::Dictionary;

static QNSaveDataManager* save()
{
    return QNSaveDataManager::sharedSaveDataManager();
}

// The seventh and eighth character of an area's id. Area 1 stands for its quest's unlock animation.
static int areaNumber(const std::string& id)
{
    // "AR010203" gives 3. An id of six characters or fewer gives 0, and reading stops at the first
    // character that is not a digit.
    int number = 0;
    for (size_t at = 6; at < std::min<size_t>(id.size(), 8) && std::isdigit(static_cast<unsigned char>(id[at])); ++at)
        number = number * 10 + id[at] - '0';
    return number;
}

// Takes a string_view so that it fits the `belongs` parameter of addOwnedAreas().
static bool isNormalAreaId(std::string_view id)
{
    return id.starts_with("AR");
}

// An area with the quest it belongs to. False when one of them is missing.
static bool findArea(const std::string& id, MasterAreaData& area, MasterQuestData& quest)
{
    return master().getAreaCommonData(id, &area)
           && QNMasterDataManager::getQuestCommonData(area.quest_id, &quest) != QNMasterDataManager::QUEST_NONE;
}

static bool isUsedUp(const MasterAreaData& area, int clears)
{
    // With a volume of 3 the area is still open after 2 clears and used up after the third. A
    // volume of 0 is used up from the start.
    return area.clear_volume != -1 && clears >= area.clear_volume;
}

// The pointer leads into the vector, so it must not be kept across anything that adds, removes or
// sorts quests.
static QuestData::QuestListData* findQuest(QuestData::QuestList& list, const std::string& id)
{
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const QuestData::QuestListData& quest) { return quest.id == id; });
    return found == list.end() ? nullptr : &*found;
}

// The quest's row, appended when it is not there. Null when the quest is closed.
static QuestData::QuestListData* openQuest(
    QuestData::QuestList& list, const std::string& id, const MasterQuestData& quest, int state)
{
    // Stays -1 unless the release check sets a closing time, and completeDateFlag below is derived
    // from that.
    int64_t closing = -1;
    const int release = QNCommon::releaseQuestId(id, &closing);
    if (release == QNCommon::QUEST_CLOSED)
        return nullptr;
    // A known row is returned as it stands: `state` counts only for a new row, so what earlier
    // areas have decided is not reset.
    if (QuestData::QuestListData* known = findQuest(list, id))
        return known;

    QuestData::QuestListData& row = list.emplace_back();
    row.id = id;
    row.state = state;
    row.name = quest.name;
    row.locationId = quest.location_id;
    row.completeDate = closing;
    row.completeDateFlag = closing != -1;
    row.campCompleteType =
        CampaignDataList::checkQuestCampaignType(id, QNCommon::getServerClock(), &row.campCompleteDate);
    row.releaseState = release;
    row.sortPriority = quest.sort_priority;
    return &row;
}

static QuestData::AreaListData areaRow(const std::string& id, const MasterAreaData& area, const SaveAreaData& progress)
{
    QuestData::AreaListData row;
    row.id = id;
    row.state = progress.state;
    // The first area never plays an animation of its own in the area list, because takeStepAnime()
    // hands it to the quest.
    row.stepAnime = areaNumber(id) == 1 ? 1 : progress.stepAnime;
    row.cnt = progress.cnt;
    row.name = area.name;
    row.stamina = area.stamina_cost;
    row.battle = area.battle_count;
    row.missionState = save()->getMissonStateToAreaId(id);
    return row;
}

static void takeStepAnime(QuestData::QuestListData& quest, const std::string& areaId, int stepAnime)
{
    if (areaNumber(areaId) != 1)
        return;
    quest.stepAnime = stepAnime;
    quest.stepAnimeAreaId = areaId;
}

// Adds an area that the player has, and lets it decide the state of its quest: cleared goals clear it, new areas make
// it new, and the last one that decides wins.
static void addArea(QuestData::QuestListData& quest, const std::string& id, const MasterAreaData& area)
{
    SaveAreaData progress;
    save()->getAreaData(id, &progress);
    // Any other state leaves the quest as it is, so one whose areas are all merely in progress
    // keeps the 1 it was opened with. A cleared goal followed by a new area ends as new.
    if (area.goal_flag == 1 && progress.state == AREA_CLEARED)
        quest.state = AREA_CLEARED;
    else if (progress.state == AREA_NEW)
        quest.state = AREA_NEW;
    // Needs the saved value: the row made by areaRow() already has 1 for the first area, which
    // would suppress the quest's animation.
    takeStepAnime(quest, id, progress.stepAnime);
    quest.areaList.push_back(areaRow(id, area, progress));
}

// Adds the areas of one family that the player has and the list wants.
template <class Wanted>
static void addOwnedAreas(QuestData::QuestList& list, bool (*belongs)(std::string_view id), Wanted wanted)
{
    for (const auto& [id, progress] : save()->getAreaDatas()) {
        MasterAreaData area;
        MasterQuestData quest;
        if (!belongs(id) || !findArea(id, area, quest))
            continue;
        // Asked before the quest is opened, so that a quest without a wanted area gets no row. It
        // is also asked about used-up areas, since createNormalData() counts chapters in its
        // answer.
        if (!wanted(quest, isUsedUp(area, json::integer(json::object(progress), "cnt"))))
            continue;
        if (QuestData::QuestListData* row = openQuest(list, area.quest_id, quest, 1))
            addArea(*row, id, area);
    }
}

// The order matters beyond display: getMapContentData() takes areaList[0] for the quest's first
// area when it looks for a story.
static void sortAreas(QuestData::QuestList& list)
{
    for (QuestData::QuestListData& quest : list) {
        std::sort(
            quest.areaList.begin(), quest.areaList.end(), [](const auto& a, const auto& b) { return a.id < b.id; });
    }
}

static void sortById(QuestData::QuestList& list)
{
    std::sort(list.begin(), list.end(), [](const auto& a, const auto& b) { return a.id < b.id; });
    sortAreas(list);
}

void QuestData::createNormalData(QuestList& list, int chapter, int* maxChapter)
{
    list.clear();
    int highest = 0;
    addOwnedAreas(list, isNormalAreaId, [&](const MasterQuestData& quest, bool usedUp) {
        // Noted before the filter, so areas of other chapters and used-up ones count too. A player
        // with areas in chapters 1 to 4 who asks for chapter 2 gets 4 as the maximum. Without any
        // normal area it is 0.
        highest = std::max(highest, quest.story_type);
        return quest.story_type == chapter && !usedUp;
    });
    if (maxChapter)
        *maxChapter = highest;
    sortById(list);
}

void QuestData::createCharacterData(QuestList& list, bool includeAll)
{
    list.clear();
    addOwnedAreas(
        list, QNCommon::isAdvancedAreaId, [&](const MasterQuestData&, bool usedUp) { return includeAll || !usedUp; });
    // The full list keeps the order of the save document. getQuestListDataByCharacterId() only
    // searches it by id and needs no sorting.
    if (includeAll)
        return;
    // Stable, so quests of equal priority stay in the order in which their areas were met.
    std::stable_sort(
        list.begin(), list.end(), [](const auto& a, const auto& b) { return a.sortPriority < b.sortPriority; });
    sortAreas(list);
}

void QuestData::createSpecialData(QuestList& list)
{
    list.clear();
    std::vector<std::string> quests, areas;
    master().getSpecialQuestIds(quests);
    for (const std::string& id : quests) {
        MasterQuestData quest;
        master().getSpecialQuestData(id, &quest);
        // Starts at the highest state because the areas below can only lower it through
        // std::min().
        openQuest(list, id, quest, AREA_CLEARED);
    }

    // No quest is added from here on, so the pointers from findQuest() hold within each pass. The
    // ids are taken in the order the master data gives them, and that order decides which area
    // counts as the next one; sorting comes only at the end.
    master().getSpecialAreaIds(areas);
    for (const std::string& id : areas) {
        MasterAreaData area;
        master().getSpecialAreaData(id, &area);
        QuestListData* quest = findQuest(list, area.quest_id);
        SaveAreaData progress;
        const bool known = save()->getAreaData(id, &progress);
        // A used-up area is left out entirely: it neither lowers the quest's state nor blocks the
        // areas after it.
        if (!quest || isUsedUp(area, progress.cnt))
            continue;

        // Comes before the check on listed areas, so areas that stay hidden count as well. With
        // states 2, 0, 0 the quest becomes 0 and the first two areas are listed.
        quest->state = std::min(quest->state, progress.state);
        takeStepAnime(*quest, id, progress.stepAnime);
        // The cleared areas are listed, and the first one after them.
        if (!quest->areaList.empty() && quest->areaList.back().state != AREA_CLEARED)
            continue;
        AreaListData& row = quest->areaList.emplace_back(areaRow(id, area, progress));
        // No event area plays an animation in the area list; only the quest can, through
        // takeStepAnime() above.
        row.stepAnime = 1;
        if (!known)
            row.missionState = 1;
    }
    // Drops quests that have no areas or only used-up ones, which would otherwise stand in the
    // list as cleared.
    std::erase_if(list, [](const QuestListData& quest) { return quest.areaList.empty(); });
    sortById(list);
}

void QuestData::getNormalQuestProgress(int& chapter, bool& allCleared)
{
    // When every saved normal area is cleared, the answer is the chapter after the highest one: 3
    // leads to 4. Starting at 1 makes it 2 for a player without normal areas.
    int highest = 1;
    allCleared = true;
    for (const auto& [id, progress] : save()->getAreaDatas()) {
        MasterAreaData area;
        MasterQuestData quest;
        if (!isNormalAreaId(id) || !findArea(id, area, quest))
            continue;
        // The first uncleared area in the save's order settles the chapter, and the remaining
        // areas are not looked at.
        if (json::integer(json::object(progress), "state") != AREA_CLEARED) {
            allCleared = false;
            chapter = quest.story_type;
            return;
        }
        highest = std::max(highest, quest.story_type);
    }
    chapter = highest + 1;
}

Array* QuestData::getAreaContentData(QuestList& list, bool markShown)
{
    Array* result = Array::create();
    QuestListData* quest = findQuest(list, DungeonSelect::questId);
    // A selection that is not in this list gives an empty array, not null.
    if (!quest)
        return result;
    const int campaign = CampaignDataList::checkQuestCampaignType(quest->id, QNCommon::getServerClock());
    for (AreaListData& area : quest->areaList) {
        Dictionary* row = Dictionary::create();
        row->set("index", result->count());
        row->set("id", area.id);
        row->set("name", area.name);
        // Half the cost, with halves rounded up: 5 gives 2.5 + 0.9 = 3.4, so 3, while 4 gives 2.9,
        // so 2. A cost of 1 stays 1 and a free area stays free.
        row->set("stamina", campaign == CAMPAIGN_HALF_STAMINA
                                ? static_cast<int>(static_cast<float>(area.stamina) * 0.5f + 0.9f)
                                : area.stamina);
        row->set("battle", area.battle);
        row->set("state", area.state);
        row->set("missionState", area.missionState);
        row->set("questId", quest->id);
        row->set("stepAnime", area.stepAnime == 0);
        result->append(row);
        // Done after the row is filled, so this result still asks for the animation while the next
        // one from the same list does not.
        if (markShown && area.stepAnime == 0) {
            AreaStepAnime::addFinishedStepAnime(area.id);
            area.stepAnime = 1;
        }
    }
    return result;
}

Array* QuestData::getMapContentData(QuestList& list, bool markShown, bool withScenario)
{
    Array* result = Array::create();
    for (QuestListData& quest : list) {
        Dictionary* row = Dictionary::create();
        row->set("index", result->count());
        row->set("id", quest.id);
        row->set("name", quest.name);
        row->set("locationId", quest.locationId);
        row->set("state", quest.state);
        row->set("completeDate", CCTime_t::create(quest.completeDate));
        row->set("completeDateFlag", quest.completeDateFlag);
        row->set("campCompleteDate", CCTime_t::create(quest.campCompleteDate));
        row->set("campCompleteType", quest.campCompleteType);
        row->set("releaseState", quest.releaseState);
        row->set("missionState", quest.missionState);
        row->set("stepAnime", quest.stepAnime == 0);
        // Only the quest's first area is asked, and either of its two stories is enough.
        if (withScenario) {
            const std::string first = quest.areaList.empty() ? "" : quest.areaList[0].id;
            row->set("scenario", isExistFirstScenarioFile(first) || isExistSecondScenarioFile(first));
        }
        result->append(row);
        if (markShown && quest.stepAnime == 0) {
            AreaStepAnime::addFinishedStepAnime(quest.stepAnimeAreaId);
            quest.stepAnime = 1;
        }
    }
    return result;
}

int QuestData::getStoryType(const std::string& questId)
{
    MasterQuestData quest;
    const bool normal = !QNCommon::isSpecialQuestId(questId) && !QNCommon::isAdvancedQuestId(questId);
    // Event and character quests, and ids without a row, count as chapter 1.
    return normal && master().getQuestData(questId, &quest) ? quest.story_type : 1;
}

bool QuestData::isTicketQuest(const std::string& questId)
{
    MasterQuestData quest;
    QNMasterDataManager::getQuestCommonData(questId, &quest);
    return quest.release == RELEASE_WITH_KEY;
}

// An area has a story of its own where its text column is "null".
static bool hasStory(const std::string& areaId, std::string MasterAreaData::*text, const char* part)
{
    MasterAreaData area;
    return master().getAreaCommonData(areaId, &area) && area.*text == NO_ID
           && ScenarioPlayer::isFileExist(areaId + part);
}

bool QuestData::isExistFirstScenarioFile(const std::string& areaId)
{
    // For the area "AR010203" the player is asked for "AR010203_first".
    return hasStory(areaId, &MasterAreaData::start_text, "_first");
}

bool QuestData::isExistSecondScenarioFile(const std::string& areaId)
{
    return hasStory(areaId, &MasterAreaData::end_text, "_second");
}

// The quest of a card, by the area that its row names; empty when it has none.
static std::string characterQuestOf(const picojson::object& card)
{
    MasterAreaData area;
    master().getAdvancedAreaData(json::text(card, "area_id"), &area);
    return area.quest_id;
}

std::string QuestData::findCharacterIdByQuestId(const std::string& questId)
{
    for (const auto& [id, card] : master().getCharacterDatas()) {
        // Cards without a quest yield an empty id as well, so an empty argument would match the
        // first of them.
        if (!questId.empty() && characterQuestOf(json::object(card)) == questId)
            return id;
    }
    return {};
}

bool QuestData::getQuestListDataByCharacterId(const std::string& characterId, QuestListData& quest)
{
    const std::string questId = characterQuestOf(json::object(master().getCharacterDatas(), characterId));
    if (questId.empty())
        return false;
    QuestList list;
    // Used-up areas are wanted here, because their stories still count after the area has closed.
    createCharacterData(list, true);
    const QuestListData* found = findQuest(list, questId);
    if (!found)
        return false;
    // Filled before the stories are checked: on false, `quest` may already hold the card's quest,
    // only without a story to show yet. It is untouched when the card has no quest or the quest is
    // not in the list.
    quest = *found;
    return std::any_of(quest.areaList.begin(), quest.areaList.end(), [](const AreaListData& area) {
        // The opening story counts once the area is no longer new, the closing one only after it
        // is cleared.
        return (area.state != AREA_NEW && isExistFirstScenarioFile(area.id))
               || (area.state == AREA_CLEARED && isExistSecondScenarioFile(area.id));
    });
}

void QuestData::releaseCharacterQuestArea(const std::string& areaId)
{
    const SaveAreaData fresh;
    // Existing progress is never overwritten, so releasing an area twice does no harm to its state
    // or clears.
    if (isNamed(areaId) && !save()->isContainsKeyFromAreas(areaId))
        save()->setAreaData(areaId, &fresh);
}

void QuestData::releaseCharacterQuestArea(const QNHttpResponseData* reply)
{
    picojson::array areas;
    reply->getArrayObject(areas, "areas");
    for (const picojson::value& entry : areas) {
        const std::string& id = json::text(json::object(entry), "area");
        // The reply may name areas of other families too, and those are passed over.
        if (QNCommon::isAdvancedAreaId(id))
            releaseCharacterQuestArea(id);
    }
}
