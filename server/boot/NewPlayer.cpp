#include "server/boot/NewPlayer.h"

#include "server/Player.h"

namespace server {

// The first cards of the box are the first team. Its leader also leads the others.
static JsonObject teams(int64_t count, int64_t cards)
{
    JsonObject teams;
    for (int64_t slot = 0; slot < count; ++slot) {
        JsonObject team = numbers({{"voice", 0}});
        int64_t card = 0;
        for (const char* place : TEAM_PLACES) {
            team[place] = json(card < (slot == 0 ? cards : 1) ? card : NOBODY);
            ++card;
        }
        teams[boxKey(slot)] = Json(std::move(team));
    }
    return teams;
}

void newPlayer(User& user, const Call& call)
{
    Player player(user, call);
    for (const char* block : {CARDS, ITEMS, TEAMS, AREAS, CARD_LIBRARY, ITEM_LIBRARY})
        player.block(block);

    JsonObject& values = player.block("player");
    values = numbers({{"region", 1}, {"exp", 0}, {"rank", 0}, {"teamSlot", 0}, {"team_cnt", 1}, {"group", 0},
        {"sum_of_moeny", 0}, {"payment_total_flg", 0}, {"review", 0}, {"install_time", call.now},
        {"tutorial", call.tutorial ? 0 : LESSONS_DONE}});
    values["usrId"] = Json(user.id);
    values["update_time"] = Json("");
    for (const auto& [name, value] : call.world.row("start", "player"))
        values[name] = value;
    player.gainExperience(0); // the first rank brings its limits
    player.refill(Points::orb);
    player.open(FIRST_AREA);

    if (!call.tutorial) {
        for (const auto& [place, card] : call.world.table("start_character"))
            player.addCard(member<std::string>(card, "serialid"), number(card, "lv"), number(card, "skill_lv"));
        for (const auto& [place, row] : call.world.table("start_item"))
            player.addItem(member<std::string>(row, "serialid"), number(row, "count"));
    }
    // The tutorial hands over its three cards later. A team's last place stays free for the helper.
    const int64_t members = call.tutorial ? 3 : std::ssize(TEAM_PLACES) - 1;
    player.block(TEAMS) = teams(player.get("team_cnt"), members);
}

}
