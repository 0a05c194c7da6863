#pragma once

#include "ccb/parts/friend/CCBScenePartsListFriendList.h"
#include "ccb/scene/friend/SocialScreen.h"

// The base of the two screens on which a friend is chosen. It shows the friends of FriendList, which it asks the
// server for only when they are too old, and sorts them.
class FriendListScreen : public SocialScreen, public CCBScenePartsListFriendListDelegate {
public:
    engine::Node* getScrollViewContainer() override { return m_list; }

protected:
    FriendListScreen(const char* marquee, SortTargetButtonList& keptOrder);

    virtual void choose(engine::Dictionary* player) = 0;
    void showFriends(); // anew, where the list stands

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;

private:
    void loadFriends();
    void sceneInFirst();
    void fillList();

    void selectFriendList(CCBScenePartsListButton* row) override;
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    engine::Dictionary* touchedFriend(const ThumbnailSprite* leader, const engine::Touch* touch) const; // or null

    SortTargetButtonList& m_keptOrder;
    engine::Ref<CCBScenePartsListFriendList> m_list;
    engine::Ref<engine::BitmapLabel> m_ccbLabelHaveCnt;
};
