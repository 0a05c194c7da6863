#pragma once

#include <picojson.h>
#include <string>

namespace engine {
class Button;
class SpriteFrame;
}

// What an event gives, as the entries of its lists name it.
struct EventPrize {
    enum Kind {
        COINS = 1,
        FRIEND_POINTS = 2,
        CARD = 4,
        ITEM = 5,
        GEMS = 6,
        GACHA_TICKET = 7,
        QUEST_TICKET = 8, // this one and the next have a picture only among the knight ranks' rewards
        NAMED_PICTURE = 9,
        UNSHOWN = 50,
    };

    int kind = 0;
    std::string id;   // of a card or an item
    std::string icon; // a picture's name; empty for none

    static EventPrize of(const picojson::object& entry);

    engine::SpriteFrame* picture(bool ofKnightRank = false) const; // the dummy when there is none
    // The picture as a button, which takes touches only when it shows a card.
    engine::Button* createButton(bool ofKnightRank = false) const;

    static constexpr float BUTTON_SIZE = 50;
};
