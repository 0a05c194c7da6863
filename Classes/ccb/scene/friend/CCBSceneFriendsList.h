#pragma once

#include "ccb/parts/friend/PlayerPopUps.h"
#include "ccb/scene/friend/FriendListScreen.h"

// The player's friends. A friend's pop-up makes him a favourite, shows his leader or ends the friendship; that of a
// favourite cannot end it.
class CCBSceneFriendsList : public FriendListScreen, public CCBScenePartsPopFriendStatusDelegate {
public:
    static inline SortTargetButtonList keepSortTarget = SortTargetButtonList::favourite;

    static CCBSceneFriendsList* create();
    CCBSceneFriendsList() : FriendListScreen("MQ002111", keepSortTarget) {}

    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onReturn() override;
    void onLeaving() override;
    void answerButton(const std::string& name) override;
    void choose(engine::Dictionary* player) override;

private:
    void closePopUp();
    void pressedButtonTop(engine::Object* sender, unsigned event) override;
    void pressedButtonMiddle(engine::Object* sender, unsigned event) override;
    void pressedButtonThird(engine::Object* sender, unsigned event) override;
    void pressedButtonBottom(engine::Object* sender, unsigned event) override;
    void completedPopStatusAnimationSequenceNamed(std::string_view timeline) override;

    void deleteFriend();

    engine::Ref<CCBScenePartsPopFriendStatus> m_ccbScenePartsPopStatus;
    engine::Ref<CCBScenePartsPopHelpStatus> m_ccbScenePartsPopOkiniStatus;
    CCBScenePartsPopFriendStatus* m_openPopUp = nullptr; // one of the two
    engine::Ref<engine::Dictionary> m_friend;            // who was chosen last
};
