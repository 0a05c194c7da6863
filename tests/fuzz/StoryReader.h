#pragma once

#include "tests/story/Audience.h"

// Plays both files for some frames before an audience that never keeps the player waiting.
inline void playStory(std::string_view commands, std::string_view messages, std::string_view playerName)
{
    Audience audience;
    ScenarioPlayer player(audience);
    player.playCsv(commands, messages, playerName);
    for (int frame = 0; frame < 50; ++frame) {
        audience.answer = frame % 2;
        player.update(1);
    }
}
