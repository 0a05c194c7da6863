#pragma once

#include "ccb/parts/base/RoundPager.h"
#include "ccb/scene/base/FooterScreen.h"

struct MypageBannerData;

// The player's own page, from which every road leaves: one of his cards, banners that turn by themselves, and the ways
// to quests, events, mails, presents and notices.
class CCBSceneMypage : public FooterScreen, PagedScrollLayerDelegate {
public:
    static CCBSceneMypage* create();
    CCBSceneMypage();

    void update(float seconds) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void onLeaving() override;

private:
    void changeCharacter();

    void setMypageBanner();
    void scrollLayerScrollingStarted(PagedScrollLayer* layer) override;
    void scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page) override;
    void scrollLayerPressed(PagedScrollLayer* layer, int page) override;
    void pressedBanner(const MypageBannerData& banner);

    void pressedQuest(engine::Object* sender, unsigned event);
    void pressedTower(engine::Object* sender, unsigned event);
    void pressedRanking(engine::Object* sender, unsigned event);
    void pressedPresent(engine::Object* sender, unsigned event);
    void pressedMail(engine::Object* sender, unsigned event);
    void pressedNoti(engine::Object* sender, unsigned event);

    engine::Ref<engine::Sprite> m_ccbSpriteCha;
    engine::Ref<engine::Node> m_ccbMailButton, m_ccbNotiButton, m_ccbPresentButton, m_ccbQuestButton;
    engine::Ref<engine::Node> m_ccbRankingButton, m_ccbTowerButton; // one of them while its event runs
    engine::Ref<engine::Node> m_ccbMailCount;
    engine::Ref<engine::Node> m_ccbNodePanel; // banners and buttons

    engine::Ref<RoundPager> m_bannerLayer; // null without banners
    float m_bannerRest = 0;                // seconds since it moved last
    bool m_bScrolling = false;
};
