#include "framework/QNHttpClient.h"

#include "BuildSettings.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/net/HttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "protocol/ResultCodes.h"
#include "util/Crypt.h"

#include <algorithm>
#include <utility>

std::string CONNECT_SERVER_DOMAIN = std::string(settings::SERVER_HOST) + "/";
std::string ASSETS_DOWNLOAD_ULR = std::string("http://") + settings::DOWNLOAD_HOST + "/dl/";
std::string ASSETS_MASTER_ULR = ASSETS_DOWNLOAD_ULR;

static constexpr double CONNECT_SECONDS = 15, READ_SECONDS = 70;
static constexpr char CLIENT_ANDROID[] = "2";
// What follows in a tag only makes it unique.
static constexpr char TAG_END[] = "&=%";

// A request on its way, or whose reply waits for those of older ones.
class QNRequestQueue : public engine::Object {
public:
    std::string tag, url;
    QNHttpClient::Completion completed;
    bool isApi = false, isRenewal = false, cancelled = false;
    std::string uuid; // that has signed it
    engine::Ref<engine::HttpResponse> reply;
};

QNHttpClient* QNHttpClient::m_SharedQNHttpClient = nullptr;

QNHttpClient* QNHttpClient::sharedQNHttpClient()
{
    if (!m_SharedQNHttpClient)
        m_SharedQNHttpClient = new QNHttpClient;
    return m_SharedQNHttpClient;
}

void QNHttpClient::purgeSharedQNHttpClient()
{
    if (!m_SharedQNHttpClient)
        return;
    // Transfers keep the client until they end; nobody waits for them any more.
    m_SharedQNHttpClient->m_queue.clear();
    engine::Ref<QNHttpClient>::adopt(std::exchange(m_SharedQNHttpClient, nullptr));
}

QNHttpClient::QNHttpClient() : m_basicPostData{{POST_BASIC_KEY_VERSION, picojson::value(QNCommon::getVersionString())}}
{
    engine::HttpClient::shared().setConnectTimeout(CONNECT_SECONDS);
    engine::HttpClient::shared().setReadTimeout(READ_SECONDS);
}

QNHttpClient::~QNHttpClient() = default;

// ---- Sending

std::string QNHttpClient::getConnectURL(const std::string& api)
{
    return "http://" + CONNECT_SERVER_DOMAIN + api;
}

std::string QNHttpClient::calcSha1Parameter(
    const std::string& url, const std::string& uuid, const std::string& userId, const std::string& body)
{
    return Crypt().getSHA1(uuid + "+" + url + "?" + body + (userId.empty() ? "" : "&" + userId));
}

std::string QNHttpClient::getPostDataString(const picojson::object& body) const
{
    picojson::object whole = m_basicPostData;
    if (!QNCommon::getUserId().empty())
        whole[POST_BASIC_KEY_USERID] = picojson::value(QNCommon::getUserId());
    whole.insert(body.begin(), body.end()); // a key that is there already stays
    return picojson::value(std::move(whole)).serialize();
}

static std::vector<std::string> signedHeaders(const std::string& url, const std::string& body, const std::string& uuid)
{
    const std::string& userId = QNCommon::getUserId();
    return {"Content-Type: application/json; charset=utf-8",
        HTTP_VANTREL_ID + (userId.empty() ? QNCommon::encode(uuid) : userId),
        HTTP_VANTREL_PARAM + QNHttpClient::calcSha1Parameter(url, uuid, userId, body),
        std::string(HTTP_VANTREL_DEVICE) + CLIENT_ANDROID};
}

// Both ids are in the file before the new one goes out: whenever the game is killed, one of them is the server's.
static void beginRenewal()
{
    const std::string former = QNCommon::getUUID();
    QNCommon::calcUUID();
    QNCommon::m_userKeyData.formerUuid = former;
    QNCommon::saveUserKeyData();
}

static bool isRenewing()
{
    return !QNCommon::m_userKeyData.formerUuid.empty();
}

static void endRenewal()
{
    QNCommon::m_userKeyData.formerUuid.clear();
    QNCommon::saveUserKeyData();
}

bool QNHttpClient::request(const std::string& api, const picojson::object& body, Completion completed, bool renew)
{
    if (isFull())
        return false;
    auto* const request = engine::create<engine::HttpRequest>();
    request->url = getConnectURL(api);
    request->body = getPostDataString(body);
    if (renew && !isRenewing())
        beginRenewal();
    // The old id signs the request that brings the new one.
    const std::string uuid = renew ? QNCommon::m_userKeyData.formerUuid : QNCommon::getUUID();
    request->headers = signedHeaders(request->url, request->body, uuid);
    if (renew)
        request->headers.push_back(HTTP_VANTREL_RID + QNCommon::encode(QNCommon::getUUID()));
    send(request, api, completed, true);
    m_queue.back()->isRenewal = renew;
    m_queue.back()->uuid = uuid;
    return true;
}

static engine::HttpRequest* plainRequest(engine::HttpRequest::Method method, const std::string& url)
{
    auto* const request = engine::create<engine::HttpRequest>();
    request->method = method;
    request->url = url;
    return request;
}

bool QNHttpClient::requestUrl(const std::string& url, const std::string& tag, Completion completed)
{
    return send(plainRequest(engine::HttpRequest::Method::post, url), tag, completed, false);
}

bool QNHttpClient::requestUrlGet(const std::string& url, const std::string& tag, Completion completed)
{
    return send(plainRequest(engine::HttpRequest::Method::get, url), tag, completed, false);
}

static std::string uniqueTag(const std::string& name)
{
    static unsigned count = 0;
    return name + TAG_END + std::to_string(++count);
}

bool QNHttpClient::send(engine::HttpRequest* request, const std::string& name, Completion completed, bool isApi)
{
    if (isFull())
        return false;
    const auto entry = engine::Ref<QNRequestQueue>::adopt(new QNRequestQueue);
    entry->tag = uniqueTag(name);
    entry->url = request->url;
    entry->completed = completed;
    entry->isApi = isApi;
    m_queue.push_back(entry);

    request->tag = entry->tag;
    request->completed = {this, &QNHttpClient::myCallBack};
    engine::HttpClient::shared().send(request);
    return true;
}

// ---- Replies

void QNHttpClient::myCallBack(engine::Node*, engine::Object* object)
{
    auto* const reply = engine::as<engine::HttpResponse>(object);
    const auto isAnswered = [&](const QNRequestQueue* entry) { return entry->tag == reply->request->tag; };
    const auto entry = std::find_if(m_queue.begin(), m_queue.end(), isAnswered);
    if (entry != m_queue.end()) // A cancelled request may have left before its reply.
        (*entry)->reply = reply;
    deliverReplies();
}

void QNHttpClient::deliverReplies()
{
    if (m_delivering)
        return; // A requester is being called; the loop that calls it goes on afterwards.
    struct Delivering {
        bool& flag;
        explicit Delivering(bool& flag) : flag(flag) { flag = true; }
        ~Delivering() { flag = false; }
    } const delivering(m_delivering);

    // Others may wait for a renewal, whether its requester does or not.
    const auto isOver = [](const QNRequestQueue* entry) {
        return entry->reply || (entry->cancelled && !entry->isRenewal);
    };
    while (!m_queue.empty() && isOver(m_queue.front())) {
        const engine::Ref<QNRequestQueue> oldest = m_queue.front();
        m_queue.erase(m_queue.begin());
        if (oldest->reply)
            deliver(*oldest);
    }
}

void QNHttpClient::deliver(QNRequestQueue& entry)
{
    std::string& tag = entry.reply->request->tag;
    tag.erase(tag.find(TAG_END));
    if (!(entry.isApi && followRenewal(entry)) && !entry.cancelled)
        entry.completed(nullptr, entry.reply);
}

// ---- A new device id. Never two are on their way, and the old one is kept until it is known which the server has.

bool QNHttpClient::followRenewal(QNRequestQueue& entry)
{
    const QNHttpResponseData reply(entry.reply);
    const int code = reply.getResultCode();
    const bool isAccepted = entry.reply->succeeded && reply.isParsed() && code == RESULT_SUCCESS;
    if (entry.isRenewal)
        return endsRenewal(entry, code, isAccepted);
    if (isAccepted && isRenewing() && entry.uuid == QNCommon::getUUID())
        endRenewal();
    return asksForRenewal(entry, code);
}

// The answer to the request that brought the new id. Those that were refused meanwhile go out now.
bool QNHttpClient::endsRenewal(const QNRequestQueue& renewal, int code, bool isAccepted)
{
    // When the new id is not authentic, it has arrived before, and only the reply was lost.
    if (isRenewing() && (isAccepted || code == RESULT_NOT_AUTHENTIC))
        endRenewal();
    const bool isRefused = code == RESULT_NOT_AUTHENTIC || code == RESULT_NEW_DEVICE_ID;
    if (isRefused)
        reload(renewal, code == RESULT_NEW_DEVICE_ID);
    for (const engine::Ref<QNRequestQueue>& waiting : std::exchange(m_behindRenewal, {}))
        reload(*waiting, false);
    return isRefused;
}

bool QNHttpClient::asksForRenewal(QNRequestQueue& entry, int code)
{
    if (code != RESULT_NEW_DEVICE_ID && !(code == RESULT_NOT_AUTHENTIC && isRenewing()))
        return false;
    if (std::ranges::any_of(m_queue, [](const QNRequestQueue* sent) { return sent->isRenewal; }))
        m_behindRenewal.emplace_back(&entry);
    else
        reload(entry, isRenewing() || entry.uuid == QNCommon::getUUID());
    return true;
}

// The requester gets this reply in place of the refused one.
void QNHttpClient::reload(const QNRequestQueue& refused, bool renew)
{
    const picojson::array blocks{picojson::value("savedata"), picojson::value("temporarysavedata")};
    request("load", {{"cmd", picojson::value(blocks)}}, refused.completed, renew);
    m_queue.back()->cancelled = refused.cancelled;
}

// ---- Cancelling

void QNHttpClient::clearTargetRequestQueue(const engine::Object* target)
{
    for (const auto* entries : {&m_queue, &m_behindRenewal}) {
        for (QNRequestQueue* entry : *entries)
            entry->cancelled = entry->cancelled || entry->completed.target() == target;
    }
}

void QNHttpClient::clearAllRequestQueue()
{
    m_behindRenewal.clear();
    for (QNRequestQueue* entry : m_queue)
        entry->cancelled = true;
}

bool QNHttpClient::isRequestUrl(const std::string& url) const
{
    return std::any_of(m_queue.begin(), m_queue.end(),
        [&](const QNRequestQueue* entry) { return entry->url == url && !entry->cancelled; });
}
