#include "engine/net/HttpClient.h"

#include "engine/core/Threads.h"

#include <curl/curl.h>

#include <chrono>
#include <csignal>
#include <deque>
#include <list>
#include <mutex>
#include <thread>
#include <utility>

namespace engine {

namespace {

    using SteadyClock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;

    constexpr size_t MOST_TRANSFERS = 4;
    constexpr size_t LARGEST_BODY = 64 << 20;
    constexpr long MOST_REDIRECTS = 5;

    // One request on its way. Whoever it keeps alive is released on the GL thread.
    struct Transfer {
        Ref<HttpResponse> response = Ref<HttpResponse>::adopt(new HttpResponse);
        Ref<Object> receiver;
        Seconds connectTimeout, readTimeout;

        CURL* handle = nullptr;
        curl_slist* headers = nullptr;
        char error[CURL_ERROR_SIZE] = "";
        curl_off_t moved = 0; // bytes in both directions
        SteadyClock::time_point lastMove;

        ~Transfer() { release(); }
        void prepare();
        void finish(CURLcode result);
        void release();

        static size_t receive(const char* bytes, size_t, size_t count, Transfer* self);
        static int watch(Transfer* self, curl_off_t, curl_off_t received, curl_off_t, curl_off_t sent);
    };

    void Transfer::prepare()
    {
        const HttpRequest& request = *response->request;
        for (const std::string& line : request.headers)
            headers = curl_slist_append(headers, line.c_str());
        // A name alone keeps the library from adding a line of its own; the request's line still counts.
        for (const char* name : {"Content-Type:", "Expect:"})
            headers = curl_slist_append(headers, name);

        handle = curl_easy_init();
        curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
        curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
        curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_PROXY, ""); // Not what the shell's environment names.
        curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(connectTimeout.count() * 1000));
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L); // A slow name look-up must not hold up the end.
        curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, error);
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
        curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(handle, CURLOPT_XFERINFOFUNCTION, watch);
        curl_easy_setopt(handle, CURLOPT_XFERINFODATA, this);
        if (request.method == HttpRequest::Method::post) {
            curl_easy_setopt(handle, CURLOPT_POST, 1L);
            curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
            curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        } else {
            curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
            curl_easy_setopt(handle, CURLOPT_MAXREDIRS, MOST_REDIRECTS);
        }
    }

    // Anything but `count` ends the transfer.
    size_t Transfer::receive(const char* bytes, size_t, size_t count, Transfer* self)
    {
        Bytes& body = self->response->body;
        if (body.size() + count > LARGEST_BODY)
            return 0;
        body.append(bytes, count);
        return count;
    }

    // Called at least ten times a second. Anything but 0 ends the transfer.
    int Transfer::watch(Transfer* self, curl_off_t, curl_off_t received, curl_off_t, curl_off_t sent)
    {
        curl_off_t connected = 0; // microseconds from the start; the connect time-out counts until then
        curl_easy_getinfo(self->handle, CURLINFO_PRETRANSFER_TIME_T, &connected);
        const SteadyClock::time_point now = SteadyClock::now();
        if (!connected || received + sent != self->moved) {
            self->moved = received + sent;
            self->lastMove = now;
        }
        return now - self->lastMove > self->readTimeout;
    }

    void Transfer::finish(CURLcode result)
    {
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        response->status = static_cast<int>(status);
        response->succeeded = result == CURLE_OK && status >= 200 && status <= 299;
        if (result == CURLE_ABORTED_BY_CALLBACK)
            response->error = "the server went silent";
        else if (result != CURLE_OK)
            response->error = *error ? error : curl_easy_strerror(result);
        release();
    }

    void Transfer::release()
    {
        curl_easy_cleanup(std::exchange(handle, nullptr));
        curl_slist_free_all(std::exchange(headers, nullptr));
    }

}

// Runs all transfers on one thread.
struct HttpClient::Worker {
    std::mutex mutex;
    std::deque<std::unique_ptr<Transfer>> waiting;
    // One for each transfer that can run. The others are no work yet: when all that run wait for a frame, so do they.
    std::list<BackgroundJob> jobs;
    bool ending = false;
    CURLM* transfers = nullptr; // null until the thread is ready

    std::vector<std::unique_ptr<Transfer>> running; // the thread's own
    std::thread thread{&Worker::run, this};

    ~Worker();
    void add(std::unique_ptr<Transfer> transfer);
    void wake();

    void run();
    bool startWaiting();
    bool finishDone();
};

HttpClient::Worker::~Worker()
{
    {
        const std::lock_guard lock(mutex);
        ending = true;
        wake();
    }
    thread.join();
    for (const auto& transfer : running)
        curl_multi_remove_handle(transfers, transfer->handle);
    running.clear();
    curl_multi_cleanup(transfers);
}

void HttpClient::Worker::add(std::unique_ptr<Transfer> transfer)
{
    const std::lock_guard lock(mutex);
    waiting.push_back(std::move(transfer));
    if (jobs.size() < MOST_TRANSFERS)
        jobs.emplace_back();
    wake();
}

void HttpClient::Worker::wake()
{
    if (transfers)
        curl_multi_wakeup(transfers);
}

void HttpClient::Worker::run()
{
    // A server that hangs up is an error to report, not a signal that ends the program.
    sigset_t hangUp;
    sigemptyset(&hangUp);
    sigaddset(&hangUp, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &hangUp, nullptr);

    curl_global_init(CURL_GLOBAL_DEFAULT);
    {
        const std::lock_guard lock(mutex);
        transfers = curl_multi_init();
    }
    while (startWaiting()) {
        int active = 0;
        curl_multi_perform(transfers, &active);
        if (!finishDone())
            curl_multi_poll(transfers, nullptr, 0, running.empty() ? 60'000 : 100, nullptr);
    }
}

// False when the client shuts down.
bool HttpClient::Worker::startWaiting()
{
    const std::lock_guard lock(mutex);
    while (running.size() < MOST_TRANSFERS && !waiting.empty()) {
        running.push_back(std::move(waiting.front()));
        waiting.pop_front();
        running.back()->prepare();
        curl_multi_add_handle(transfers, running.back()->handle);
    }
    return !ending;
}

// Hands finished transfers to the GL thread. True when there were any, so that others can start.
bool HttpClient::Worker::finishDone()
{
    bool any = false;
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(transfers, &left)) {
        CURL* handle = message->easy_handle;
        const CURLcode result = message->data.result;
        const auto place = std::find_if(
            running.begin(), running.end(), [&](const auto& transfer) { return transfer->handle == handle; });
        std::shared_ptr<Transfer> transfer = std::move(*place);
        running.erase(place);
        curl_multi_remove_handle(transfers, handle);
        transfer->finish(result);

        post([transfer = std::move(transfer)] {
            const Ref<HttpResponse> response = transfer->response;
            response->request->completed(nullptr, response);
        });
        // The job ends when the completion is in the mail, not when it has run, or is the next transfer's.
        const std::lock_guard lock(mutex);
        if (running.size() + waiting.size() < jobs.size())
            jobs.pop_back();
        any = true;
    }
    return any;
}

HttpClient::HttpClient() = default;
HttpClient::~HttpClient() = default;

HttpClient& HttpClient::shared()
{
    static HttpClient client;
    return client;
}

void HttpClient::setConnectTimeout(double seconds)
{
    m_connectTimeout = seconds;
}

void HttpClient::setReadTimeout(double seconds)
{
    m_readTimeout = seconds;
}

void HttpClient::send(HttpRequest* request)
{
    checkGlThread();
    if (m_send) {
        m_send(request);
        return;
    }
    auto transfer = std::make_unique<Transfer>();
    transfer->response->request = request;
    transfer->receiver = request->completed.target();
    transfer->connectTimeout = Seconds(m_connectTimeout);
    transfer->readTimeout = Seconds(m_readTimeout);
    if (!m_worker)
        m_worker = std::make_unique<Worker>();
    m_worker->add(std::move(transfer));
}

void HttpClient::setSender(void (*send)(HttpRequest* request))
{
    m_send = send;
}

void HttpClient::shutdown()
{
    m_worker.reset();
}

}
