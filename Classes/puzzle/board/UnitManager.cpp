/*
 * Owns the drops and runs the board as a whole. setUnits fills it, deleteAlignUnit takes out one
 * group per call, and fallUnit lowers what is left and sends freed drops in again from above.
 * Colours for new drops come from nextColour, which uses up a column's queue before it draws at
 * random. Each drop keeps its own tile, so searches for groups and holes first take a snapshot
 * with colours() or grid(), both indexed by unitIndex(). Drags are passed on to a delegate if
 * there is one.
 */
#include "puzzle/board/UnitManager.h"

#include "common/QNCommon.h"
#include "puzzle/board/UnitAlign.h"
#include "puzzle/view/PuzzleView.h"

#include <algorithm>

// Two colours take some 70 rounds to lie without groups. After this many, all colours help.
static constexpr int ROUNDS_WITH_FEW_COLOURS = 500;

UnitManager::UnitManager(PuzzleView& view) : m_view(view)
{
    // Until enableTouchOnlyUnit narrows it, a drag may enter every tile.
    m_touchArea.fill(true);
}

UnitManager::~UnitManager() = default;

// Filling

void UnitManager::setUnits(const ColourFlags& usable, int64_t seed)
{
    useColours(usable);
    // Stores the set as useColours has corrected it, not as it was passed, so the default never
    // consists of a single colour.
    m_defaultUsable = m_usable;
    Unit::initStaticParam();
    // Has to come before the first draw, so that the seed decides the whole board.
    QNCommon::setRandomSeed(seed);
    // Goes from the top right to the bottom left. The first colour queued for a column therefore
    // lands in its top row.
    for (int y = UnitTile::ROWS - 1; y >= 0; --y) {
        for (int x = UnitTile::COLUMNS - 1; x >= 0; --x)
            m_units.push_back(std::make_unique<Unit>(*this, nextColour(x), UnitTile{x, y}));
    }
    setNotAlign(false);
}

void UnitManager::removeAllUnit()
{
    // A drop that is being dragged clears the shared drag pointer in its destructor.
    m_units.clear();
}

// One colour alone would make nothing but groups, for ever.
void UnitManager::useColours(const ColourFlags& usable)
{
    if (std::count(usable.begin(), usable.end(), true) >= 2)
        m_usable = usable;
    else if (std::count(m_defaultUsable.begin(), m_defaultUsable.end(), true) >= 2)
        m_usable = m_defaultUsable;
    else
        m_usable.fill(true);
}

void UnitManager::setUseUnitFromRegion(int regionMask)
{
    ColourFlags usable{};
    // Recovery is allowed whatever the mask says. Mask 5 has bits 0 and 2 and gives UNIT_GI,
    // UNIT_SYOKU and recovery; mask 0 leaves recovery alone, so useColours falls back to the
    // default.
    usable[UNIT_RECOVER] = true;
    for (int colour = UNIT_GI; colour <= UNIT_GUN; ++colour)
        usable[colour] = regionMask & 1 << colour;
    useColours(usable);
}

void UnitManager::setDefaultUseUnit()
{
    m_usable = m_defaultUsable;
}

int UnitManager::randSelectUnit()
{
    int colour;
    // Draws again until the colour is usable, so the number of draws varies. At least one colour
    // must be usable or the loop would not end; useColours leaves two or more.
    do {
        colour = QNCommon::getRandom(0, UNIT_COLOURS - 1);
    } while (!m_usable[colour]);
    return colour;
}

void UnitManager::addFallUnitTable(int column, int colour)
{
    // Negative colours are dropped, since UNIT_NONE is the answer for an empty queue.
    if (colour >= 0)
        m_fallTables[column].push_back(colour);
}

int UnitManager::getFallUnitTable(int column)
{
    auto& queue = m_fallTables[column];
    if (queue.empty())
        return UNIT_NONE;
    const int colour = queue.front();
    queue.pop_front();
    return colour;
}

void UnitManager::removeFallUnitTable()
{
    for (auto& queue : m_fallTables)
        queue.clear();
}

int UnitManager::nextColour(int column)
{
    const int queued = getFallUnitTable(column);
    // A queued colour is taken even when it is not among the usable ones.
    return queued == UNIT_NONE ? randSelectUnit() : queued;
}

void UnitManager::setNotAlign(bool walk)
{
    const ColourFlags usable = m_usable;
    for (int round = 0;; ++round) {
        // The group keeps a reference to this copy, so it must live as long as the group. It is
        // taken anew each round because new colours can form new groups.
        const UnitColours board = colours();
        UnitAlign group(board);
        if (!group.findFirst())
            break;
        if (round == ROUNDS_WITH_FEW_COLOURS)
            m_usable.fill(true);
        const Grid units = grid();
        for (int i = 0; i < static_cast<int>(units.size()); ++i) {
            if (!group.isMatched(i))
                continue;
            // Queued colours are used up here too, not just when drops fall.
            units[i]->changeUnitColor(nextColour(i % UnitTile::COLUMNS));
            if (walk)
                units[i]->setWalkAnimation();
        }
    }
    // Undoes the help of all colours, which is meant for this search alone.
    m_usable = usable;
    // The new colours may differ in whether they are enhanced.
    checkSkillRegionDamageUpUnit(false);
}

// Groups

std::optional<UnitGroup> UnitManager::deleteAlignUnit()
{
    // Flashing drops keep their colour, so a call before they have left the board would find the
    // same group again.
    const UnitColours board = colours();
    UnitAlign align(board);
    if (!align.findFirst())
        return std::nullopt;

    UnitGroup group;
    group.colour = align.colour();
    // Starts beyond the board and at its lowest tile, so the first drop found sets the lower
    // corner.
    UnitTile low{UnitTile::COLUMNS, UnitTile::ROWS}, high{0, 0};
    const Grid units = grid();
    for (int i = 0; i < static_cast<int>(units.size()); ++i) {
        if (!align.isMatched(i))
            continue;
        const UnitTile tile = units[i]->getTile();
        low = {std::min(low.x, tile.x), std::min(low.y, tile.y)};
        high = {std::max(high.x, tile.x), std::max(high.y, tile.y)};
        units[i]->initDelete();
        ++group.count;
    }
    // Whole-number halves: 1 tile gives 26 points, 2 give 53. Three drops in a row from (0, 0)
    // have their centre at 30 + 53 = 83 across and 26 up.
    const auto half = [](int tiles) { return static_cast<float>(tiles * UnitTile::SIZE / 2); };
    group.centre = Unit::centreOf(low) + engine::Point{half(high.x - low.x), half(high.y - low.y)};

    // These keep the largest values over several groups, not those of the last one.
    m_alignTotal = std::max(m_alignTotal, group.count);
    m_horizontalMax = std::max(m_horizontalMax, align.longestLine({1, 0}));
    m_verticalMax = std::max(m_verticalMax, align.longestLine({0, 1}));
    return group;
}

// Falls

Unit* UnitManager::getFreeUnit() const
{
    for (const auto& unit : m_units) {
        if (!unit->isOnBoard())
            return unit.get();
    }
    return nullptr;
}

bool UnitManager::fallUnit(bool setTileNow, float seconds)
{
    followBan();
    const Grid units = grid();
    std::array<int, UnitTile::COLUMNS> holes{};
    bool moves = false;
    // The index runs through the rows from below, so holes[] holds the gaps under a drop when its
    // turn comes, and the column's total at the end. With rows 0 and 2 empty, row 1 falls by one
    // and rows 3 and 4 by two.
    for (int i = 0; i < static_cast<int>(units.size()); ++i) {
        int& below = holes[i % UnitTile::COLUMNS];
        if (!units[i]) {
            ++below;
        } else if (below > 0) {
            units[i]->initFallWithTilePos(units[i]->getTile() - UnitTile{0, below}, seconds);
            moves = true;
        }
    }
    for (int x = 0; x < UnitTile::COLUMNS; ++x) {
        // New drops start in the rows above the board. With two holes they come from rows 5 and 6
        // and fall to 3 and 4.
        for (int y = UnitTile::ROWS; y < UnitTile::ROWS + holes[x]; ++y) {
            Unit* unit = getFreeUnit();
            if (!unit)
                return moves;
            const int colour = nextColour(x);
            const UnitTile to{x, y - holes[x]};
            // Gives the drop a colour, so the next getFreeUnit passes it over.
            unit->addNewFallUnit({x, y}, to, colour, seconds, isEnhanced(colour));
            // Otherwise the new drop has no tile on the board until it lands.
            if (setTileNow)
                unit->setTile(to);
            moves = true;
        }
    }
    return moves;
}

void UnitManager::initFallForAllUnit(bool runWaitTimeline, float seconds)
{
    for (const auto& unit : m_units)
        unit->initFall(runWaitTimeline, seconds);
}

void UnitManager::screenOut()
{
    for (const auto& unit : m_units)
        unit->screenOut();
}

// Queries

UnitManager::Grid UnitManager::grid() const
{
    Grid grid{};
    for (const auto& unit : m_units) {
        // Places without a drop stay null, so callers must check them. A falling drop is entered
        // under the tile it still carries.
        if (unit->isOnBoard() && unit->getTile().isOnBoard())
            grid[unitIndex(unit->getTile())] = unit.get();
    }
    return grid;
}

UnitColours UnitManager::colours() const
{
    UnitColours board;
    board.fill(UNIT_NONE);
    for (const auto& unit : m_units) {
        if (unit->getTile().isOnBoard())
            board[unitIndex(unit->getTile())] = unit->getColor();
    }
    return board;
}

Unit* UnitManager::getTileUnit(int x, int y, const Unit* except) const
{
    for (const auto& unit : m_units) {
        // A swapping drop is found at the tile it leaves; getTargetTileUnit finds it by the one it
        // goes to.
        if (unit.get() != except && unit->getTile() == UnitTile{x, y})
            return unit.get();
    }
    return nullptr;
}

Unit* UnitManager::getTargetTileUnit(UnitTile tile, const Unit* except) const
{
    for (const auto& unit : m_units) {
        if (unit.get() != except && unit->isSwapping() && unit->getTargetTile() == tile)
            return unit.get();
    }
    return nullptr;
}

bool UnitManager::isAUnitTypeExist(int colour) const
{
    return std::any_of(m_units.begin(), m_units.end(), [&](const auto& unit) { return unit->getColor() == colour; });
}

bool UnitManager::isStateForAllUnit(Unit::State state) const
{
    // True as soon as one drop is in this state; isAllUnitState asks for all of them.
    return std::any_of(m_units.begin(), m_units.end(), [&](const auto& unit) { return unit->getState() == state; });
}

bool UnitManager::isAllUnitState(Unit::State state) const
{
    return std::all_of(m_units.begin(), m_units.end(), [&](const auto& unit) { return unit->getState() == state; });
}

// Skills that change drops

static bool isNamed(const std::vector<PuzzleChangeAttri>& changes, int colour)
{
    return std::any_of(
        changes.begin(), changes.end(), [&](const PuzzleChangeAttri& change) { return change.beforeAttri == colour; });
}

bool UnitManager::isAbleChangeUnitFromSkill(const std::vector<PuzzleChangeAttri>& changes) const
{
    return std::any_of(m_units.begin(), m_units.end(),
        [&](const auto& unit) { return unit->isOnBoard() && isNamed(changes, unit->getColor()); });
}

void UnitManager::changeUnitFromSkill(const std::vector<PuzzleChangeAttri>& changes)
{
    for (const auto& unit : m_units) {
        for (const PuzzleChangeAttri& change : changes) {
            // The colour does not change before a later update, so changes do not chain: with A to
            // B and B to A in one list, the two colours trade places. If two entries name the same
            // colour, the later one wins.
            if (unit->isOnBoard() && unit->getColor() == change.beforeAttri)
                unit->unitChangeForUnitChangeSkill(change.afterAttri);
        }
    }
}

bool UnitManager::isAbleChangeUnitFromUnitPatternArray(const std::vector<int>& colours) const
{
    // A single colour needs a drop that differs from it. Several colours are always accepted, an
    // empty list never.
    if (colours.size() != 1)
        return !colours.empty();
    return std::any_of(m_units.begin(), m_units.end(),
        [&](const auto& unit) { return unit->isOnBoard() && unit->getColor() != colours[0]; });
}

// Each colour gets three drops for certain.
void UnitManager::changeUnitFromUnitPatternArray(const std::vector<int>& colours)
{
    for (const auto& unit : m_units)
        unit->setIsUnitChange(false);
    const int drops = static_cast<int>(m_units.size());
    int left = drops;
    for (const int colour : colours) {
        // The count of drops left ends this when all are marked, or the search for an unmarked one
        // would never finish. With 30 drops and 5 colours, 15 are certain and the other 15 are
        // drawn below.
        for (int i = 0; i < 3 && left > 0; ++i, --left) {
            Unit* unit;
            do {
                unit = m_units[QNCommon::getRandom(0, drops - 1)].get();
            } while (unit->getIsUnitChange());
            unit->unitChangeForUnitChangeSkill(colour);
        }
    }
    for (const auto& unit : m_units) {
        if (!unit->isOnBoard())
            continue;
        // Drawn for all, so that the sequence does not depend on the board.
        const int colour = colours[QNCommon::getRandom(0, static_cast<int>(colours.size()) - 1)];
        if (!unit->getIsUnitChange())
            unit->unitChangeForUnitChangeSkill(colour);
    }
}

void UnitManager::changeUnitFromPositonColor(int x, int y, int colour)
{
    if (Unit* unit = getTileUnit(x, y))
        unit->unitChangeForUnitChangeSkill(colour);
}

void UnitManager::changeRandom()
{
    // Draws directly from the usable colours and leaves the queues alone.
    for (const auto& unit : m_units)
        unit->changeIn(randSelectUnit());
}

void UnitManager::restore(const UnitColours& colours)
{
    const Grid units = grid();
    for (size_t i = 0; i < units.size(); ++i) {
        // Empty tiles, entries without a colour and drops that already match are left as they are.
        if (units[i] && colours[i] != UNIT_NONE && units[i]->getColor() != colours[i])
            units[i]->changeUnitColor(colours[i]);
    }
}

// Looks

bool UnitManager::isEnhanced(int colour) const
{
    // The range is checked first, since a shift by UNIT_NONE would be undefined. Recovery is never
    // enhanced.
    return colour >= UNIT_GI && colour <= UNIT_GUN && m_enhanceMask & 1 << colour;
}

void UnitManager::changeSkillRegionDamageUpUnit(int regionMask)
{
    // A negative mask means none. Unchanged, -1 would have every bit set and enhance all five
    // attributes.
    m_enhanceMask = std::max(regionMask, 0);
    checkSkillRegionDamageUpUnit(false);
}

void UnitManager::checkSkillRegionDamageUpUnit(bool restart)
{
    for (const auto& unit : m_units) {
        // Without this, setEnhanceStatus would return early for drops that are already enhanced,
        // and their animations would not start over.
        if (restart)
            unit->clearEnhance();
        unit->setEnhanceStatus(isEnhanced(unit->getColor()));
    }
}

void UnitManager::banRecover(bool banned)
{
    for (const auto& unit : m_units)
        unit->setIsBannedRecover(banned, true);
}

void UnitManager::followBan()
{
    for (const auto& unit : m_units) {
        // Only drops that disagree with the board are told, and without the marker that banRecover
        // asks for.
        if (unit->getIsBannedRecover() != isRecoverBanned())
            unit->setIsBannedRecover(isRecoverBanned());
    }
}

void UnitManager::inititalizeSpecialSkillEffected()
{
    for (const auto& unit : m_units)
        unit->setIsBannedRecover(false);
}

void UnitManager::setWaitAnimation()
{
    for (const auto& unit : m_units)
        unit->setWaitAnimation();
}

void UnitManager::setSurpriseAnimation()
{
    for (const auto& unit : m_units)
        unit->setSurpriseAnimation();
}

void UnitManager::setGameClearAnim(int number)
{
    for (const auto& unit : m_units) {
        if (unit->isOnBoard())
            unit->setGameClearAnim(number);
    }
}

void UnitManager::gameOverFallUnit()
{
    for (const auto& unit : m_units) {
        if (unit->isOnBoard())
            unit->gameOverFall();
    }
}

void UnitManager::setVisibleForUnit(bool visible)
{
    for (const auto& unit : m_units)
        unit->setVisible(visible);
}

// Touches

void UnitManager::enableTouchOnlyUnit(UnitTile tile, const PerTile<bool>& area, bool withMask)
{
    for (const auto& unit : m_units)
        unit->setPersonalTouchEnable(unit->getTile() == tile);
    // Limits where the drag may go, while the loop above limits which drop can start it.
    m_touchArea = area;
    if (withMask)
        m_view.maskBoard(this);
}

void UnitManager::clearEnableTouchOnlyUnit()
{
    for (const auto& unit : m_units)
        unit->setPersonalTouchEnable(true);
    m_touchArea.fill(true);
    m_view.maskBoard(nullptr);
}

bool UnitManager::isEnableTouchEnterArea(UnitTile tile) const
{
    // The board check comes first, as the index is valid only for tiles on it.
    return tile.isOnBoard() && m_touchArea[unitIndex(tile)];
}

void UnitManager::firstUnitMove(Unit* unit, bool free)
{
    if (m_delegate)
        m_delegate->startUnitMove(unit, free);
}

void UnitManager::dropTouchEndProcess(Unit* unit)
{
    if (m_delegate)
        m_delegate->cancelUnitMove(unit);
}

void UnitManager::clearTouchUnit()
{
    if (Unit* unit = Unit::getTouchStartUnit())
        unit->touchEndProcess();
}

void UnitManager::myUpdate(float seconds)
{
    for (const auto& unit : m_units)
        unit->myUpdate(seconds);
}
