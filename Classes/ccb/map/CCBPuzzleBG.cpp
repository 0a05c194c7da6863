/*
 * Binds the background pictures of the battle to arrays in the order of their numbers in the
 * layout, three for the earth and two for the sky.
 */
#include "ccb/map/CCBPuzzleBG.h"

#include "ccb/LayoutClass.h"

LAYOUT_LOADER(CCBPuzzleEarthBG);
LAYOUT_LOADER(CCBPuzzleSkyBG);

void CCBPuzzleEarthBG::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSpriteBG001", sprites[0]);
    layout.member("_ccbSpriteBG002", sprites[1]);
    layout.member("_ccbSpriteBG003", sprites[2]);
}

void CCBPuzzleSkyBG::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSpriteSkyBG001", sprites[0]);
    layout.member("_ccbSpriteSkyBG002", sprites[1]);
}
