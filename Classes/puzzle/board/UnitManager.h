#pragma once

#include "puzzle/board/Unit.h"

#include <array>
#include <deque>
#include <memory>
#include <optional>
#include <vector>

class PuzzleView;

// Hears of drags, and tells the board what concerns its drops.
class UnitManagerDelegate {
public:
    virtual ~UnitManagerDelegate() = default;
    virtual void startUnitMove(Unit* unit, bool free) {} // a drag has left its first tile
    virtual void cancelUnitMove(Unit* unit) {}           // and ended
    virtual bool isRecoverBanned() const { return false; }
};

// Drops of one colour that vanish together.
struct UnitGroup {
    engine::Point centre; // in the board's layer
    int colour = UNIT_NONE;
    int count = 0;
};

// A skill turns drops of one colour into another.
struct PuzzleChangeAttri {
    int beforeAttri = 0, afterAttri = 0; // colours
};

// The board of 6 by 5 drops: deals them from a seed, finds and deletes groups, lets drops fall and refills the holes.
//
// The order in which it draws colours is a promise: seeds and drags replay a battle.
class UnitManager {
public:
    using ColourFlags = std::array<bool, UNIT_COLOURS>; // which ones may come

    explicit UnitManager(PuzzleView& view);
    ~UnitManager();

    void setDelegate(UnitManagerDelegate* delegate) { m_delegate = delegate; }
    UnitManagerDelegate* getDelegate() const { return m_delegate; }
    PuzzleView& view() const { return m_view; }

    void setUnits(const ColourFlags& usable, int64_t seed); // fills the board, without ready groups
    void removeAllUnit();
    void myUpdate(float seconds);

    // Groups, one at a time: the lowest first, then the leftmost. Nothing when none is left.
    std::optional<UnitGroup> deleteAlignUnit();
    void setNotAlign(bool walk); // deals groups anew until there is none
    void initAlignNumber() { m_alignTotal = m_horizontalMax = m_verticalMax = 0; }
    int getAlignTotalNumber() const { return m_alignTotal; }            // drops of the largest group since then
    int getHorizontalAlignMaxNumber() const { return m_horizontalMax; } // its longest lines
    int getVerticalAlignMaxNumber() const { return m_verticalMax; }

    // Falls and refill. True when any drop moves.
    bool fallUnit(bool setTileNow, float seconds);
    void initFallForAllUnit(bool runWaitTimeline, float seconds);
    void screenOut(); // all drops leave; fallUnit() brings new ones
    // Colours that come first in a column, before random ones.
    void addFallUnitTable(int column, int colour);
    int getFallUnitTable(int column); // takes one; UNIT_NONE when there is none
    void removeFallUnitTable();

    // Colours
    int randSelectUnit();
    bool isAbleUseUnit(int colour) const { return m_usable[colour]; }
    void setUseUnitFromRegion(int regionMask); // recovery always stays
    void setDefaultUseUnit();

    // Queries
    Unit* getTileUnit(int x, int y, const Unit* except = nullptr) const;
    Unit* getTargetTileUnit(UnitTile tile, const Unit* except) const; // the one whose swap ends there
    bool isAUnitTypeExist(int colour) const;
    bool isStateForAllUnit(Unit::State state) const; // true for any drop in that state
    bool isAllUnitState(Unit::State state) const;    // true for all
    const std::vector<std::unique_ptr<Unit>>& units() const { return m_units; }
    UnitColours colours() const;

    // Skills that change drops
    bool isAbleChangeUnitFromUnitPatternArray(const std::vector<int>& colours) const;
    void changeUnitFromUnitPatternArray(const std::vector<int>& colours); // the whole board into these
    bool isAbleChangeUnitFromSkill(const std::vector<PuzzleChangeAttri>& changes) const;
    void changeUnitFromSkill(const std::vector<PuzzleChangeAttri>& changes);
    void changeUnitFromPositonColor(int x, int y, int colour);
    void changeRandom();
    void restore(const UnitColours& colours);

    // Looks
    void changeSkillRegionDamageUpUnit(int regionMask); // shows these attributes enhanced; below 0 none
    void checkSkillRegionDamageUpUnit(bool restart);
    void banRecover(bool banned); // with the markers
    void followBan();             // of the team: only drops that look otherwise change
    void inititalizeSpecialSkillEffected();
    void setWaitAnimation();
    void setSurpriseAnimation();
    void setGameClearAnim(int number);
    void gameOverFallUnit();
    void setVisibleForUnit(bool visible);

    // The tutorial lets one drop be taken and some tiles be entered.
    void enableTouchOnlyUnit(UnitTile tile, const PerTile<bool>& area, bool withMask);
    void clearEnableTouchOnlyUnit();
    bool isEnableTouchEnterArea(UnitTile tile) const;
    void stockUnitArray() { m_stock = colours(); }
    void replayUnitArray() { restore(m_stock); }

    void clearTouchUnit(); // ends a drag
    void resumeApplication() { clearTouchUnit(); }

    // By the drops
    void firstUnitMove(Unit* unit, bool free);
    void dropTouchEndProcess(Unit* unit);
    bool isRecoverBanned() const { return m_delegate && m_delegate->isRecoverBanned(); }
    bool isTouchMoveUnit(UnitTile tile, const Unit* except) const { return getTileUnit(tile.x, tile.y, except); }

private:
    using Grid = PerTile<Unit*>;

    Grid grid() const;
    Unit* getFreeUnit() const;
    int nextColour(int column); // of its queue, or a random one
    bool isEnhanced(int colour) const;
    void useColours(const ColourFlags& usable);

    PuzzleView& m_view;
    UnitManagerDelegate* m_delegate = nullptr;
    std::vector<std::unique_ptr<Unit>> m_units; // from the top right; searches take the first that fits
    ColourFlags m_usable{}, m_defaultUsable{};
    std::array<std::deque<int>, UnitTile::COLUMNS> m_fallTables;
    int m_enhanceMask = 0;
    int m_alignTotal = 0, m_horizontalMax = 0, m_verticalMax = 0;
    PerTile<bool> m_touchArea{};
    UnitColours m_stock{};
};
