/*
 * Copies the login roulette of a reply into static fields. parse() takes the whole roulette and
 * leaves the offers to parseOffers(), which can also be called alone to refresh switches and
 * prices.
 */
#include "records/LoginBonusRouletteData.h"

#include "common/Json.h"

void LoginBonusRouletteData::parse(const picojson::object& roulette)
{
    const picojson::object& appear = json::object(roulette, "appear");
    enabled = true;
    rewards = json::object(appear, "roulette");
    // Must come before the test below, which reads the doubleUpEnabled it sets.
    parseOffers(roulette);
    if (doubleUpEnabled)
        doubleUps = json::object(appear, "doubleup");
    rewardNum = json::integer(json::object(roulette, "roulette_result"), "count");
    sessionKey = json::text(roulette, "session_key");
}

void LoginBonusRouletteData::parseOffers(const picojson::object& reply)
{
    retryEnabled = json::boolean(reply, "retry_enable");
    retryCost = json::integer(reply, "retry_cost");
    doubleUpEnabled = json::boolean(reply, "doubleup_enable");
    doubleUpCost = json::integer(reply, "doubleup_cost");
}
