#pragma once

// The steps of the tutorial in which the player puts his first drawn card into his team.
enum TeamLesson {
    TEAM_LESSON_EXPLAIN = 21,
    TEAM_LESSON_TAP_PLACE = 22,
    TEAM_LESSON_CHOOSE_CARD = 23,
    TEAM_LESSON_LEAVE = 24,
    TEAM_LESSON_DONE = 25,
};
inline constexpr int TEAM_LESSON_PLACE = 3, TEAM_LESSON_CARD = 4; // of the team, and in the box
