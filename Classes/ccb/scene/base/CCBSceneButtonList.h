#pragma once

#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"

#include <array>

// What a list of other players is sorted by, in the order of the button's steps.
enum class SortTargetButtonList {
    none = -1,
    favourite = 0,
    lastLogin = 1,
    registration = 2,
    attribute = 3,
    hp = 4,
    attack = 5,
    heal = 6,
    rarity = 7,
    type = 8,
    // Only of rivals
    rank = 13,
    battles = 14,
    wins = 15,
    offer = 16,
};

// The base of the friend and mail screens, the code entry and the choice of a helper: a list, a back button and a sort
// button with a label for each order.
class CCBSceneButtonList : public FooterScreen {
public:
    virtual engine::Node* getScrollViewContainer() { return nullptr; }

    void setSortImage(SortTargetButtonList target);
    static SortTargetButtonList getSortTargetNext(SortTargetButtonList target); // none after none
    // A touch on them must not choose a row below.
    bool isTouchSortButton(const engine::Touch* touch) const;
    bool isTouchBackButton(const engine::Touch* touch) const;

protected:
    using FooterScreen::FooterScreen;

    void bindLayout(engine::LayoutBindings& layout) override;

    engine::Ref<engine::ScrollView> m_ccbScrollView; // for the screen to bind
    engine::Ref<engine::Control> m_ccbButtonBack, m_ccbSortButton;
    SortTargetButtonList m_sortTarget = SortTargetButtonList::favourite;

private:
    static constexpr int ORDERS = 9;

    std::array<engine::Ref<engine::Node>, ORDERS> m_sortLabels;
};
