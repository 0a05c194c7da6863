#pragma once

#include "ccb/scene/friend/FriendListScreen.h"

// The player chooses a friend and writes to him in the platform's form.
class CCBSceneFriendsSendMail : public FriendListScreen {
public:
    static inline SortTargetButtonList keepSortTarget = SortTargetButtonList::favourite;

    static CCBSceneFriendsSendMail* create();
    CCBSceneFriendsSendMail() : FriendListScreen("MQ002411", keepSortTarget) {}

protected:
    void choose(engine::Dictionary* player) override { writeLetter(*player); }
    void onLetterSent() override;
};
