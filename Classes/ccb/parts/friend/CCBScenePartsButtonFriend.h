#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"

#include <cstdint>

// The row of a player, read from its layout: leader, name, rank and when they played last. Who shows a row fills it.
class CCBScenePartsButtonFriend : public engine::Node, public engine::LayoutBound {
public:
    static CCBScenePartsButtonFriend* create();
    static CCBScenePartsButtonFriend* readObjFile(); // null when the layout is missing

    void setLastPlayTime(int64_t time); // of the server's clock, in seconds

    engine::Ref<engine::BitmapLabel> m_ccbUserRank;
    engine::Ref<engine::TextLabel> m_ccbUserName;
    engine::Ref<engine::Node> m_ccbThumbnail;
    engine::Ref<engine::Button> m_ccbButton;
    engine::Ref<engine::BitmapLabel> m_ccbLastPlayTime, m_ccbLastPlayTimeLabelLeft, m_ccbLastPlayTimeLabelRight;
    engine::Ref<engine::BitmapLabel> m_ccbFriendFriendCount, m_ccbFriendFriendCountLabel;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};
