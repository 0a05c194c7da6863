#include "protocol/AccountStates.h"
#include "protocol/ResultCodes.h"
#include "server/Calls.h"
#include "server/Player.h"

namespace server {

// Who goes to write a review gets a gem for it, once; also when he has declined before.
static JsonObject answerReview(User& user, const Call& call)
{
    const int64_t answer = number(call.body, "review");
    if (answer != REVIEW_WRITES && answer != REVIEW_DECLINED)
        return refusal(RESULT_BAD_REQUEST);
    Player player(user, call);
    if (player.get("review") != REVIEW_WRITES) {
        player.set("review", answer);
        player.gain("stone", answer == REVIEW_WRITES ? 1 : 0);
    }
    return numbers({{"review", player.get("review")}, {"stone", player.get("stone")}});
}

static const CallFamily reviewCalls{{"review/review_present", answerReview}};

}
