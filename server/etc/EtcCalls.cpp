/*
 * Serves small calls around the account: the player's name, his inquiry code, his gems and serial
 * codes. The handlers check the request first and refuse it before they write to the user's state.
 * A serial code is entered in that state before its reward is given, and redeemOnce() decides
 * whether a repeated request may be answered again.
 */
#include "engine/core/Text.h"
#include "protocol/AccountStates.h"
#include "protocol/Limits.h"
#include "protocol/ResultCodes.h"
#include "server/Calls.h"
#include "server/Player.h"
#include "server/etc/Secrets.h"
#include "server/friend/Mail.h"
#include "server/gacha/Gacha.h"

namespace server {

// In the user's state. The second has the campaign of each serial code that he has entered.
static constexpr char INQUIRY_CODE[] = "inquirycode", ENTERED_CODES[] = "serialcodes";

// The name without what no name may hold; the same when it is fine.
static std::string allowedName(const std::string& name)
{
    static constexpr std::string_view FORBIDDEN[] = {"=", "<", ">", "運営", "公式"};
    // Decoded first, so that the length limit counts characters rather than bytes and can't cut
    // one in half.
    std::u32string characters = engine::utf8::decode(name);
    std::erase_if(characters, [](char32_t c) { return c < U' ' || c == 0x7F || c == 0xFFFD; });
    std::string allowed = engine::utf8::encode(characters.substr(0, LONGEST_NAME));
    for (const std::string_view word : FORBIDDEN) {
        // Searches from the start after each removal, since the rest may close up into the same
        // word: "公公式式" first becomes "公式" and then nothing.
        for (size_t at; (at = allowed.find(word)) != std::string::npos;)
            allowed.erase(at, word.size());
    }
    return allowed;
}

static JsonObject changeName(User& user, const Call& call)
{
    const std::string &name = member<std::string>(call.body, "name"), allowed = allowedName(name);
    // A name is stored just as it was sent or not at all; the cleaned one is only offered in the
    // reply. The empty name needs its own test, as cleaning leaves it unchanged.
    if (name.empty() || name != allowed) {
        JsonObject reply = refusal(RESULT_FORBIDDEN_NAME);
        reply["checked"] = Json(allowed);
        return reply;
    }
    Player(user, call).block("player")["name"] = Json(name);
    return {};
}

static JsonObject inquiryCode(User& user, const Call& call)
{
    return withAssets(call, {{"code", Json(member<std::string>(user.state, INQUIRY_CODE))}});
}

// An empty one takes it back.
static JsonObject setInquiryCode(User& user, const Call& call)
{
    const std::string& code = member<std::string>(call.body, "code");
    if (!code.empty() && !isWellFormedSecret(code))
        return refusal(RESULT_WRONG_PASSWORD_FORM);
    user.state[INQUIRY_CODE] = Json(code);
    return withAssets(call);
}

static JsonObject gems(User& user, const Call& call)
{
    const int64_t all = Player(user, call).get("stone");
    // Bought gems can't exceed what is left: with 50 bought and 30 remaining, the reply says 30
    // bought and 0 free.
    const int64_t bought = std::min(all, number(user.state, BOUGHT_GEMS));
    return withAssets(call, numbers({{"stone", bought}, {"fstone", all - bought}}));
}

static JsonObject redeem(User& user, const Call& call)
{
    std::string code = member<std::string>(call.body, "serial_code");
    // Lets the player type small letters. The letter is taken as unsigned, because toupper() is
    // undefined for negative values.
    std::ranges::transform(code, code.begin(), [](unsigned char letter) { return std::toupper(letter); });
    const JsonObject& row = call.world.row("serial_code", code);
    if (row.empty())
        return refusal(RESULT_UNKNOWN_SERIAL_CODE);
    JsonObject& entered = part(user.state, ENTERED_CODES);
    if (entered.contains(code))
        return refusal(RESULT_SERIAL_CODE_USED);
    // Another code of the same campaign is refused as well, which is why the campaign is stored
    // beside each code.
    if (std::ranges::count(entered, row.at("campaign"), &JsonObject::value_type::second) > 0)
        return refusal(RESULT_CODE_USED);
    entered[code] = row.at("campaign");

    // A row without draws sends its gifts by mail; otherwise the player gets draws and the new
    // gacha layout.
    if (number(row, "draws") == 0) {
        sendNotice(user, call.now, member<std::string>(row, "text"), giftsOf(row));
        return numbers({{"type", CODE_FOR_PRESENT}});
    }
    JsonObject reply = numbers({{"type", CODE_FOR_GACHA}});
    grantSerialDraws(user, number(row, "draws"));
    gachaLayout(reply, user, call);
    return reply;
}

// Only the "entry_id" tells a repeat after a lost reply from a player who types his code a second time.
static JsonObject redeemOnce(User& user, const Call& call)
{
    static const Handler repeatable = once(redeem, {"serial_code", "entry_id"});
    // Without the id the call goes straight to redeem(), which refuses a code that has already
    // been entered.
    return call.body.contains("entry_id") ? repeatable(user, call) : redeem(user, call);
}

static const CallFamily etcCalls{
    {"update/namechange", changeName},
    {"inquiry/get", inquiryCode},
    {"inquiry/add", setInquiryCode},
    {"load/stonedata", gems},
    {"campaign/campaign_present", redeemOnce},
};

}
