/*
 * Builds the state of a fresh account: the save document with its player block and its empty
 * blocks, and beside it the moments from which the points grow.
 */
#include "server/NewPlayer.h"

namespace server {

// The numbers are kept as doubles, which hold whole numbers exactly up to 2 to the power of 53.
static Json numbers(std::initializer_list<std::pair<const char*, int64_t>> fields)
{
    JsonObject object;
    for (const auto& [name, number] : fields)
        object[name] = Json(static_cast<double>(number));
    return Json(object);
}

JsonObject newPlayer(const std::string& id, int64_t now)
{
    Json player = numbers({{"region", 1}, {"rank", 1}, {"exp", 0}, {"stamina", 20}, {"staminaMax", 20},
        {"battle_point", 5}, {"battle_pointMax", 5}, {"orb", 3}, {"orbMax", 3}, {"totalCost", 20}, {"coin", 1000},
        {"stone", 5}, {"friendPt", 0}, {"ring", 0}, {"teamSlot", 0}, {"team_cnt", 6}, {"boxMax", 60}, {"friendMax", 30},
        {"tutorial", 90}, {"group", 0}, {"sum_of_moeny", 0}, {"install_time", now}});
    player.get<JsonObject>()["usrId"] = Json(id);
    player.get<JsonObject>()["name"] = Json("旅人");
    JsonObject document{{"player", player}};
    for (const char* block : {"character", "item", "team", "areas", "charLibrary", "itemLibrary"})
        document[block] = Json(JsonObject());
    // The names here must be those of the points in the player block, since countOf in Player.cpp
    // looks both up by one name.
    return {
        {"savedata", Json(document)}, {"counted", numbers({{"stamina", now}, {"battle_point", now}, {"orb", now}})}};
}

}
