/*
 * Declares the sheet through LAYOUT_CLASS; its behaviour is that of ScenePart.
 */
#include "ccb/parts/home/CCBScenePartsLoginBonus.h"

#include "ccb/LayoutClass.h"

LAYOUT_CLASS(CCBScenePartsLoginBonus);
