#pragma once

#include "ccb/parts/base/RoundPager.h"
#include "ccb/parts/quest/CCBScenePartsQuestPanel.h"
#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/Button.h"
#include "save/SaveData.h"

#include <functional>

// The last look before a quest: the area with its conditions, and the player's teams as pages that turn on and on. The
// shown team sets out. The check of three teams derives from it and answers the protected questions its own way.
class CCBSceneQuestStartCheck : public FooterScreen, public PagedScrollLayerDelegate, public QuestPanelOwner {
public:
    static CCBSceneQuestStartCheck* create();
    explicit CCBSceneQuestStartCheck(const char* marquee = "MQ000321", const char* backTo = SCENE_QUEST_FRIEND_HELP);

    int getAreaConditions() const override { return m_nAreaConditions; }
    void setAreaConditions(int code) { m_nAreaConditions = code; }
    bool getChallengeFlag(int slot) const; // the team may set out
    void setChallengeFlag(int slot, bool canStart) override;

    void pressedFooterMenu(engine::Object* sender) override;
    void pressedChangeVo(int slot) override;
    void pressedVoiceIndex(std::string_view itemId, int index) override;

protected:
    // Whose teams these are
    virtual int teamCount() const;
    virtual SaveTeamData team(int slot) const;
    virtual void setTeam(int slot, const SaveTeamData& team);
    virtual int teamInUse() const;
    virtual void setTeamInUse(int slot);
    virtual void initPanel(CCBScenePartsQuestPanel* panel, const SaveTeamData& team, int index);
    virtual void challenge(); // the start button

    // The steps of a start
    void updateAreaStepAnime(std::function<void()> then);
    void setOut(std::string_view file);
    void openDialogBadChallenge();

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void onExit() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;

    int m_nSelectTeam = 0;

private:
    static constexpr int RULES = 3;

    void showArea();
    void checkVoicePlayCharcter();
    void createPages();
    void refreshPages();
    void showSelection();
    void setVisibleBadChallengeNode(bool visible);

    void scrollLayerScrollingStarted(PagedScrollLayer* layer) override;
    void scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page) override;
    void pressedPrevTeam(engine::Object*, unsigned) { turnPage(-1); }
    void pressedNextTeam(engine::Object*, unsigned) { turnPage(1); }
    void turnPage(int way);
    bool isAtRest() const;

    void thumbnailTapEvent(ThumbnailSprite*, engine::Touch*) override {}
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void playSelectVoice() const;
    void pressedChallenge(engine::Object* sender, unsigned event);
    void changeParty();

    engine::Ref<engine::TextLabel> m_ccbLabelQuestName, m_ccbLabelAreaName;
    engine::Ref<engine::Sprite> m_ccbAreaBg, m_ccbAreaSpBg, m_ccbSpriteAreaAdv;
    std::array<engine::Ref<engine::TextLabel>, RULES> m_ccbLabelRule;
    std::array<engine::Ref<engine::Sprite>, RULES> m_ccbNodeRule;
    engine::Ref<engine::Node> m_ccbDeckNode, m_ccbNodePanel; // holds the pages; says where a panel stands on its page
    engine::Ref<engine::Layer> m_ccbLayerBlack;
    PageDots m_dots;
    engine::Ref<engine::Button> m_ccbBackButton, m_ccbButtonChallenge, m_ccbButtonPrevTeam, m_ccbButtonNextTeam;
    engine::Ref<engine::Node> m_ccbNodeArrowLeft, m_ccbNodeArrowRight, m_ccbNodeTutorialArrow1;
    engine::Ref<engine::Node> m_ccbNodeBadChallenge, m_ccbObjCanNotStart;

    engine::Ref<RoundPager> m_pScrollLayer;
    std::vector<bool> m_abChallengeFlag; // by slot
    int m_nAreaConditions = 0;
    std::vector<std::string> m_rules; // as they are shown
    bool m_bTutorialLock = false;     // only the start button works
    bool m_bScrolling = false;
};
