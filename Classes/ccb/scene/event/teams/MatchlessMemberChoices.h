#pragma once

#include "ccb/scene/card/MemberChoices.h"

// The two ways to fill the selected one of three teams from the box. A card stands in one team only, so taking it from
// another gives that team the card it replaces. Any place may stay empty: the top asks for leaders before the start.

// Chooses the card for the selected place.
class CCBSceneMatchlessQuestWarriorSelectNormal : public CCBSceneTeamSelect {
public:
    static inline const char* m_backSceneFile = SCENE_MATCHLESS_QUEST_TOP;

    static CCBSceneMatchlessQuestWarriorSelectNormal* create();
    CCBSceneMatchlessQuestWarriorSelectNormal();

protected:
    int currentMember() const override;
    bool putMember(int inventoryId) override;
};

// Fills the whole team, within the cost that all three share.
class CCBSceneMatchlessQuestWarriorSelect : public CCBSceneTeamSelectAll {
public:
    static inline const char* m_backSceneFileName = SCENE_MATCHLESS_QUEST_TOP;

    static CCBSceneMatchlessQuestWarriorSelect* create();
    CCBSceneMatchlessQuestWarriorSelect();

protected:
    void onEntry() override;
    SaveTeamData storedTeam() const override;
    bool storeTeam() override;
    int totalCost() const override;
    int costLimit() const override;
    bool markOutsider(ThumbnailSprite* card, int freeCost) const override;
};
