/*
 * Works out what a gacha offers a user now: whether it is open, what a draw costs, and what the
 * game is told of it. A Gacha joins a row of the world's tables with the user's own progress, and
 * count writes the use of a draw back into that progress. The kind decides the limit: a serial
 * gacha has a stock of draws, one with steps ends after the last of them, and others go on without
 * limit. termsFor has to be asked before count, because count moves on to the next step.
 */
#include "server/gacha/Gacha.h"

#include "protocol/Limits.h"
#include "server/Calendar.h"

namespace server {

// In the user's state: by gacha, the "steps" he has taken "since" when, and his serial draws.
static constexpr char PROGRESS[] = "gachas", SERIAL_DRAWS[] = "serialdraws";

// All gachas run in seasons of four weeks, which begin with a game day.
static Period season(int64_t now)
{
    static constexpr int64_t DAYS = 28;
    // Dividing and multiplying again drops the rest: game day 100 gives 84, so that season runs
    // from day 84 through day 111. Its "until" is the last second that still belongs to it.
    const int64_t from = beginningOfGameDay(gameDay(now) / DAYS * DAYS);
    return {from, from + DAYS * DAY - 1};
}

void grantSerialDraws(User& user, int64_t draws)
{
    // The stock lies beside the entries of the gachas in one object, so no gacha may have the id
    // "serialdraws".
    add(part(part(user.state, PROGRESS), SERIAL_DRAWS), "left", draws);
}

// ---- One gacha

std::string Gacha::firstOfKind(const World& world, const std::string& kind)
{
    for (const auto& [id, row] : world.table("gacha")) {
        if (member<std::string>(row, "kind") == kind)
            return id;
    }
    return {};
}

std::vector<const JsonObject*> Gacha::stepsOf(const World& world, const std::string& id)
{
    std::vector<const JsonObject*> steps;
    // The steps are taken in the order in which the table lists them. The pointers lead into the
    // world's table, which must outlive them.
    for (const auto& [key, row] : world.table("gacha_step")) {
        if (member<std::string>(row, "gacha") == id)
            steps.push_back(&row);
    }
    return steps;
}

// The row and the steps are looked up by m_id, so m_id has to be declared before them. All serial
// gachas share one entry of progress. Making a Gacha may already change the user's state, even if
// nothing is drawn.
Gacha::Gacha(User& user, const Call& call, std::string id)
    : m_call(call),
      m_id(std::move(id)),
      m_row(call.world.row("gacha", m_id)),
      m_steps(stepsOf(call.world, m_id)),
      m_progress(part(part(user.state, PROGRESS), kind() == "serial" ? SERIAL_DRAWS : m_id))
{
    // A beginner's days count from his first look; the steps begin anew each season.
    const bool isOfOtherSeason = kind() == "step" && season(number(m_progress, "since")).from != season(call.now).from;
    if (!m_steps.empty() && (m_progress.empty() || isOfOtherSeason))
        m_progress = numbers({{"since", call.now}, {"steps", 0}});
}

const JsonObject& Gacha::nextStep() const
{
    static const JsonObject none;
    // With 5 steps and 2 taken, 3 are left and m_steps[2] is next. Asking drawsLeft first keeps
    // the index inside the list once all are taken.
    return drawsLeft() > 0 && !m_steps.empty() ? *m_steps[number(m_progress, "steps")] : none;
}

int64_t Gacha::drawsLeft() const
{
    if (kind() == "serial")
        return number(m_progress, "left");
    // INT32_MAX stands for no limit.
    return m_steps.empty() ? INT32_MAX : std::ssize(m_steps) - number(m_progress, "steps");
}

int64_t Gacha::endTime() const
{
    const int64_t days = number(m_row, "days");
    // This is the first second after the end, hence the 1 added to the season's last. A row with
    // "days" needs steps, since the constructor notes "since" only for a gacha that has them.
    return days > 0 ? number(m_progress, "since") + days * DAY : season(m_call.now).until + 1;
}

bool Gacha::isOpen() const
{
    return !m_row.empty() && drawsLeft() > 0 && m_call.now < endTime();
}

std::optional<Gacha::Terms> Gacha::termsFor(int64_t cards) const
{
    if (kind() == "friend" || kind() == "serial") {
        // These two kinds sell single cards: at a price of 200, three cost 600. With 3 draws left,
        // a call for 5 is refused altogether, not cut to 3.
        if (cards < 1 || cards > std::min<int64_t>(MOST_DRAWN, drawsLeft()))
            return std::nullopt;
        return Terms{cards * number(m_row, "price"), cards};
    }
    const JsonObject& row = m_steps.empty() ? m_row : nextStep();
    // Here the price is for the whole draw, so the number of cards must match the row exactly.
    if (cards != number(row, "draws"))
        return std::nullopt;
    return Terms{number(row, "price"), cards, member<std::string>(row, "last_pool")};
}

void Gacha::count(int64_t cards)
{
    // A serial draw uses up as many as the cards drawn; a step counts once, however many cards it
    // gave.
    if (kind() == "serial")
        add(m_progress, "left", -cards);
    else if (!m_steps.empty())
        add(m_progress, "steps", 1);
}

// ---- What the game is told

void Gacha::tellCounters(JsonObject& reply) const
{
    const JsonObject all = config();
    if (kind() == "step") {
        JsonObject& info = part(reply, "step_info");
        for (const char* key : {"count", "draw_count", "next_stone", "step_text"})
            info[key] = all.at(key);
    } else if (all.contains("count")) {
        // Besides the steps, config gives a count to the kinds "serial" and "beginner", which are
        // told as "serial_info" and "beginner_info".
        reply[kind() + "_info"] = Json(JsonObject{{"count", all.at("count")}, {"stone", all.at("next_stone")}});
    }
}

static const std::map<std::string, int> BUTTON_TYPES = {
    {"friend", 0}, {"rare", 1}, {"beginner", 2}, {"serial", 3}, {"step", 4}, {"ring", 8}};

JsonObject Gacha::config() const
{
    // The empty answer has no "count", so tellCounters adds nothing for such a kind.
    if (!BUTTON_TYPES.contains(kind()))
        return {};
    const Period period = season(m_call.now);
    JsonObject config = numbers(
        {{"button_type", BUTTON_TYPES.at(kind())}, {"commence_date", period.from}, {"complete_date", period.until}});
    config["dl_name"] = Json("gacha_" + m_id);
    config["banner_name"] = config["big_banner_name"] = Json("banner.png");
    // The game asks the first offer of a kind for the gift of all.
    for (const auto& [id, row] : m_call.world.table("gacha")) {
        if (member<std::string>(row, "kind") == kind() && isNamed(member<std::string>(row, "gift"))) {
            // Neither merge nor emplace replaces what is there, so the first gift in the table's
            // order wins, and all gachas of the kind show it.
            config.merge(numbers({{"bonus_start_time", period.from}, {"bonus_end_time", period.until}}));
            config.emplace("bonus_serialid", row.at("gift"));
        }
    }

    if (kind() == "rare") {
        config["draw_gacha_type"] = m_row.at("draws");
        config["gacha_popup_text"] = m_row.at("balloon");
    } else if (kind() == "serial") {
        config.merge(numbers({{"count", drawsLeft()}, {"next_stone", number(m_row, "price")}}));
    } else if (kind() == "beginner") {
        config.merge(
            numbers({{"count", drawsLeft()}, {"next_stone", number(nextStep(), "price")}, {"end_time", endTime()}}));
    } else if (kind() == "step") {
        // The step to come is told, counted from 1: after two steps taken it is 3.
        config.merge(numbers({{"count", number(m_progress, "steps") + 1}, {"step_max_count", std::ssize(m_steps)},
            {"next_stone", number(nextStep(), "price")}, {"draw_count", number(nextStep(), "draws")},
            {"end_time", endTime()}}));
        config["step_text"] = Json(member<std::string>(nextStep(), "balloon"));
    } else if (kind() == "ring") {
        for (const auto& [id, offer] : m_call.world.table("ring_offer"))
            part(config, "item")[id] = Json(offer);
    }
    return config;
}

void gachaLayout(JsonObject& reply, User& user, const Call& call)
{
    JsonObject& layouts = part(reply, "gachalayout");
    for (const auto& [id, row] : call.world.table("gacha")) {
        // Making the Gacha is the look from which a beginner's days count, so asking for the
        // layout is enough to start them.
        const Gacha gacha(user, call, id);
        if (gacha.isOpen() && BUTTON_TYPES.contains(gacha.kind()))
            part(part(layouts, gacha.kind()), id)["config"] = Json(gacha.config());
    }
}

}
