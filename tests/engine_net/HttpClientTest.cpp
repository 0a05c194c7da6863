/*
 * Drives the HTTP client against servers that run in the test process on loopback ports. The
 * fixture builds requests whose completion is a method of its receiver; sending starts a transfer
 * in the background, and its completion is posted and runs only when the test runs posted work,
 * which adds the response to a list. The client is shared by the whole process, so the fixture
 * stops its transfers and restores its timeout after each test.
 */
#include "engine/net/HttpClient.h"
#include "engine/core/Threads.h"

#include <gmock/gmock.h>
#include <httplib.h>
#include <openssl/x509.h>

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

using namespace engine;
using Method = HttpRequest::Method;

namespace {

// Answers on a loopback port of its own while it lives.
template <class S>
class Serving {
public:
    template <class... A>
    explicit Serving(A... arguments) : server(arguments...),
                                       port(server.bind_to_any_port("127.0.0.1"))
    {
        // A server thread gives up an idle connection after one second, so the join in the
        // destructor does not wait long for one that the client keeps open.
        server.set_keep_alive_timeout(1);
        m_thread = std::thread([this] { server.listen_after_bind(); });
        // Waits until the thread listens, so that neither a request nor the stop() in the
        // destructor comes before the server runs.
        while (!server.is_running())
            std::this_thread::yield();
    }
    ~Serving()
    {
        // stop() makes listen_after_bind return; without it the join would wait forever.
        server.stop();
        m_thread.join();
    }

    // Stands before port, whose initialiser binds this server and so needs it constructed.
    S server;
    const int port;

private:
    std::thread m_thread;
};

// Collects the responses in a list that it holds by reference, so the list has to outlive it. In
// the fixture responses is therefore declared before receiver.
struct Receiver : Object {
    std::vector<Ref<HttpResponse>>& responses;

    explicit Receiver(std::vector<Ref<HttpResponse>>& responses) : responses(responses) {}
    void completed(Node* sender, Object* response)
    {
        EXPECT_EQ(nullptr, sender);
        // Completions run on the same thread as the test, which is why the list needs no lock.
        EXPECT_TRUE(isGlThread());
        responses.emplace_back(as<HttpResponse>(response));
    }
};

struct HttpClientTest : testing::Test {
    std::atomic<int> silent = 0; // requests that "/silent" leaves without an answer
    // Lets the handlers of "/silent" return. Both this and silent are declared before local, so
    // they are still there while the server's destructor waits for handlers that use them.
    std::atomic<bool> ending = false;
    Serving<httplib::Server> local;
    HttpClient& client = HttpClient::shared();
    std::vector<Ref<HttpResponse>> responses;
    Ref<Receiver> receiver = Ref<Receiver>::adopt(new Receiver(responses));

    HttpClientTest()
    {
        // Keeps its server thread busy until the fixture ends or a test sets ending, so the client
        // sees an open connection on which nothing arrives.
        local.server.Get("/silent", [this](const httplib::Request&, httplib::Response&) {
            ++silent;
            while (!ending)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
        });
    }
    ~HttpClientTest() override
    {
        // This comes first, because the server is joined when local is destroyed and would wait
        // forever for handlers still in their loop. Dropping the posted completions after the
        // shutdown keeps them from reaching a list that dies with the fixture.
        ending = true;
        client.shutdown();
        dropPosted();
        client.setReadTimeout(70);
    }

    std::string url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(local.port) + path; }

    Ref<HttpRequest> request(Method method, const std::string& url)
    {
        auto request = Ref<HttpRequest>::adopt(new HttpRequest);
        request->method = method;
        request->url = url;
        request->completed = {receiver.get(), &Receiver::completed};
        return request;
    }

    // Runs frames until all transfers have ended.
    void settle()
    {
        EXPECT_TRUE(settleBackground([] { return 0; }));
        // When the background is quiet the completions are still only posted; without this call
        // responses would stay as it was.
        runPosted();
    }

    // Gives an empty reference unless exactly one response came, so that a lost completion and a
    // doubled one both show in the caller's checks. Responses of earlier requests are cleared
    // first.
    Ref<HttpResponse> fetch(HttpRequest* request)
    {
        responses.clear();
        client.send(request);
        settle();
        return responses.size() == 1 ? responses[0] : Ref<HttpResponse>();
    }
};

// Serves https with a certificate that nobody vouches for.
struct StrangersCertificate {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();

    StrangersCertificate()
    {
        // Valid from now on for 3600 seconds, so its dates give no reason to refuse it.
        X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(
            name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("127.0.0.1"), -1, -1, 0);
        // Subject and issuer are the same name and the certificate's own key signs it, so no
        // authority stands behind it. The signature comes last because it covers the fields set
        // before it.
        X509_set_issuer_name(certificate, name);
        X509_sign(certificate, key, EVP_sha256());
    }
    ~StrangersCertificate()
    {
        X509_free(certificate);
        EVP_PKEY_free(key);
    }
};

}

TEST_F(HttpClientTest, SendsARequestAsItIsAndKeepsTheReplysBytes)
{
    httplib::Request seen;
    // Copies the request before the reply goes out, so seen is complete by the time fetch returns.
    const auto answer = [&](const httplib::Request& request, httplib::Response& response) {
        seen = request;
        response.status = 201;
        // A zero byte followed by one that is not valid UTF-8: the body has to travel by its
        // length and not as a C string or as text.
        response.set_content(std::string("\0\xFF", 2), "application/octet-stream");
    };
    local.server.Get("/a", answer);
    local.server.Post("/a", answer);

    const auto post = request(Method::post, url("/a"));
    // One header has a blank after its colon and the other has none and a value that begins with
    // equals signs; the server has to find the right value for both.
    post->headers = {"Content-Type: application/json; charset=utf-8", "Http-Vantrel-Param:=====0f"};
    post->body = std::string("{\0}", 3);
    // The tag is not looked for on the server. It comes back through response->request, with its
    // special characters as they were.
    post->tag = "load&=%1";
    const auto response = fetch(post);
    ASSERT_TRUE(response);
    EXPECT_TRUE(response->succeeded) << response->error;
    EXPECT_EQ(201, response->status);
    EXPECT_EQ(std::string("\0\xFF", 2), response->body);
    EXPECT_EQ("load&=%1", response->request->tag);
    EXPECT_EQ(post->body, seen.body);
    EXPECT_EQ("application/json; charset=utf-8", seen.get_header_value("Content-Type"));
    EXPECT_EQ("=====0f", seen.get_header_value("Http-Vantrel-Param"));

    // A post without body or headers still states its length, 0, and the client adds no content
    // type of its own.
    EXPECT_TRUE(fetch(request(Method::post, url("/a")))->succeeded);
    EXPECT_EQ("POST", seen.method);
    EXPECT_EQ("0", seen.get_header_value("Content-Length"));
    EXPECT_FALSE(seen.has_header("Content-Type"));

    EXPECT_TRUE(fetch(request(Method::get, url("/a")))->succeeded);
    EXPECT_EQ("GET", seen.method);
}

TEST_F(HttpClientTest, EveryFailureArrivesAsAResponse)
{
    using httplib::Request, httplib::Response, httplib::DataSink;
    // Declared before the server, so that the key and the certificate outlive it.
    const StrangersCertificate stranger;
    const Serving<httplib::SSLServer> secure(stranger.certificate, stranger.key);
    local.server.Get("/broken", [](const Request&, Response& response) { response.status = 500; });
    // Announces 100 bytes, sends 4 and gives up. The status has arrived by then, so the case
    // expects 200 together with an error.
    local.server.Get("/cut", [](const Request&, Response& response) {
        response.set_content_provider(100, "text/plain", [](size_t, size_t, DataSink& sink) {
            sink.write("half", 4);
            return false;
        });
    });
    // Sends a mebibyte at a time for as long as the connection takes it, so the transfer ends only
    // when the client breaks it off.
    local.server.Get("/endless", [](const Request&, Response& response) {
        response.set_chunked_content_provider("text/plain", [](size_t, DataSink& sink) {
            static const std::string block(1 << 20, 'x');
            return sink.write(block.data(), block.size());
        });
    });
    // "/hop/5" passes 4, 3, 2 and 1 and reaches 0 with its fifth redirect, which answers 200.
    // "/hop/6" would need a sixth; the client stops there, and the 302 remains as the status.
    local.server.Get(R"(/hop/(\d+))", [](const Request& request, Response& response) {
        const int hops = std::stoi(request.matches[1]);
        if (hops > 0)
            response.set_redirect("/hop/" + std::to_string(hops - 1));
    });
    local.server.Get(
        "/to-file", [](const Request&, Response& response) { response.set_redirect("file:///etc/hosts"); });
    // The client does not follow a redirect of a post, so the 302 counts as a whole reply: no
    // success, but no error text either.
    local.server.Post("/hop", [](const Request&, Response& response) { response.set_redirect("/hop/0"); });
    // A status of 0 means that no reply was read at all. hasError separates transfers that broke
    // from replies that came whole, so a 404 has no error text although it did not succeed.
    const struct {
        Method method;
        std::string url;
        bool succeeded;
        int status;
        bool hasError;
    } cases[] = {
        {Method::get, url("/hop/5"), true, 200, false},
        {Method::get, url("/hop/6"), false, 302, true},
        {Method::post, url("/hop"), false, 302, false},
        {Method::get, url("/to-file"), false, 302, true},
        {Method::get, url("/none"), false, 404, false},
        {Method::get, url("/broken"), false, 500, false},
        {Method::get, url("/cut"), false, 200, true},
        {Method::get, url("/silent"), false, 0, true},
        {Method::get, url("/endless"), false, 200, true},
        {Method::get, "http://127.0.0.1:1/", false, 0, true},
        {Method::get, "https://127.0.0.1:" + std::to_string(secure.port), false, 0, true},
        {Method::get, "file:///etc/hosts", false, 0, true},
        {Method::get, "", false, 0, true},
    };
    for (const auto& c : cases) {
        // Only "/silent" is meant to run into the timeout, and 0.3 seconds keep that short.
        client.setReadTimeout(c.url == url("/silent") ? 0.3 : 70);
        const auto response = fetch(request(c.method, c.url));
        ASSERT_TRUE(response) << c.url;
        EXPECT_EQ(c.succeeded, response->succeeded) << c.url;
        EXPECT_EQ(c.status, response->status) << c.url;
        EXPECT_EQ(c.hasError, !response->error.empty()) << c.url << ": " << response->error;
    }
}

TEST_F(HttpClientTest, FourTransfersRunAndTheOthersWait)
{
    std::mutex mutex;
    std::condition_variable changed;
    int inside = 0, most = 0, arrived = 0;
    local.server.Get("/", [&](const httplib::Request&, httplib::Response&) {
        std::unique_lock lock(mutex);
        // Counts this handler in before comparing, so most is the largest number that were inside
        // together.
        most = std::max(most, ++inside);
        ++arrived;
        changed.notify_all();
        // The first four hold the door until a fifth had its chance.
        changed.wait_for(lock, std::chrono::seconds(60), [&] { return arrived >= 4; });
        // A fifth transfer that ran beside the first four would arrive within these 50
        // milliseconds and raise most to 5. Once a fifth has arrived the condition stays true, and
        // the later handlers pass without waiting.
        changed.wait_for(lock, std::chrono::milliseconds(50), [&] { return arrived > 4; });
        --inside;
    });
    for (int i = 0; i < 10; ++i)
        client.send(request(Method::get, url("/")));
    settle();
    EXPECT_EQ(10u, responses.size());
    EXPECT_EQ(4, most);
}

TEST_F(HttpClientTest, WhoeverWaitsBehindHeldTransfersHoldsUpNoFrame)
{
    for (int i = 0; i < 5; ++i)
        client.send(request(Method::get, url("/silent")));
    EXPECT_TRUE(settleBackground([this] { return silent.load(); }, 10));
    // The held transfers take all four places, so the fifth request has not reached the server. It
    // gets its turn after ending is set.
    EXPECT_EQ(4, silent);
    ending = true;
    settle();
    EXPECT_EQ(5u, responses.size());
}

TEST_F(HttpClientTest, AReceiverLivesUntilItsCompletionHasRun)
{
    const int before = liveObjects();
    client.send(request(Method::get, url("/none")));
    // A plain pointer, so that looking does not add to the count. With the fixture's own reference
    // gone, the one that is left has to come from the request that was sent.
    const Object* looked = receiver;
    receiver = nullptr;
    EXPECT_TRUE(settleBackground([] { return 0; }));
    EXPECT_EQ(1, Counting::count(looked));
    runPosted();
    ASSERT_EQ(1u, responses.size());
    responses.clear();
    // The receiver was part of the first count and has now gone with its completion, hence one
    // object fewer.
    EXPECT_EQ(before - 1, liveObjects());
}

TEST_F(HttpClientTest, ShutdownDropsWhatRunsAndWaitsAndALaterRequestStartsAnew)
{
    const int before = liveObjects();
    // Six requests give four that run and two that wait, so the shutdown meets both kinds.
    for (int i = 0; i < 6; ++i)
        client.send(request(Method::get, url("/silent")));
    // Makes sure that the four transfers are really under way at the server before they are
    // dropped.
    while (silent < 4)
        std::this_thread::yield();
    client.shutdown();
    // What the requests needed is released when shutdown returns, without a frame in between.
    EXPECT_EQ(before, liveObjects());
    settle();
    EXPECT_TRUE(responses.empty());
    EXPECT_EQ(404, fetch(request(Method::get, url("/none")))->status);
}
