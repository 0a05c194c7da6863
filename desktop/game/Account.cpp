// Commands that look behind the game, at the player's account on the local server.
#include "common/Json.h"
#include "common/QNCommon.h"
#include "desktop/play/Script.h"
#include "framework/QNSaveDataManager.h"
#include "save/SaveDataKeys.h"
#include "server/Grants.h"
#include "server/Server.h"

using Step = Script::Step;
using Words = Script::Words;

// With the counters, as a reply has them. Nothing, and the script has failed, when the handler could not act.
static std::optional<picojson::object> act(Script& script, const server::Handler& handler)
{
    // Null when the program runs without a local server; that and a handler's refusal both end in
    // the same failure. The caller still gets control back and has to look whether there is a
    // reply.
    server::Server* const server = script.host.localServer();
    auto reply = server ? server->act(QNCommon::getUserId(), handler) : std::nullopt;
    if (!reply)
        script.fail("the local server cannot do that");
    return reply;
}

// A handler that hands out the save data without changing an entry, for when act() is needed just
// to look.
static picojson::object saveData(server::User& user, const server::Call&)
{
    return {{"savedata", user.state["savedata"]}};
}

static Step grant(Script& script, const Words& words)
{
    // The id is optional and stands in the middle: grant KIND 5 has none, grant KIND 12 5 has the
    // id 12. The amount is the last word in both.
    const std::string id = words.size() == 3 ? words[1] : "";
    if (!act(script, server::granting(words[0], id, std::atoll(words.back().c_str()))))
        return nullptr;
    // Asks again after the grant, so that the game takes over the server's new state. Otherwise
    // the gift would show up as a difference in expect synced.
    const picojson::object reply = act(script, saveData).value();
    QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    save->loadSaveDataFromJsonString(json::find(reply, "savedata").serialize());
    // These two stand beside the save data in the reply, not inside it, so loading the save data
    // doesn't bring them.
    QNCommon::setStaminaHealClock(json::integer64(reply, "staminaheal_time"));
    save->setStamina(json::integer(reply, "apiexecutedstamina"));
    return nullptr;
}

static Step loseReplies(Script& script, const Words& words)
{
    if (server::Server* const server = script.host.localServer())
        server->loseReplies(std::atoi(words[0].c_str()));
    else
        script.fail("only the local server loses replies");
    return nullptr;
}

// ---- Comparing

using Keys = std::vector<const char*>;

// A line for each of these keys under which the two differ. What an entry lacks counts as 0.
static std::string differences(
    const std::string& name, const picojson::object& game, const picojson::object& server, const Keys& keys)
{
    // Values are compared as text, so a number 3 equals a string "3", and a missing entry equals
    // 0.
    const auto shown = [](const picojson::value& value) { return value.is<picojson::null>() ? "0" : value.to_str(); };
    std::string lines;
    for (const char* key : keys) {
        const std::string here = shown(json::find(game, key)), there = shown(json::find(server, key));
        // Gives lines such as "player coin is 100, on the server 90".
        if (here != there)
            lines += name + " " + key + " is " + here + ", on the server " + there + "\n";
    }
    return lines;
}

static std::string differencesOfBlock(
    const std::string& name, const picojson::object& game, const picojson::object& document, const Keys& keys)
{
    const picojson::object& server = json::object(document, name);
    std::string lines;
    // Goes through the game's entries and compares those that the server has too. The second loop
    // then finds what the server alone has, which this one can't see.
    for (const auto& [key, entry] : game)
        lines += server.contains(key)
                     ? differences(name + " " + key, json::object(entry), json::object(server, key), keys)
                     : name + " " + key + " is not on the server\n";
    for (const auto& [key, entry] : server)
        lines += game.contains(key) ? "" : name + " " + key + " is only on the server\n";
    return lines;
}

// Not the team in use: the server hears of that choice with the next start.
static std::string differencesFrom(const picojson::object& reply)
{
    QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    const picojson::object& document = json::object(reply, "savedata");

    SavePlayerData player;
    save->getPlayerData(&player);
    // The game keeps the player and the teams in structs. Written out under their save keys they
    // become objects that can be compared with the server's document.
    json::Writer values;
    SAVE_PLAYER_KEYS(values, player);
    picojson::object teams;
    SaveTeamData team;
    // Slots are read from 0 until one is refused, so the number of teams need not be known.
    for (int slot = 0; save->getTeamDataFromSlotId(slot, &team); ++slot) {
        json::Writer places;
        SAVE_TEAM_KEYS(places, team);
        teams[QNSaveDataManager::keyOf(slot)] = picojson::value(places.row());
    }
    // Stamina and orbs stand at the top of the reply, so they are compared with the reply itself
    // and not with its save data.
    const picojson::object points{
        {"apiexecutedstamina", json::value(save->getStamina())}, {"apiexecuted_orb", json::value(save->getOrb())}};

    // Just the keys listed here are compared; a new field of the save data goes unnoticed until it
    // is added. An empty result means that no difference was found.
    return differences("player", values.row(), json::object(document, "player"),
               {"name", "rank", "exp", "staminaMax", "totalCost", "coin", "stone", "friendPt", "ring", "boxMax",
                   "friendMax", "team_cnt", "tutorial"})
           + differences("player", points, reply, {"apiexecutedstamina", "apiexecuted_orb"})
           + differencesOfBlock("character", save->getCharacterDatas(), document,
               {"serialid", "lv", "exp", "skill_lv", "skill_exp", "hpPlus", "atkPlus", "healPlus", "favorite",
                   "limit_break"})
           + differencesOfBlock("item", save->getItemDatas(), document, {"serialid", "count", "favorite"})
           + differencesOfBlock("team", teams, document, {"leader", "member1", "member2", "member3", "member4"})
           + differencesOfBlock("areas", save->getAreaDatas(), document, {"state"})
           + differencesOfBlock("charLibrary", save->getCharacterLibraryDatas(), document, {"state"})
           + differencesOfBlock("itemLibrary", save->getItemLibraryDatas(), document, {"state"});
}

// A reply may still be on its way.
static Step expectSynced(Script& script, const Words&)
{
    static constexpr double PATIENCE = 2;

    // The function outlives this call, so it keeps a reference to the script, which has to live
    // longer still. It asks the server and compares anew whenever it runs.
    return [&script] {
        const auto reply = act(script, saveData);
        // Without a reply act() has already failed the script, so the empty text ends the step
        // with no second message.
        const std::string lines = reply ? differencesFrom(*reply) : "";
        // A difference at 0.5 seconds that is gone at 0.6 does no harm. One that is still there
        // after 2 seconds fails the script with the full list.
        if (!lines.empty() && script.passed() > PATIENCE)
            script.fail("the game and the server differ:\n" + lines);
        return lines.empty();
    };
}

// The numbers are the fewest and the most words behind the name. grant and lose-replies read their
// first word unchecked and rely on them.
static const Script::Commands commands{
    {"grant", 2, 3, grant},
    {"lose-replies", 1, 1, loseReplies},
    {"expect synced", 0, 0, expectSynced},
};
