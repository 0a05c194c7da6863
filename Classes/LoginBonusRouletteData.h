#pragma once

#include <picojson.h>
#include <string>

// The login roulette of the home reply. Its screen sets the double-up results.
class LoginBonusRouletteData {
public:
    static bool enabled;
    static picojson::object rewards;
    static picojson::object doubleUps;
    static bool retryEnabled;
    static bool doubleUpEnabled;
    static int retryCost; // -1 before any reply
    static int doubleUpCost;
    static int rewardNum;
    static int doubleUpRewardNum;
    static int doubleUpTimes;
    static std::string sessionKey;

    static void parse(const picojson::object& roulette);
};
