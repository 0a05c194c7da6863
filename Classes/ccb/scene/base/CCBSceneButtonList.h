#pragma once

#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/Control.h"

#include <array>

// The base of the friend and mail screens and of the choice of a helper: a list, a back button and a sort button with a
// label for each order. A press on that steps to the next order or, if the player likes it better, opens a dialog.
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
    void bindList(engine::LayoutBindings& layout, const char* scrollView = "m_ccbScrollView");
    void setInputEnabled(bool on) override;
    void showLeaderOf(const engine::Dictionary& player);

    // Where the screen's container is a list of players
    void beginSorting(SortTargetButtonList& keptOrder); // which outlasts the screen
    virtual SortTargetButtonList orderAfter(SortTargetButtonList target) const { return getSortTargetNext(target); }
    void pressedSoat(engine::Object* sender, unsigned event);
    bool answerSortButton(const std::string& name); // false when it is none of the dialog's

    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView;
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
    engine::Ref<engine::Control> m_ccbButtonBack, m_ccbSortButton;
    SortTargetButtonList m_sortTarget = SortTargetButtonList::favourite;

private:
    static constexpr int ORDERS = 9;

    void sortBy(SortTargetButtonList target);
    std::vector<SortTargetButtonList> offeredOrders() const; // those that the steps reach
    int getSortTargetIndex() const;                          // among them
    void openSortDialog();

    std::array<engine::Ref<engine::Node>, ORDERS> m_sortLabels;
    SortTargetButtonList* m_keptOrder = nullptr;
    engine::Ref<DialogObj> m_sortDialog;
};
