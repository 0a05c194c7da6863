#pragma once

#include "ccb/parts/card/StatusPages.h"
#include "ccb/scene/base/FooterScreen.h"
#include "engine/core/Values.h"
#include "paged_scroll/PagedScrollLayer.h"
#include "save/CharacterParameter.h"

struct SaveCharacterData;

// Shows one card in full. Every screen that shows a card opens it with one of the parameters made here.
class CCBSceneStatus : public FooterScreen, PagedScrollLayerDelegate, CCBScenePartsStatus3Delegate {
public:
    enum InitType { OWNED_CARD = 0, CARD_KIND = 1, CARD_RECORD = 2, EVENT_REWARD = 3 };

    // The way back opens `backScene` with `timeline`, which may be null.
    static engine::Dictionary* createParameterFromInventoryId(
        int inventoryId, const std::string& backScene, const char* timeline, bool stopSe = false);
    static engine::Dictionary* createParameterFromSerialId(
        const std::string& serialId, const std::string& backScene, const char* timeline);
    // A kind that the player has never had keeps its profile and stories to itself.
    static engine::Dictionary* createParameterFromSerialId(
        const std::string& serialId, const std::string& backScene, bool isAlreadyGet, const char* timeline);
    static engine::Dictionary* createParameterFromCharaData(
        const SaveCharacterData* data, const std::string& backScene, const char* timeline);
    static engine::Dictionary* createParameterEventRewardFromSerialId(
        const std::string& serialId, const std::string& backScene, const char* timeline);
    static engine::Dictionary* createParameterFromLeader(
        const engine::Dictionary& player, const std::string& backScene); // of a friend or a helper
    // For a screen that pushes this one over itself: the way back uncovers it. Answers the parameter.
    static engine::Dictionary* poppingBack(engine::Dictionary* parameter);

    static CCBSceneStatus* create();
    CCBSceneStatus();

    void pressedBack(engine::Object* sender, unsigned event) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void openNextScene() override;

private:
    void readCard();
    void showCard();
    void placePicture();
    void showPages(int firstPage);
    void pressedCard(engine::Object* sender, unsigned event);
    void setDetailsEnabled(bool enabled);

    void scrollLayerScrollingStarted(PagedScrollLayer* layer) override;
    void scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page) override;
    void pressedStoryButton(const QuestData::AreaListData& area) override;

    engine::Ref<engine::Sprite> m_picture, m_favourite, m_rarity, m_type;
    engine::Ref<engine::BitmapLabel> m_no, m_cost, m_hp, m_attack, m_recover;
    std::array<engine::Ref<engine::Sprite>, 4> m_souls;
    engine::Ref<engine::Button> m_backButton, m_ccbCardButton;
    engine::Ref<engine::Node> m_ccbStatusNode, m_ccbPage2, m_ccbPage3, m_ccbTapSign;
    std::array<engine::Ref<engine::Sprite>, 2> m_page2Marks;
    std::array<engine::Ref<engine::Sprite>, 3> m_page3Marks;

    engine::Ref<engine::Dictionary> m_parameter;
    CharacterParameter m_card;
    engine::Ref<PagedScrollLayer> m_pages;
    engine::Point m_restingPlace; // of the picture, above the details
    bool m_showsDetails = true;
    bool m_isFromGacha = false; // there is no back button: a tap on the picture goes on
};
