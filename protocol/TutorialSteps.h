#pragma once

// Where a new player is in the tutorial, in the order in which he comes there. The numbers are the save document's.
enum TutorialStep : int {
    LESSON_NOT_BEGUN = 0,
    LESSON_FIRST_BATTLE = 10,
    LESSON_NAME = 20,
    LESSON_SECOND_BATTLE = 50,
    LESSON_GACHA = 70,
    LESSON_DRAWN = 80,

    // The drawn card joins the team.
    LESSON_TEAM = 21,
    LESSON_TAP_PLACE = 22,
    LESSON_CHOOSE_MEMBER = 23,
    LESSON_LEAVE_TEAM = 24,
    LESSON_TEAM_SAVED = 25,

    // A card is fed and awakened.
    LESSON_POWER_UP = 26,
    LESSON_OPEN_MATERIALS = 28,
    LESSON_CHOOSE_MATERIAL = 29,
    LESSON_FEED = 30,
    LESSON_FED = 32,
    LESSON_AWAKENING = 34,
    LESSON_CHOOSE_SLEEPER = 36,
    LESSON_AWAKEN = 38,
    LESSON_AWAKENED = 40, // the way from the map to a quest is explained at this step too

    LESSONS_DONE = 90,
};

// What the lessons point at: a place of the team, and inventory numbers.
inline constexpr int TEAM_LESSON_PLACE = 3, TEAM_LESSON_CARD = 4;
inline constexpr int GROWTH_LESSON_CARD = 1, GROWTH_LESSON_MATERIAL = 3;
