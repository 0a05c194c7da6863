#pragma once

#include "ccb/navi/CCBNaviCharaControler.h"
#include "ccb/obj/base/CCBCountNumObj.h"
#include "ccb/obj/base/CCBGaugeBarObj.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/obj/quest/CCBGetCardIconObj.h"
#include "ccb/obj/quest/ResultEffects.h"
#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/Button.h"
#include "save/SaveData.h"

// Presents what the won battle gave, from DungeonClearInfo, and leads back to the quests. The save document holds all
// of it already; the header shows a copy of the player that catches up with the counters.
//
// The presentation is a chain of steps, declared below in their order. Each shows something and names the step that
// follows: on the next frame, after a tap, at the end of a timeline, or when its dialog has closed.
class CCBSceneQuestResult : public FooterScreen,
                            public CCBCountNumObjDelegate,
                            public CCBGetCardIconObjDelegate,
                            public ThumbnailSpriteDelegate {
public:
    static CCBSceneQuestResult* create();
    CCBSceneQuestResult();
    ~CCBSceneQuestResult() override;

    void enter() override;
    void entered() override;
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void completeDialogClose(engine::Object* dialog) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void onExit() override;
    void answerButton(const std::string& name) override;

private:
    using Step = void (CCBSceneQuestResult::*)();

    // How a step names the next one
    void then(Step step, float delay = 0);
    void onTap(Step step) { m_onTap = step; }
    void play(engine::Node* root, const char* timeline, Step atItsEnd);
    void count(CCBCountNumObj* counter, int amount, Step atItsEnd = nullptr);
    void CCBCountUpNumObjCountUpEnd(CCBCountNumObj* counter) override;
    void pressedNext(engine::Object* sender, unsigned event);

    void initResult();
    void updateHeader();
    void addVisualStone(int count);

    // Coins, experience and ranks
    void countCoins();
    void showExperience();
    void startGauge();
    void hurryGauge() { m_isGaugeFast = true; }
    void rankUp();
    void awaitRankUpTap() { onTap(&CCBSceneQuestResult::closeRankUp); }
    void closeRankUp();
    void beginNewRank();
    void updateGauge();
    std::string takeNewLimits(int oldRank); // and says what they are

    // The first clear, and the points of an event
    void showFirstClear();
    void awaitFirstClearTap() { onTap(&CCBSceneQuestResult::closeFirstClear); }
    void closeFirstClear();
    void checkLimitOverCoin();
    void offerPoints();
    void showPoints();
    void countPoints();
    void offerDrops() { onTap(&CCBSceneQuestResult::showDrops); }

    // Cards and items
    void showDrops();
    void markEmptyRows();
    void setGetCharacter();
    void setGetItem();
    void openNextCard();
    void compCharacterOpen(CCBGetCardIconObj* icon) override;
    void getNewCharacter(CCBGetCardIconObj* icon) override;
    void showDistanceReward();
    void offerNotices();

    // What is told in dialogs
    void showLostItems();
    void showHelper();
    void showNextHelper();
    void requestFriendship();
    void openFriendRefusal(int resultCode);
    void showFriendsGift();
    void showReleaseReward();
    void askForFever();
    void showFever();
    void awaitFeverTap() { onTap(&CCBSceneQuestResult::closeFever); }
    void closeFever();
    void leave();

    DialogObj* beginDialog(float y = 0);                         // in place of the last one; 0: in the middle
    void openDialog(const char* okButton, Step whenItHasClosed); // with that button below what it holds
    void openMessageDialog(const std::string& text, float y);
    void closeDialog();
    void setTutorialDialog();
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite*, engine::Touch*) override {}

    engine::Ref<engine::TextLabel> m_ccbLabelScenarioName, m_ccbLabelAreaName;
    engine::Ref<CCBCountNumObj> m_ccbLabelGetCoin, m_ccbLabelGetExp, m_ccbLabelNextExp;
    engine::Ref<CCBCountNumObj> m_ccbLabelGetEventPt, m_ccbLabelGetEnemyPt, m_ccbLabelGetTurnPt, m_ccbLabelGetTotalPt;
    engine::Ref<CCBCountNumObj> m_ccbLabelGetTower, m_ccbLabelGetDistance;
    engine::Ref<CCBGaugeBarObj> m_ccbSpriteGaugeGetExp; // covers what is missing
    engine::Ref<engine::BitmapLabel> m_ccbGetCharacterNone, m_ccbGetItemNone;
    engine::Ref<engine::Node> m_ccbGetWarriorNode, m_ccbGetItemNode, m_ccbGetCharacterIcon, m_ccbGetItemIcon;
    engine::Ref<engine::Sprite> m_ccbGetItemTitle, m_ccbAreaBg;
    engine::Ref<engine::Button> m_ccbMenuItemBG; // hears the taps that nobody else wants
    engine::Ref<CCBRankUpObj> m_ccbRunkUpObj;
    engine::Ref<CCBPuzzleResultFirstClear> m_ccbResultFirstClearObj;
    engine::Ref<CCBEventClearObj> m_ccbEventClearObj;
    engine::Ref<CCBEventFeverTime> m_ccbFeverTimeObj;
    engine::Ref<CCBMissionClearObj> m_ccbMissionClearObj;
    engine::Ref<engine::Node> m_ccbTapSign;

    // What the presentation waits for, and the step that follows it
    Step m_next = nullptr, m_onTap = nullptr, m_afterTimeline = nullptr, m_afterCount = nullptr;
    Step m_afterDialog = nullptr;
    float m_delay = 0; // seconds until m_next
    std::string m_awaitedTimeline;
    CCBCountNumObj* m_awaitedCounter = nullptr;

    SavePlayerData m_visualPlayer;
    int m_expLeft = 0;          // still to be counted into the gauge
    int m_expInRank = 0;        // of the visual player's rank
    bool m_isGaugeFast = false; // the player has tapped: one rank-up stands for all

    std::vector<engine::Ref<CCBGetCardIconObj>> m_cardIcons, m_itemIcons;
    size_t m_openedCards = 0;
    bool m_hasShownNewCard = false;

    std::vector<engine::Ref<engine::Dictionary>> m_helpers; // who still wait for their dialog, the shown one first
    int m_shownFriendPt = 0;                                // of those before him
    size_t m_releaseReward = 0;
    engine::Ref<DialogObj> m_dialog;
    engine::Ref<CCBNaviCharaControler> m_navigator; // while she speaks, the steps wait
};
