#pragma once

#include <picojson.h>
#include <string>

// One row of the present box.
struct GoodsListData {
    std::string key, name;
    std::string text; // "|" stands for a line break
    int goods_id = 0, count = 0, type = 0;
    int per_draw_count = 0; // cards for one gacha ticket
    int time = 0;
    std::string icon;
};

// The present box, as the server listed it.
class GoodsListDeliverData {
public:
    static inline picojson::object dataObject;

    static void clear() { dataObject.clear(); }
};
