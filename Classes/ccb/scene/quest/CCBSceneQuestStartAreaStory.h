#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The tutorial's two quests, each followed by its area, for the regions 1 to 5.
extern const char* const g_TutoriaID[5][4];
void chooseTutorialQuest(int tutorialNo); // 1 or 2: DungeonSelect gets that one of the player's region

// The short way into the battle: has the server start the dungeon that DungeonSelect names, writes the answer there and
// waits for the battle's files. The start costs stamina, so it is never sent twice: when its reply is lost, the server
// is asked whether it arrived. If not, the start check follows, or in the tutorial the next try.
class CCBSceneQuestStartAreaStory : public CCBSceneLayer {
public:
    static CCBSceneQuestStartAreaStory* create();

    void enter() override;
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void answerButton(const std::string& name) override;

private:
    void startDungeon();
    picojson::object createPostData() const;
    void onHttpRequestCompleted(engine::Node* node, engine::Object* response);
    static bool setServerEnemyData(const QNHttpResponseData& reply); // false when it is damaged
    void completeDungeonStart(const QNHttpResponseData& reply);

    void onLoadTemporarySaveConfirmCompleted(engine::Node* node, engine::Object* response);
    static bool loadTemporarySave(const picojson::object& copy); // false, and nothing loaded, when it is damaged

    void changeNextScene(std::string_view file, std::string_view timeline);

    // What the OK of an error leads to; home when neither is set.
    bool m_bRetryByLoad = false, m_bBackToQuest = false;
    bool m_bWaitBattleResource = false;
    bool m_bChangingScene = false;
};
