#pragma once

#include "server/Calls.h"

#include <memory>
#include <optional>
#include <string>

namespace server {

// The game server of one machine, for playing and testing. It listens on the loopback interface only.
//
// A call is a POST of one JSON object to its path, signed in the header lines; the reply is one JSON object. A path
// that is no call is a file below the files folder, for GET and POST alike. Accounts live in the state folder. Calls
// run one at a time, each as one transaction that is written before the reply goes out: whole, or not at all when the
// call is refused or cannot be written, and then the reply says so.
class Server {
public:
    struct Options {
        std::string state, files; // folders
        int port = 0;             // 0: a free one
        std::string world = {};   // the file of the world's tables
        bool tutorial = false;    // new players begin with it, not past it
        unsigned seed = 0;        // of its draws; 0: different each time
    };

    explicit Server(const Options& options);
    ~Server();
    void stop(); // for good: held replies are dropped, no handler runs any more

    int port() const;            // 0 when the wanted one is taken, or the world's file holds none
    std::string address() const; // HOST:PORT

    // Stands at this time from now on; until then it goes by the process's clock.
    void setTime(int64_t milliseconds);
    // In place of the path's own answer, or as a new one.
    void answer(const std::string& path, Handler handler);
    // Runs a handler for this account as a call would, without a request. Nothing when it is refused or fails.
    std::optional<JsonObject> act(const std::string& userId, const Handler& handler, const JsonObject& body = {});

    // Switches for tests. Each acts on one reply, the next of that path; several wait in line. All but fail() and
    // refuse() let the call do its work first.
    // Until release(). When the game must have given it up, the connection ends.
    void hold(const std::string& path);
    void release(const std::string& path); // its oldest held reply
    void reorder(const std::string& path); // goes out in the frame after the next other reply
    void delay(const std::string& path, double seconds);
    void cut(const std::string& path); // half the reply, then the connection ends
    void fail(const std::string& path, int status = 500);
    void refuse(const std::string& path, int resultCode);
    // A bad connection from now on: of a hundred replies, so many fail, are cut or come late. 0 ends it.
    void loseReplies(int percent);

    // Replies that wait for something that the game's frames or the test must bring first.
    int heldReplies() const;

private:
    struct State;
    std::unique_ptr<State> m_state;
};

}
