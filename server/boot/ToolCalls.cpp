#include "server/Calls.h"
#include "server/NewPlayer.h"

namespace server {

static JsonObject signUp(User& user, const Call& call)
{
    if (user.state.empty())
        newPlayer(user, call);
    return {{"usrId", Json(user.id)}};
}

// The login of every start, and after each return to the game.
static JsonObject boot(User&, const Call& call)
{
    return {{"assetsList", Json(call.assets.list())}};
}

static const CallFamily tool{
    {SIGN_UP, signUp},
    {"tool/boot", boot},
};

}
