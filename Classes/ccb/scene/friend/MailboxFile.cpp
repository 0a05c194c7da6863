/*
 * Reads the mailbox stored on the device and summarises it for a server request: where the last
 * fetch stood, how much room is left, and, as the return value, how many live mails are unread.
 * Nothing is written back.
 */
#include "ccb/scene/friend/MailboxFile.h"

#include "common/Json.h"
#include "engine/io/Files.h"

#include <optional>

using namespace engine;

static constexpr char FILE_NAME[] = "002.bin";
static constexpr int MOST_MAILS = 200;

// Every byte is stored inverted.
static std::optional<picojson::value> readFile()
{
    std::optional<Bytes> bytes = files::read(files::writableDirectory() + FILE_NAME);
    if (!bytes)
        return std::nullopt;
    for (char& byte : *bytes)
        byte = static_cast<char>(~byte);
    return json::parse(*bytes);
}

// Mails of friends stay, all others go after two weeks.
static bool isLive(const picojson::object& mail, int64_t now)
{
    static constexpr int FROM_FRIEND = 2;
    static constexpr int64_t KEPT = 14 * 24 * 3600;

    // Times are in seconds. A mail from someone else lives for 1209600 seconds, the last one
    // excluded, and one dated after now does not count as live.
    const int64_t came = json::integer64(mail, "time");
    return json::integer(mail, "type") == FROM_FRIEND || (came <= now && now < came + KEPT);
}

int mailboxFile::describe(picojson::object& request, int64_t now)
{
    const std::optional<picojson::value> file = readFile();
    // Without a readable file the request stays untouched, with no count in it.
    if (!file)
        return 0;
    const picojson::object& mailbox = json::object(*file);
    for (const char* key : {"mail_id", "receive_time"}) {
        if (json::has(mailbox, key))
            request[key] = json::find(mailbox, key);
    }
    int live = 0, unread = 0;
    for (const picojson::value& entry : json::array(mailbox, "maillist")) {
        const picojson::object& mail = json::object(entry);
        if (!isLive(mail, now))
            continue;
        ++live;
        unread += json::integer(mail, "newmail") != 0;
    }
    // Only live mails use up room: 30 of them leave 170. A full mailbox sends -1, not 0.
    request["count"] = json::value(live < MOST_MAILS ? MOST_MAILS - live : -1);
    return unread;
}
