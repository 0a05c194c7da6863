#pragma once

#include "server/Values.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace SQLite {
class Database;
}

namespace server {

// A player as the server knows him.
struct User {
    std::string id;     // nine digits
    std::string device; // UUID of the device that may speak for him
    JsonObject state;   // "savedata", and what each family of calls keeps
};

// All players, in one SQLite file that several servers may share. They are read and changed inside a transaction only.
class Accounts {
public:
    explicit Accounts(std::string folder);
    ~Accounts();

    // What `work` does to the users that it finds is written whole when it answers true, else not at all. False, with
    // nothing written, when it throws or the file cannot be used.
    bool transact(const std::function<bool()>& work);

    // Null when unknown; valid until the transaction ends. Throws when the account is damaged, so that nothing is
    // written over it.
    User* find(const std::string& id);
    User* findOther(const std::string& id); // whom the call is not about: null when he is damaged
    User& create(const std::string& device);
    std::vector<std::string> ids(); // the oldest first

private:
    struct Kept {
        User user;
        std::string device, state; // as they are stored
    };

    struct Damaged;

    void open();
    void takeOverFiles(SQLite::Database& database) const;
    void store(const Kept& kept);

    std::string m_folder;
    std::unique_ptr<SQLite::Database> m_database; // null until it could be opened
    std::map<std::string, Kept> m_users;          // of the running transaction
};

}
