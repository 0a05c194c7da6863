#pragma once

#include "engine/math/Geometry.h"

// What a thumbnail stands for.
enum ThumbnailKind : int {
    THUMBNAIL_KIND_NONE = -1,
    THUMBNAIL_KIND_CARD = 0,
    THUMBNAIL_KIND_CARD_MAIN = 1, // with the large picture
    THUMBNAIL_KIND_ITEM = 3,
    THUMBNAIL_KIND_EMPTY = 4, // a free place of a team or box
    THUMBNAIL_KIND_REMOVE = 5,
    THUMBNAIL_KIND_OFFICIAL = 6,
    THUMBNAIL_KIND_UNSEEN = 7,
    THUMBNAIL_KIND_QUESTION_BLUE = 8, // something not yet revealed
    THUMBNAIL_KIND_QUESTION_RED = 9,
    THUMBNAIL_KIND_QUESTION_GREEN = 10,
    THUMBNAIL_KIND_QUESTION_PURPLE = 11,
    THUMBNAIL_KIND_QUESTION_SHINE = 12,
    THUMBNAIL_KIND_QUESTION_ITEM = 13,
    THUMBNAIL_KIND_FRIEND_EMPTY = 14,
    THUMBNAIL_KIND_PANEL_FRAME = 15,
    THUMBNAIL_KIND_UNSEEN_M = 16,
    THUMBNAIL_KIND_REMOVE_ALL = 17,
};

// Which value a thumbnail shows over its picture: the one that its list is sorted by.
enum ThumbnailStyle : int {
    THUMBNAIL_STYLE_NONE = -1,
    THUMBNAIL_STYLE_ATK = 0,
    THUMBNAIL_STYLE_HP = 1,
    THUMBNAIL_STYLE_HEAL = 2,
    THUMBNAIL_STYLE_LV = 3,
    THUMBNAIL_STYLE_FAVORITE = 4,
    THUMBNAIL_STYLE_GET = 5,
    THUMBNAIL_STYLE_REGION = 6,
    THUMBNAIL_STYLE_LV_DEFAULT = 7,
    THUMBNAIL_STYLE_ITEM = 8,
    THUMBNAIL_STYLE_RARITY = 9,
    THUMBNAIL_STYLE_CHARATYPE = 10,
    THUMBNAIL_STYLE_NO = 11,
    THUMBNAIL_STYLE_DEAL_EXP = 12,
    THUMBNAIL_STYLE_LIST = 13, // one card a row, with its evolution materials
    THUMBNAIL_STYLE_LIMIT_BREAK = 14,
    THUMBNAIL_STYLE_SELL = 15,
};

// Attack, HP or recovery, which show without a unit.
constexpr bool isStatusStyle(int style)
{
    return style >= THUMBNAIL_STYLE_ATK && style <= THUMBNAIL_STYLE_HEAL;
}

// Levels and limit breaks that have reached their maximum.
inline constexpr engine::Colour ccLimitBreakLv{255, 204, 51};
