#include "server/friend/Invitations.h"

#include "server/Values.h"
#include "server/friend/Mail.h"
#include "server/friend/People.h"

namespace server {

// In the host's state, by the newcomer's id: 1 once the host has been paid for him.
static constexpr char INVITED[] = "invited";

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

void acceptInvitation(User& newcomer, User& host, const Call& call)
{
    sendReward(newcomer, call, "newcomer");
    part(host.state, INVITED).emplace(newcomer.id, json(0));
}

void payInvitations(User& host, const Call& call)
{
    for (auto& [id, paid] : part(host.state, INVITED)) {
        if (paid == json(1) || paidInvitations(host) >= number(rewardOf(call, "host"), "most") || !findPerson(call, id))
            continue;
        paid = json(1);
        sendReward(host, call, "host");
    }
}

static JsonObject publishCode(User& user, const Call& call)
{
    static constexpr int SHOWN_GEMS = 6; // the page's number for them

    payInvitations(user, call);
    const JsonObject& reward = rewardOf(call, "host");
    JsonObject reply =
        numbers({{"invite_code_count", paidInvitations(user)}, {"max_invite_count", number(reward, "most")}});
    int slot = 0;
    for (const Gift& gift : giftsOf(reward)) {
        const std::string suffix = std::to_string(slot++);
        reply["type" + suffix] = json(gift.kind == GiftKind::gems ? SHOWN_GEMS : static_cast<int>(gift.kind));
        reply["serialid" + suffix] = Json(gift.id);
    }
    reply["invite_code"] = Json(user.id);
    reply["message1"] = Json(member<std::string>(reward, "caption"));
    reply["message2"] = Json(member<std::string>(reward, "remark"));
    reply["assetsList"] = Json(call.assets.list());
    return reply;
}

static const CallFamily invitationCalls{{"campaign/publish_invite_code", publishCode}};

}
