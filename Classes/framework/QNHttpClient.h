#pragma once

#include "engine/core/Object.h"

#include <picojson.h>
#include <string>
#include <vector>

namespace engine {
class HttpRequest;
class HttpResponse;
class Node;
}

// The game server's host with "/" behind it, for API paths and web pages.
extern std::string CONNECT_SERVER_DOMAIN;
// Where assets and the master data are downloaded, ending in "/".
extern std::string ASSETS_DOWNLOAD_ULR;
extern std::string ASSETS_MASTER_ULR;

inline constexpr char POST_BASIC_KEY_VERSION[] = "version";
inline constexpr char POST_BASIC_KEY_USERID[] = "usrId";
inline constexpr char HTTP_VANTREL_ID[] = "Http-Vantrel-Id:";
inline constexpr char HTTP_VANTREL_PARAM[] = "Http-Vantrel-Param:=====";
inline constexpr char HTTP_VANTREL_RID[] = "Http-Vantrel-Rid:";
inline constexpr char HTTP_VANTREL_DEVICE[] = "DEVICE:";

class QNRequestQueue;

// The way to the game server: signs requests, keeps at most four in flight and hands the replies to their requesters in
// the order in which the requests were sent, whatever order they arrive in. Screens use CCBSceneLayer::httpRequest().
class QNHttpClient : public engine::Object {
public:
    // Receives null and the engine::HttpResponse, whose tag is the plain API path or tag text again.
    using Completion = engine::Selector<engine::Node*, engine::Object*>;
    static constexpr int QUEUE_MAX = 4;

    static QNHttpClient* sharedQNHttpClient();
    static void purgeSharedQNHttpClient();
    ~QNHttpClient() override;

    // False: the queue is full, nothing was sent. `renew` makes a new device id for the request.
    bool request(const std::string& api, const picojson::object& body, Completion completed, bool renew = false);
    bool requestUrl(const std::string& url, const std::string& tag, Completion completed);    // POST
    bool requestUrlGet(const std::string& url, const std::string& tag, Completion completed); // GET

    // Replies of cancelled requests reach nobody. A target that goes away must cancel its own.
    void clearTargetRequestQueue(const engine::Object* target);
    void clearAllRequestQueue();
    bool isRequestUrl(const std::string& url) const; // a live request for exactly this address

    static std::string getConnectURL(const std::string& api);
    static std::string calcSha1Parameter(
        const std::string& url, const std::string& uuid, const std::string& userId, const std::string& body);

private:
    QNHttpClient();

    bool isFull() const { return m_queue.size() + m_behindRenewal.size() >= QUEUE_MAX; }
    std::string getPostDataString(const picojson::object& body) const;
    bool send(engine::HttpRequest* request, const std::string& name, Completion completed, bool isApi);

    void myCallBack(engine::Node* node, engine::Object* response);
    void deliverReplies();
    void deliver(QNRequestQueue& entry);
    // True: another reply will take this one's place.
    bool followRenewal(QNRequestQueue& entry);
    bool endsRenewal(const QNRequestQueue& renewal, int code, bool isAccepted);
    bool asksForRenewal(QNRequestQueue& entry, int code);
    void reload(const QNRequestQueue& refused, bool renew);

    static QNHttpClient* m_SharedQNHttpClient;

    std::vector<engine::Ref<QNRequestQueue>> m_queue; // oldest first
    picojson::object m_basicPostData;
    std::vector<engine::Ref<QNRequestQueue>> m_behindRenewal; // refused while a renewal was on its way
    bool m_delivering = false;
};
