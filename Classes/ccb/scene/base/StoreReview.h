#pragma once

#include "ccb/scene/base/ScreenRequest.h"

// The present for a review in the platform's store, which the quest map and the friend search offer.

enum ReviewAnswer { REVIEW_NOT_ASKED = 0, REVIEW_WRITES = 1, REVIEW_DECLINED = 2 }; // the player's "review"

inline constexpr int REVIEW_FIRST_RANK = 8;

// Its reply stores the answer and the present, calls `stored` and takes one who writes to the store's page.
ScreenRequest reviewRequest(ReviewAnswer answer, std::function<void()> stored = {});
