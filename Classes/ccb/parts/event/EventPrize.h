#pragma once

#include "protocol/RewardKinds.h"

#include <picojson.h>
#include <string>

namespace engine {
class Button;
class SpriteFrame;
}

// What an event gives, as the entries of its lists name it.
struct EventPrize {
    int kind = 0;     // a RewardKind
    std::string id;   // of a card or an item
    std::string icon; // a picture's name; empty for none

    static EventPrize of(const picojson::object& entry);

    // The dummy when there is none. Quest tickets and named pictures have theirs only among the knight ranks' rewards.
    engine::SpriteFrame* picture(bool ofKnightRank = false) const;
    // The picture as a button, which takes touches only when it shows a card.
    engine::Button* createButton(bool ofKnightRank = false) const;

    static constexpr float BUTTON_SIZE = 50;
};
