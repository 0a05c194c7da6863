#pragma once

#include "protocol/Calendar.h"

enum MailType { MAIL_NOTICE = 1, MAIL_LETTER = 2, MAIL_REQUEST = 3 };

inline constexpr int64_t MAIL_KEPT = 14 * DAY; // but for letters, which their reader deletes
inline constexpr int MOST_MAILS = 200;         // on a device
inline constexpr int LONGEST_LETTER = 198;     // characters; the game adds a line end
