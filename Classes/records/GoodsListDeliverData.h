#pragma once

#include <picojson.h>

// The present box, as the server listed it.
class GoodsListDeliverData {
public:
    static inline picojson::object dataObject;

    static void clear() { dataObject.clear(); }
};
