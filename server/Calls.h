#pragma once

#include "server/Accounts.h"
#include "server/Assets.h"
#include "server/World.h"

#include <functional>
#include <initializer_list>
#include <random>
#include <string>

namespace server {

struct Call {
    const JsonObject& body;
    int64_t now; // seconds since 1970
    Accounts& accounts;
    Assets& assets;
    const World& world;
    std::mt19937& random;  // for all that is left to chance, but no secret
    bool tutorial = false; // new players begin with it
    std::string path = {};
};

// Answers one path: changes the user's state and gives the keys of the reply that are its own. "result_code" is 1 when
// it gives none; with any other, nothing of what it has changed is kept. The clock and the counters are added to every
// reply.
using Handler = std::function<JsonObject(User& user, const Call& call)>;
using Calls = std::map<std::string, Handler, std::less<>>;

// The path that makes an account. All others need one.
inline constexpr char SIGN_UP[] = "tool/signup";

// The calls of one family. A file of its own declares them:
//   static const CallFamily bootCalls{{"tool/boot", boot}, ...};
struct CallFamily {
    CallFamily(std::initializer_list<Calls::value_type> calls);
};
const Calls& allCalls();

// Pages of the web site that are written from the world, by their folder. The name in the folder is the id.
using Page = std::string (*)(const World& world, const std::string& id);
using Pages = std::map<std::string, Page, std::less<>>;
struct PageFamily {
    PageFamily(std::initializer_list<Pages::value_type> pages) { all().insert(pages); }
    static Pages& all();
};

JsonObject refusal(int resultCode);
int resultOf(const JsonObject& reply);

// With the list of archives, by which the game sees whether it has to download before it goes on.
JsonObject withAssets(const Call& call, JsonObject reply = {});

// For a path that must not act twice when its reply was lost. A request with the values of the last one under these
// keys, or without keys in its whole body, gets the last answer again as long as the player's box is as that left it.
Handler once(Handler handler, std::vector<std::string> keys = {});

}
