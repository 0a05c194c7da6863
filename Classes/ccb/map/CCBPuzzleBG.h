#pragma once

#include "ccb/obj/battle/CCBPuzzleUnits.h"

#include <array>

// A layer of the battle's ground: one picture three times side by side.
class CCBPuzzleEarthBG : public PuzzleWidgetOf<CCBPuzzleEarthBG> {
public:
    std::array<engine::Ref<engine::Sprite>, 3> sprites;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

// The sky, which moves so little that two are enough.
class CCBPuzzleSkyBG : public PuzzleWidgetOf<CCBPuzzleSkyBG, CCBPuzzleBaseUnit> {
public:
    std::array<engine::Ref<engine::Sprite>, 2> sprites;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};
