#pragma once

#include "ccb/scene/base/ScreenRequest.h"
#include "protocol/AccountStates.h"

// The present for a review in the platform's store, which the quest map and the friend search offer.

inline constexpr int REVIEW_FIRST_RANK = 8;

// Its reply stores the answer and the present, calls `stored` and takes one who writes to the store's page.
ScreenRequest reviewRequest(ReviewAnswer answer, std::function<void()> stored = {});
