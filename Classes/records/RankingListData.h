#pragma once

#include <picojson.h>

// The reply that the event lists show, and the player's event points.
class RankingListData {
public:
    static inline picojson::object dataObject;
    static inline int eventPoint = 0;

    static void clear()
    {
        dataObject.clear();
        eventPoint = 0;
    }
};
