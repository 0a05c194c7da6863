/*
 * Defines the layout class, which binds no members of its own.
 */
#include "ccb/parts/boot/CCBScenePartsTitleStart.h"

#include "ccb/LayoutClass.h"

LAYOUT_CLASS(CCBScenePartsTitleStart);
