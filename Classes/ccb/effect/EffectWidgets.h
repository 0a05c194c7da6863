#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "engine/node/Sprite.h"

// The root of a soldier's layout, whose timelines may ask for sounds. No file stands behind any of them.
class ActionUnitCallback : public PuzzleWidgetOf<ActionUnitCallback> {
protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void playNoSe(engine::Node*) {}
};

// An arrow of a bow.
class CCBEffectArrow_00 : public PuzzleWidgetOf<CCBEffectArrow_00> {
public:
    float getArrowLength() const { return m_arrow->contentSize().height; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Sprite> m_arrow;
};

// The shine around the card that an enemy has left. Its timeline asks for the sounds.
class CCBPuzzleSoulMoveObj : public PuzzleWidgetOf<CCBPuzzleSoulMoveObj> {
protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void playSE_00003(engine::Node*);
    void playSE_00004(engine::Node*);
    void playNoSe(engine::Node*) {}
};
