#pragma once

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

// The rates of a quest's cards and coins; 100000 is 100 %.
constexpr int cardRateIn(int64_t campaign)
{
    return campaign == CAMPAIGN_MORE_CARDS ? 150'000 : campaign == CAMPAIGN_MOST_CARDS ? 200'000 : 100'000;
}
constexpr int coinRateIn(int64_t campaign)
{
    return campaign == CAMPAIGN_TWICE_COINS ? 200'000 : 100'000;
}
