#pragma once

#include <picojson.h>

// The reply that the event lists show, and the player's event points.
class RankingListData {
public:
    static picojson::object dataObject;
    static int eventPoint;

    static void clear();
};
