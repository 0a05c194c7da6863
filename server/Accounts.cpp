/*
 * Keeps the players as rows of one SQLite table, their state as JSON text, and lends them out for
 * the length of a transaction. transact() opens the database at need, begins, runs the caller's
 * work, writes back what has changed, then commits or rolls back. find() and create() put users
 * into m_users, and store() compares them with the texts that were read. The work may keep
 * pointers to users until transact() clears that map, and find(), create() and ids() need the
 * database that transact() has opened.
 */
#include "server/Accounts.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "server/Envelope.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <algorithm>
#include <filesystem>

namespace server {

namespace fs = std::filesystem;

static constexpr int64_t FIRST_ID = 100'000'001;
static constexpr int PATIENCE = 10'000; // milliseconds, for another server's transaction

// Has a type of its own so that findOther() can tell a damaged account from a failure of the
// database.
struct Accounts::Damaged : std::runtime_error {
    using runtime_error::runtime_error;
};

Accounts::Accounts(std::string folder) : m_folder(std::move(folder)) {}

// Defined here because the unique_ptr needs the complete SQLite::Database to delete it, and the
// header only declares that class.
Accounts::~Accounts() = default;

// Whoever can read a device's id can sign as that player, so the accounts are their owner's alone.
void Accounts::open()
{
    // True only when the folder has just been made, so the mode of an existing folder is left
    // alone.
    if (fs::create_directories(m_folder))
        fs::permissions(m_folder, fs::perms::owner_all);
    const std::string file = m_folder + "/accounts.db";
    auto database = std::make_unique<SQLite::Database>(file, SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE, PATIENCE);
    std::error_code error; // of a file that others own and this server may write
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, error);
    if (error)
        engine::log(engine::LogLevel::warning, "server", "the mode of %s stays as it is: %s", file.c_str(),
            error.message().c_str());
    database->exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;"
                   "CREATE TABLE IF NOT EXISTS users (id TEXT PRIMARY KEY, device TEXT NOT NULL, state TEXT NOT NULL)");
    takeOverFiles(*database);
    // Comes last: if a step above throws, m_database stays null and the next transact() tries to
    // open again.
    m_database = std::move(database);
}

// Earlier servers kept each player in a file ID.json.
void Accounts::takeOverFiles(SQLite::Database& database) const
{
    // The listing is copied whole before the loop, because files are renamed in the folder while
    // it runs.
    for (const fs::path& file : std::vector<fs::path>(fs::directory_iterator(m_folder), {})) {
        if (file.extension() != ".json")
            continue;
        const auto fields = parseObject(engine::files::read(file.string()).value_or(""));
        if (!fields || fields->empty())
            continue;
        // A row that is already there wins over the file. The file is renamed only after the
        // insert, so one that was left behind in between is read again at the next opening and
        // ignored.
        SQLite::Statement insert(database, "INSERT OR IGNORE INTO users VALUES (?, ?, ?)");
        insert.bind(1, file.stem().string());
        insert.bind(2, member<std::string>(*fields, "device"));
        insert.bind(3, Json(member<JsonObject>(*fields, "state")).serialize());
        insert.exec();
        std::error_code another; // server has been quicker
        fs::rename(file, fs::path(file).replace_extension(".taken"), another);
    }
}

bool Accounts::transact(const std::function<bool()>& work)
{
    bool hasFailed = false;
    try {
        if (!m_database)
            open();
        // IMMEDIATE takes the write lock before anything is read, so no other server can change a
        // user between find() and store().
        m_database->exec("BEGIN IMMEDIATE");
        if (work()) {
            // If one store() throws, COMMIT is not reached and none of the users is written.
            for (const auto& [id, kept] : m_users)
                store(kept);
            m_database->exec("COMMIT");
        }
    } catch (const std::exception& failure) {
        engine::log(engine::LogLevel::error, "server", "a call has failed: %s", failure.what());
        hasFailed = true;
    }
    // After a COMMIT nothing is open and this fails, which tryExec reports by its result instead
    // of an exception.
    if (m_database)
        m_database->tryExec("ROLLBACK"); // of whatever is still open
    m_users.clear();
    return !hasFailed;
}

void Accounts::store(const Kept& kept)
{
    const std::string state = Json(kept.user.state).serialize();
    if (state == kept.state && kept.user.device == kept.device)
        return;
    // State that nests deeper than parseObject() allows could be written but not read by find().
    // Throwing here keeps the last readable row.
    if (!parseObject(state))
        throw Damaged("the account " + kept.user.id + " could not be read again");
    SQLite::Statement write(*m_database, "REPLACE INTO users VALUES (?, ?, ?)");
    write.bind(1, kept.user.id);
    write.bind(2, kept.user.device);
    write.bind(3, state);
    write.exec();
}

User* Accounts::find(const std::string& id)
{
    // A second search gives the same object, with the changes made so far. The map does not move
    // its entries when others are added.
    if (const auto known = m_users.find(id); known != m_users.end())
        return &known->second.user;
    SQLite::Statement read(*m_database, "SELECT device, state FROM users WHERE id = ?");
    read.bind(1, id);
    if (!read.executeStep())
        return nullptr;
    const std::string device = read.getColumn(0), state = read.getColumn(1);
    std::optional<JsonObject> fields = parseObject(state);
    if (!fields)
        throw Damaged("the account " + id + " is damaged");
    return &(m_users[id] = {{id, device, std::move(*fields)}, device, state}).user;
}

User* Accounts::findOther(const std::string& id)
{
    try {
        return find(id);
    } catch (const Damaged&) {
        return nullptr;
    }
}

User& Accounts::create(const std::string& device)
{
    // Ids are text, so they are cast to compare as numbers. An empty table gives NULL, read as 0,
    // and the first player gets 100000001.
    const int64_t last = m_database->execAndGet("SELECT MAX(CAST(id AS INTEGER)) FROM users").getInt64();
    const std::string id = std::to_string(std::max(last + 1, FIRST_ID));
    Kept& kept = m_users[id] = {{id, device, {}}, {}, {}};
    // Written at once, so that another create() in the same transaction counts this id in its MAX.
    store(kept);
    return kept.user;
}

std::vector<std::string> Accounts::ids()
{
    std::vector<std::string> ids;
    for (SQLite::Statement read(*m_database, "SELECT id FROM users ORDER BY id"); read.executeStep();)
        ids.push_back(read.getColumn(0));
    return ids;
}

}
