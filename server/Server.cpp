/*
 * Runs the game's server on a local port within the process and lets a test disturb its replies. A
 * worker brings each request to serve, which takes the trouble planned for its path, answers it
 * with a handler or a file under callMutex, and then waits without that lock until the reply is
 * due. run puts each handler into a transaction of the accounts and completes its reply; act goes
 * the same way without HTTP. replyMutex guards troubles and waiting replies apart from the calls,
 * so that a held reply does not stop other calls.
 */
#include "server/Server.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "protocol/ResultCodes.h"
#include "server/Envelope.h"
#include "server/Player.h"
#include "server/boot/Devices.h"
#include "server/home/LoginBonus.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <httplib.h>
#include <list>
#include <mutex>
#include <thread>
#include <utility>

namespace server {

using engine::LogLevel;

// Only programs on the same machine can reach this address.
static constexpr char LOOPBACK[] = "127.0.0.1";
// Sixteen replies held at once leave no worker for another request.
static constexpr size_t WORKERS = 16;  // a held reply keeps its own
static constexpr time_t PATIENCE = 60; // seconds until a request has arrived; a busy machine takes its time
static constexpr size_t LARGEST_REQUEST = 4 << 20;
static constexpr int STATUS_NOT_FOUND = 404, STATUS_LENGTH_REQUIRED = 411, STATUS_NO_SUCH_RANGE = 416,
                     STATUS_SERVER_ERROR = 500;
static constexpr int64_t LONGEST_HOLD = 70'000; // milliseconds; the game waits no longer either

// What a test makes of one reply.
struct Trouble {
    // With failed and refused the path's own handler does not run. With the others it does, and
    // its changes stay although the reply comes late, broken or not at all.
    enum Kind { none, held, reordered, delayed, cut, failed, refused } kind = none;
    int number = 0; // milliseconds, status or result code
};

// Replies without a trouble pass through this list too, but they are due at once.
struct WaitingReply {
    std::string path;
    Trouble trouble;
    int64_t since;
    bool released = false;
    int64_t overtaken = 0; // when another reply went out
};

struct Server::State {
    // A seed of 0 takes one from the machine, so the draws differ from run to run; any other seed
    // repeats them.
    explicit State(const Options& options)
        : options(options),
          accounts(options.state),
          assets(options.files + "/assets"),
          world(options.world),
          random(options.seed ? options.seed : std::random_device{}())
    {}

    // Stays the first member, since lossRandom below is initialised from it.
    const Options options;
    int port = 0;
    httplib::Server http;
    std::thread thread;
    // Atomic because setTime writes it without a lock while workers read it.
    std::atomic<int64_t> time{0}; // milliseconds; 0: the process's clock

    std::mutex callMutex; // guards what follows; a call holds it while it works
    Accounts accounts;
    Assets assets;
    const World world;
    std::mt19937 random;
    Calls calls = allCalls();

    mutable std::mutex replyMutex; // guards what follows
    std::condition_variable changed;
    std::map<std::string, std::deque<Trouble>> troubles; // by path, none of them empty
    std::list<WaitingReply> waiting;
    int lossPercent = 0;
    std::mt19937 lossRandom{options.seed}; // its own, so that losses change no draw
    bool ending = false;

    int64_t now() const { return time ? time.load() : engine::clock().wallMilliseconds(); }

    bool listen();
    void serve(const httplib::Request& request, httplib::Response& response);
    void serveCall(const Handler& handler, const httplib::Request& request, httplib::Response& response);
    void serveFile(const std::string& path, httplib::Response& response) const;
    // Nothing when the accounts could not be read or written.
    std::optional<JsonObject> run(
        const Handler& handler, const std::string& path, const JsonObject& body, const std::function<User*()>& speaker);

    Trouble takeTrouble(const std::string& path);
    void add(const std::string& path, Trouble::Kind kind, int number = 0);
    bool isDue(const WaitingReply& reply) const;
    bool waitUntilDue(const std::string& path, Trouble trouble);
    void replySent();
};

// The library's limit only knows the length that a request names, not what is sent in pieces or unpacked, nor the reply
// to one that asks for the same range of a file a thousand times. The game sends none of these.
static httplib::Server::HandlerResponse refuseUnmeasured(const httplib::Request& request, httplib::Response& response)
{
    const bool hasNoBody = request.method == "GET" || request.method == "HEAD";
    const bool isMeasured = request.has_header("Content-Length") && !request.has_header("Transfer-Encoding")
                            && !request.has_header("Content-Encoding");
    // Handled ends the request here with nothing but this status; neither a call nor a file is
    // looked for.
    if (request.has_header("Range"))
        response.status = STATUS_NO_SUCH_RANGE;
    else if (!hasNoBody && !isMeasured)
        response.status = STATUS_LENGTH_REQUIRED;
    else
        return httplib::Server::HandlerResponse::Unhandled;
    return httplib::Server::HandlerResponse::Handled;
}

bool Server::State::listen()
{
    // The library takes ownership of the pool and deletes it.
    http.new_task_queue = [] { return new httplib::ThreadPool(WORKERS); };
    http.set_keep_alive_max_count(1); // so that no idle connection keeps a worker
    http.set_keep_alive_timeout(PATIENCE);
    http.set_read_timeout(PATIENCE);
    http.set_tcp_nodelay(true);
    http.set_payload_max_length(LARGEST_REQUEST);
    http.set_pre_routing_handler(refuseUnmeasured);
    // The library's own options would let two servers share a port.
    http.set_socket_options([](socket_t socket) {
        // Lets a restarted server take its port again while old connections on it are still
        // running out.
        const int on = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    });
    // The handler keeps a pointer to this State, so the State may only go once stop has joined the
    // thread.
    const auto handler = [this](const httplib::Request& request, httplib::Response& response) {
        serve(request, response);
        replySent();
    };
    http.Get(".*", handler).Post(".*", handler);

    // Port 0 takes any free one. A failed bind leaves port at 0 or below, which the test after it
    // catches.
    if (options.port == 0)
        port = http.bind_to_any_port(LOOPBACK);
    else if (http.bind_to_port(LOOPBACK, options.port))
        port = options.port;
    if (port <= 0)
        return false;
    thread = std::thread([this] { http.listen_after_bind(); });
    // The library's stop does nothing to a server that is not running yet, and joining the thread
    // would then never end.
    while (!http.is_running())
        std::this_thread::yield();
    return true;
}

// ---- Requests

// Half the body, then nothing more: the client sees the connection end.
static void cutShort(httplib::Response& response)
{
    const std::string body = std::exchange(response.body, {});
    const std::string type = response.get_header_value("Content-Type");
    // The provider sets the type again, and the headers can hold one name twice.
    response.headers.erase("Content-Type");
    // The length is one more than the body, so that even an empty one arrives incomplete: of 10
    // bytes it announces 11, sends 5 and then ends. The body is captured by value because the
    // provider runs after this function has returned.
    response.set_content_provider(body.size() + 1, type, [body](size_t, size_t, httplib::DataSink& sink) {
        sink.write(body.data(), body.size() / 2);
        return false;
    });
}

void Server::State::serve(const httplib::Request& request, httplib::Response& response)
{
    const std::string path = request.path.substr(1);
    // Each trouble meets one request and is used up by it, even when that request is refused.
    const Trouble trouble = takeTrouble(path);
    if (trouble.kind == Trouble::failed) {
        response.status = trouble.number;
        return;
    }
    // This refusal has to go through serveCall: the sender must be known, and run notes in his
    // account that he may bring a new device id. The other refusals are sent without looking at
    // the sender.
    if (trouble.kind == Trouble::refused && trouble.number == RESULT_NEW_DEVICE_ID) {
        const std::lock_guard lock(callMutex);
        serveCall([](User&, const Call&) { return refusal(RESULT_NEW_DEVICE_ID); }, request, response);
        return;
    }
    if (trouble.kind == Trouble::refused) {
        response.set_content(Json(refusal(trouble.number)).serialize(), "application/json");
        return;
    }

    {
        // The lock ends with this block, before the wait below; a held reply would otherwise stop
        // every other call.
        const std::lock_guard lock(callMutex);
        const auto handler = calls.find(path);
        // A GET for the path of a call is looked up as a file.
        if (handler != calls.end() && request.method == "POST")
            serveCall(handler->second, request, response);
        else
            serveFile(path, response);
    }
    if (trouble.kind == Trouble::cut || !waitUntilDue(path, trouble))
        cutShort(response);
}

// Who speaks, once the signature has been found right. A device without an account gets one at its sign-up; one
// whose account has moved away is nobody, and is told why.
static User* authenticate(const httplib::Request& request, Accounts& accounts, bool& hasMoved)
{
    const std::string id = request.get_header_value("Http-Vantrel-Id");
    // Put together as the client has signed it, with the host it named and the raw target with its
    // query.
    const std::string url = "http://" + request.get_header_value("Host") + request.target;
    const std::string given = request.get_header_value("Http-Vantrel-Param");

    // An id that can be unscrambled is a device's and not an account's. It is good for the sign-up
    // alone, and its signature has no account id in it.
    if (const std::optional<std::string> device = unscramble(id)) {
        const bool right = !device->empty() && given == "=====" + signature(*device, url, request.body, "");
        return right && request.path.substr(1) == SIGN_UP ? &accounts.create(*device) : nullptr;
    }
    User* const user = accounts.find(id);
    if (!user)
        return nullptr;
    const auto hasSigned = [&](const std::string& device) {
        return !device.empty() && given == "=====" + signature(device, url, request.body, id);
    };
    if (!hasSigned(user->device) && !hasSigned(member<std::string>(user->state, NEXT_DEVICE))) {
        // The keys of FORMER_DEVICES are the devices. A match only sets the flag; the sender still
        // counts as nobody.
        hasMoved = std::ranges::any_of(
            member<JsonObject>(user->state, FORMER_DEVICES), hasSigned, &JsonObject::value_type::first);
        return nullptr;
    }
    if (!request.has_header("Http-Vantrel-Rid"))
        return user;
    // The signature does not cover this line, so it counts only when it was asked for.
    const auto device = unscramble(request.get_header_value("Http-Vantrel-Rid"));
    // The erasure comes last, so that a request which fails an earlier test does not use up the
    // permission. It erases nothing when there is none, and the request is refused.
    if (!device || device->empty() || request.path != "/load" || !user->state.erase(MAY_RENEW))
        return nullptr;
    user->device = *device;
    user->state.erase(NEXT_DEVICE); // which is older
    return user;
}

std::optional<JsonObject> Server::State::run(
    const Handler& handler, const std::string& path, const JsonObject& body, const std::function<User*()>& speaker)
{
    // Calls count in seconds, the server in milliseconds.
    const Call call{body, now() / 1000, accounts, assets, world, random, options.tutorial, path};
    // This stays the reply when speaker finds nobody.
    JsonObject reply = refusal(RESULT_NOT_AUTHENTIC);
    std::string userId;
    const auto answer = [&] {
        User* const user = speaker();
        if (!user)
            return false;
        // The id is kept and not the pointer, as refuse looks the account up again in a
        // transaction of its own.
        userId = user->id;
        reply = handler(*user, call);
        endLoginNews(*user, call);
        // The counters come after the handler, so that they show what it has spent or refilled.
        tellCounters(reply, *user, call.now);
        return resultOf(reply) == RESULT_SUCCESS;
    };
    // A refusal tells the counters as they have stayed.
    const auto refuse = [&] {
        User* const user = accounts.find(userId);
        // Noted in the second transaction, because the first one ended with a refusal.
        // authenticate uses this mark up at the next "load".
        if (user && resultOf(reply) == RESULT_NEW_DEVICE_ID)
            user->state[MAY_RENEW] = json(1);
        if (user)
            tellCounters(reply, *user, call.now);
        return true;
    };
    // transact tells whether the accounts could be read and written, not what answer returned; the
    // reply's code shows whether the call was refused.
    if (!accounts.transact(answer) || (resultOf(reply) != RESULT_SUCCESS && !accounts.transact(refuse)))
        return std::nullopt;
    // emplace adds only what is missing, so a refusal keeps its own code.
    reply.emplace("result_code", json(RESULT_SUCCESS));
    reply.emplace("servertime", json(call.now));
    return reply;
}

void Server::State::serveCall(const Handler& handler, const httplib::Request& request, httplib::Response& response)
{
    // Still empty when run builds its Call; readBodyAndAnswer fills it just before the handler
    // starts.
    JsonObject body;
    // Only once its sender is known: a stranger's takes no time.
    const Handler readBodyAndAnswer = [&](User& user, const Call& call) {
        auto read = parseObject(request.body, DEEPEST_REQUEST);
        if (!read)
            return refusal(RESULT_BAD_REQUEST);
        body = std::move(*read);
        return handler(user, call);
    };
    bool hasMoved = false;
    const auto speaker = [&] { return authenticate(request, accounts, hasMoved); };
    auto reply = run(readBodyAndAnswer, request.path.substr(1), body, speaker);
    // No handler has run in this case, so only the code of the refusal has to change.
    if (reply && hasMoved)
        (*reply)["result_code"] = json(RESULT_MOVED_AWAY);
    if (reply)
        response.set_content(Json(*reply).serialize(), "application/json");
    else
        response.status = STATUS_SERVER_ERROR;
}

// Looks for a part of the assets first, then for a page made by code, then for a file. The caller
// holds callMutex, which guards the assets.
void Server::State::serveFile(const std::string& path, httplib::Response& response) const
{
    if (const auto part = assets.part(path)) {
        response.set_content(*part, "application/zip");
        return;
    }
    // Resolves the dots before anything is looked up: "a/../b/x" becomes "b/x", and what leads out
    // of the folder still begins with "..".
    const std::filesystem::path inside = std::filesystem::path(path).lexically_normal();
    // The folder chooses the page, and the last part of the path is handed to it.
    if (const auto page = PageFamily::all().find(inside.parent_path().string()); page != PageFamily::all().end()) {
        response.set_content(page->second(world, inside.filename()), "text/html; charset=utf-8");
        return;
    }
    // An absolute path has to be caught as well, because joining it to a folder would drop the
    // folder. The test for empty comes first, since an empty path has no first part to look at.
    const bool leaves = inside.empty() || inside.is_absolute() || *inside.begin() == "..";
    std::filesystem::path file = options.files / inside;
    // For "news/17" without such a file this gives "news/index.html". With the error code a failed
    // look does not throw.
    if (std::error_code error; !is_regular_file(file, error))
        file = file.parent_path() / "index.html"; // the folder's page answers for every id in it
    const auto bytes = leaves ? std::nullopt : engine::files::read(file.string());
    if (!bytes) {
        response.status = STATUS_NOT_FOUND;
        return;
    }
    // The extension has its dot, which substr takes off: ".css" gives "text/css".
    const std::string kind = file.extension();
    const bool isText = kind == ".html" || kind == ".css";
    response.set_content(*bytes, isText ? "text/" + kind.substr(1) + "; charset=utf-8" : "application/octet-stream");
}

// ---- Troubles

void Server::State::add(const std::string& path, Trouble::Kind kind, int number)
{
    const std::lock_guard lock(replyMutex);
    // Several troubles for one path wait in line and meet its next requests in that order.
    troubles[path].push_back({kind, number});
}

Trouble Server::State::takeTrouble(const std::string& path)
{
    static constexpr Trouble LOSSES[] = {
        {Trouble::failed, STATUS_SERVER_ERROR}, {Trouble::cut}, {Trouble::delayed, 3'000}};

    const std::lock_guard lock(replyMutex);
    const auto line = troubles.find(path);
    // Chance losses only meet paths without a planned trouble. At 30 percent the numbers 0 to 29
    // of 0 to 99 lose the reply, and a second draw picks the way. cmp_less compares the unsigned
    // draw with the signed percentage by value.
    if (line == troubles.end())
        return std::cmp_less(lossRandom() % 100, lossPercent) ? LOSSES[lossRandom() % std::size(LOSSES)] : Trouble{};
    const Trouble trouble = line->second.front();
    line->second.pop_front();
    // An empty line must go, because front above relies on finding something in it.
    if (line->second.empty())
        troubles.erase(line);
    return trouble;
}

// The caller holds replyMutex.
bool Server::State::isDue(const WaitingReply& reply) const
{
    switch (reply.trouble.kind) {
    case Trouble::held:
        return reply.released || now() >= reply.since + LONGEST_HOLD;
    case Trouble::reordered:
        // The moment must have passed, not just come: replySent notes it before the library sends
        // the other reply.
        return reply.overtaken && now() > reply.overtaken;
    case Trouble::delayed:
        return now() >= reply.since + reply.trouble.number;
    default:
        return true;
    }
}

// False when the connection shall end instead.
bool Server::State::waitUntilDue(const std::string& path, Trouble trouble)
{
    std::unique_lock lock(replyMutex);
    // Other replies come and go during the wait, and a list keeps this iterator valid all the
    // while.
    const auto reply = waiting.insert(waiting.end(), {path, trouble, now()});
    // The clock steps without a word, so the wait looks again soon.
    while (!ending && !isDue(*reply))
        changed.wait_for(lock, std::chrono::milliseconds(1));
    // Read before the entry is erased. A held reply that nobody released within LONGEST_HOLD ends
    // its connection.
    const bool isLost = trouble.kind == Trouble::held && !reply->released;
    waiting.erase(reply);
    return !ending && !isLost;
}

// The reply that calls this has left the list already, so it does not overtake itself. Only the
// first reply to go out sets the moment.
void Server::State::replySent()
{
    const std::lock_guard lock(replyMutex);
    for (WaitingReply& reply : waiting) {
        if (!reply.overtaken)
            reply.overtaken = now();
    }
}

// ---- The server

Server::Server(const Options& options) : m_state(std::make_unique<State>(options))
{
    // An account that is made without the world stays without its first cards.
    if (!options.world.empty() && m_state->world.isEmpty())
        return;
    if (!m_state->listen()) {
        // The library can leave a negative number here; 0 is how port tells that nothing listens.
        m_state->port = 0;
        engine::log(LogLevel::error, "server", "port %d cannot be used", options.port);
    }
}

Server::~Server()
{
    stop();
}

// May be called twice, as the destructor calls it too: the second time there is no thread left to
// join.
void Server::stop()
{
    {
        const std::lock_guard lock(m_state->replyMutex);
        // Set under the lock so that no waiting reply misses it between its test and its wait.
        // Waiting replies have to end first, since the library waits for its workers before the
        // thread can be joined.
        m_state->ending = true;
    }
    m_state->changed.notify_all();
    m_state->http.stop();
    if (m_state->thread.joinable())
        m_state->thread.join();
}

int Server::port() const
{
    return m_state->port;
}

std::string Server::address() const
{
    return std::string(LOOPBACK) + ":" + std::to_string(port());
}

// 0 goes back to the process's clock. Waiting replies notice the change by themselves, as they
// look again every millisecond.
void Server::setTime(int64_t milliseconds)
{
    m_state->time = milliseconds;
}

void Server::answer(const std::string& path, Handler handler)
{
    const std::lock_guard lock(m_state->callMutex);
    m_state->calls[path] = std::move(handler);
}

// Not to be called from within a handler, because callMutex is held there already and cannot be
// locked twice. No signature is asked for, and a refusal comes back as nothing, just like a
// failure of the accounts.
std::optional<JsonObject> Server::act(const std::string& userId, const Handler& handler, const JsonObject& body)
{
    const std::lock_guard lock(m_state->callMutex);
    auto reply = m_state->run(handler, {}, body, [&] { return m_state->accounts.find(userId); });
    return reply && resultOf(*reply) == RESULT_SUCCESS ? reply : std::nullopt;
}

void Server::hold(const std::string& path)
{
    m_state->add(path, Trouble::held);
}

void Server::release(const std::string& path)
{
    const std::lock_guard lock(m_state->replyMutex);
    // Lets go the oldest held reply of the path, one for each call. When none is waiting yet,
    // nothing is remembered for later.
    for (WaitingReply& reply : m_state->waiting) {
        if (reply.path == path && reply.trouble.kind == Trouble::held && !reply.released) {
            reply.released = true;
            break;
        }
    }
}

void Server::reorder(const std::string& path)
{
    m_state->add(path, Trouble::reordered);
}

void Server::delay(const std::string& path, double seconds)
{
    // 1.5 seconds become 1500 milliseconds; what is smaller than one is cut off.
    m_state->add(path, Trouble::delayed, static_cast<int>(seconds * 1000));
}

void Server::cut(const std::string& path)
{
    m_state->add(path, Trouble::cut);
}

void Server::fail(const std::string& path, int status)
{
    m_state->add(path, Trouble::failed, status);
}

void Server::refuse(const std::string& path, int resultCode)
{
    m_state->add(path, Trouble::refused, resultCode);
}

void Server::loseReplies(int percent)
{
    const std::lock_guard lock(m_state->replyMutex);
    m_state->lossPercent = percent;
}

int Server::heldReplies() const
{
    const std::lock_guard lock(m_state->replyMutex);
    // Counts whatever is not due yet, so delayed and reordered replies as well as held ones.
    const auto isHeld = [&](const WaitingReply& reply) { return !m_state->isDue(reply); };
    return static_cast<int>(std::count_if(m_state->waiting.begin(), m_state->waiting.end(), isHeld));
}

}
