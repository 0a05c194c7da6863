/*
 * Shows combo counters, one for each group on the board or a single one in the centre, and runs
 * them through the rainbow together. Counters on the board each claim a tile so that they do not
 * cover one another; a claim outlasts its counter. They leave from the front: retireOldest()
 * starts the way out, and update() removes a counter once it is gone.
 */
#include "puzzle/view/popup/PuzzleCombos.h"

#include "ccb/obj/battle/CCBPuzzleObjs.h"
#include "puzzle/board/Unit.h"
#include "puzzle/view/PuzzleZ.h"

#include <algorithm>
#include <cmath>

using namespace engine;

static constexpr int TAG = 34;
static constexpr float TILE = UnitTile::SIZE;

static constexpr Colour RAINBOW[] = {
    {254, 113, 113}, {250, 177, 36}, {255, 252, 25}, {156, 255, 0}, {124, 237, 254}, {212, 96, 255}};
static constexpr float COLOUR_TIME = 0.07f; // seconds

PuzzleComboObj::PuzzleComboObj(Node& field, Point place, int combo, float scale)
    : m_layout(field, "obj/CCBPuzzleComboNumObj", place, puzzleZ::COMBO, TAG)
{
    m_layout->setScale(scale);
    m_layout.widget<CCBPuzzleComboNumObj>()->labelComboNum->setText(std::to_string(combo));
    m_layout.play("in");
}

void PuzzleComboObj::setColour(Colour colour)
{
    const auto* const widget = m_layout.widget<CCBPuzzleComboNumObj>();
    widget->labelComboNum->setColor(colour);
    widget->labelComboNum2->setColor(colour);
}

void PuzzleComboObj::setOutAnimation()
{
    m_leaving = true;
    m_layout.play("out");
}

void PuzzleCombos::clear()
{
    m_counters.clear();
    m_taken.clear();
}

void PuzzleCombos::addOnBoard(Point group, int combo)
{
    // Dividing by the tile size and cutting off the fraction gives the tile: 2.5 tiles from the
    // left is column 2. Clamping keeps a group at the edge on the board.
    const Point onBoard = group - Unit::getUnitOffset();
    const UnitTile wanted{std::clamp(static_cast<int>(onBoard.x / TILE), 0, UnitTile::COLUMNS - 1),
        std::clamp(static_cast<int>(onBoard.y / TILE), 0, UnitTile::ROWS - 1)};
    m_counters.emplace_back(m_field, Unit::centreOf(takeTile(wanted)), combo, 0.8f).setColour(RAINBOW[m_colourStep]);
}

// The places around (0, 0), ring by ring; each ring begins above the middle and goes clockwise.
static std::vector<UnitTile> spiral()
{
    std::vector<UnitTile> places{{0, 0}};
    // Ring 1 runs (0, 1), (1, 1), (1, 0), (1, -1) and on to (-1, 1), eight places, turning at each
    // corner where |x| equals |y|. COLUMNS - 1 rings reach from one edge column to the other.
    for (int ring = 1; ring < UnitTile::COLUMNS; ++ring) {
        UnitTile at{0, ring}, way{1, 0};
        for (int i = 0; i < 8 * ring; ++i, at = at + way) {
            places.push_back(at);
            if (std::abs(at.x) == std::abs(at.y))
                way = {way.y, -way.x};
        }
    }
    return places;
}

UnitTile PuzzleCombos::takeTile(UnitTile wanted)
{
    static const std::vector<UnitTile> SPIRAL = spiral();

    for (const UnitTile offset : SPIRAL) {
        const UnitTile tile = wanted + offset;
        if (tile.isOnBoard() && std::ranges::find(m_taken, tile) == m_taken.end())
            return m_taken.emplace_back(tile);
    }
    // With no tile free the claims start over, and from here on counters may overlap older ones.
    m_taken = {wanted};
    return wanted;
}

void PuzzleCombos::showInCentre(int combo)
{
    static constexpr int LARGEST = 16;
    static constexpr float GROWTH = 1.05f, HEIGHT = 61;

    // Grows from 1.05 at combo 1 to about 2.18 at 16 and stays there. The centre sinks by half the
    // scaled height, from y = 194 to about 159.
    const float scale = std::pow(GROWTH, static_cast<float>(std::min(combo, LARGEST)));
    m_counters.clear();
    m_counters.emplace_back(m_field, Point{160, 226 - scale * HEIGHT / 2}, combo, scale)
        .setColour(RAINBOW[m_colourStep]);
}

void PuzzleCombos::retireOldest()
{
    // A counter that is already leaving is not started again, so repeated calls do no harm.
    if (!m_counters.empty() && !isRetiring())
        m_counters.front().setOutAnimation();
}

bool PuzzleCombos::isRetiring() const
{
    return !m_counters.empty() && m_counters.front().isLeaving();
}

void PuzzleCombos::update(float seconds)
{
    std::erase_if(m_counters, [](const PuzzleComboObj& counter) { return counter.isGone(); });
    // The step comes in the update after the time is full: with 0.03 seconds a frame, three calls
    // add up to 0.09 and the fourth changes the colour.
    if (m_colourTime < COLOUR_TIME) {
        m_colourTime += seconds;
        return;
    }
    m_colourTime = 0;
    m_colourStep = (m_colourStep + 1) % std::size(RAINBOW);
    for (PuzzleComboObj& counter : m_counters)
        counter.setColour(RAINBOW[m_colourStep]);
}
