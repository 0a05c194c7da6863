#pragma once

#include "ccb/scene/base/ScreenRequest.h"
#include "engine/core/Object.h"

class CCBSceneLayer;

namespace engine {
class Node;
}

// One request() of a screen, from its first sending to its end. It is the reply's target, so that it needs no other
// mark.
class PendingRequest : public engine::Object {
public:
    PendingRequest(CCBSceneLayer* screen, ScreenRequest request) : request(std::move(request)), m_screen(screen) {}
    ~PendingRequest() override;

    void completed(engine::Node* node, engine::Object* response);

    const ScreenRequest request;
    int resultCode = -1; // of its last reply; -1 when that was lost
    int refusals = 0;
    bool isSentAnew = false; // because its last reply was a stand-in

private:
    CCBSceneLayer* const m_screen; // owns it
};
