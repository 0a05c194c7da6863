#pragma once

#include <picojson.h>
#include <string>

// The login roulette of the home reply. Its screen sets the double-up results.
class LoginBonusRouletteData {
public:
    static inline bool enabled = false;
    static inline picojson::object rewards;
    static inline picojson::object doubleUps;
    static inline bool retryEnabled = false;
    static inline bool doubleUpEnabled = false;
    static inline int retryCost = -1; // -1 before any reply
    static inline int doubleUpCost = -1;
    static inline int rewardNum = 0;
    static inline int doubleUpRewardNum = 0;
    static inline int doubleUpTimes = 0;
    static inline std::string sessionKey;

    static void parse(const picojson::object& roulette);
    static void parseOffers(const picojson::object& reply); // the retry and the double-up, with their prices
};
