#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "engine/node/Sprite.h"
#include "puzzle/view/TouchSprite.h"

#include <array>

// The bodies of drops, members and soldiers.
class CCBPuzzleBaseUnit : public PuzzleWidget {
public:
    engine::Ref<engine::Sprite> spriteShadow, spriteUnit, spriteBlendUnit;
    engine::Ref<TouchSprite> spriteAlpha; // where a drop is touched

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

// A drop, which must have a picture and a place to touch.
class CCBPuzzleDrop : public CCBPuzzleBaseUnit {
protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

// By colour
class CCBPuzzleUnit00 : public PuzzleWidgetOf<CCBPuzzleUnit00, CCBPuzzleDrop> {};
class CCBPuzzleUnit01 : public PuzzleWidgetOf<CCBPuzzleUnit01, CCBPuzzleDrop> {};
class CCBPuzzleUnit02 : public PuzzleWidgetOf<CCBPuzzleUnit02, CCBPuzzleDrop> {};
class CCBPuzzleUnit03 : public PuzzleWidgetOf<CCBPuzzleUnit03, CCBPuzzleDrop> {};
class CCBPuzzleUnit04 : public PuzzleWidgetOf<CCBPuzzleUnit04, CCBPuzzleDrop> {};

// Soldiers. Their layouts choose the class themselves.
class CCBPuzzleAttackUnit00 : public PuzzleWidgetOf<CCBPuzzleAttackUnit00, CCBPuzzleBaseUnit> {};
class CCBPuzzleAttackUnit01 : public PuzzleWidgetOf<CCBPuzzleAttackUnit01, CCBPuzzleBaseUnit> {};
class CCBPuzzleAttackUnit02 : public PuzzleWidgetOf<CCBPuzzleAttackUnit02, CCBPuzzleBaseUnit> {};
class CCBPuzzleAttackUnit03 : public PuzzleWidgetOf<CCBPuzzleAttackUnit03, CCBPuzzleBaseUnit> {};
class CCBPuzzleAttackUnit04 : public PuzzleWidgetOf<CCBPuzzleAttackUnit04, CCBPuzzleBaseUnit> {};
class CCBPuzzleAttackUnit05 : public PuzzleWidgetOf<CCBPuzzleAttackUnit05, CCBPuzzleBaseUnit> {};

// The recovery drop, which turns grey while nobody may use it.
class CCBPuzzleUnit05 : public PuzzleWidgetOf<CCBPuzzleUnit05, CCBPuzzleDrop> {
public:
    engine::Ref<engine::Sprite> catchSprite;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};

// A member of the team above the board. Its timelines show one pose at a time, and all poses show the member's card.
class CCBPuzzleActiveUnit : public PuzzleWidgetOf<CCBPuzzleActiveUnit, CCBPuzzleBaseUnit> {
public:
    engine::Ref<engine::Node> plate, plateF, idle; // hold layouts of their own
    std::array<engine::Ref<engine::Sprite>, 26> poses;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
};
