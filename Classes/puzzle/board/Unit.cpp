/*
 * Runs a single drop through a small state machine that myUpdate advances once a frame: at rest,
 * held, swapping, falling, flashing or changing colour. A drag goes from touchBegin through
 * touchMoveProcess to touchEndProcess, and on its way changePlaces trades tiles with neighbours
 * that the board looks up. Static members shared by all drops keep it to one drag at a time.
 * Animations report their end to completedAnimationSequenceNamed, which just notes it; myUpdate
 * then acts on the note.
 */
#include "puzzle/board/Unit.h"

#include "common/QNCommon.h"
#include "common/SoundNames.h"
#include "engine/core/Text.h"
#include "puzzle/board/UnitManager.h"
#include "puzzle/view/PuzzleView.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>

using engine::Point;

static constexpr Point BOARD{4, 0};
static constexpr int HALF_TILE = 26;

// Heights over the board's base. Lower rows cover upper ones.
static constexpr int Z_SWAPPING = 200;

// Six places are drawn, at 0 to 150 degrees; the seventh update finds 180 and settles the drop.
static constexpr int SWAP_STEP = 30; // degrees in a frame, whatever its time
static constexpr int FALL_DELAY = 2; // frames

Unit::Unit(UnitManager& board, int colour, UnitTile tile)
    : m_board(board),
      m_figure(board.view().unitFigure(*this)),
      m_colour(colour),
      m_tile(tile)
{
    m_figure->setColour(colour);
    m_figure->setPosition(centreOf(tile));
    m_figure->setZ(UnitTile::ROWS - 1 - tile.y);
    setIsBannedRecover(board.isRecoverBanned());
}

Unit::~Unit()
{
    // The static pointer would outlive the drop, and the next touchMove would use freed memory.
    if (m_touchStartUnit == this)
        m_touchStartUnit = nullptr;
}

Point Unit::getUnitOffset()
{
    return BOARD;
}

Point Unit::centreOf(UnitTile tile)
{
    // Tile (2, 1) has its centre at 4 + 106 + 26 = 136 across and 53 + 26 = 79 up.
    return {BOARD.x + static_cast<float>(UnitTile::SIZE * tile.x + HALF_TILE),
        BOARD.y + static_cast<float>(UnitTile::SIZE * tile.y + HALF_TILE)};
}

static UnitTile tileUnder(Point finger)
{
    const auto place = [](float point, int tiles) {
        // A finger beyond the edge counts for the nearest tile, so the drag goes on along the
        // border.
        return std::clamp(static_cast<int>(point / UnitTile::SIZE), 0, tiles - 1);
    };
    return {place(finger.x - BOARD.x, UnitTile::COLUMNS), place(finger.y - BOARD.y, UnitTile::ROWS)};
}

// Colours

void Unit::changeUnitColor(int colour)
{
    m_colour = colour;
    m_figure->setColour(colour);
    // The figure hears of a ban only while the drop is a recovery one, so a drop that has just
    // become one must be told.
    setIsBannedRecover(m_board.isRecoverBanned());
}

void Unit::changeIn(int colour)
{
    changeUnitColor(colour);
    if (!m_lightCCBMode)
        m_figure->play("change_out");
}

void Unit::unitChangeForUnitChangeSkill(int colour)
{
    // m_colour keeps the old colour until myUpdate meets CHANGED. With animations that waits for
    // the end of change_in, in light mode just for the next update.
    m_changeColour = colour;
    m_changedBySkill = true;
    m_state = m_lightCCBMode ? CHANGED : CHANGING;
    if (!m_lightCCBMode)
        m_figure->play("change_in");
}

void Unit::setEnhanceStatus(bool enhanced)
{
    // An unchanged status must not start the wait animation over.
    if (m_enhanced == enhanced)
        return;
    m_enhanced = enhanced;
    setWaitAnimation();
}

void Unit::setIsBannedRecover(bool banned, bool withMarker)
{
    m_banned = banned;
    if (m_colour == UNIT_RECOVER)
        m_figure->setBanned(banned, withMarker);
}

// The drag

void Unit::initStaticParam()
{
    m_touchAbleFlag = m_touchFree = m_touchOneActionEnd = m_oneTileMove = false;
    m_touchStartUnit = nullptr;
    m_touchEndTilePos = {};
}

void Unit::touchBegin(Point finger)
{
    if (!m_touchAbleFlag || m_touchStartUnit || !m_touchable)
        return;
    finishSwap(); // free drags follow each other quickly
    // A falling, flashing or colour-changing drop cannot be picked up.
    if (m_state != IDLE)
        return;
    m_touchStartUnit = this;
    m_lastTouchTile = tileUnder(finger);
    m_moved = false;
    m_state = HELD;
    m_figure->hold(finger, m_enhanced);
}

void Unit::touchMove(Point finger)
{
    if (m_touchAbleFlag && m_touchStartUnit)
        m_touchStartUnit->touchMoveProcess(finger);
}

void Unit::touchEnd(Point)
{
    if (m_touchStartUnit)
        m_touchStartUnit->touchEndProcess();
}

void Unit::touchEndProcess()
{
    m_touchStartUnit = nullptr;
    m_touchEndTilePos = m_lastTouchTile;
    m_figure->letGo();
    // After its first swap the dragged drop is SWAPPING or IDLE, no longer HELD. A swap still
    // running here ends by itself in myUpdate.
    if (m_state == HELD)
        settle();
    // A touch that never left its tile does not use up the player's move, but the board hears of
    // its end all the same.
    if (m_moved) {
        m_moved = false;
        m_touchOneActionEnd = true;
        if (!m_touchFree)
            m_touchAbleFlag = false;
    }
    m_board.dropTouchEndProcess(this);
}

void Unit::touchMoveProcess(Point finger)
{
    m_figure->moveHeld(finger);
    const UnitTile tile = tileUnder(finger);
    const UnitTile way = tile - m_lastTouchTile;
    if (way == UnitTile{0, 0} || !m_board.isTouchMoveUnit(tile, this) || !m_board.isEnableTouchEnterArea(tile))
        return;
    // The number of steps: 3 for (3, 0) and also for (-3, 3), which the loop below walks as three
    // times (-1, 1).
    const int length = std::max(std::abs(way.x), std::abs(way.y));
    if (m_oneTileMove && std::abs(way.x) + std::abs(way.y) != 1)
        return;

    m_board.view().playSe(SE_DROP_MOVED);
    if (!m_moved) {
        m_moved = true;
        m_board.firstUnitMove(this, m_touchFree);
    }
    // A fast finger skips tiles. Straight and diagonal jumps pass all drops on the way, others none.
    if (way.x != 0 && way.y != 0 && std::abs(way.x) != std::abs(way.y))
        return;
    for (int i = 0; i < length; ++i)
        changePlaces({way.x / length, way.y / length});
    // A crooked jump returns before this line, so the next move is still measured from the old
    // tile: (0, 0) to (2, 1) swaps nothing, and going on to (2, 2) then makes two diagonal swaps.
    m_lastTouchTile = tile;
}

void Unit::changePlaces(UnitTile way)
{
    // Completes the previous step at once, so that m_tile is where this one starts. Of a jump over
    // three tiles only the last swap is seen turning.
    finishSwap();
    const UnitTile target = m_tile + way;
    Unit* other = m_board.getTileUnit(target.x, target.y, this);
    // A swapping neighbour still carries the tile it is leaving, so the partner is the drop whose
    // swap ends on the target. When the finger turns back, that is the last partner, and its swap
    // is completed first.
    if (!other || other->isSwapping()) {
        other = m_board.getTargetTileUnit(target, this);
        if (!other)
            return;
        other->finishSwap();
    }
    startSwap(target, true);
    other->startSwap(target - way, false);
}

void Unit::startSwap(UnitTile target, bool dragged)
{
    // m_tile keeps the old place until finishSwap.
    m_state = SWAPPING;
    m_swapTarget = target;
    m_swapAngle = 0;
    m_swapDragged = dragged;
    m_figure->setZ(Z_SWAPPING);
}

void Unit::finishSwap()
{
    if (m_state != SWAPPING)
        return;
    m_tile = m_swapTarget;
    m_swapTarget = {};
    settle();
}

// Both drops turn half a circle around the middle between their tiles, always opposite each other: the dragged one
// passes on the left or above.
static Point swapPlace(UnitTile from, UnitTile to, int angle, bool dragged)
{
    const UnitTile way = to - from;
    const bool diagonal = way.x != 0 && way.y != 0;
    const float along = diagonal ? 26 * std::numbers::sqrt2_v<float> : 26, across = diagonal ? along : 39;
    const float unit = diagonal ? 1 / std::numbers::sqrt2_v<float> : 1;
    // The dragged drop's way. The other one goes it backwards, on the opposite side.
    const UnitTile lead = dragged ? way : from - to;
    // At right angles to the way and the same for both drops; the sign before across puts them on
    // opposite sides.
    const Point side = way.x == 0 ? Point{-1, 0} : Point{-unit * static_cast<float>(lead.x * lead.y), unit};
    const float radians = static_cast<float>(angle) * std::numbers::pi_v<float> / 180;
    const Point start = Unit::centreOf(from), end = Unit::centreOf(to);
    // From (0, 0) to (1, 0) the middle is (56.5, 26). At 90 degrees the dragged drop is at (56,
    // 65), the other at (56, -13).
    const Point place =
        (start + end) * 0.5f
        - Point{static_cast<float>(way.x), static_cast<float>(way.y)} * (unit * along * std::cos(radians))
        + side * ((dragged ? across : -across) * std::sin(radians));
    return {std::trunc(place.x), std::trunc(place.y)};
}

void Unit::updateSwap()
{
    if (m_swapAngle >= 180) {
        finishSwap();
        return;
    }
    m_figure->setPosition(swapPlace(m_tile, m_swapTarget, m_swapAngle, m_swapDragged));
    m_swapAngle += SWAP_STEP;
}

// Back at rest on its tile.
void Unit::settle()
{
    m_state = IDLE;
    m_figure->setPosition(centreOf(m_tile));
    m_figure->setZ(UnitTile::ROWS - 1 - m_tile.y);
}

// Deletion and falls

void Unit::initDelete()
{
    // The drop keeps its tile and colour while it flashes, and leaves the board once the timeline
    // has ended.
    m_state = FLASHING;
    m_flashed = false;
    m_figure->play("flash");
}

void Unit::leaveBoard()
{
    m_state = IDLE;
    m_figure->setVisible(false);
    m_tile = m_swapTarget = {};
    // Without a colour the drop is free, and fallUnit takes it again as a new one; nothing is
    // destroyed.
    m_colour = UNIT_NONE;
    m_touchable = true;
    m_enhanced = m_banned = false;
}

void Unit::screenOut()
{
    m_figure->sweepOut();
    leaveBoard();
}

void Unit::initFall(bool runWaitTimeline, float seconds)
{
    startFall(centreOf(m_tile), m_tile, seconds);
    // Has to follow startFall, which sets it to true.
    m_waitAfterFall = runWaitTimeline;
}

void Unit::initFallWithTilePos(UnitTile to, float seconds)
{
    startFall(centreOf(m_tile), to, seconds);
}

void Unit::addNewFallUnit(UnitTile from, UnitTile to, int colour, float seconds, bool enhanced)
{
    // Set first, because startFall picks the walk timeline by it.
    m_enhanced = enhanced;
    changeUnitColor(colour);
    startFall(centreOf(from) + Point{0, HALF_TILE}, to, seconds);
}

void Unit::startFall(Point from, UnitTile to, float seconds)
{
    m_state = FALLING;
    m_fallFrom = from;
    m_fallTo = to;
    m_fallElapsed = 0;
    m_fallSeconds = seconds;
    m_fallDelay = FALL_DELAY;
    m_waitAfterFall = true;
    m_figure->play(m_enhanced ? "walk_enhance0" : "walk0");
    // Without a duration the drop is shown at its goal right away, but it stays FALLING until the
    // two frames of delay have run out.
    m_figure->setPosition(seconds > 0 ? from : centreOf(to));
    m_figure->setVisible(true);
}

void Unit::updateFall(float seconds)
{
    if (m_fallDelay > 0) {
        --m_fallDelay;
        return;
    }
    if (m_fallElapsed >= m_fallSeconds) {
        // The tile changes only on landing. Until then the board finds the drop at its old place,
        // unless setTile was called.
        m_tile = m_fallTo;
        settle();
        if (m_waitAfterFall)
            setWaitAnimation();
        return;
    }
    const auto axis = [this](float from, float to) {
        return QNCommon::getPosToPosMoveEaseOut(0, m_fallElapsed, m_fallSeconds, from, to);
    };
    const Point to = centreOf(m_fallTo);
    m_figure->setPosition({std::trunc(axis(m_fallFrom.x, to.x)), axis(m_fallFrom.y, to.y)});
    m_fallElapsed = std::min(m_fallElapsed + seconds, m_fallSeconds);
}

// Animations

void Unit::setWaitAnimation()
{
    m_figure->play(m_enhanced && m_colour != UNIT_RECOVER ? "enhance" : "Default Timeline");
}

void Unit::setWalkAnimation()
{
    m_figure->play(m_enhanced ? "walk_enhance0" : "walk0");
}

void Unit::playVariant(const char* format, int count)
{
    if (!m_lightCCBMode)
        m_figure->play(engine::format(format, QNCommon::getRandValueArc4(0, count - 1)));
}

void Unit::setSurpriseAnimation()
{
    playVariant("surprise%d", 2);
}

void Unit::setGameClearAnim(int number)
{
    if (number < 0)
        playVariant("clear%d", 3);
    else if (!m_lightCCBMode)
        m_figure->play(engine::format("clear%d", number));
}

void Unit::gameOverFall()
{
    playVariant("lose%d", 2);
}

void Unit::setVisible(bool visible)
{
    m_figure->setVisible(visible);
}

// Frames

void Unit::myUpdate(float seconds)
{
    m_figure->update(seconds);
    switch (m_state) {
    case SWAPPING:
        updateSwap();
        break;
    case FALLING:
        updateFall(seconds);
        break;
    case FLASHING:
        if (m_flashed)
            leaveBoard();
        break;
    case CHANGED:
        // Leaves CHANGED; otherwise the colour would be set again in every frame.
        settle();
        changeIn(m_changeColour);
        break;
    default:
        break;
    }
}

void Unit::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline == "flash")
        m_flashed = true;
    else if (timeline == "change_in" && m_state == CHANGING)
        m_state = CHANGED;
}
