#include "ccb/parts/boot/CCBScenePartsTitleStart.h"

#include "ccb/LayoutClass.h"

LAYOUT_CLASS(CCBScenePartsTitleStart);

CCBScenePartsTitleStart* CCBScenePartsTitleStart::create()
{
    return engine::create<CCBScenePartsTitleStart>();
}
