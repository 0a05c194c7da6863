/*
 * Binds the parts of enemy figures and HP frames, and runs the wait counter's number and
 * timelines. createParam() attaches the count, actionIn() plays the entrance, and updateCount()
 * then refreshes the number and picks the loop for it, until actionOut() ends the looping.
 */
#include "ccb/obj/battle/CCBPuzzleEnemyObjs.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "engine/layout/Timelines.h"

LAYOUT_LOADER(CCBPuzzleEnemyChrBaseObj);
LAYOUT_LOADER(CCBPuzzleEnemyChrSSObj);
LAYOUT_LOADER(CCBPuzzleEnemyChrSObj);
LAYOUT_LOADER(CCBPuzzleEnemyChrMObj);
LAYOUT_LOADER(CCBPuzzleEnemyChrLObj);
LAYOUT_LOADER(CCBPuzzleEnemyChrLLObj);
LAYOUT_LOADER(CCBPuzzleEnemyHpFrameBaseObj);
LAYOUT_LOADER(CCBPuzzleWaitCountObj);

using engine::Timelines;

void CCBPuzzleEnemyChrBaseObj::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSpriteChr", spriteChr);
    layout.member("_ccbSpriteChrWhite", spriteChrWhite);
    layout.member("_ccbSpriteShadow", spriteShadow);
    layout.member("_ccbNodeHpBar", nodeHpBar);
    layout.member("_ccbNodeMarkPosition", nodeMarkPosition);
    layout.optional("_ccbNodeSkillIcon", nodeSkillIcon);
    layout.member("_ccbShadowNode", shadowNode);
}

void CCBPuzzleEnemyHpFrameBaseObj::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSpriteBar", spriteBar);
    layout.member("_ccbNodeWaitCountObj", nodeWaitCountObj);
    layout.member("_ccbNodeSkillIcon", nodeSkillIcon);
}

void CCBPuzzleWaitCountObj::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbLabelCountDownNumber", labelCountDownNumber);
}

void CCBPuzzleWaitCountObj::createParam(const int* count)
{
    m_count.emplace().init(count, 0);
    // With no wait left, the next updateCount() starts a loop at once, unless actionIn() sets a
    // wait first or the counter is already out.
    m_rest = 0;
    showCount();
}

void CCBPuzzleWaitCountObj::showCount()
{
    showNumber(labelCountDownNumber, m_count->getValueDraw());
}

void CCBPuzzleWaitCountObj::actionIn()
{
    Timelines* timelines = Timelines::of(this);
    timelines->run("COUNT_IN");
    m_rest = timelines->runningDuration();
    // Taking the current count as already looping lets COUNT_IN play to its end, unless the count
    // changes meanwhile.
    m_loopingFor = m_count ? m_count->getValueDraw() : -1;
    m_out = false;
}

void CCBPuzzleWaitCountObj::actionOut()
{
    Timelines::of(this)->run("COUNT_OUT");
    m_out = true;
}

const char* CCBPuzzleWaitCountObj::loopTimeline(int count)
{
    if (count < 0)
        return nullptr;
    // Counts of 4 and 12 share COUNT_LOOP00, and 0 shares COUNT_LOOP01 with 1.
    return count > 3 ? "COUNT_LOOP00" : count == 3 ? "COUNT_LOOP03" : count == 2 ? "COUNT_LOOP02" : "COUNT_LOOP01";
}

void CCBPuzzleWaitCountObj::updateCount(float seconds)
{
    if (!m_count)
        return;
    if (m_count->update(seconds))
        showCount();
    m_rest -= seconds;
    const int count = m_count->getValueDraw();
    // A changed count switches loops at once; an unchanged one waits until the running timeline's
    // time is used up. After actionOut() the number still updates, but no loop may replace
    // COUNT_OUT.
    if (m_out || (count == m_loopingFor && m_rest > 0))
        return;

    m_loopingFor = count;
    Timelines* timelines = Timelines::of(this);
    if (const char* loop = loopTimeline(count))
        timelines->run(loop);
    m_rest = timelines->runningDuration();
}
