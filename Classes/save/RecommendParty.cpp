/*
 * Proposes teams for a three-team quest in two steps that share one pool of candidate cards.
 * initialize fills the pool from the owned cards; then setRecommendParty copies saved teams into
 * MatchlessTeamsData and afterwards removes repeated cards and fills gaps. The order matters,
 * because the second step works on the teams that the first one wrote. A card that is placed
 * leaves the pool, so it cannot be handed out again.
 */
#include "save/RecommendParty.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "framework/QNMasterDataManager.h"
#include "records/MatchlessTeamsData.h"
#include "save/SaveData.h"
#include "save/StoredPlayer.h"
#include "save/TeamParameter.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <tuple>

void RecommendParty::initialize(RecommendPatyType type)
{
    static constexpr int HIGHEST_COST = 998; // 999 marks cards that no team may have

    m_type = type;
    m_candidates.clear();
    for (const auto& [key, entry] : saveStore().getCharacterDatas()) {
        const CharacterParameter card = ownedCard(std::atoi(key.c_str()));
        const MasterCharacterData* row = findMasterCard(card.getSerialId());
        // A card without a master row stays in the pool; only a known row can rule it out as enemy
        // or material.
        const bool fights = !row || (row->enemy_only != 1 && !QNMasterDataManager::isMaterialCharacter(row));
        if (fights && card.getCost() <= HIGHEST_COST)
            m_candidates.push_back(card);
    }
}

// Other types change nothing. The results of both operations are ignored, since the second step is
// needed either way.
void RecommendParty::setRecommendParty(int)
{
    if (m_type != THREE_TEAMS)
        return;
    OperationFromExistTeam().operationRecommend(this);
    OperationRemoveSameInventoryAndSupplement().operationRecommend(this);
}

void RecommendParty::removeObjectWithInventoryId(int inventoryId)
{
    // -1 marks an empty place, which has no card to remove.
    if (inventoryId != -1)
        std::erase_if(
            m_candidates, [&](const CharacterParameter& card) { return card.getInventoryId() == inventoryId; });
}

void RecommendParty::sortRegionArray()
{
    // Compared from left to right: level 50 with rarity 3 comes before level 49 with rarity 5. The
    // inventory number at the end settles ties, so the order is the same each time.
    const auto strength = [](const CharacterParameter& card) {
        return std::make_tuple(
            card.getLv(), card.getRarity(), card.getAtk(), card.getHp(), card.getHeal(), card.getInventoryId());
    };
    std::sort(m_candidates.begin(), m_candidates.end(),
        [&](const CharacterParameter& a, const CharacterParameter& b) { return strength(a) > strength(b); });
}

// The player's saved teams, the strongest first; at least three, if only of empty places.
static std::vector<SaveTeamData> savedTeams()
{
    using Strength = std::tuple<int, bool, int, int>; // sum, has a leader, the leader's rarity and level

    std::vector<std::pair<Strength, SaveTeamData>> teams;
    for (int slot = 0; slot < saveStore().getTeamCount(); ++slot) {
        SaveTeamData team = storedTeam(slot);
        TeamParameter sums;
        sums.calcTeamParameter(&team);
        const CharacterParameter* leader = sums.getLeaderParameter();
        teams.push_back({{sums.getTotalHp() + sums.getHeal() + sums.getTotalAtk(), leader != nullptr,
                             leader ? leader->getRarity() : 0, leader ? leader->getLv() : 0},
            team});
    }
    // Stable, so equally strong teams stay in the order of their slots.
    std::stable_sort(teams.begin(), teams.end(), [](const auto& a, const auto& b) { return a.first > b.first; });

    std::vector<SaveTeamData> result;
    for (const auto& [strength, team] : teams)
        result.push_back(team);
    // Padding with empty teams lets the caller use the first three indices without a check.
    result.resize(std::max<size_t>(result.size(), MatchlessTeamsData::TEAMS));
    return result;
}

bool OperationFromExistTeam::operationRecommend(RecommendParty* party)
{
    const std::vector<SaveTeamData> saved = savedTeams();
    const size_t count = saved.size();
    const auto team = [](int number) { return MatchlessTeamsData::getTeamDataPointerBySlot(number); };
    // Overwrites every place of a quest team, empty ones included, and takes its cards out of the
    // pool.
    const auto take = [&](int number, size_t from) {
        for (const auto place : TEAM_PLACES) {
            team(number)->*place = saved[from].*place;
            party->removeObjectWithInventoryId(saved[from].*place);
        }
    };
    // Returns the first index from here on whose leader differs from those of the given quest
    // teams, or count. It reads the quest teams as they are now, so its result depends on which
    // take calls have already run.
    const auto notLedLike = [&](size_t from, std::initializer_list<int> numbers) {
        const auto isLedAlike = [&](int number) { return saved[from].leader == team(number)->leader; };
        while (from < count && std::ranges::any_of(numbers, isLedAlike))
            ++from;
        return from;
    };

    take(0, 0);
    // Compared with what the third team holds still; cards that end up twice are sorted out later.
    const size_t second = notLedLike(1, {2});
    if (second == count) {
        take(1, 1);
        take(2, 2);
        return false;
    }
    take(1, second);
    // With saved leaders A, B, A, C and index 1 in the second team, index 2 is passed over for its
    // leader A and index 3 is taken.
    const size_t third = notLedLike(second + 1, {0, 1});
    if (third < count)
        take(2, third);
    else if (second + 1 < count)
        take(2, second + 1);
    return third < count;
}

// The attributes of an owned card; 0 for an empty place.
static int regionOf(int inventoryId)
{
    const MasterCharacterData* row = findMasterCard(storedCard(inventoryId).serialid);
    return row ? row->region : 0;
}

bool OperationRemoveSameInventoryAndSupplement::operationRecommend(RecommendParty* party)
{
    struct Place {
        // A reference into MatchlessTeamsData, so writing to it changes the quest team directly.
        int& card;
        int region; // of the card that stood here, also after it is gone
    };
    m_remainingCost = MatchlessTeamsData::getMatchlessPlayerTotalCost() - MatchlessTeamsData::getTeamTotalCost();
    // supplyWarriorLast takes the first card that fits, which is the best one only in a sorted
    // pool.
    party->sortRegionArray();

    std::vector<Place> places;
    for (int number = 0; number < MatchlessTeamsData::TEAMS; ++number) {
        for (const auto place : TEAM_PLACES) {
            int& card = MatchlessTeamsData::getTeamDataPointerBySlot(number)->*place;
            // Read before repeated cards are cleared, so that a replacement can be looked for with
            // the same attribute.
            places.push_back({card, regionOf(card)});
        }
    }
    for (size_t i = 0; i < places.size(); ++i) {
        // Starts at the first place of the next team, so the earlier team keeps the card. With a
        // team size of 5, i = 3 would start at 5.
        for (size_t later = (i / TEAM_SIZE + 1) * TEAM_SIZE; later < places.size(); ++later) {
            if (places[later].card == places[i].card)
                places[later].card = -1;
        }
    }

    int leaderRegion = 0; // a hint for places that were always empty, from leaders that were there before
    for (size_t i = 0; i < places.size(); ++i) {
        auto& [card, region] = places[i];
        const bool isLeader = i % TEAM_SIZE == 0;
        if (isLeader)
            leaderRegion = card == -1 ? 0 : region;
        // No screen shows the last place and nobody fights from it: a card there would only cost.
        if (card == -1 && i % TEAM_SIZE != TEAM_SIZE - 1)
            card = supplyWarriorLast(region || isLeader ? region : leaderRegion, party);
    }
    return true;
}

int OperationRemoveSameInventoryAndSupplement::supplyWarriorLast(int region, RecommendParty* party)
{
    static constexpr int ANY = 0;

    if (m_remainingCost < 1)
        return -1;
    // Only cards of a single attribute are looked for by it.
    const bool single = std::has_single_bit(static_cast<unsigned>(region)) && QNCommon::getMainAttribute(region);
    // The second pass accepts any region, so a place stays empty only when no card left in the
    // pool fits the cost.
    for (const int wanted : {single ? region : ANY, ANY}) {
        for (const CharacterParameter& card : party->candidates()) {
            if ((wanted != ANY && card.getRegion() != wanted) || card.getCost() > m_remainingCost)
                continue;
            // Copied first, because removing the card from the pool ends the life of the
            // reference. The return right after it also keeps the loop from going on over a
            // changed vector.
            const int inventoryId = card.getInventoryId();
            m_remainingCost -= card.getCost();
            party->removeObjectWithInventoryId(inventoryId);
            return inventoryId;
        }
    }
    return -1;
}
