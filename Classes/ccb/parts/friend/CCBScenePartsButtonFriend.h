#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Button.h"

#include <cstdint>

class ThumbnailSprite;

// The row of a player, read from its layout: leader, name, rank, and marks that are hidden until who shows the row asks
// for them. Times are the server's, in seconds.
class CCBScenePartsButtonFriend : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonFriend* create();
    static CCBScenePartsButtonFriend* readObjFile();                    // null when the layout is missing
    static std::pair<std::string, std::string> timeSince(int64_t time); // a number and its unit

    void setPlayer(const std::string& name, int rank);
    void setLeader(ThumbnailSprite* leader); // in place of the last one
    ThumbnailSprite* getLeader() const;
    void setLastPlayTime(int64_t time);
    void setFriendCount(const std::string& text); // in place of the last play
    void setNew(bool isNew);

    // Of a helper
    void setHelperMarks(bool isFriend, bool bringsPoints);
    void setFinishTime(int64_t time);

    engine::Ref<engine::Button> m_ccbButton;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    // A number between a caption and its unit.
    struct Span {
        engine::Ref<engine::BitmapLabel> caption, number, unit;

        void show(std::string_view count, std::string_view unitText);
        void setVisible(bool visible);
    };

    engine::Ref<engine::BitmapLabel> m_ccbUserRank;
    engine::Ref<engine::TextLabel> m_ccbUserName;
    engine::Ref<engine::Node> m_ccbThumbnail;
    engine::Ref<engine::Sprite> m_ccbFriendSprite, m_ccbAdvSprite; // a friend, a guest
    engine::Ref<engine::Node> m_ccbTenPoint, m_ccbFivePoint;       // what either brings
    Span m_lastPlay, m_timeLeft;
    engine::Ref<engine::BitmapLabel> m_ccbFriendFriendCount, m_ccbFriendFriendCountLabel;
    engine::Ref<engine::Node> m_ccbNewNode, m_ccbNewObj;
};
