#pragma once

// What is bought with gems, and what brings them.
inline constexpr int CONTINUE_PRICE = 1, REFILL_PRICE = 1, BOX_EXTENSION_PRICE = 1, TEAM_EXTENSION_PRICE = 1;
inline constexpr int FIRST_CLEAR_GEMS = 1, TUTORIAL_GEMS = 3;
inline constexpr int LAST_LESSON_GEMS = TUTORIAL_GEMS + 1; // for the tutorial's second battle
