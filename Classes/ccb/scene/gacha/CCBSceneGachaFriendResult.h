#pragma once

#include "ccb/obj/quest/CCBGetCardIconObj.h"
#include "ccb/parts/gacha/CCBScenePartsPopGachaGift.h"
#include "ccb/scene/base/FooterScreen.h"

// The grid of a draw with several cards, or for friend points. The icons slide in and the cards turn over one by one;
// a new one makes its entrance on a screen above. Gifts and items that found no room are told last.
class CCBSceneGachaFriendResult : public FooterScreen,
                                  public CCBGetCardIconObjDelegate,
                                  public CCBScenePartsPopGachaGiftDelegate {
public:
    static CCBSceneGachaFriendResult* create();
    CCBSceneGachaFriendResult();
    ~CCBSceneGachaFriendResult() override;

    void getNewCharacter(CCBGetCardIconObj* icon) override;
    void compCharacterOpen(CCBGetCardIconObj*) override { openNextCard(); }
    void compItemOpen(CCBGetCardIconObj*) override { openItemAction(); }
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedDialogButtonName(std::string name) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void onLeaving() override;
    void answerButton(const std::string& name) override;

private:
    // The steps, in their order. Each calls the next when it is over.
    void slideInCards();
    void slideInItems();
    void openItemAction(); // the next item; only where the icons' layout turns over the first
    void openNextCard();
    void tellGifts();
    void tellLostItems();
    void pressedNext(engine::Object* sender, unsigned event);

    void slideIn(size_t firstIcon, void (CCBSceneGachaFriendResult::*then)());

    engine::Ref<engine::BitmapLabel> m_ccbGetCharacterNone, m_ccbGetItemNone, m_ccbTitleLabel;
    engine::Ref<engine::Node> m_ccbGetItemNode, m_ccbGetWarriorNode;
    engine::Ref<CCBScenePartsPopGachaGift> m_ccbPartsPopGachaGift;
    std::vector<engine::Ref<CCBGetCardIconObj>> m_icons; // the cards, then the items
    size_t m_openedCards = 0, m_openedItems = 0;
    bool m_haveCardsBegun = false, m_isAllTold = false;
};
