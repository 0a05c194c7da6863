/*
 * Answers two calls of the tutorial: one hands out the first three cards, the other only moves the
 * tutorial on. Cards are added only to an empty box, so a repeated first call returns the same
 * cards and adds none.
 */
#include "protocol/Growth.h"
#include "protocol/ResultCodes.h"
#include "server/Player.h"

namespace server {

// The game works out where the card must stand that its lesson feeds up to the top.
static JsonObject giveFirstCards(User& user, const Call& call)
{
    static constexpr char HERO[] = "CH21200000", PUPIL[] = "CH36000003", THIRD[] = "CH14000017";

    Player player(user, call);
    // A player who stands exactly at this lesson still passes, which lets the call be repeated
    // until he has gone further.
    if (player.get("tutorial") > LESSON_FIRST_BATTLE)
        return refusal(RESULT_BAD_REQUEST);
    if (player.block(CARDS).empty()) {
        const JsonObject& wanted = member<JsonObject>(member<JsonObject>(call.body, CARDS), boxKey(1));
        const JsonObject& kind = call.world.row("character_data", PUPIL);
        const int64_t top = std::max<int64_t>(number(kind, "max_level"), 1);
        player.addCard(HERO);
        const std::string pupil = player.addCard(PUPIL, std::clamp<int64_t>(number(wanted, "lv"), 1, top));
        // Held between 0 and what the kind's top level takes, so the request can't ask for more
        // than a full card.
        part(player.block(CARDS), pupil)["exp"] =
            json(std::clamp<int64_t>(number(wanted, "exp"), 0, experienceAtLevel(top, number(kind, "grow_type"))));
        player.addCard(THIRD);
    }
    player.advanceTutorial(LESSON_FIRST_BATTLE);
    JsonObject reply{{CARDS, Json(player.block(CARDS))}};
    tellStories(reply, player);
    return reply;
}

static JsonObject goOn(User& user, const Call& call)
{
    Player(user, call).advanceTutorial(tutorialStepIn(call));
    return {};
}

static const CallFamily tutorialCalls{
    {"update/new_player", giveFirstCards},
    {"update/tutorial", goOn},
};

}
