/*
 * Binds the character widget and drives the name widget through its timelines. setName() starts
 * "in"; each finished timeline is noted in m_ended, and update() uses that note to start the next
 * one. After "out" nothing more follows until setName() is called again.
 */
#include "ccb/obj/battle/CCBPuzzleSpareObjs.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "engine/layout/Timelines.h"

using engine::Timelines;

LAYOUT_LOADER(CCBPuzzleAllEffectClowd);
LAYOUT_LOADER(CCBPuzzleBattleCntObj);
LAYOUT_LOADER(CCBPuzzleMyChrBgLightObj);
LAYOUT_LOADER(CCBPuzzleMyChrObj);
LAYOUT_LOADER(CCBPuzzleNameObj);
LAYOUT_LOADER(CCBPuzzleTimerObj);
LAYOUT_LOADER(CCBPuzzleUnitCommand);

void CCBPuzzleMyChrObj::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSpriteChr", spriteChr);
    layout.callback("playSE_02066:", &CCBPuzzleMyChrObj::playSE_02066);
}

void CCBPuzzleNameObj::setName(const std::string& name, bool keep)
{
    showText(nameLabel, name);
    m_keep = keep;
    play("in");
}

void CCBPuzzleNameObj::enter()
{
    Node::enter();
    scheduleUpdate();
    if (Timelines* const timelines = Timelines::of(this))
        timelines->setListener(this);
}

void CCBPuzzleNameObj::exit()
{
    // Unhooked before the node leaves, so the timelines hold no listener that is off the stage.
    if (Timelines* const timelines = Timelines::of(this))
        timelines->setListener(nullptr);
    Node::exit();
}

void CCBPuzzleNameObj::update(float)
{
    if (m_ended == "in")
        play("idle");
    else if (m_ended == "idle" && !m_keep)
        play("out");
}

void CCBPuzzleNameObj::play(std::string_view timeline)
{
    // Cleared before the new run, or update() would act on the old ending again.
    m_ended.clear();
    if (Timelines* const timelines = Timelines::of(this))
        timelines->run(timeline);
}
