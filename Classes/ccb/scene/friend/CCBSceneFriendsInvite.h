#pragma once

#include "ccb/parts/friend/CCBScenePartsListInvite.h"
#include "ccb/scene/friend/SocialScreen.h"

// Shows the player's invite code and hands it to two other apps.
class CCBSceneFriendsInvite : public SocialScreen, public CCBScenePartsListInviteDelegate {
public:
    static CCBSceneFriendsInvite* create();
    CCBSceneFriendsInvite() : SocialScreen(nullptr) {}

    void pressedLineButton() override;
    void pressedTwitterButton() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void answerButton(const std::string& name) override;
    const char* backScene() override { return SCENE_ETC; }

private:
    void showPage(QNHttpResponseData& reply);
    bool share(const char* address, const char* lineEnd) const; // false when no app takes it

    std::string m_inviteCode;
};
