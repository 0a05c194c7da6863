#pragma once

#include "ccb/scene/event/teams/ThreeTeams.h"
#include "ccb/scene/quest/CCBSceneQuestStartCheck.h"

// The last look before a quest for three teams. All three must meet the area's conditions, and the first one begins
// whichever is shown, so the player is asked once more.
class CCBSceneMatchlessQuestStartCheck : public CCBSceneQuestStartCheck {
public:
    static CCBSceneMatchlessQuestStartCheck* create();
    CCBSceneMatchlessQuestStartCheck();

protected:
    int teamCount() const override { return threeTeams::COUNT; }
    SaveTeamData team(int slot) const override;
    void setTeam(int slot, const SaveTeamData& team) override;
    int teamInUse() const override { return 0; }
    void setTeamInUse(int) override {}
    void initPanel(CCBScenePartsQuestPanel* panel, const SaveTeamData& team, int index) override;
    void challenge() override;

    void onEntry() override;
    void answerButton(const std::string& name) override;

private:
    void openDialogMarchConfirm();
};
