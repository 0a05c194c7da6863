#pragma once

#include <cstdint>
#include <picojson.h>

// The mails that the device keeps.
namespace mailboxFile {

// Adds to a request what the server must know to send the mails that are new. Answers how many on the device are
// unread.
int describe(picojson::object& request, int64_t now);

}
