#include "ccb/wave/CCBPuzzleWave.h"

#include "ccb/LayoutClass.h"

LAYOUT_LOADER(CCBPuzzleWave);

void CCBPuzzleWave::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbLabelMessageInfo", labelMessageInfo);
    layout.member("_ccbLabelMessageInfoName", labelMessageInfoName);
    layout.member("_ccbSpriteChr", spriteChr);
}
