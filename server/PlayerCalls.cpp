/*
 * Answers the calls of a player's first steps: his name, his first cards, the tutorial, an
 * invitation, and the save he sends to support. Each handler changes the user's state, mostly
 * through a Player made for that one call, and returns the fields of its reply or a refusal. An
 * empty object means that all went well; the server adds the result code, the time and the
 * counters.
 */
#include "engine/core/Text.h"
#include "server/Calls.h"
#include "server/Player.h"
#include "server/Refusals.h"
#include "server/friend/Invitations.h"

#include <set>

namespace server {

// ---- The name, and the first steps

// The name without what no name may hold; the same when it is fine.
static std::string allowedName(const std::string& name)
{
    static constexpr size_t LONGEST = 9; // characters
    static constexpr std::string_view FORBIDDEN[] = {"=", "<", ">", "運営", "公式"};
    std::u32string characters = engine::utf8::decode(name);
    // Control characters and U+FFFD, Unicode's replacement character, go before the cut, so that
    // they use up none of the nine places.
    std::erase_if(characters, [](char32_t c) { return c < U' ' || c == 0x7F || c == 0xFFFD; });
    // Cut while decoded, so that the limit counts characters: in UTF-8 a Japanese one takes three
    // bytes, and a cut by bytes could split it.
    std::string allowed = engine::utf8::encode(characters.substr(0, LONGEST));
    for (const std::string_view word : FORBIDDEN) {
        // Each search starts at the front again, because an erasure can join the word anew: "公公式式"
        // becomes "公式" and then nothing.
        for (size_t at; (at = allowed.find(word)) != std::string::npos;)
            allowed.erase(at, word.size());
    }
    return allowed;
}

static JsonObject changeName(User& user, const Call& call)
{
    const std::string &name = member<std::string>(call.body, "name"), allowed = allowedName(name);
    // A name that would have to change is refused and not stored in its changed form. The reply
    // carries what was left of it, which may be empty.
    if (name.empty() || name != allowed) {
        JsonObject reply = refusal(FORBIDDEN_NAME);
        reply["checked"] = Json(allowed);
        return reply;
    }
    Player(user, call.world, call.now).block("player")["name"] = Json(name);
    return {};
}

// The three cards of the tutorial. The game works out the level of the one that the tutorial feeds.
static JsonObject newPlayer(User& user, const Call& call)
{
    static const std::set<std::string> FIRST_CARDS = {"CH21200000", "CH36000003", "CH14000017"};
    Player player(user, call.world, call.now);
    if (player.get("tutorial") > TUTORIAL_BEGUN)
        return refusal(BAD_REQUEST);
    JsonObject cards;
    // When the call comes again, as after a lost reply, the cards are in the box already and are
    // only answered once more.
    if (player.block(CARDS).empty()) {
        for (const auto& [key, value] : member<JsonObject>(call.body, "character")) {
            const JsonObject card = value.is<JsonObject>() ? value.get<JsonObject>() : JsonObject();
            const std::string& serialId = member<std::string>(card, "serialid");
            const int64_t most = number(call.world.row("character_data", serialId), "max_level");
            // A kind whose highest level is below 1 has to be refused here, since std::clamp needs
            // a lower bound that is not above the upper one. The size of the set also limits how
            // many cards one call can add.
            if (!FIRST_CARDS.contains(serialId) || most < 1 || player.block(CARDS).size() >= FIRST_CARDS.size())
                return refusal(BAD_REQUEST);
            const std::string place = player.addCard(serialId, std::clamp<int64_t>(number(card, "lv"), 1, most));
            // The request's experience replaces what addCard worked out from the level, but never
            // goes below 0.
            part(player.block(CARDS), place)["exp"] = json(std::max<int64_t>(number(card, "exp"), 0));
        }
    }
    player.advanceTutorial(TUTORIAL_BEGUN);
    JsonObject reply{{"character", Json(player.block(CARDS))}};
    tellStories(reply, player);
    return reply;
}

static JsonObject tutorialStep(User& user, const Call& call)
{
    // An earlier or unknown step changes nothing and is still answered as a success.
    Player(user, call.world, call.now).advanceTutorial(number(member<JsonObject>(call.body, "player"), "tutorial"));
    return {};
}

// The code is the id of the player who invites. It counts once.
static JsonObject invite(User& user, const Call& call)
{
    static constexpr char INVITED_BY[] = "invitedby";
    const std::string& code = member<std::string>(call.body, "invite_code");
    if (code.empty())
        return {};
    if (user.state.contains(INVITED_BY))
        return refusal(CODE_USED);
    // A wrong code is not recorded, so the player can try another. His own id is no valid code.
    if (code == user.id || !call.accounts.find(code))
        return refusal(WRONG_CODE);
    user.state[INVITED_BY] = Json(code);
    acceptInvitation(user, *call.accounts.find(code), call);
    return {};
}

// ---- For support

// The battle save of a player who asked for help.
static JsonObject uploadLocalData(User& user, const Call& call)
{
    static constexpr size_t LARGEST = 1'000'000;
    const std::string& data = member<std::string>(call.body, "localdata");
    // The size is in bytes. A new upload replaces the last one.
    if (data.size() > LARGEST)
        return refusal(BAD_REQUEST);
    user.state["localdata"] = Json(data);
    return {};
}

// The paths have no leading slash, as State::serve takes it off before it looks for them.
static const CallFamily playerCalls{
    {"update/new_player", newPlayer},
    {"update/tutorial", tutorialStep},
    {"update/namechange", changeName},
    {"campaign/exect_invite_code", invite},
    {"tool/uploadlocaldata", uploadLocalData},
};

}
