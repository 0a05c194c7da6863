#pragma once

#include "protocol/Mail.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Gifts.h"

#include <vector>

namespace server {

// A mail from the operator to any user of the transaction. He has its gifts when he opens it, within two weeks. The
// game shows the text's first twelve characters as its title, and lines of up to nineteen.
void sendNotice(User& to, int64_t now, const std::string& text, const std::vector<Gift>& gifts = {});
void sendLetter(User& to, int64_t now, const std::string& fromId, const std::string& text);
void sendFriendRequest(User& to, int64_t now, const std::string& fromId);

// What the badges show: new friends, and the mails that the request's device has yet to fetch.
JsonObject newCounts(User& user, const Call& call);

// ---- For the calls of the mailbox

// By id, which grows with time and has always as many digits: "type", "time", "text", and "from" or "gifts" and
// "taken". They stay for two weeks, so that a device that has lost them can fetch them again.
JsonObject& mailsOf(User& user, int64_t now);
// The game drops its copies of mails that lie ahead of the clock. Once that has gone back, what waits there comes anew.
void repostMailsAhead(User& user, int64_t now);
std::vector<Gift> giftsIn(const JsonObject& mail);
// The ids of those that came after the request's "mail_id", the oldest first.
std::vector<std::string> undelivered(User& user, const Call& call);

}
