/*
 * Lets the real request client talk to a local server while the stage steps the clock. The fixture
 * signs up first, because the tests need an account the server knows, and Player collects the
 * replies in the order of delivery. One test replays a captured request with single bits changed;
 * the other mixes requests with server troubles at random and then compares replies with what was
 * sent.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/net/HttpClient.h"
#include "framework/QNHttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "server/Server.h"
#include "tests/phone/Device.h"
#include "tests/server/Visit.h"

#include <random>

using namespace engine;

namespace {

struct Player : Object {
    // The references keep the responses alive after the callback has returned.
    std::vector<Ref<HttpResponse>> replies;

    void receive(Node*, Object* response) { replies.emplace_back(as<HttpResponse>(response)); }
    QNHttpClient::Completion completion() { return {this, &Player::receive}; }
};

// The client and the local server, with the stepped clock between them.
class AgainstTheServer : public OnDevice {
protected:
    AgainstTheServer()
    {
        // The server is a member and so already running here. The device id is computed before the
        // sign-up, and the reply's user id is set before any test body sends.
        CONNECT_SERVER_DOMAIN = server.address() + "/";
        stage.setHeld([this] { return server.heldReplies(); });
        QNCommon::calcUUID();
        client->request("tool/signup", {}, player.completion());
        settle();
        QNCommon::setUserId(QNHttpResponseData(player.replies.at(0)).getUserID());
        // Leaves the tests an empty list, so their first reply has index 0.
        player.replies.clear();
    }

    void settle() { stage.frames(2); }

    // Another reply for those that wait to be overtaken.
    void overtake()
    {
        clientOf(server).Get("/none");
        stage.frames();
    }

    server::Server server{{roots.folder + "server", roots.folder + "files"}};
    QNHttpClient* client = QNHttpClient::sharedQNHttpClient();
    Player player;
};

}

TEST_F(AgainstTheServer, ARequestAlteredByOneByteIsRefused)
{
    // Static, so that the lambda below can store the request without a capture.
    static Ref<HttpRequest> sent;
    HttpClient::shared().setSender([](HttpRequest* request) { sent = request; });
    client->request("tool/boot", {{"invoker_type", json::value(0)}}, {});
    HttpClient::shared().setSender(nullptr);
    sent->completed = player.completion();

    const auto resultCode = [&] {
        player.replies.clear();
        HttpClient::shared().send(sent);
        settle();
        const HttpResponse* const reply = player.replies.at(0);
        // A reply that failed altogether counts as 0, so both kinds of refusal differ from 1.
        return reply->succeeded ? QNHttpResponseData(player.replies[0]).getResultCode() : 0;
    };
    EXPECT_EQ(1, resultCode());
    std::vector<std::string*> texts{&sent->body};
    for (std::string& line : sent->headers) {
        if (line.starts_with("Http-Vantrel"))
            texts.push_back(&line);
    }
    for (std::string* text : texts) {
        for (char& byte : *text) {
            // Flips the lowest bit, so '0' becomes '1', and the same step afterwards restores it.
            // The pointers lead into the request itself.
            byte ^= 1;
            EXPECT_NE(1, resultCode()) << *text;
            byte ^= 1;
        }
    }
    // Accepted once more: the refusals came from the changed bytes, and all of them were put back.
    EXPECT_EQ(1, resultCode());
    sent = nullptr;
}

TEST_F(AgainstTheServer, EveryRequestIsAnsweredOnceAndInOrderWhateverTheServerDoes)
{
    server.answer("test/echo", [](server::User&, const server::Call& call) {
        return server::JsonObject{{"number", call.body.at("number")}};
    });
    std::mt19937 random(1);
    const auto draw = [&](int count) { return static_cast<int>(random() % count); };
    int sent = 0;
    for (int step = 0; step < 3000; ++step) {
        // Five of twelve draws send, two release, and the other five each cause one kind of
        // trouble.
        switch (draw(12)) {
        case 0:
            server.hold("test/echo");
            break;
        case 1:
            server.reorder("test/echo");
            break;
        case 2:
            server.delay("test/echo", draw(100) / 100.0);
            break;
        case 3:
            server.cut("test/echo");
            break;
        case 4:
            server.fail("test/echo");
            break;
        case 5:
        case 6:
            server.release("test/echo");
            overtake();
            break;
        default:
            // Only an accepted request raises the count, so a refused number is used again and the
            // numbers have no gaps. Number and reply index must therefore agree.
            sent += client->request("test/echo", {{"number", json::value(sent)}}, player.completion());
        }
        stage.frames();
    }
    while (server.heldReplies() > 0) {
        server.release("test/echo");
        // Lets delays, which are below one, run out before the overtaking reply.
        stage.seconds(1);
        overtake();
    }
    settle();

    // Fatal on a mismatch, because the loop below indexes the replies up to this count.
    ASSERT_EQ(sent, static_cast<int>(player.replies.size()));
    EXPECT_GT(sent, 300);
    for (int i = 0; i < sent; ++i) {
        const bool arrived = player.replies[i]->succeeded;
        EXPECT_EQ(arrived ? i : -1, QNHttpResponseData(player.replies[i]).getIntegerObject("number", -1));
    }
}
