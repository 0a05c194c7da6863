#pragma once

#include "records/GuestUserData.h"

enum MailType { MAIL_NOTICE = 1, MAIL_LETTER = 2, MAIL_REQUEST = 3 };

// One mail of the mailbox.
struct MailData {
    int type = 0; // a MailType
    std::string text;
    int64_t time = 0;
    std::string mailId;
    GuestUserData user; // the sender, when hasSender()
    int newMail = 0;
    int reward = 0;
    int protect = 0;

    bool hasSender() const { return type == MAIL_LETTER || type == MAIL_REQUEST; }
};
