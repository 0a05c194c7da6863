/*
 * Lets a newcomer enter the code of the player who invited him, and pays both sides by mail.
 * Entering pays the newcomer and leaves an entry of 0 in the host's state; payInvitations later
 * turns it into 1 and pays the host. The gifts and texts come from the rows "newcomer" and "host"
 * of the "invitation" table.
 */
#include "server/friend/Invitations.h"

#include "protocol/ResultCodes.h"
#include "server/friend/Mail.h"
#include "server/friend/People.h"

namespace server {

// In the host's state, by the newcomer's id: 1 once the host has been paid for him.
static constexpr char INVITED[] = "invited";
static constexpr char INVITED_BY[] = "invitedby"; // in the newcomer's: a code counts once

static const JsonObject& rewardOf(const Call& call, const char* side)
{
    return call.world.row("invitation", side);
}

static void sendReward(User& to, const Call& call, const char* side)
{
    const JsonObject& reward = rewardOf(call, side);
    sendNotice(to, call.now, member<std::string>(reward, "text"), giftsOf(reward));
}

static int64_t paidInvitations(const User& host)
{
    return std::ranges::count(member<JsonObject>(host.state, INVITED), json(1), &JsonObject::value_type::second);
}

static JsonObject enterCode(User& user, const Call& call)
{
    const std::string& code = member<std::string>(call.body, "invite_code");
    // An empty code is answered without a refusal and uses nothing up.
    if (code.empty())
        return {};
    if (user.state.contains(INVITED_BY))
        return refusal(RESULT_CODE_USED);
    User* const host = call.accounts.findOther(code);
    if (!host || host == &user)
        return refusal(RESULT_WRONG_CODE);
    // Set only after the code has proved good, so that a mistyped one can be tried again.
    user.state[INVITED_BY] = Json(code);
    sendReward(user, call, "newcomer");
    part(host->state, INVITED).emplace(user.id, json(0));
    return {};
}

void payInvitations(User& host, const Call& call)
{
    for (auto& [id, paid] : part(host.state, INVITED)) {
        // The paid ones are counted afresh for each entry, so the limit holds within one run: with
        // a "most" of 3 and 2 paid, the first of two ready newcomers is paid and the second stays
        // at 0. A newcomer whom findPerson does not know yet stays at 0 as well and is tried again
        // next time.
        if (paid == json(1) || paidInvitations(host) >= number(rewardOf(call, "host"), "most") || !findPerson(call, id))
            continue;
        paid = json(1);
        sendReward(host, call, "host");
    }
}

static JsonObject publishCode(User& user, const Call& call)
{
    // Paying comes first, so that the count below includes those just paid.
    payInvitations(user, call);
    const JsonObject& reward = rewardOf(call, "host");
    JsonObject reply =
        numbers({{"invite_code_count", paidInvitations(user)}, {"max_invite_count", number(reward, "most")}});
    int slot = 0;
    for (const Gift& gift : giftsOf(reward)) {
        const std::string suffix = std::to_string(slot++);
        reply["type" + suffix] = json(gift.kind == REWARD_GEMS ? REWARD_LISTED_GEMS : static_cast<int>(gift.kind));
        reply["serialid" + suffix] = Json(gift.id);
    }
    reply["invite_code"] = Json(user.id);
    reply["message1"] = Json(member<std::string>(reward, "caption"));
    reply["message2"] = Json(member<std::string>(reward, "remark"));
    return withAssets(call, reply);
}

static const CallFamily invitationCalls{
    {"campaign/publish_invite_code", publishCode},
    {"campaign/exect_invite_code", enterCode},
};

}
