#pragma once

#include "ccb/parts/base/ListTint.h"
#include "engine/input/Layer.h"
#include "engine/layout/LayoutBindings.h"

#include <picojson.h>
#include <string>

// The content of a scroll view that stacks pieces from the top and grows with them.
class GachaColumn : public ListTint<engine::Layer>, public engine::LayoutBound {
protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void clear();
    void place(engine::Node* piece, float gap = 0); // by its middle, at its own x; null is left out

private:
    void setHeight(float height);

    engine::Ref<engine::Node> m_ccbContent; // stands at the top
};

// The chances of GachaParcentData, and the cards that can be drawn.
class CCBScenePartsListGachaPercent : public GachaColumn {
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
class CCBScenePartsListGachaInfo : public GachaColumn {
public:
    static CCBScenePartsListGachaInfo* create();

    void createList(const std::string& layoutId);
};
