// An account moves to another device with a code, which holds the user's id, and a password that the player chose.
#include "protocol/AccountStates.h"
#include "protocol/ResultCodes.h"
#include "server/Calls.h"
#include "server/Envelope.h"
#include "server/boot/Devices.h"
#include "server/etc/Secrets.h"

#include <array>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace server {

// In the user's state.
static constexpr char FLAG[] = "transition", TRANSFER[] = "transfer";
static constexpr char CODE[] = "serial_code", SALT[] = "salt", PASSWORD[] = "password", USED[] = "used";
// transfer() cuts the user's id off the front of the code by this length, so ids must be exactly
// this long.
static constexpr size_t ID_DIGITS = 9;

// Takes two characters of the digest for each random byte: 3 bytes give the 6 that follow the id
// in a code.
static std::string randomDigits(size_t bytes)
{
    std::string random(bytes, '\0');
    RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), static_cast<int>(bytes));
    return digest("SHA1", random).substr(0, 2 * bytes);
}

// Passwords are kept so that nobody can read them.
static std::string scrambled(const std::string& password, const std::string& salt)
{
    // Part of what is stored: with another count, passwords saved earlier would no longer match.
    static constexpr int ROUNDS = 100'000;
    std::array<unsigned char, 32> key;
    PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
        reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()), ROUNDS, EVP_sha256(),
        static_cast<int>(key.size()), key.data());
    return digest("SHA1", {reinterpret_cast<const char*>(key.data()), key.size()});
}

// Asking again gives the same code until it has been used. A new code starts from an empty object,
// so the old password, salt and used mark go with the old code.
static JsonObject publishCode(User& user, const Call& call)
{
    JsonObject& transfer = part(user.state, TRANSFER);
    if (!transfer.contains(CODE) || transfer.contains(USED)) {
        transfer = {};
        transfer[CODE] = Json(user.id + randomDigits(3));
    }
    return withAssets(call, {{CODE, transfer.at(CODE)}, {PASSWORD, Json("")}});
}

static JsonObject savePassword(User& user, const Call& call)
{
    JsonObject& transfer = part(user.state, TRANSFER);
    const std::string& password = member<std::string>(call.body, PASSWORD);
    if (!transfer.contains(CODE) || transfer.at(CODE) != Json(member<std::string>(call.body, CODE)))
        return refusal(RESULT_WRONG_CODE);
    if (!isWellFormedSecret(password))
        return refusal(RESULT_WRONG_PASSWORD_FORM);
    // A fresh salt with each save, kept beside the result because transfer() needs it to repeat
    // the computation.
    const std::string salt = randomDigits(16);
    transfer[SALT] = Json(salt);
    transfer[PASSWORD] = Json(scrambled(password, salt));
    return withAssets(call);
}

// The device gives up the account that it came with for the other one.
static JsonObject transfer(User& user, const Call& call)
{
    // The caller's account only lends its device id; the account to move is found through the
    // first 9 characters of the code.
    const std::string& code = member<std::string>(call.body, CODE);
    User* const moved = call.accounts.find(code.substr(0, ID_DIGITS));
    if (!moved)
        return refusal(RESULT_WRONG_CODE);
    JsonObject& transfer = part(moved->state, TRANSFER);
    const std::string& kept = member<std::string>(transfer, PASSWORD);
    const std::string given = scrambled(member<std::string>(call.body, PASSWORD), member<std::string>(transfer, SALT));
    // Code and password count once, but the device that used them may not have heard of it.
    const bool isUsed = transfer.contains(USED) && moved->device != user.device;
    // An account without a saved password is refused here, whatever was sent. The sizes must be
    // equal before CRYPTO_memcmp, which reads the same length from both; its time does not tell
    // how many characters matched.
    if (kept.empty() || isUsed || member<std::string>(transfer, CODE) != code || kept.size() != given.size()
        || CRYPTO_memcmp(kept.data(), given.data(), kept.size()) != 0) {
        return refusal(RESULT_WRONG_CODE);
    }
    transfer[USED] = json(1);
    part(moved->state, FORMER_DEVICES)[moved->device] = json(call.now);
    // A new id still waiting belongs to the device left behind and would go on speaking for this
    // account.
    moved->state.erase(NEXT_DEVICE);
    moved->device = user.device;
    // Stays until settle() resets it; flag() reports it to the game.
    moved->state[FLAG] = json(CLEAN_UP_PENDING);
    return {{"usrId", Json(moved->id)}};
}

static JsonObject flag(User& user, const Call&)
{
    return {{"transition_flg", json(number(user.state, FLAG))}};
}

static JsonObject settle(User& user, const Call&)
{
    user.state[FLAG] = json(NOTHING_PENDING);
    return {};
}

// ---- A device gets a new id

static JsonObject checkDevice(User& user, const Call&)
{
    // The waiting id is asked about first, since saveDevice() leaves MAY_RENEW in place and both
    // can be there at once.
    const DeviceIdStatus status = user.state.contains(NEXT_DEVICE) ? DEVICE_ID_CONFIRMS
                                  : user.state.contains(MAY_RENEW) ? DEVICE_ID_RENEWS
                                                                   : DEVICE_ID_STAYS;
    return {{"uuid_status", json(status)}};
}

// The new id only waits here, and a second save replaces it; user.device changes in
// confirmDevice().
static JsonObject saveDevice(User& user, const Call& call)
{
    const std::string& device = member<std::string>(call.body, "new_uuid");
    if (device.empty())
        return refusal(RESULT_BAD_REQUEST);
    user.state[NEXT_DEVICE] = Json(device);
    return {};
}

// A device that never heard that its new id was saved confirms the old one.
static JsonObject confirmDevice(User& user, const Call& call)
{
    const std::string& device = member<std::string>(call.body, "new_uuid");
    // Without the check for empty, a missing id would equal a missing NEXT_DEVICE, which also
    // reads as empty.
    if (device.empty() || (device != user.device && device != member<std::string>(user.state, NEXT_DEVICE)))
        return refusal(RESULT_BAD_REQUEST);
    // exchange() returns the former id, so this is true only when the device really changed. After
    // confirming the old id MAY_RENEW stays, and checkDevice() offers the renewal again.
    if (std::exchange(user.device, device) != device)
        user.state.erase(MAY_RENEW);
    // Goes in both cases, or checkDevice() would keep asking for a confirmation.
    user.state.erase(NEXT_DEVICE);
    return {};
}

static const CallFamily transferCalls{
    {"tool/publishserialcode", publishCode},
    {"load/savetransitionpassword", savePassword},
    {"load/exectransition", transfer},
    {"load/exectransition_delete", settle},
    {"tool/get_transitionflg", flag},
    {"tool/update_transitionflg", settle},
    {"auth/check", checkDevice},
    {"auth/save", saveDevice},
    {"auth/finish", confirmDevice},
};

}
