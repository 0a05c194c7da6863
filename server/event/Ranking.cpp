/*
 * Builds a contest round's ranking afresh on each call, from residents, whose points are computed,
 * and players, whose points are read from their state. Those without points drop out, the rest are
 * sorted, and only then are ranks dealt, because a tie is found by looking at the place before.
 * rankOf searches the finished list.
 */
#include "server/event/Ranking.h"

#include <random>

namespace server {

// A resident's points grow whenever he looks in: by his rank, and by how keen he is on this round.
static int64_t pointsOfResident(const Person& resident, Period round)
{
    static constexpr int64_t POINTS_AN_HOUR = 3;               // for each rank
    static constexpr int64_t LEAST_KEEN = 60, KEENNESSES = 81; // percent

    // Seeding by id and round gives a resident the same keenness, 60 to 140, at each call, so his
    // points do not jump about. The id must be numeric.
    std::mt19937 random(static_cast<unsigned>(std::stoll(resident.id) + round.from));
    const int64_t keenness = LEAST_KEEN + static_cast<int64_t>(random() % KEENNESSES);
    const int64_t seconds = std::clamp(resident.lastSeen, round.from, round.until) - round.from;
    // Rank 10 after two hours at keenness 140 has 10 * 3 * 2 * 1.4 = 84 points. Dividing last
    // keeps the fractions until the end.
    return resident.rank * POINTS_AN_HOUR * seconds * keenness / (HOUR * 100);
}

std::vector<Place> rankingOf(const Call& call, Period round)
{
    std::vector<Place> ranking;
    for (Person& resident : residents(call)) {
        if (call.now > round.until)
            resident.lastSeen = round.until; // so that the final places stand at once
        ranking.push_back({resident, pointsOfResident(resident, round)});
    }
    for (const Person& player : players(call, SIZE_MAX))
        ranking.push_back(
            {player, number(member<JsonObject>(player.user->state, CONTEST_SCORES), std::to_string(round.from))});
    std::erase_if(ranking, [](const Place& place) { return place.points == 0; });
    std::ranges::stable_sort(ranking, std::greater(), &Place::points);

    for (size_t i = 0; i < ranking.size(); ++i) {
        // Points of 50, 40, 40 and 30 get the ranks 1, 2, 2 and 4.
        const bool isTie = i > 0 && ranking[i].points == ranking[i - 1].points;
        ranking[i].rank = isTie ? ranking[i - 1].rank : static_cast<int64_t>(i) + 1;
    }
    return ranking;
}

int64_t rankOf(const std::vector<Place>& ranking, const std::string& userId)
{
    const auto found = std::ranges::find_if(ranking, [&](const Place& place) { return place.person.id == userId; });
    return found == ranking.end() ? 0 : found->rank;
}

}
