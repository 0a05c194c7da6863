/*
 * Declares the screen that pages through an offer's cards. A caller packs the offer's id with
 * createParameterFromLayoutId, and the screen unpacks it on entry and calls showOffer. The pager
 * reports its scrolling back through the delegate methods, while the arrow buttons meet in
 * turnPage.
 */
#pragma once

#include "ccb/parts/base/RoundPager.h"
#include "ccb/scene/base/FooterScreen.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"

struct GachaLayoutElementData;
namespace engine {
class Dictionary;
}

// The featured cards of one offer, a page for each and round again, with a button to its gacha.
class CCBSceneGachaInfo : public FooterScreen, public PagedScrollLayerDelegate {
public:
    static engine::Dictionary* createParameterFromLayoutId(const std::string& layoutId);
    static CCBSceneGachaInfo* create();
    CCBSceneGachaInfo();

    void showOffer(const GachaLayoutElementData& offer);
    void scrollLayerScrollingStarted(PagedScrollLayer* layer) override;
    void scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;

private:
    // False without a pager, so callers may ask it at any time.
    bool wrapsAround() const { return m_pager && m_pager->goesRound(); }
    void makePagingDot(int count);
    // Takes the index of the page whose dot is to light, counted from 0.
    void updatePageInfo(int lit);
    void showArrows(bool shown);
    void pressedPrevCharacter(engine::Object*, unsigned) { turnPage(-1); }
    void pressedNextCharacter(engine::Object*, unsigned) { turnPage(1); }
    // The way is -1 for the previous page and 1 for the next.
    void turnPage(int way);
    void pressedGacha(engine::Object* sender, unsigned event);

    engine::Ref<engine::BitmapLabel> m_ccbCaptionText;
    engine::Ref<engine::Node> m_ccbNodePanel, m_ccbArrowR, m_ccbArrowL, m_ccbPagingNode;
    engine::Ref<engine::Button> m_ccbRight, m_ccbLeft;
    engine::Ref<RoundPager> m_pager; // null without cards
    std::string m_layoutId;
    // Stays -1 until showOffer has run.
    int m_buttonType = -1;
};
