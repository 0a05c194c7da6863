/*
 * Keeps two labels in step with numbers of the battle, rewriting a label only when its running
 * value reports a change in update.
 */
#include "puzzle/view/popup/PuzzleGetTreasure.h"

#include "engine/core/Text.h"
#include "records/DungeonClearInfo.h"

PuzzleGetCoin::PuzzleGetCoin(engine::BitmapLabel* label, const int& watched, float moveTime, int digits)
    : m_label(label),
      m_digits(digits)
{
    m_value.init(&watched, moveTime);
    show();
}

void PuzzleGetCoin::update(float seconds)
{
    if (m_value.update(seconds))
        show();
}

void PuzzleGetCoin::show()
{
    // The width is a minimum: with 4 digits, 25 gets two blanks in front, while 12345 is written
    // in full.
    m_label->setText(engine::format("%*d", m_digits, m_value.getValueDraw()));
}

PuzzleGetTreasure::PuzzleGetTreasure(
    engine::BitmapLabel* treasureLabel, const int& treasures, engine::BitmapLabel* coinLabel)
    : m_treasures(treasureLabel, treasures, 0),
      m_coins(coinLabel, DungeonClearInfo::getCoin, 0, 4)
{}

void PuzzleGetTreasure::update(float seconds)
{
    m_treasures.update(seconds);
    m_coins.update(seconds);
}
