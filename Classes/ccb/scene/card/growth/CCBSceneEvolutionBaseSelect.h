#pragma once

#include "ccb/scene/card/growth/BaseChoice.h"

class CCBScenePartsPopItemReference;

// The choice of the card to awaken, in a grid or one a row with its spirits. An awakened card costs more, and the
// presentation comes back here: so this is where a team above the cost limit is sent to be edited.
class CCBSceneEvolutionBaseSelect : public BaseChoice {
public:
    static CCBSceneEvolutionBaseSelect* create();
    CCBSceneEvolutionBaseSelect();

    void backScene() override;
    void completeNaviCharaControlerClose(CCBNaviCharaControler* sender) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void buildList() override;
    void onEntry() override;
    void onReady(std::string_view timeline) override;
    void answerButton(const std::string& name) override;
    void tapped(ThumbnailSprite* thumbnail) override;
    void held(ThumbnailSprite* thumbnail) override;
    void choose(int inventoryId) override;

private:
    void checkTeamCostOver();
    void openTeams();
    void pressedChange(engine::Object* sender, unsigned event);
    void allowChange(float) { m_mayChange = true; }

    engine::Ref<CCBScenePartsPopItemReference> m_ccbScenePartsPopItemReference;
    engine::Ref<engine::Button> m_ccbChangeViewButton;
    bool m_mayChange = true;
};
