#pragma once

#include "engine/core/Object.h"

#include <vector>

class PendingRequest;

// What waits for the OK of a screen's error dialog. Whatever fails while that dialog is open shares it, so one OK
// answers for all. Without the dialog nothing waits.
class FailedRequests {
public:
    // What the OK leads to.
    struct Answer {
        bool restarts = false; // through the loading screen; nothing else counts then
        std::vector<engine::Ref<PendingRequest>> repeats = {};
        bool isLeftToScreen = false; // it repeats one by hand, or hears what became of a notice of its own
    };

    void add(PendingRequest* request);             // the dialog has opened for it; null: for the screen
    void demandRestart() { m_mustRestart = true; } // at the next OK
    Answer answer();                               // Nothing waits any more.

private:
    std::vector<engine::Ref<PendingRequest>> m_requests;
    bool m_isScreensTurn = false, m_mustRestart = false;
};
