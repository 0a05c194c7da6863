#pragma once

#include "ccb/navi/TutorialGuide.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/friend/CCBScenePartsListFriendHelp.h"
#include "ccb/parts/friend/PlayerPopUps.h"
#include "ccb/scene/base/CCBSceneButtonList.h"

// Between the map and the start check: the player chooses whose leader joins the battle. The candidates stay in
// FriendHelpList, and the server is asked again only when they are too few or too old.
class CCBSceneQuestFriendHelp : public CCBSceneButtonList,
                                public CCBScenePartsListFriendHelpDelegate,
                                public CCBScenePartsPopHelpStatusDelegate,
                                public CCBNaviCharaControlerDelegate {
public:
    // Set before it opens: the choice is for one of three teams. Lasts as long as the screen.
    static void setMatchLessState(int team);
    static void clearMatchLessState();
    static inline bool g_bMatchLessFlag = false;
    static inline int g_nTeamIndex = -1;

    static inline SortTargetButtonList keepSortTarget = SortTargetButtonList::favourite;

    static CCBSceneQuestFriendHelp* create();
    CCBSceneQuestFriendHelp();
    ~CCBSceneQuestFriendHelp() override;

    engine::Node* getScrollViewContainer() override { return m_list; }
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedFooterMenu(engine::Object* sender) override;
    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReturn() override;
    void onExit() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;
    SortTargetButtonList orderAfter(SortTargetButtonList target) const override;

private:
    void loadCandidates();
    void takeCandidates(QNHttpResponseData& reply);
    void showCandidates();
    void pressedReloadButton(engine::Object* sender, unsigned event);
    void showReloadRest();

    void selectFriendHelp(engine::Dictionary* helper, int tag) override;
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    bool isOnButtons(const engine::Touch* touch) const;
    void openPopUp(engine::Dictionary* helper);
    void closePopUp();
    void pressedButtonTop(engine::Object* sender, unsigned event) override;
    void pressedButtonMiddle(engine::Object* sender, unsigned event) override;
    void pressedButtonBottom(engine::Object* sender, unsigned event) override;
    void completedPopStatusAnimationSequenceNamed(std::string_view timeline) override;

    void beginLesson();
    void completeNaviCharaControlerClose(CCBNaviCharaControler* sender) override;

    void leaveFor(std::string_view file, Way way);
    void backToAreas();

    engine::Ref<CCBScenePartsListFriendHelp> m_list;
    engine::Ref<CCBScenePartsPopHelpStatus> m_ccbScenePartsPopStatus;
    engine::Ref<engine::Sprite> m_ccbAreaBg, m_ccbAreaSpBg;
    engine::Ref<engine::Button> m_reloadButton;
    engine::Ref<engine::Node> m_ccbUpdateCountNode;
    engine::Ref<engine::BitmapLabel> m_ccbUpdateCountText;

    engine::Ref<engine::Dictionary> m_shownHelper; // while the pop-up is open
    bool m_isReloading = false;                    // at the player's wish
    float m_reloadRest = 0;                        // seconds until he may again
    bool m_isTutorial = false;
    TutorialGuide m_guide;
};
