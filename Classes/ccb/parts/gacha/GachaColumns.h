#pragma once

#include "ccb/parts/base/ColumnList.h"

#include <picojson.h>
#include <string>

// The chances of GachaParcentData, and the cards that can be drawn.
class CCBScenePartsListGachaPercent : public ColumnList {
public:
    static CCBScenePartsListGachaPercent* create();

    void enter() override;
    void createList();

private:
    void placeCaption(std::string_view text);
    void placeRates(const picojson::object& rates, const picojson::object& raised);
    void placeNote(std::string note);
    void placeCards(int rarity, const picojson::object& namesByAttribute);
};

// An offer's banner, period and texts.
class CCBScenePartsListGachaInfo : public ColumnList {
public:
    static CCBScenePartsListGachaInfo* create();

    void createList(const std::string& layoutId);
};
