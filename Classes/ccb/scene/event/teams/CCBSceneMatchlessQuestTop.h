#pragma once

#include "ccb/navi/CCBNaviCharaControler.h"
#include "ccb/parts/event/teams/CCBScenePartsMatchlessQuestPanel.h"
#include "ccb/scene/base/FooterScreen.h"
#include "ccb/scene/event/teams/ThreeTeams.h"
#include "save/SaveData.h"

// The hub of a quest for three teams: it fetches them, shows them with their helpers and their cost, and leads to every
// way of changing them. They are saved when the player turns back; when he goes on, the quest's start sends them.
class CCBSceneMatchlessQuestTop : public FooterScreen, CCBScenePartsMatchlessQuestPanelDelegater {
public:
    static inline bool m_isRequestTeamsData = true; // it fetches the teams when it next opens
    static inline bool m_isDebugCheck = false;      // a switch of the debug menu

    static CCBSceneMatchlessQuestTop* create();
    CCBSceneMatchlessQuestTop();

    void pressedBack(engine::Object* sender, unsigned event) override;
    void pressedFooterMenu(engine::Object* sender) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;
    std::string outTimeline(std::string_view file) const override { return CCB_TIMELINE_SCENEOUT; }

private:
    void fetchTeams();
    void teamsFetched(bool isFirstVisit);
    void panelRefresh();
    void continueLesson();

    void matchlessQuestPanelThumbnailTapEvent(Panel* panel) override;
    void matchlessQuestPanelThumbnailLongTapEvent(Panel* panel) override;
    void pressedChange(Panel* panel) override;
    void pressedTeamStatus(Panel* panel) override;
    void pressedTeamSelectAll(Panel* panel) override;
    void completedAnimationMatchlessPanel(std::string_view timeline, Panel* panel) override;
    void edit(const Panel* panel, const char* screen);

    void pressedButtonNext(engine::Object* sender, unsigned event);
    void saveAndLeave(const std::string& file);
    void changeScene(const std::string& file);

    static inline SaveMatchlessTeamsData m_topLocalMatchlessTeamsData; // as the server has them

    std::array<engine::Ref<Panel>, threeTeams::COUNT> m_teamPanels;
    engine::Ref<engine::Button> m_ccbButtonBack, m_ccbButtonNext;
    engine::Ref<engine::BitmapLabel> m_labelTotalCost;
    engine::Ref<CCBNaviCharaControler> m_navigator;
    bool m_isFirstVisit = false;
};
