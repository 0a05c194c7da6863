/*
 * Passes an address, subject and body to the platform's mailer.
 */
#pragma once

#include <string>

class MailerLauncher {
public:
    static void launchMailer(const std::string& address, const std::string& subject, const std::string& body);
};
