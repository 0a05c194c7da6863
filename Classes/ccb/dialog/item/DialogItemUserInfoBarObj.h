#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "ccb/obj/card/ThumbnailStyle.h"

class CCBScenePartsButtonFriend;
class CharacterParameter;
class ThumbnailSpriteDelegate;

// A player: rank, name, leader, and when they played last or how many friends they have.
class DialogItemUserInfoBarObj : public DialogItemBaseObj {
public:
    struct Player {
        int rank = 0;
        int64_t lastPlayTime = 0; // seconds of the server's clock
        std::string name;
        CharacterParameter* leader = nullptr;
    };

    void initWithNode(engine::Node* parent, std::string id, const Player& player, ThumbnailSpriteDelegate* delegate,
        ThumbnailStyle style = THUMBNAIL_STYLE_NONE);
    void setFriendCount(const std::string& text); // in place of the last play

    engine::Size getItemContentSize() const override;

private:
    engine::Ref<CCBScenePartsButtonFriend> m_bar; // null when its layout is missing
};
