#pragma once

#include "save/CharacterParameter.h"

#include <vector>

class RecommendParty;

class IOperationRecommend {
public:
    virtual ~IOperationRecommend() = default;
    virtual bool operationRecommend(RecommendParty* party) = 0;
};

// Fills the teams of a three-team quest for a player who opens one for the first time: with the best saved teams, and
// with the best owned cards in their empty places.
class RecommendParty {
public:
    enum RecommendPatyType { THREE_TEAMS = 1 };

    virtual ~RecommendParty() = default;

    void initialize(RecommendPatyType type); // gathers the cards that may be recommended
    void setRecommendParty(int count);       // works on MatchlessTeamsData; the count is for other kinds
    void removeObjectWithInventoryId(int inventoryId);
    void sortRegionArray(); // best cards first

    const std::vector<CharacterParameter>& candidates() const { return m_candidates; }

private:
    RecommendPatyType m_type{};
    std::vector<CharacterParameter> m_candidates;
};

// Takes over the strongest saved teams with different leaders. False when there are no three of them.
class OperationFromExistTeam : public IOperationRecommend {
public:
    bool operationRecommend(RecommendParty* party) override;
};

// Leaves each card in one team only and fills the empty places as far as the cost allows.
class OperationRemoveSameInventoryAndSupplement : public IOperationRecommend {
public:
    bool operationRecommend(RecommendParty* party) override;

    // The best card that fits, preferring this region; -1 for none.
    int supplyWarriorLast(int region, RecommendParty* party);

private:
    int m_remainingCost = 0;
};
