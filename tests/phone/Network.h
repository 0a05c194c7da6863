/*
 * While a Network exists, requests to the shared HttpClient land in one static list, and answer()
 * takes one out and completes it at once on the caller's thread.
 */
#pragma once

#include "engine/net/HttpClient.h"

#include <vector>

// Keeps requests until the test answers them, in any order.
struct Network {
    static inline std::vector<engine::Ref<engine::HttpRequest>> waiting;

    Network()
    {
        waiting.clear();
        engine::HttpClient::shared().setSender([](engine::HttpRequest* request) { waiting.emplace_back(request); });
    }
    ~Network()
    {
        engine::HttpClient::shared().setSender(nullptr);
        waiting.clear();
    }

    // Later requests move up: after take(0), the one at place 1 is at 0. A place past the end
    // throws.
    static engine::Ref<engine::HttpRequest> take(size_t place)
    {
        const engine::Ref<engine::HttpRequest> request = waiting.at(place);
        waiting.erase(waiting.begin() + static_cast<long>(place));
        return request;
    }
    static void answer(size_t place, const std::string& body, bool succeeded = true)
    {
        auto* const response = engine::create<engine::HttpResponse>();
        response->request = take(place);
        response->succeeded = succeeded;
        response->body = body;
        response->request->completed(nullptr, response);
    }
};
