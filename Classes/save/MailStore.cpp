/*
 * Keeps the mails in memory as JSON records and saves them as one JSON document with its bytes
 * inverted. A session loads the file, asks the server for mails after the marker with
 * createPostData, merges the answer with receiptLocalMailData and then has to flush, or the
 * changes are lost. The id and time of the marker travel together, and a time of 0 means that
 * there is none. Records pass isMail on their way in, so the other methods can rely on an id, a
 * time and a known type.
 */
#include "save/MailStore.h"

#include "common/Json.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <charconv>

using namespace engine;

// ---- The file

static std::string path()
{
    return files::writableDirectory() + MailStore::MAIL_FILENAME;
}

// Its own inverse, so encode and decode share it: '{' is 0x7B, becomes 0x84 and turns back into
// 0x7B.
static std::string inverted(std::string bytes)
{
    for (char& byte : bytes)
        byte = static_cast<char>(~byte);
    return bytes;
}

// Letters and requests need a sender in "user", notices do not. The id must not be empty, while
// the text may be.
static bool isMail(const picojson::value& record)
{
    const picojson::object& mail = json::object(record);
    const int type = json::integer(mail, "type");
    const bool hasSender = (type == MAIL_LETTER || type == MAIL_REQUEST) && !json::object(mail, "user").empty();
    return (type == MAIL_NOTICE || hasSender) && !json::text(mail, "mail_id").empty()
           && json::find(mail, "time").is<double>() && json::find(mail, "text").is<std::string>();
}

bool MailStore::loadLocalMailData()
{
    const std::optional<Bytes> file = files::read(path());
    return !file || decode(*file);
}

bool MailStore::flushLocalMailData() const
{
    return files::write(path(), encode());
}

void MailStore::discard()
{
    files::remove(path());
}

// Starts from an empty store, so a failure leaves neither old mails nor an old marker. A bad
// record is dropped alone and does not spoil the rest of the file.
bool MailStore::decode(std::string_view file)
{
    *this = {};
    const std::optional<picojson::value> parsed = json::parse(inverted(std::string(file)));
    if (!parsed || !parsed->is<picojson::object>())
        return false;
    const picojson::object& document = json::object(*parsed);
    std::ranges::copy_if(json::array(document, "maillist"), std::back_inserter(m_mails), isMail);
    m_markerId = json::text(document, "mail_id");
    m_markerTime = std::max<int64_t>(json::integer64(document, "receive_time"), 0);
    return true;
}

std::string MailStore::encode() const
{
    picojson::object document{{"maillist", picojson::value(m_mails)}, {"version", json::value(1)}};
    if (m_markerTime > 0) {
        document["mail_id"] = json::value(m_markerId);
        document["receive_time"] = json::value(m_markerTime);
    }
    return inverted(picojson::value(document).serialize());
}

// ---- New mails

picojson::object MailStore::createPostData() const
{
    // With three places free the server is asked for 3 mails; with none left the count is -1
    // rather than 0 or less.
    const int room = MOST_MAILS - getLocalMailDataMailCount();
    picojson::object body{{"count", json::value(room > 0 ? room : -1)}};
    if (m_markerTime > 0) {
        body["mail_id"] = json::value(m_markerId);
        body["receive_time"] = json::value(m_markerTime);
    }
    return body;
}

// Works on its own copy from the file, so changes that another MailStore has not flushed are not
// seen. Expired mails are dropped from the copy first, so that they neither take up room nor count
// as unread; the file itself stays as it is. Without a readable file the request is left alone.
// The merge keeps keys that the request already has.
int MailStore::describe(picojson::object& request, int64_t now)
{
    MailStore store;
    const std::optional<Bytes> file = files::read(path());
    if (!file || !store.decode(*file))
        return 0;
    store.deleteExpirationTarmLocalMailData(now);
    request.merge(store.createPostData());
    return store.unreadCount();
}

void MailStore::receiptLocalMailData(const picojson::object& batch)
{
    // A full store takes nothing and leaves the marker where it was, so the next request still
    // asks from the same point.
    if (getLocalMailDataMailCount() >= MOST_MAILS)
        return;
    int64_t newest = 0;
    // Goes from the last place to "0000" and inserts at the front, so place 0 ends up first: 0002,
    // 0001, 0000 become 0000, 0001, 0002.
    for (int place = static_cast<int>(batch.size()) - 1; place >= 0; --place) {
        const picojson::value& record = json::find(batch, format("%04d", place));
        if (!isMail(record))
            continue;
        const std::string& id = json::text(json::object(record), "mail_id");
        if (find(id).empty())
            m_mails.insert(m_mails.begin(), record);
        // A mail that is already here still moves the marker. On equal times the lower place wins,
        // because it comes later in this loop.
        if (const int64_t time = json::integer64(json::object(record), "time"); time >= newest) {
            m_markerTime = newest = time;
            m_markerId = id;
        }
    }
}

// ---- What it holds

const picojson::object& MailStore::find(const std::string& mailId) const
{
    // Static, because a reference to it is returned. A reference to a real mail is good only until
    // mails are inserted or deleted.
    static const picojson::object NONE;
    for (const picojson::value& record : m_mails) {
        if (json::text(json::object(record), "mail_id") == mailId)
            return json::object(record);
    }
    return NONE;
}

int MailStore::unreadCount() const
{
    return unreadCount(MAIL_NOTICE) + unreadCount(MAIL_LETTER) + unreadCount(MAIL_REQUEST);
}

int MailStore::unreadCount(int type) const
{
    return static_cast<int>(std::ranges::count_if(m_mails, [=](const picojson::value& record) {
        const picojson::object& mail = json::object(record);
        return json::integer(mail, "type") == type && json::integer(mail, "newmail") != 0;
    }));
}

// Tries each start in turn until a number can be read: "ab12c7" fails at 'a' and 'b' and gives 12.
static std::optional<int64_t> firstNumberIn(std::string_view id)
{
    for (int64_t number = 0; !id.empty(); id.remove_prefix(1)) {
        if (std::from_chars(id.data(), id.data() + id.size(), number).ec == std::errc())
            return number;
    }
    return std::nullopt;
}

std::string MailStore::largestMailId() const
{
    std::string largestId;
    int64_t largest = 0;
    for (const picojson::value& record : m_mails) {
        const std::string& id = json::text(json::object(record), "mail_id");
        // Compared as numbers, since as text "m9" would beat "m10".
        if (const std::optional<int64_t> number = firstNumberIn(id); number && *number >= largest) {
            largest = *number;
            largestId = id;
        }
    }
    return largestId;
}

bool MailStore::getProtectLocalMailData(const std::string& mailId) const
{
    return json::integer(find(mailId), "protect") != 0;
}

void MailStore::set(const std::string& mailId, const char* key, int number)
{
    for (picojson::value& record : m_mails) {
        if (json::text(json::object(record), "mail_id") == mailId)
            record.get<picojson::object>()[key] = json::value(number);
    }
}

// ---- Deleting

bool MailStore::hasExpired(const picojson::object& mail, int64_t now)
{
    const int64_t came = json::integer64(mail, "time");
    // A mail dated after now goes as well, and so does one that is exactly MAIL_KEPT old.
    return json::integer(mail, "type") != MAIL_LETTER && (came > now || came <= now - MAIL_KEPT);
}

template <class Condition>
bool MailStore::deleteIf(const Condition& condition)
{
    return std::erase_if(m_mails, [&](const picojson::value& record) { return condition(json::object(record)); }) > 0;
}

bool MailStore::deleteExpirationTarmLocalMailData(int64_t now)
{
    return deleteIf([=](const picojson::object& mail) { return hasExpired(mail, now); });
}

bool MailStore::deleteAllReadLocalMailData(int type)
{
    return deleteIf([=](const picojson::object& mail) {
        return json::integer(mail, "type") == type && json::integer(mail, "newmail") == 0
               && json::integer(mail, "protect") == 0;
    });
}

bool MailStore::deleteLocalMailData(const std::string& mailId)
{
    return deleteIf([&](const picojson::object& mail) { return json::text(mail, "mail_id") == mailId; });
}
