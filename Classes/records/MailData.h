#pragma once

#include "protocol/Mail.h"
#include "records/GuestUserData.h"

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
