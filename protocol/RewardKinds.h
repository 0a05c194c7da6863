#pragma once

// What a reward, a gift or goods are, as replies number it.
enum RewardKind : int {
    REWARD_COINS = 1,
    REWARD_FRIEND_POINTS = 2,
    REWARD_GEMS = 3,
    REWARD_CARD = 4,
    REWARD_ITEM = 5,
    REWARD_LISTED_GEMS = 6, // gems in the lists of prizes
    REWARD_GACHA_TICKET = 7,
    REWARD_QUEST_TICKET = 8,
    REWARD_NAMED_PICTURE = 9,
    REWARD_EQUIPMENT_TICKET = 19,
    REWARD_UNSHOWN = 50,
};
