#pragma once

#include "records/MailData.h"

#include <cstdint>
#include <picojson.h>
#include <string>
#include <string_view>

// The mails that the device keeps, as the server sent them, the newest first, and the marker after which the server
// sends the next ones. Whether one is read, protected or deleted is known only here. Changes stay in memory until the
// file is written.
class MailStore {
public:
    static constexpr char MAIL_FILENAME[] = "002.bin";

    // Adds to another request what the server must know to count new mails. Answers how many on the device are unread.
    static int describe(picojson::object& request, int64_t now);
    // When the device goes over to another account, whose older mails the marker would hide.
    static void discard();

    bool loadLocalMailData(); // false, and empty, when the file is damaged; a missing one is not
    bool flushLocalMailData() const;
    bool decode(std::string_view file); // keeps the records that are mails
    std::string encode() const;

    picojson::object createPostData() const; // of "load/maillist"
    void receiptLocalMailData(const picojson::object& batch);

    const picojson::array& mails() const { return m_mails; }
    const picojson::object& find(const std::string& mailId) const; // empty when there is none
    int getLocalMailDataMailCount() const { return static_cast<int>(m_mails.size()); }
    int unreadCount() const;
    int unreadCount(int type) const;
    std::string largestMailId() const; // by the number in it; empty when none has one

    void readLocalMailData(const std::string& mailId) { set(mailId, "newmail", 0); }
    void setProtectLocalMailData(const std::string& mailId, bool protect) { set(mailId, "protect", protect); }
    bool getProtectLocalMailData(const std::string& mailId) const;

    // Letters stay, all others go after two weeks.
    static bool hasExpired(const picojson::object& mail, int64_t now);
    // All three answer whether one has gone.
    bool deleteExpirationTarmLocalMailData(int64_t now);
    bool deleteAllReadLocalMailData(int type); // but the protected ones
    bool deleteLocalMailData(const std::string& mailId);

private:
    void set(const std::string& mailId, const char* key, int number);
    template <class Condition>
    bool deleteIf(const Condition& condition);

    picojson::array m_mails;
    std::string m_markerId;
    int64_t m_markerTime = 0; // 0 before the first mail
};
