/*
 * Declares a footer screen that is also, privately, the delegate of its own list of trades. The
 * layout supplies the scroll view, its bar and an optional ring count, and the list is looked up
 * in the scroll view on entry.
 */
#pragma once

#include "ccb/dialog/DialogObj.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/shop/CCBScenePartsListRing.h"
#include "ccb/scene/base/FooterScreen.h"

// Trades the rings that selling cards has brought for the cards of RingData. Opened from the gacha menu.
class CCBSceneRing : public FooterScreen, private CCBScenePartsListRingDelegate {
public:
    static CCBSceneRing* create();
    CCBSceneRing();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;
    std::string outTimeline(std::string_view) const override { return CCB_TIMELINE_SCENEOUT; }

private:
    void showRings();
    void pressedTrade(CCBScenePartsButtonRing* row) override;
    void traded(const std::string& serialId, int price);

    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView;
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
    engine::Ref<engine::BitmapLabel> m_ccbRingNum;

    // Null until onEntry(), and after it if the scroll view holds no such list.
    engine::Ref<CCBScenePartsListRing> m_list;
};
