#pragma once

#include "engine/core/Object.h"
#include "engine/core/Text.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

class Node;

class HttpRequest : public Object {
public:
    enum class Method { get, post };

    Method method = Method::post;
    std::string url;
    std::vector<std::string> headers; // ready lines, "Name:value"
    Bytes body;
    std::string tag;
    Selector<Node*, Object*> completed; // null and the HttpResponse
};

class HttpResponse : public Object {
public:
    bool succeeded = false; // complete, with a status from 200 to 299
    int status = 0;
    Bytes body;
    std::string error;
    Ref<HttpRequest> request;
};

// Sends requests on threads of its own. Completions come in any order, in the posted work of a frame; failures and
// time-outs arrive as responses too.
class HttpClient {
public:
    static HttpClient& shared();

    void setConnectTimeout(double seconds);
    void setReadTimeout(double seconds); // the longest silence while reading

    // Keeps the request, and its receiver until the completion has run. At most 4 transfers run, the others wait.
    // Tests put a client of their own in place with setSender().
    void send(HttpRequest* request);
    void setSender(void (*send)(HttpRequest* request)); // null: the network

    // Drops running transfers without completions and joins the threads. A later send() starts anew.
    void shutdown();

private:
    HttpClient();
    ~HttpClient();

    struct Worker;
    std::unique_ptr<Worker> m_worker;
    double m_connectTimeout = 15, m_readTimeout = 70;
    void (*m_send)(HttpRequest*) = nullptr;
};

}
