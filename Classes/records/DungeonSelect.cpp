/*
 * Holds the choice of the next battle in static fields and answers questions about it. The
 * campaign and its rates are separate: setting a campaign changes no rate until
 * reflectCampaignParam() is called. The guests of the three teams are reached by a checked team
 * number, and the sums skip teams without a guest.
 */
#include "records/DungeonSelect.h"

#include "common/QNCommon.h"
#include "protocol/Campaigns.h"

using engine::Dictionary;

void DungeonSelect::reflectCampaignParam()
{
    getCoinPer = coinRateIn(campaignType);
    getChrDropPer = cardRateIn(campaignType);
}

void DungeonSelect::clear()
{
    sessionKey.clear();
    questId.clear();
    areaId.clear();
    geustData = nullptr;
    stageRandomSeed.clear();
    unitRandomSeed = 0;
    // The campaign type stays, so its rates come back only with another reflectCampaignParam().
    getCoinPer = getChrDropPer = FULL_RATE;
    matchlessTeamsGuestsData = {};
}

bool DungeonSelect::isTutorial()
{
    return QNCommon::isTutorial();
}

bool DungeonSelect::isSpecial()
{
    return QNCommon::isSpecialQuestId(questId);
}

bool DungeonSelect::isAdvanced()
{
    return QNCommon::isAdvancedQuestId(questId);
}

static bool isTeam(int team)
{
    // The array has three places, so 0 to 2 pass. Reading any other team gives null, and setting
    // it does nothing.
    return team >= 0 && team < static_cast<int>(DungeonSelect::matchlessTeamsGuestsData.size());
}

Dictionary* DungeonSelect::getMatchLessGuestData(int team)
{
    return isTeam(team) ? matchlessTeamsGuestsData[team].get() : nullptr;
}

void DungeonSelect::setMatchLessGuestData(int team, Dictionary* guest)
{
    if (isTeam(team))
        matchlessTeamsGuestsData[team] = guest;
}

int DungeonSelect::getTotalGetFriendPtFromMatchLessGuest()
{
    int points = 0;
    for (const Dictionary* guest : matchlessTeamsGuestsData)
        points += guest ? guest->integer("friendpt") : 0;
    return points;
}

int DungeonSelect::getTotalGetFriendPtByFriend(int* count)
{
    // The count starts at zero here, whatever the caller had in it, and the pointer must not be
    // null. Friends with 10 and 10 points and a stranger with 5 give 20 points and a count of 2.
    int points = 0;
    *count = 0;
    for (const Dictionary* guest : matchlessTeamsGuestsData) {
        if (!guest || guest->integer("friend") != 1)
            continue;
        points += guest->integer("friendpt");
        ++*count;
    }
    return points;
}

bool DungeonSelect::isMatchLessOtherTeam(int team, const std::string& userId)
{
    // The team's own guest is passed over, so choosing the same guest again for that team is no
    // clash.
    for (int other = 0; isTeam(other); ++other) {
        const Dictionary* guest = getMatchLessGuestData(other);
        if (other != team && guest && guest->text("userId") == userId)
            return true;
    }
    return false;
}
