/*
 * Turns residents of the world and accounts of this server into the same Person, so that most
 * callers need not tell them apart. Residents are worked out from their table row and the clock,
 * players from their document, anew at each call. players goes through findPerson like a search by
 * id, so an account that does not count as a person yet appears in neither.
 */
#include "server/friend/People.h"

#include "server/Player.h"
#include "server/friend/Friends.h"

namespace server {

static constexpr char SEEN[] = "seen";

// Of a card, what concerns others.
static JsonObject shownCard(const JsonObject& card)
{
    JsonObject shown{{"serialid", Json(member<std::string>(card, "serialid"))}};
    for (const char* value : {"lv", "exp", "skill_lv", "skill_exp", "hpPlus", "atkPlus", "healPlus", "limit_break"})
        shown[value] = json(number(card, value));
    return shown;
}

// Each looks in at a pace of his own.
static Person resident(const Call& call, const std::string& id, const JsonObject& row)
{
    // The row gives minutes. Its "every" must not be 0, since the clock is divided by pace below.
    const int64_t rank = number(row, "rank"), pace = number(row, "every") * 60;
    const int64_t most = number(call.world.rank(rank), "max_friend_num");
    // The last visit is the latest multiple of pace: with an "every" of 30, pace is 1800, and at
    // 10000 he was last seen at 9000. The user is left out at the end and so stays null.
    return {id, member<std::string>(row, "name"), number(row, "region"), rank, std::min(number(row, "friends"), most),
        most, call.now - call.now % pace,
        shownCard(cardAt(call.world, member<std::string>(row, "leader"), number(row, "lv"), number(row, "skill_lv")))};
}

static std::optional<Person> player(User& user)
{
    const JsonObject &document = documentOf(user), &values = member<JsonObject>(document, "player");
    // The leader is found in steps: the player's slot names the team, the team names a card box,
    // and that box holds the card.
    const JsonObject& team =
        member<JsonObject>(member<JsonObject>(document, TEAMS), boxKey(number(values, "teamSlot")));
    const JsonObject& leader = member<JsonObject>(member<JsonObject>(document, CARDS), boxKey(number(team, "leader")));
    if (number(values, "tutorial") < LESSONS_DONE || leader.empty())
        return std::nullopt;
    // Until the first markSeen, the time of installation stands for the last visit.
    return Person{user.id, member<std::string>(values, "name"), number(values, "region"), number(values, "rank"),
        std::ssize(friendsOf(user)), number(values, "friendMax"),
        std::max(number(user.state, SEEN), number(values, "install_time")), shownCard(leader), &user};
}

std::optional<Person> findPerson(const Call& call, const std::string& id)
{
    // Residents are looked up first, so a row hides an account with the same id.
    if (const JsonObject& row = call.world.row("resident", id); !row.empty())
        return resident(call, id, row);
    User* const user = call.accounts.findOther(id);
    return user ? player(*user) : std::nullopt;
}

std::vector<Person> residents(const Call& call)
{
    std::vector<Person> people;
    for (const auto& [id, row] : call.world.table("resident"))
        people.push_back(resident(call, id, row));
    return people;
}

std::vector<Person> players(const Call& call, size_t most)
{
    std::vector<Person> people;
    const std::vector<std::string> ids = call.accounts.ids();
    // The limit counts people, not accounts: unfinished ones are passed over, and the search goes
    // on backwards until enough are found or the ids run out.
    for (auto id = ids.rbegin(); id != ids.rend() && people.size() < most; ++id) {
        if (std::optional<Person> person = findPerson(call, *id))
            people.push_back(std::move(*person));
    }
    return people;
}

void markSeen(User& user, int64_t now)
{
    user.state[SEEN] = json(now);
}

}
