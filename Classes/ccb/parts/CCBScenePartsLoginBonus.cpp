/*
 * Creates the login bonus part and passes its class to LAYOUT_CLASS.
 */
#include "ccb/parts/CCBScenePartsLoginBonus.h"

#include "ccb/LayoutClass.h"

LAYOUT_CLASS(CCBScenePartsLoginBonus);

CCBScenePartsLoginBonus* CCBScenePartsLoginBonus::create()
{
    return engine::create<CCBScenePartsLoginBonus>();
}
