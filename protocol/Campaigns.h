#pragma once

#include "protocol/Rates.h"

#include <cstdint>

// What a running campaign brings; -1 stands for none.
enum QuestCampaign {
    CAMPAIGN_MORE_CARDS = 0,
    CAMPAIGN_MOST_CARDS = 1,
    CAMPAIGN_HALF_STAMINA = 2,
    CAMPAIGN_TWICE_COINS = 3,
};
enum GrowthCampaignType {
    GROWTH_MORE_LUCK = 1,
    GROWTH_TWICE_LUCK = 2,
    GROWTH_TWICE_SKILL_EXP = 3,
};

// The rates of a quest's cards and coins.
constexpr int cardRateIn(int64_t campaign)
{
    return campaign == CAMPAIGN_MORE_CARDS   ? FULL_RATE * 3 / 2
           : campaign == CAMPAIGN_MOST_CARDS ? 2 * FULL_RATE
                                             : FULL_RATE;
}
constexpr int coinRateIn(int64_t campaign)
{
    return campaign == CAMPAIGN_TWICE_COINS ? 2 * FULL_RATE : FULL_RATE;
}
