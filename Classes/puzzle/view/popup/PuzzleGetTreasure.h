#pragma once

#include "engine/node/Label.h"
#include "util/CntValue.h"

// A label that runs after a number of the battle, which outlives it.
class PuzzleGetCoin {
public:
    PuzzleGetCoin(engine::BitmapLabel* label, const int& watched, float moveTime = 0.25f, int digits = 1);
    void update(float seconds);

private:
    void show();

    engine::Ref<engine::BitmapLabel> m_label;
    int m_digits; // at least, filled with blanks
    CntValue m_value;
};

// The counters of what the battle has given: cards and items, and coins.
class PuzzleGetTreasure {
public:
    PuzzleGetTreasure(engine::BitmapLabel* treasureLabel, const int& treasures, engine::BitmapLabel* coinLabel);
    void update(float seconds);

private:
    PuzzleGetCoin m_treasures, m_coins;
};
