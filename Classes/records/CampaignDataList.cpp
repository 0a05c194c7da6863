/*
 * Keeps two campaign lists, each replaced as a whole by its parse method, and finds the campaign
 * that holds a given time. Both kinds share the same parser and search; power-up campaigns take
 * part with an empty quest id.
 */
#include "records/CampaignDataList.h"

#include "common/Json.h"

static void parse(std::vector<CampaignData>& list, const picojson::array& campaigns)
{
    list.clear();
    for (const picojson::value& entry : campaigns) {
        const picojson::object& campaign = json::object(entry);
        list.push_back({json::integer64(campaign, "commence_date"), json::integer64(campaign, "complete_date"),
            json::text(campaign, "quest_id"), json::integer(campaign, "type")});
    }
}

static int findType(const std::vector<CampaignData>& list, const std::string& questId, int64_t time, int64_t* end)
{
    // The list's order decides between overlapping campaigns. One from 100 to 200 holds at 100 and
    // at 200, but not at 201.
    for (const CampaignData& campaign : list) {
        if (campaign.questId != questId || time < campaign.start || campaign.end < time)
            continue;
        // The caller may pass null, and without a match its value stays untouched.
        if (end)
            *end = campaign.end;
        return campaign.type;
    }
    return -1;
}

void CampaignDataList::parseQuestCampaignData(const picojson::array& campaigns)
{
    parse(questCampaignDataList, campaigns);
}

void CampaignDataList::parsePowerUpCampaignData(const picojson::array& campaigns)
{
    // The search below asks for an empty quest id, so a row that kept its id would never be found.
    parse(powerUpCampaignDataList, campaigns);
    for (CampaignData& campaign : powerUpCampaignDataList)
        campaign.questId.clear(); // They hold everywhere, whatever the row says.
}

int CampaignDataList::checkQuestCampaignType(const std::string& questId, int64_t time, int64_t* end)
{
    return findType(questCampaignDataList, questId, time, end);
}

int CampaignDataList::checkPowerUpCampaignType(int64_t time, int64_t* end)
{
    return findType(powerUpCampaignDataList, {}, time, end);
}
