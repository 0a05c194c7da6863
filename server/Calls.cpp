/*
 * Collects the handlers and pages that the families declare, and helps handlers to shape their
 * replies. Static family objects fill the maps as they are constructed, and allCalls() hands out
 * the result. once() wraps a handler and keeps its last reply in the user's state.
 */
#include "server/Calls.h"

#include "protocol/ResultCodes.h"
#include "server/Envelope.h"
#include "server/Player.h"

namespace server {

static Calls& collected()
{
    // Made at first use, so families in other files can register whatever the order of static
    // construction.
    static Calls calls;
    return calls;
}

CallFamily::CallFamily(std::initializer_list<Calls::value_type> calls)
{
    collected().insert(calls);
}

const Calls& allCalls()
{
    return collected();
}

Pages& PageFamily::all()
{
    static Pages pages;
    return pages;
}

JsonObject refusal(int resultCode)
{
    return numbers({{"result_code", resultCode}});
}

int resultOf(const JsonObject& reply)
{
    return reply.contains("result_code") ? static_cast<int>(number(reply, "result_code")) : RESULT_SUCCESS;
}

JsonObject withAssets(const Call& call, JsonObject reply)
{
    reply["assetsList"] = Json(call.assets.list());
    return reply;
}

// Numbers of the box are given out again, so the same body means other cards once the box has changed.
static std::string markOf(const User& user, const JsonObject& body, const std::vector<std::string>& keys)
{
    JsonObject asked = body;
    // Without keys nothing is erased and the whole body counts.
    std::erase_if(asked, [&](const auto& entry) { return !keys.empty() && !std::ranges::count(keys, entry.first); });
    for (const char* block : {CARDS, ITEMS})
        asked[std::string("box ") + block] = Json(member<JsonObject>(documentOf(user), block));
    return digest("SHA1", Json(asked).serialize());
}

Handler once(Handler handler, std::vector<std::string> keys)
{
    return [=](User& user, const Call& call) {
        const JsonObject& last = member<JsonObject>(member<JsonObject>(user.state, "answered"), call.path);
        if (member<std::string>(last, "mark") == markOf(user, call.body, keys))
            return member<JsonObject>(last, "reply");
        JsonObject reply = handler(user, call);
        // The mark is made anew after the handler has run, because the handler may change the box.
        // A repeated request finds the box as it is now, so a mark from before would not match it.
        part(part(user.state, "answered"), call.path) = {
            {"mark", Json(markOf(user, call.body, keys))}, {"reply", Json(reply)}};
        return reply;
    };
}

}
