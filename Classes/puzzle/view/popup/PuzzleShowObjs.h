#pragma once

#include "puzzle/PuzzleObj.h"
#include "puzzle/view/PlacedLayout.h"

// A layout that plays one timeline and leaves.
class PuzzleShowObj : public PuzzleObj {
public:
    PuzzleShowObj(engine::Node& field, const std::string& name, std::string_view timeline, engine::Point place, int z);
    void update(float seconds) override;

private:
    PlacedLayout m_layout;
};

// The flash of a team that is hit.
class PuzzlePLDamageObj : public PuzzleShowObj {
public:
    explicit PuzzlePLDamageObj(engine::Node& field);
};

// A member's share in a finisher, which rises above it and flies to the one who leads.
class PuzzleWazaMaterialObj : public PuzzleObj {
public:
    PuzzleWazaMaterialObj(engine::Node& field, engine::Point from, engine::Point to);
    void update(float seconds) override;

private:
    PlacedLayout m_material;
    engine::Point m_goal;
    bool m_flying = false;
};
