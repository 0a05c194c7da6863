#pragma once

#include "ccb/dialog/item/DialogItemIcons.h"
#include "engine/node/Sprite.h"

// Rows of icons: cards, items and rewards.
class DialogItemThumbnailImgGroupObj : public DialogItemIcons {
public:
    void addThumbnailImg(engine::Sprite* thumbnail) { addIcon(thumbnail, this); }
    engine::Sprite* addThumbnailImg(const DialogThumbnailImgSeting& icon); // a dummy when its picture is missing
};
