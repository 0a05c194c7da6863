#include "server/event/Events.h"

#include "protocol/ResultCodes.h"

namespace server {

// In a standing: the wins since the last fever, the fever's end, and the session key of the win that began it.
static constexpr char WINS[] = "wins", FEVER_END[] = "fever_end", FEVER_KEY[] = "fever_key";
static constexpr int64_t WINS_FOR_FEVER = 2;                      // so that the last of three orbs is left for it
static constexpr int64_t FEVER_SECONDS = 30 * 60, FEVER_RATE = 2; // as the game announces it

static std::optional<EventKind> kindOf(const Call& call, const std::string& questId)
{
    const int64_t type = number(call.world.quest(questId), "type");
    return type == CONTEST || type == TOWER ? std::optional(static_cast<EventKind>(type)) : std::nullopt;
}

Round latestRound(const Call& call, EventKind kind)
{
    Round latest;
    for (const auto& [id, row] : call.world.table("timed_quest")) {
        const std::string& questId = member<std::string>(row, "serialid");
        const Period period = lastOpening(row, call.now);
        if (kindOf(call, questId) == kind && period.from > latest.period.from)
            latest = {
                questId, member<std::string>(call.world.quest(questId), "event_id"), period, call.now <= period.until};
    }
    return latest;
}

JsonObject describeRound(const Round& round)
{
    return {{"state", json(round.isOpen)}, {"quest_id", Json(round.questId)}, {"event_id", Json(round.eventId)}};
}

// They are kept by their rounds' beginnings, so that a clock that is wrong for a while takes none away.
JsonObject& standingOf(User& user, const Call& call, EventKind kind)
{
    JsonObject& standings = part(user.state, kind == CONTEST ? "contest" : "tower");
    if (standings.contains("round")) // an earlier server kept only the last
        standings = {{std::to_string(number(standings, "round")), Json(standings)}};
    return part(standings, std::to_string(latestRound(call, kind).period.from));
}

JsonObject termOf(User& user, const Call& call, EventKind kind)
{
    for (const auto& [id, row] : call.world.table("timed_quest")) {
        const auto open = todaysOpening(row, call.now);
        if (open && kindOf(call, member<std::string>(row, "serialid")) == kind) {
            return numbers({{"start_time", open->from}, {"end_time", open->until},
                {"sp_end_time", number(standingOf(user, call, kind), FEVER_END)}});
        }
    }
    return {};
}

// ---- Wins and fevers

// Answers how many times its points count.
static int64_t countWin(JsonObject& standing, const Call& call)
{
    if (call.now < number(standing, FEVER_END))
        return FEVER_RATE;
    if (add(standing, WINS, 1) >= WINS_FOR_FEVER) {
        standing[WINS] = json(0);
        standing[FEVER_END] = json(call.now + FEVER_SECONDS);
        standing[FEVER_KEY] = Json(member<std::string>(call.body, "session_key"));
    }
    return 1;
}

void addEventGains(JsonObject& gains, User& user, Player& player, const Call& call, const std::string& areaId)
{
    const auto kind = kindOf(call, member<std::string>(call.world.area(areaId), "quest_id"));
    for (const auto& [id, course] : call.world.table("event_course")) {
        if (!kind || member<std::string>(course, "area") != areaId)
            continue;
        const int64_t rate = countWin(standingOf(user, call, *kind), call);
        if (kind == CONTEST)
            scoreInContest(gains, user, call, course, rate);
        else
            climbTower(gains, user, player, call, course, rate);
    }
}

// Whether the win with this session key has begun a fever.
static JsonObject isFeverTime(User& user, const Call& call)
{
    const auto kind = kindOf(call, member<std::string>(call.body, "quest_id"));
    if (!kind || !latestRound(call, *kind).isOpen)
        return refusal(RESULT_EVENT_OVER);
    const JsonObject& standing = standingOf(user, call, *kind);
    const bool hasBegun = call.now < number(standing, FEVER_END)
                          && member<std::string>(standing, FEVER_KEY) == member<std::string>(call.body, "session_key");
    return numbers({{"is_fever", hasBegun}, {"sp_end_time", number(standing, FEVER_END)}});
}

static const CallFamily feverCalls{{"running/is_fever_time", isFeverTime}};

}
