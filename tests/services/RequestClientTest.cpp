/*
 * Tests the request client against a fake network whose waiting requests are answered by hand, in
 * whatever order a test likes. The client must still hand replies to their receivers in the order
 * of sending, hold a limited number of requests, and replace a request answered with code 49 by a
 * reload under a new device id. Single cases come first; then thousands of seeded random runs
 * check the same rules through one Witness for each request.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/java/Java.h"
#include "framework/QNHttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "tests/phone/Device.h"
#include "tests/phone/Network.h"

#include <map>
#include <random>

using namespace engine;
using testing::ElementsAre;

namespace {

struct Requester : Object {
    std::vector<std::string> replies; // "tag body"

    void receive(Node*, Object* object)
    {
        const auto* const response = as<HttpResponse>(object);
        // The tag tells which request was answered, which matters when a reload has taken the
        // place of the original.
        replies.push_back(response->request->tag + " " + response->body);
    }
    QNHttpClient::Completion completion() { return {this, &Requester::receive}; }
};

struct RequestClient : OnDevice {
    Network network;
    QNHttpClient* client = QNHttpClient::sharedQNHttpClient();
    Requester first, second;
};

// Cuts the name off as a prefix, so the constants passed in must reach right up to the value. A
// missing header gives "", the same as an empty one.
std::string headerOf(const HttpRequest* request, const std::string& name)
{
    for (const std::string& line : request->headers) {
        if (line.starts_with(name))
            return line.substr(name.size());
    }
    return "";
}

}

TEST_F(RequestClient, SignsWithTheAccountOrHidesTheDevice)
{
    QNCommon::setUUID("uuid-1");
    // The caller's version is overwritten in the body, while its usrId stays as long as there is
    // no account. With an account, as in the second request, usrId is overwritten too.
    client->request("tool/signup", {{"version", json::value(9)}, {"usrId", json::value(9)}, {"a", json::value(1)}}, {});
    QNCommon::setUserId("123456789");
    client->request("tool/boot", {{"usrId", json::value(9)}}, {});

    const HttpRequest* const signUp = Network::waiting[0];
    EXPECT_EQ("http://" + CONNECT_SERVER_DOMAIN + "tool/signup", signUp->url);
    EXPECT_EQ(R"({"a":1,"usrId":9,"version":"1.2.10"})", signUp->body);
    // Without an account this header carries the device id in encoded form; with one it carries
    // the plain user id.
    EXPECT_EQ("uuid-1", QNCommon::decode(headerOf(signUp, HTTP_VANTREL_ID)));
    EXPECT_EQ("2", headerOf(signUp, HTTP_VANTREL_DEVICE));
    // The signature covers the address, the device id, the user id, which is empty before sign-up,
    // and the body.
    EXPECT_EQ(
        QNHttpClient::calcSha1Parameter(signUp->url, "uuid-1", "", signUp->body), headerOf(signUp, HTTP_VANTREL_PARAM));

    const HttpRequest* const boot = Network::waiting[1];
    EXPECT_EQ(R"({"usrId":"123456789","version":"1.2.10"})", boot->body);
    EXPECT_EQ("123456789", headerOf(boot, HTTP_VANTREL_ID));
}

TEST_F(RequestClient, DeliversInTheOrderOfSending)
{
    for (const char* api : {"a", "b", "c"})
        EXPECT_TRUE(client->request(api, {}, first.completion()));
    // A plain GET takes one of the four places as well.
    EXPECT_TRUE(client->requestUrlGet("http://h/d", "tool/resource", first.completion()));
    EXPECT_FALSE(client->request("e", {}, first.completion())) << "four are the most";

    // An answered request leaves the waiting list and those behind it move up. After D and C, only
    // a and b wait; A leaves b at place 0, and its answer sets free c and d, which were held back.
    Network::answer(3, "D");
    Network::answer(2, "C");
    EXPECT_THAT(first.replies, ElementsAre());
    Network::answer(0, "A");
    EXPECT_THAT(first.replies, ElementsAre("a A"));
    Network::answer(0, "B");
    EXPECT_THAT(first.replies, ElementsAre("a A", "b B", "c C", "tool/resource D"));
}

TEST_F(RequestClient, CancelledRequestsReachNobodyAndKeepTheirPlaceUntilTheirTurn)
{
    client->requestUrlGet("http://h/a", "a", first.completion());
    client->request("b", {}, second.completion());
    client->request("c", {}, first.completion());
    EXPECT_TRUE(client->isRequestUrl("http://h/a"));
    // Takes a and c from their receiver, yet both keep their places: d is the fourth and e is
    // refused.
    client->clearTargetRequestQueue(&first);
    EXPECT_FALSE(client->isRequestUrl("http://h/a"));
    EXPECT_TRUE(client->request("d", {}, second.completion()));
    EXPECT_FALSE(client->request("e", {}, second.completion()));

    // B is held until the cancelled a is answered, and D until c is. The places shift with each
    // answer: after B the list is a, c, d, and after A it is c, d.
    Network::answer(1, "B");
    Network::answer(0, "A");
    Network::answer(1, "D");
    Network::answer(0, "C");
    EXPECT_THAT(first.replies, ElementsAre());
    EXPECT_THAT(second.replies, ElementsAre("b B", "d D"));
}

TEST_F(RequestClient, ReloadsWithANewDeviceIdWhenTheServerAsksForIt)
{
    QNCommon::setUserId("123456789");
    QNCommon::setUUID("old");
    client->request("gacha/exec", {}, first.completion());
    client->request("box/sell", {}, second.completion());
    // Held at first, since gacha/exec was sent earlier. The 49 ends that wait at once, although
    // the reload is still out.
    Network::answer(1, "held");
    Network::answer(0, R"({"result_code":49})");
    EXPECT_THAT(second.replies, ElementsAre("box/sell held")) << "nothing waits for the reload";

    const HttpRequest* const load = Network::waiting[0];
    EXPECT_EQ(R"({"cmd":["savedata","temporarysavedata"],"usrId":"123456789","version":"1.2.10"})", load->body);
    EXPECT_NE("old", QNCommon::getUUID());
    // The new id travels encoded in its own header, while the signature is still made with the old
    // one.
    EXPECT_EQ(QNCommon::getUUID(), QNCommon::decode(headerOf(load, HTTP_VANTREL_RID)));
    EXPECT_EQ(
        QNHttpClient::calcSha1Parameter(load->url, "old", "123456789", load->body), headerOf(load, HTTP_VANTREL_PARAM));
    Network::answer(0, "loaded");
    // The reload's reply goes to the receiver of the request it replaced, under the tag "load".
    EXPECT_THAT(first.replies, ElementsAre("load loaded"));
}

TEST_F(RequestClient, NeverHasTwoNewDeviceIdsOnTheirWay)
{
    QNCommon::setUserId("123456789");
    QNCommon::setUUID("old");
    client->request("gacha/exec", {}, first.completion());
    client->request("box/sell", {}, second.completion());
    Network::answer(0, R"({"result_code":49})");
    Network::answer(0, R"({"result_code":49})");
    // Both requests were answered with 49, but only the first reload is out; the second waits for
    // its result.
    ASSERT_EQ(1u, Network::waiting.size());
    const std::string renewed = QNCommon::getUUID();

    Network::answer(0, R"({"result_code":1})");
    // The second reload carries no new id, and the id renewed by the first one stays.
    EXPECT_EQ("", headerOf(Network::waiting.at(0), HTTP_VANTREL_RID));
    Network::answer(0, "loaded");
    EXPECT_THAT(second.replies, ElementsAre("load loaded"));
    EXPECT_EQ(renewed, QNCommon::getUUID());
}

// ---- Any order, any trouble

namespace {

// Sends one request and checks what comes back: its own reply, or that of the reload that took its place.
struct Witness : Object {
    const int number;
    // Shared by all witnesses of a run, so each can tell whether a later request was served before
    // it.
    int& last; // number that got its own reply
    bool accepted = false, cancelled = false, reloaded = false;
    int replies = 0;

    Witness(int number, int& last) : number(number), last(last) {}
    void receive(Node*, Object* object)
    {
        const auto* const response = as<HttpResponse>(object);
        EXPECT_FALSE(cancelled) << number;
        EXPECT_EQ(reloaded ? "load" : "api", response->request->tag) << number;
        // A reload's body has no "n", so answerAny() answers it with "-1".
        EXPECT_EQ(reloaded ? "-1" : std::to_string(number), response->body);
        // Reloads are left out of the order check because later requests may be served before
        // them.
        if (!reloaded) {
            EXPECT_GT(number, last) << "overtaken";
            last = number;
        }
        ++replies;
    }
};

// A run of requests against a network that answers late, in any order, with failures and with calls for a new device.
class RandomRun {
public:
    explicit RandomRun(unsigned seed, SteppedClock& clock) : m_random(seed), m_clock(clock) {}

    void run()
    {
        for (int step = 0; step < 60; ++step) {
            // Two steps in three leave the clock alone; the others move it by 0 to 99.999.
            m_clock.step(draw(3) ? 0 : 0.001 * draw(100'000)); // many things happen in one millisecond
            act(draw(20));
        }
        // Loops until nothing waits instead of counting, because an answer can cause a reload that
        // waits in turn.
        while (!Network::waiting.empty())
            answerAny();
        for (const auto& witness : m_witnesses)
            EXPECT_EQ(witness->accepted && !witness->cancelled ? 1 : 0, witness->replies) << witness->number;
        checkRoom();
    }

private:
    int draw(int count) { return static_cast<int>(m_random() % count); }

    // Of twenty kinds, nine send and nine answer, so the queue both fills and drains. One cancels
    // a single receiver, and the rest clears everything in one case of five.
    void act(int kind)
    {
        QNHttpClient* const client = QNHttpClient::sharedQNHttpClient();
        if (kind < 9) {
            send();
        } else if (kind < 18) {
            if (!Network::waiting.empty())
                answerAny();
        } else if (kind == 18 && !m_witnesses.empty()) {
            Witness* const leaving = m_witnesses[draw(static_cast<int>(m_witnesses.size()))];
            // Cancelled only if no reply has come yet; a receiver already served must keep its
            // count of one.
            leaving->cancelled = leaving->replies == 0;
            client->clearTargetRequestQueue(leaving);
        } else if (draw(5) == 0) {
            // The |= keeps the mark of those cancelled earlier.
            for (const auto& witness : m_witnesses)
                witness->cancelled |= witness->replies == 0;
            client->clearAllRequestQueue();
        }
    }

    void send()
    {
        QNHttpClient* const client = QNHttpClient::sharedQNHttpClient();
        // The number is also the index in m_witnesses, which answerAny() relies on.
        const auto witness = Ref<Witness>::adopt(new Witness(static_cast<int>(m_witnesses.size()), m_last));
        const QNHttpClient::Completion completion{witness.get(), &Witness::receive};
        const std::string name = "http://h/" + std::to_string(witness->number);
        witness->accepted = draw(3) ? client->request("api", {{"n", json::value(witness->number)}}, completion)
                                    : client->requestUrlGet(name, "api", completion);
        m_witnesses.push_back(witness);
    }

    // The number stands in the body of a call and in the address of a file.
    void answerAny()
    {
        const int place = draw(static_cast<int>(Network::waiting.size()));
        const HttpRequest* const request = Network::waiting[place];
        const bool isApi = !request->body.empty();
        const auto body = json::parse(request->body).value_or(picojson::value());
        const int number = isApi ? json::integer(json::object(body), "n", -1) : std::stoi(request->url.substr(9));
        // A reload has number -1 and is not answered with 49 here. The mark is set before the
        // answer, so the witness already expects the reload.
        if (isApi && number >= 0 && draw(10) == 0) {
            m_witnesses[number]->reloaded = true;
            Network::answer(place, R"({"result_code":49})");
        } else {
            // draw(4) is 0 for one answer in four.
            Network::answer(place, std::to_string(number), draw(4));
        }
    }

    // A place that was not given back during the run would make one of these requests fail.
    // Answering them leaves the shared client empty for the next seed.
    void checkRoom()
    {
        QNHttpClient* const client = QNHttpClient::sharedQNHttpClient();
        for (int i = 0; i < QNHttpClient::QUEUE_MAX; ++i)
            EXPECT_TRUE(client->request("api", {}, {}));
        while (!Network::waiting.empty())
            Network::answer(0, "");
    }

    std::mt19937 m_random;
    SteppedClock& m_clock;
    std::vector<Ref<Witness>> m_witnesses;
    // Below the first number, so that request 0 passes the check for order.
    int m_last = -1;
};

}

TEST_F(RequestClient, NeverLosesSwapsOrDoublesAReply)
{
    java::replaceMethod("CallLocal", "crypt", {}); // Without a cipher no file is written, which takes its time.
    // Stops at the first failing seed, which the trace names; the same seed repeats the same
    // draws.
    for (unsigned seed = 0; seed < 5000 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        RandomRun(seed, stage.clock()).run();
        drainPool();
    }
}
