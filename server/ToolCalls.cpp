/*
 * Answers sign-up with the id of the user handed in.
 */
#include "server/Calls.h"

namespace server {

static JsonObject signUp(User& user, const Call&)
{
    return {{"usrId", Json(user.id)}};
}

static const CallFamily tool{
    {SIGN_UP, signUp},
};

}
