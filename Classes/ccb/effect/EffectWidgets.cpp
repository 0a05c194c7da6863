/*
 * Connects three battle layouts with their classes: the names that a layout uses for sprites and
 * sound callbacks are bound to members and methods here. Callbacks without a sound get an empty
 * method, so that the name is still bound.
 */
#include "ccb/effect/EffectWidgets.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "engine/core/Text.h"

LAYOUT_LOADER(ActionUnitCallback);
LAYOUT_LOADER(CCBEffectArrow_00);
LAYOUT_LOADER(CCBPuzzleSoulMoveObj);

void ActionUnitCallback::bindLayout(engine::LayoutBindings& layout)
{
    static constexpr struct {
        int first, last;
    } SOUNDS[] = {{2019, 2020}, {3000, 3002}, {3100, 3104}, {3200, 3206}, {3300, 3307}, {3400, 3404}, {3500, 3509},
        {3600, 3603}, {3700, 3707}};

    // Both ends of a range count: {2019, 2020} binds onPlaySE_02019 and onPlaySE_02020.
    for (const auto& sounds : SOUNDS) {
        for (int number = sounds.first; number <= sounds.last; ++number)
            layout.callback(engine::format("onPlaySE_%05d", number), &ActionUnitCallback::playNoSe);
    }
}

void CCBEffectArrow_00::bindLayout(engine::LayoutBindings& layout)
{
    // getArrowLength reads this sprite, so it may be asked only after the layout has been bound.
    layout.member("m_ccbArrowSprite", m_arrow);
}

void CCBPuzzleSoulMoveObj::bindLayout(engine::LayoutBindings& layout)
{
    // Here the colon is part of the name, unlike in the soldier's callbacks.
    layout.callback("playSE_00003:", &CCBPuzzleSoulMoveObj::playSE_00003);
    layout.callback("playSE_00004:", &CCBPuzzleSoulMoveObj::playSE_00004);
    layout.callback("playSE_02034:", &CCBPuzzleSoulMoveObj::playNoSe);
    layout.callback("playSE_02043:", &CCBPuzzleSoulMoveObj::playNoSe);
}

void CCBPuzzleSoulMoveObj::playSE_00003(engine::Node*)
{
    playSe("se/se_00003");
}

void CCBPuzzleSoulMoveObj::playSE_00004(engine::Node*)
{
    playSe("se/se_00004");
}
