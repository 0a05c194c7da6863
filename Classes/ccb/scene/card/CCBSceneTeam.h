#pragma once

#include "ccb/navi/TutorialGuide.h"
#include "ccb/scene/card/LocalTeams.h"
#include "ccb/scene/card/TeamPagesScreen.h"

// Pages through the player's teams, leads to the choices of their members, and saves them when he leaves. With the
// parameter 1 it begins from the saved teams; without, it goes on with the local ones.
class CCBSceneTeam : public TeamPagesScreen, public LocalTeams, CCBNaviCharaControlerDelegate {
public:
    static CCBSceneTeam* create();
    CCBSceneTeam();

    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void onLeaving() override { m_nSlot = shownTeamIndex(); }
    void onExit() override { m_bOpenCostOver = false; }
    void openNextScene() override;
    void answerButton(const std::string& name) override;

private:
    void tappedPlace(int place) override;
    void heldCard(int inventoryId) override;
    void onTeamShown(int team) override { m_nSlot = team; }
    void pressedTeamSelectAll(engine::Object* sender, unsigned event);
    bool showOverCostTeam(bool warns); // false when there is none

    void saveTeams();
    void teamsSaved(const std::string& nextScene);

    void explain(const char* text, int face);
    void completeNaviCharaControlerClose(CCBNaviCharaControler* sender) override;

    engine::Ref<engine::Button> m_ccbTeamSelectAllButton;
    engine::Ref<engine::Node> m_ccbTutorialArrowNode;
    TutorialGuide m_guide;
    int m_tutorialStep = 0; // runs ahead of the stored one
};
