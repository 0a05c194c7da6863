#pragma once

#include "server/Calendar.h"
#include "server/friend/People.h"

namespace server {

struct Place {
    Person person;
    int64_t points = 0;
    int64_t rank = 0; // equal points share one
};

// All who have scored in that round of the contest, residents and players, the best first.
std::vector<Place> rankingOf(const Call& call, Period round);
int64_t rankOf(const std::vector<Place>& ranking, const std::string& userId); // 0 for one who has not scored

// In a user's state: his points in each round, by its beginning.
inline constexpr char CONTEST_SCORES[] = "contestscores";

}
