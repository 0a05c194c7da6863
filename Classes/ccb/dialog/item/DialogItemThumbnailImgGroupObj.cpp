/*
 * Chooses a picture for an icon by its kind and adds the sprite to the rows of icons.
 */
#include "ccb/dialog/item/DialogItemThumbnailImgGroupObj.h"

#include "ccb/parts/base/CardLook.h"
#include "common/QNCommon.h"

#include <iterator>

using namespace engine;

static std::string pictureOf(const DialogThumbnailImgSeting& icon)
{
    static constexpr const char* PICTURES[] = {"images/thumbnailicon/thum_stone.png",
        "images/thumbnailicon/thum_coin.png", "images/thumbnailicon/thum_friendPt.png",
        "images/thumbnailicon/thum_questticket.png"}; // from ICON_GEM on

    // Kinds that follow ICON_GEM index the table, so its order must match theirs: ICON_GEM + 1
    // takes the second picture. Others fall through to the id.
    const int picture = icon.kind - ICON_GEM;
    if (picture >= 0 && picture < static_cast<int>(std::size(PICTURES)))
        return PICTURES[picture];
    // An id with nothing but letters names no picture.
    if (withoutLetters(icon.id).empty())
        return {};
    if (icon.kind == ICON_CARD)
        return cardPicture(icon.id, "icon");
    return icon.kind == ICON_ITEM ? itemPicture(icon.id) : std::string();
}

Sprite* DialogItemThumbnailImgGroupObj::addThumbnailImg(const DialogThumbnailImgSeting& icon)
{
    Sprite* sprite = QNCommon::createSprite(pictureOf(icon), DUMMY_ICON);
    if (sprite)
        addThumbnailImg(sprite);
    return sprite;
}
