#pragma once

#include "ccb/scene/card/TeamPagesScreen.h"

// Pages through the three teams of a quest, leads to the choices of their members, and empties a team. The way back to
// the top is shut while they cost too much.
class CCBSceneMatchlessQuestTeam : public TeamPagesScreen {
public:
    static CCBSceneMatchlessQuestTeam* create();
    CCBSceneMatchlessQuestTeam();

    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void onLeaving() override { onTeamShown(shownTeamIndex()); }
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;

private:
    void tappedPlace(int place) override;
    void heldCard(int inventoryId) override;
    void onTeamShown(int team) override;
    void pressedTeamSelectAll(engine::Object* sender, unsigned event);
    void pressedReset(engine::Object* sender, unsigned event);
    void resetMember(int team);

    engine::Ref<engine::Button> m_ccbTeamSelectAllButton, m_ccbResetButton;
    engine::Ref<engine::Node> m_ccbLayerBlack;
};
