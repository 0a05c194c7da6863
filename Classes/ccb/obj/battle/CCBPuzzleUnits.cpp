/*
 * Binds the sprites of drops, soldiers and team members, each class adding to what its base has
 * bound. The base treats its four sprites as optional, so that soldiers can lack some; drops then
 * bind the two they cannot do without as members.
 */
#include "ccb/obj/battle/CCBPuzzleUnits.h"

#include "ccb/LayoutClass.h"

LAYOUT_LOADER(CCBPuzzleUnit00);
LAYOUT_LOADER(CCBPuzzleUnit01);
LAYOUT_LOADER(CCBPuzzleUnit02);
LAYOUT_LOADER(CCBPuzzleUnit03);
LAYOUT_LOADER(CCBPuzzleUnit04);
LAYOUT_LOADER(CCBPuzzleUnit05);
LAYOUT_LOADER(CCBPuzzleAttackUnit00);
LAYOUT_LOADER(CCBPuzzleAttackUnit01);
LAYOUT_LOADER(CCBPuzzleAttackUnit02);
LAYOUT_LOADER(CCBPuzzleAttackUnit03);
LAYOUT_LOADER(CCBPuzzleAttackUnit04);
LAYOUT_LOADER(CCBPuzzleAttackUnit05);
LAYOUT_LOADER(CCBPuzzleActiveUnit);

void CCBPuzzleBaseUnit::bindLayout(engine::LayoutBindings& layout)
{
    layout.optional("_ccbSpriteUnit", spriteUnit);
    layout.optional("_ccbSpriteBlendUnit", spriteBlendUnit);
    layout.optional("_ccbSpriteAlpha", spriteAlpha);
    layout.optional("_ccbSpriteShadow", spriteShadow);
}

void CCBPuzzleDrop::bindLayout(engine::LayoutBindings& layout)
{
    CCBPuzzleBaseUnit::bindLayout(layout);
    // Bound a second time on purpose: the base accepts a layout without these two, a drop does
    // not.
    layout.member("_ccbSpriteUnit", spriteUnit);
    layout.member("_ccbSpriteAlpha", spriteAlpha);
}

void CCBPuzzleUnit05::bindLayout(engine::LayoutBindings& layout)
{
    CCBPuzzleDrop::bindLayout(layout);
    layout.member("_catchSprite", catchSprite);
}

void CCBPuzzleActiveUnit::bindLayout(engine::LayoutBindings& layout)
{
    // The order fixes the indices of poses: 0 is AttackMaChr001, 19 is IdleChr001 and 25 is
    // RunChr004. The loop below runs to poses.size(), so the table and the array must both keep 26
    // entries.
    static const char* const POSES[] = {"AttackMaChr001", "AttackMaChr002", "AttackMaChr003", "AttackSyaChr001",
        "AttackSyaChr002", "AttackSyaChr003", "AttackTtChr001", "AttackTtChr002", "AttackTtChr003", "AttackDaChr001",
        "AttackDaChr002", "AttackDaChr003", "AttackZanChr001", "AttackZanChr002", "AttackZanChr003", "BackChr001",
        "LoseChr001", "ComboChr001", "DamagedChr001", "IdleChr001", "IdleChr002", "IdleChr003", "RunChr001",
        "RunChr002", "RunChr003", "RunChr004"};

    CCBPuzzleBaseUnit::bindLayout(layout);
    layout.member("_ccbPlate", plate);
    layout.member("_ccbPlate2", plateF);
    // The small i is part of the key, which is separate from the IdleChr poses in the table.
    layout.member("_ccbidleChr", idle);
    for (size_t i = 0; i < poses.size(); ++i)
        layout.member(std::string("_ccb") + POSES[i], poses[i]);
}
