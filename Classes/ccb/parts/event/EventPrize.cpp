/*
 * Turns a prize entry from JSON into a kind, an id and an icon name, and finds the picture that
 * stands for it. The kind decides which of these is used: cards and items go by their id, some
 * tickets and named pictures by their icon. Whatever has no picture, or whose file does not exist,
 * ends as DUMMY_ICON.
 */
#include "ccb/parts/event/EventPrize.h"

#include "ccb/parts/base/CardLook.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/io/Files.h"
#include "engine/ui/Button.h"
#include "protocol/Ids.h"

using namespace engine;

EventPrize EventPrize::of(const picojson::object& entry)
{
    const std::string& icon = json::text(entry, "icon");
    // NO_ID as an icon means none and becomes empty, so that pictureFile can test for it with
    // empty().
    return {json::integer(entry, "type"), json::text(entry, "id"), icon == NO_ID ? "" : icon};
}

static std::string namedPicture(const std::string& name)
{
    // A name that isPlainName refuses is not joined to the folder's path but gives the dummy.
    return isPlainName(name) ? "images/thumbnailicon/" + name : DUMMY_ICON;
}

static std::string pictureFile(const EventPrize& prize, bool ofKnightRank)
{
    switch (prize.kind) {
    case REWARD_COINS:
        return namedPicture("thum_coin.png");
    case REWARD_FRIEND_POINTS:
        return namedPicture("thum_friendPt.png");
    case REWARD_CARD:
        return cardPicture(prize.id, "icon");
    case REWARD_ITEM:
        return itemPicture(prize.id);
    case REWARD_LISTED_GEMS:
        return namedPicture("thum_stone.png");
    case REWARD_GACHA_TICKET:
        // An icon named by the entry goes before the common ticket picture.
        return namedPicture(prize.icon.empty() ? "thum_gachaticket.png" : prize.icon);
    case REWARD_QUEST_TICKET:
        return ofKnightRank ? namedPicture("thum_questticket.png") : DUMMY_ICON;
    case REWARD_NAMED_PICTURE:
        return ofKnightRank ? namedPicture(prize.icon) : DUMMY_ICON;
    default:
        return DUMMY_ICON;
    }
}

SpriteFrame* EventPrize::picture(bool ofKnightRank) const
{
    const std::string file = pictureFile(*this, ofKnightRank);
    // The file is checked here, once for all kinds, so pictureFile may name one that does not
    // exist.
    return SpriteFrame::fromFile(files::exists(file) ? file : DUMMY_ICON);
}

Button* EventPrize::createButton(bool ofKnightRank) const
{
    Button* const button = Button::create(picture(ofKnightRank));
    button->setInsets({1, 1, 1, 1}); // it shrinks as a whole
    button->setPreferredSize({BUTTON_SIZE, BUTTON_SIZE});
    button->setZoomOnTouch(false);
    // The file is checked again because picture() hides whether it fell back: a card that shows
    // the dummy takes no touches.
    button->setTouchEnabled(kind == REWARD_CARD && files::exists(pictureFile(*this, ofKnightRank)));
    return button;
}
