#include "records/LoginBonusRouletteData.h"

#include "common/Json.h"

void LoginBonusRouletteData::parse(const picojson::object& roulette)
{
    const picojson::object& appear = json::object(roulette, "appear");
    enabled = true;
    rewards = json::object(appear, "roulette");
    retryEnabled = json::boolean(roulette, "retry_enable");
    retryCost = json::integer(roulette, "retry_cost");
    doubleUpEnabled = json::boolean(roulette, "doubleup_enable");
    doubleUpCost = json::integer(roulette, "doubleup_cost");
    if (doubleUpEnabled)
        doubleUps = json::object(appear, "doubleup");
    rewardNum = json::integer(json::object(roulette, "roulette_result"), "count");
    sessionKey = json::text(roulette, "session_key");
}
