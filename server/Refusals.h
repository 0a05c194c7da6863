#pragma once

namespace server {

// What a reply says of its call. The game has a dialog or a way on for each refusal.
enum ResultCode {
    SUCCESS = 1,
    BAD_REQUEST = 3, // the game loads everything anew
    NOT_AUTHENTIC = 4,
    NO_STAMINA = 6,
    QUEST_OVER = 9,
    NOT_POSSIBLE = 20, // the screen goes on without
    OWN_FRIENDS_FULL = 25,
    NO_STONE = 35, // for a continue
    NO_GIFTS = 35,
    FORBIDDEN_NAME = 42, // or word of a letter
    OTHERS_FRIENDS_FULL = 45,
    ALREADY_ASKED = 46,
    TOO_MANY_REQUESTS = 47,
    NO_SUCH_FRIEND = 48,
    NEW_DEVICE_ID = 49,   // the game brings one with its next "load"
    NO_SUCH_DUNGEON = 50, // the game gives the battle up
    COINS_FULL = 51,
    FRIEND_POINTS_FULL = 52,
    OWN_ID = 53,
    UNKNOWN_ID = 54,
    FALSE_RECEIPT = 55, // the game forgets the purchase
    ALREADY_TAKEN = 56,
    RECEIPT_USED = 57, // the game forgets the purchase
    NO_SUCH_MAIL = 58,
    CODE_USED = 60,
    UNKNOWN_SERIAL_CODE = 61,
    WRONG_CODE = 62,
    WRONG_PASSWORD_FORM = 67,
    MOVED_AWAY = 73, // to another device
    SERIAL_CODE_USED = 77,
    COINS_AND_FRIEND_POINTS_FULL = 79,
    GACHA_OVER = 80,
    ENOUGH_STAMINA = 82,
    NO_QUEST_FOR_STAMINA = 83,
    NO_ORB = 84,
    ENOUGH_ORBS = 85,
    NO_QUEST_FOR_ORBS = 86,
    EVENT_OVER = 88,
    NO_TICKET = 89,
    GACHA_TICKETS_FULL = 91,
    ITEMS_FULL = 92,
    GIFTS_LEFT = 93,
    KEYS_FULL = 94,
    BOX_FULL = 95, // for a card
    GEMS_FULL = 96,
};

}
