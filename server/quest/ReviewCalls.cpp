#include "protocol/ResultCodes.h"
#include "server/Calls.h"
#include "server/Player.h"

namespace server {

// Who goes to write a review gets a gem for it, once; also when he has declined before.
static JsonObject answerReview(User& user, const Call& call)
{
    static constexpr int WRITES = 1, DOES_NOT_WRITE = 2;

    const int64_t answer = number(call.body, "review");
    if (answer != WRITES && answer != DOES_NOT_WRITE)
        return refusal(RESULT_BAD_REQUEST);
    Player player(user, call);
    if (player.get("review") != WRITES) {
        player.set("review", answer);
        player.gain("stone", answer == WRITES ? 1 : 0);
    }
    return numbers({{"review", player.get("review")}, {"stone", player.get("stone")}});
}

static const CallFamily reviewCalls{{"review/review_present", answerReview}};

}
