/*
 * Runs the contest: battles bring points, points unlock rewards that the player claims, and his
 * place in a finished round earns him gifts. What has been reached is worked out anew from the
 * world's tables and the stored points on each call; only the claims are kept, so lists and claims
 * follow the same rule. Places are paid apart from that by settleContests(), which moves a mark in
 * the user's state from round to round so that none is paid twice.
 */
#include "protocol/ResultCodes.h"
#include "server/event/Events.h"
#include "server/event/Prizes.h"
#include "server/event/Ranking.h"

namespace server {

// A standing holds the round's points by class and the rewards claimed for them. The knight, in the user's state, holds
// the points of all rounds, the rewards claimed for his ranks, and the last round that has been paid for.
static constexpr char KNIGHT[] = "knight", POINTS[] = "points", CLAIMED[] = "claimed", SETTLED[] = "settled";
// Classes are numbered from 1 up to this count.
static constexpr int64_t CLASSES = 3, TOP_PLACES = 10;

void scoreInContest(JsonObject& gains, User& user, const Call& call, const JsonObject& course, int64_t rate)
{
    static constexpr int64_t TURNS_WORTH_THE_COURSE = 20;

    // A battle counts as at least one turn, whatever the request says.
    const int64_t turns = std::max<int64_t>(number(member<JsonObject>(call.body, "game_result"), "turn"), 1);
    // A battle longer than the course's turns spares none; without the limit it would cost points.
    const int64_t spared = std::max<int64_t>(number(course, "turns") - turns, 0);
    const int64_t forCourse = number(course, "points") * rate, forBoss = number(course, "boss_points") * rate;
    // Each spared turn adds a twentieth of the course's points. A course of 100 points and 15
    // turns, won in 5 at a rate of 2, gives 200 and, for 10 spared turns, 200 * 10 / 20 = 100
    // more.
    const int64_t forSpeed = forCourse * spared / TURNS_WORTH_THE_COURSE;
    gains.merge(numbers({{"event_point", forCourse}, {"enemy_bonus_point", forBoss}, {"turn_bonus_point", forSpeed}}));

    const int64_t points = forCourse + forBoss + forSpeed;
    // The same points are added up separately: by class for the arrival rewards, in total for the
    // knight's rank, and by round for the places.
    add(part(standingOf(user, call, CONTEST), POINTS), std::to_string(number(course, "class")), points);
    add(part(user.state, KNIGHT), POINTS, points);
    // A battle may outlast its round, whose places others have been paid for by then.
    if (const Round round = latestRound(call, CONTEST); round.isOpen)
        add(part(user.state, CONTEST_SCORES), std::to_string(round.period.from), points);
}

static int64_t classPoints(User& user, const Call& call, int64_t classId)
{
    return number(part(standingOf(user, call, CONTEST), POINTS), std::to_string(classId));
}

static int64_t knightRank(User& user, const Call& call)
{
    // The first rank needs no points. After that the last row that is reached wins, so the rows
    // have to come with rising points: at 0, 100 and 300, a player with 150 has rank 2.
    int64_t rank = 1;
    for (const auto& [reached, row] : call.world.numberedRows("knight_rank")) {
        if (number(part(user.state, KNIGHT), POINTS) >= number(*row, "points"))
            rank = reached;
    }
    return rank;
}

// ---- Rewards that the player claims

namespace {

    struct Reward {
        // What must be reached is a number of points for arrivals, but a rank for the knight.
        int64_t id, reaching;
        // Points into the world's table, and so holds only as long as the world does.
        const JsonObject* row;
        bool isReached;
    };

    // One list of them.
    struct Rewards {
        std::vector<Reward> all;
        // A reference into the user's state: what claim() writes here is stored at once, even
        // through a const Rewards.
        JsonObject& claimed; // by id, its number in the box

        bool isClaimed(const Reward& reward) const { return claimed.contains(std::to_string(reward.id)); }
        int64_t waiting() const
        {
            return std::ranges::count_if(
                all, [this](const Reward& reward) { return reward.isReached && !isClaimed(reward); });
        }
    };

}

// Points are counted by class, so only the rewards of the class asked for are listed and compared
// with them.
static Rewards arrivalRewards(User& user, const Call& call, int64_t classId)
{
    Rewards rewards{{}, part(standingOf(user, call, CONTEST), CLAIMED)};
    const int64_t points = classPoints(user, call, classId);
    for (const auto& [id, row] : call.world.numberedRows("contest_reward")) {
        if (number(*row, "class") == classId)
            rewards.all.push_back({id, number(*row, "reaching"), row, points >= number(*row, "reaching")});
    }
    return rewards;
}

// The rank serves as the reward's id and as the mark to reach.
static Rewards knightRewards(User& user, const Call& call)
{
    Rewards rewards{{}, part(part(user.state, KNIGHT), CLAIMED)};
    const int64_t reached = knightRank(user, call);
    for (const auto& [rank, row] : call.world.numberedRows("knight_rank"))
        rewards.all.push_back({rank, rank, row, reached >= rank});
    return rewards;
}

// The game shows the highest key first, and the nearest reward shall stand there.
static JsonObject listOf(const Rewards& rewards, const Call& call, const std::string& keyPrefix,
    const std::function<JsonObject(const Reward&)>& ownKeys)
{
    JsonObject list;
    for (const Reward& reward : rewards.all) {
        JsonObject entry = ownKeys(reward);
        // merge() leaves keys alone that are already there, so the caller's own keys win over
        // those of the prize.
        entry.merge(describePrize(call.world, *reward.row));
        entry.merge(numbers({{"reaching", reward.reaching}, {"received", rewards.isClaimed(reward)}}));
        // Counts down from the number of rewards: of three, the first gets key 3 and the last key
        // 1. The key is made before the entry goes in, when the list is still one shorter.
        list.emplace(keyPrefix + std::to_string(rewards.all.size() - list.size()), entry);
    }
    return {{"reward_list", Json(list)}};
}

static JsonObject arrivalList(User& user, const Call& call)
{
    const int64_t classId = number(call.body, "class_id");
    JsonObject reply = listOf(arrivalRewards(user, call, classId), call, "", [](const Reward& reward) {
        return numbers({{"reward_id", reward.id}});
    });
    reply["event_point"] = json(classPoints(user, call, classId));
    return reply;
}

static JsonObject knightList(User& user, const Call& call)
{
    // The id goes out as text here and as a number in arrivalList(); the two claim calls read it
    // back in the same forms.
    return listOf(knightRewards(user, call), call, "reward_", [](const Reward& reward) {
        const std::string text = "通算の戦功 " + std::to_string(number(*reward.row, "points"));
        return JsonObject{{"reward_id", Json(std::to_string(reward.id))}, {"text", Json(text)}};
    });
}

// A second claim is answered like the first and gives nothing: the first answer may have been lost.
static JsonObject claim(User& user, const Call& call, const Rewards& rewards, const std::string& id, const char* items)
{
    // Only rewards of the given list can be claimed, so an unknown id is refused like one that
    // isn't reached yet.
    const auto reward = std::ranges::find(rewards.all, id, [](const Reward& each) { return std::to_string(each.id); });
    if (reward == rewards.all.end() || !reward->isReached)
        return refusal(RESULT_BAD_REQUEST);
    Player player(user, call);
    // The prize is given once and its number in the box is kept under the id. The reply is built
    // from that stored number in either case.
    if (!rewards.isClaimed(*reward))
        rewards.claimed[id] = Json(givePrize(user, player, call, *reward->row));
    return prizeReply(player, call, *reward->row, member<std::string>(rewards.claimed, id), items);
}

static JsonObject claimArrival(User& user, const Call& call)
{
    if (!latestRound(call, CONTEST).isOpen)
        return refusal(RESULT_EVENT_OVER);
    const std::string id = std::to_string(number(call.body, "reward_id"));
    // The class comes from the reward's own row and not from the request, so the points of another
    // class can't unlock it.
    return claim(
        user, call, arrivalRewards(user, call, number(call.world.row("contest_reward", id), "class")), id, "item");
}

static JsonObject claimKnight(User& user, const Call& call)
{
    // No open round is needed here, as the knight's points outlast the rounds.
    return claim(user, call, knightRewards(user, call), member<std::string>(call.body, "reward_id"), "item_save");
}

// ---- Places

// By the last place that earns them.
static std::map<int64_t, std::vector<const JsonObject*>> placeRewards(const World& world)
{
    std::map<int64_t, std::vector<const JsonObject*>> groups;
    // Rows with the same last place form one group and are paid together.
    for (const auto& [id, row] : world.numberedRows("place_reward"))
        groups[number(*row, "down_to")].push_back(row);
    return groups;
}

static JsonObject placeRewardList(User&, const Call& call)
{
    JsonObject list;
    int64_t best = 1;
    for (const auto& [last, rows] : placeRewards(call.world)) {
        JsonObject prizes;
        std::string names;
        for (const JsonObject* row : rows) {
            prizes.emplace(std::to_string(prizes.size() + 1), describePrize(call.world, *row));
            names += (names.empty() ? "" : "|") + prizeName(call.world, *row);
        }
        // A group starts right after the last place of the one before. Groups that end at 1, 3 and
        // 10 read "1位", "2〜3位" and "4〜10位".
        const std::string places = (best == last ? "" : std::to_string(best) + "〜") + std::to_string(last) + "位";
        list.emplace(std::to_string(list.size() + 1),
            JsonObject{{"rank_text", Json(places)}, {"text", Json(names)}, {"reward", Json(prizes)}});
        best = last + 1;
    }
    return {{"ranking_reward_list", Json(list)}};
}

void settleContests(User& user, const Call& call)
{
    const Period latest = latestRound(call, CONTEST).period;
    // Of a past round only the beginning is stored, so its end is worked out with the length of
    // the latest one. This holds as long as rounds are equally long.
    const int64_t length = latest.until - latest.from;
    // The mark is the beginning of the last round that was paid for. With rounds of 100, a mark of
    // 950 and the time at 1000, that round would end at 1050, so the mark goes back to 899, the
    // latest beginning whose round is over.
    JsonObject& knight = part(user.state, KNIGHT);
    // A round that is paid for has ended, unless the clock has gone back since. The coming ones shall be paid for too.
    if (number(knight, SETTLED) + length >= call.now)
        knight[SETTLED] = json(call.now - length - 1);
    // The keys are texts and are walked in text order, which is the order of time while they have
    // equally many digits. The mark needs the oldest round first, or it would pass over an unpaid
    // one.
    for (const auto& [beginning, points] : member<JsonObject>(user.state, CONTEST_SCORES)) {
        const int64_t from = std::stoll(beginning);
        const Period round{from, from + length};
        // At the very moment of its end a round still counts as running.
        if (from <= number(knight, SETTLED) || call.now <= round.until)
            continue;
        // Set before the place is known, so a round that earns nothing isn't ranked again on the
        // next call.
        knight[SETTLED] = json(from);
        const int64_t rank = rankOf(rankingOf(call, round), user.id);
        const auto groups = placeRewards(call.world);
        // Finds the first group whose last place isn't before the player's. With groups that end
        // at 1, 3 and 10, place 2 gets the second group and place 11 nothing. Rank 0 must be
        // sorted out below, for it would land in the first group.
        const auto earned = groups.lower_bound(rank);
        if (rank == 0 || earned == groups.end())
            continue;
        std::vector<Gift> gifts;
        for (const JsonObject* row : earned->second)
            gifts.push_back(giftOf(*row));
        sendNotice(user, call.now, "ランキング報酬のお届け\n最終順位は" + std::to_string(rank) + "位でした。", gifts);
    }
}

static Json describePlace(const Place& place)
{
    JsonObject entry = numbers({{"rank", place.rank}, {"point", place.points}});
    entry["name"] = Json(place.person.name);
    entry["serialid"] = Json(member<std::string>(place.person.leader, "serialid"));
    return Json(entry);
}

// The first ten, the last place of each reward behind them, and the player among his neighbours.
static JsonObject topRanks(User& user, const Call& call)
{
    static constexpr int64_t NEIGHBOURS = 2; // on each side

    const Round round = latestRound(call, CONTEST);
    if (!round.isOpen)
        return refusal(RESULT_EVENT_OVER);
    const std::vector<Place> ranking = rankingOf(call, round.period);
    // A player who isn't in the ranking leaves this at the end, and his list of neighbours then
    // stays empty.
    const auto own = std::ranges::find_if(ranking, [&](const Place& place) { return place.person.id == user.id; });
    const auto borders = placeRewards(call.world);
    JsonObject top, range, near;
    for (auto place = ranking.begin(); place != ranking.end(); ++place) {
        // The position in the list, counted from 1; the rank that is shown comes from the place
        // itself.
        const int64_t line = place - ranking.begin() + 1;
        // A border within the first ten goes only to the top list, while a neighbour may also
        // stand in one of the other two.
        if (line <= TOP_PLACES || borders.contains(line))
            (line <= TOP_PLACES ? top : range)[std::to_string(line)] = describePlace(*place);
        // Without the first test, the last two places would pass for neighbours of a player who
        // has none.
        if (own != ranking.end() && std::abs(place - own) <= NEIGHBOURS)
            near[std::to_string(line)] = describePlace(*place);
    }
    return {{"toprank", Json(top)}, {"range_rank", Json(range)}, {"myrank", Json(near)}};
}

static JsonObject info(User& user, const Call& call)
{
    const Round round = latestRound(call, CONTEST);
    JsonObject reply = describeRound(round);
    JsonObject &player = part(reply, "player"), &ranking = part(reply, "ranking");
    player["hero_rank"] = json(knightRank(user, call));
    // Points and rank are left out of the reply when they are zero.
    if (const int64_t points = number(part(user.state, CONTEST_SCORES), std::to_string(round.period.from)))
        player["event_point"] = json(points);
    if (const int64_t rank = rankOf(rankingOf(call, round.period), user.id))
        ranking["rank"] = json(rank);
    for (int64_t classId = 1; classId <= CLASSES; ++classId) {
        // Each class tells how many rewards are reached but not yet claimed, along with the points
        // that reached them.
        part(reply, "area_level_reward")[std::to_string(classId)] =
            Json(numbers({{"reward_count", arrivalRewards(user, call, classId).waiting()},
                {"point", classPoints(user, call, classId)}}));
    }
    reply["global_reward_count"] = json(knightRewards(user, call).waiting());
    return reply;
}

static const CallFamily contestCalls{
    {"running/info", info},
    {"running/toprank", topRanks},
    {"running/ranking_reward_list", placeRewardList},
    {"running/reward_list", arrivalList},
    {"running/hero_reward_list", knightList},
    {"running/read_reward", claimArrival},
    {"running/read_hero_reward", claimKnight},
};

}
