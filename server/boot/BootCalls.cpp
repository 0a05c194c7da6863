#include "protocol/ResultCodes.h"
#include "server/Calls.h"
#include "server/boot/NewPlayer.h"

namespace server {

static JsonObject signUp(User& user, const Call& call)
{
    if (user.state.empty())
        newPlayer(user, call);
    return {{"usrId", Json(user.id)}};
}

// The login of every start and after each return to the game. Screens also ask before they spend anything.
static JsonObject boot(User&, const Call& call)
{
    return withAssets(call);
}

// The battle save of a player who asked the support for help.
static JsonObject uploadLocalData(User& user, const Call& call)
{
    static constexpr size_t LARGEST = 1'000'000;
    const std::string& data = member<std::string>(call.body, "localdata");
    if (data.size() > LARGEST)
        return refusal(RESULT_BAD_REQUEST);
    user.state["localdata"] = Json(data);
    return {};
}

static const CallFamily bootCalls{
    {SIGN_UP, signUp},
    {"tool/boot", boot},
    {"tool/checkalive", boot},
    {"tool/uploadlocaldata", uploadLocalData},
};

}
