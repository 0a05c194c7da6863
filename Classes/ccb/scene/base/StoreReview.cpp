/*
 * Builds the request that reports the player's answer about a review; all that follows happens in
 * its reply, in a fixed order: state, rewards, callback, browser.
 */
#include "ccb/scene/base/StoreReview.h"

#include "BuildSettings.h"
#include "common/Json.h"
#include "framework/BrowserLauncher.h"
#include "framework/QNHttpResponseData.h"
#include "save/Rewards.h"
#include "save/StoredPlayer.h"

ScreenRequest reviewRequest(ReviewAnswer answer, std::function<void()> stored)
{
    const auto done = [stored](QNHttpResponseData& reply) {
        SavePlayerData player = storedPlayer();
        player.review = reply.getIntegerObject("review");
        // A state that still counts as not asked stores nothing, and `stored` is not called.
        if (player.review <= REVIEW_NOT_ASKED)
            return;
        storePlayer(player);
        storeRewards(reply.getBody());
        if (stored)
            stored();
        if (player.review == REVIEW_WRITES)
            BrowserLauncher::launchUrl(settings::STORE_PAGE_URL);
    };
    return {.api = "review/review_present", .body = {{"review", json::value(answer)}}, .done = done};
}
