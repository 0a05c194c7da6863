/*
 * Gathers the failures that share one dialog and turns them, at its OK, into a restart or a list
 * of repeats.
 */
#include "ccb/scene/base/FailedRequests.h"

#include "ccb/scene/base/PendingRequest.h"
#include "save/StoredPlayer.h"

#include <utility>

using engine::Ref;

void FailedRequests::add(PendingRequest* request)
{
    if (request)
        m_requests.emplace_back(request);
    else
        m_isScreensTurn = true;
}

FailedRequests::Answer FailedRequests::answer()
{
    static constexpr int MOST_REFUSALS = 2;

    const FailedRequests failed = std::exchange(*this, {}); // first: whoever gives up may send another
    const bool canRestart = saveStore().isLoaded();         // Before the first load there is nothing to load anew.
    Answer answer{.restarts = failed.m_mustRestart && canRestart, .isLeftToScreen = failed.m_isScreensTurn};
    for (const Ref<PendingRequest>& request : failed.m_requests) {
        const auto& givesUp = request->request.givesUp;
        // In a restart givesUp is not even asked; a request that gives up is dropped from the
        // repeats.
        if (answer.restarts || (givesUp && givesUp(request->resultCode)))
            continue;
        // With a loaded player, a request that has been refused twice makes the whole answer a
        // restart, and those after it are skipped.
        answer.restarts = canRestart && request->refusals >= MOST_REFUSALS;
        answer.repeats.push_back(request);
    }
    return answer;
}
