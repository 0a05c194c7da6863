/*
 * Connects battle widgets to the named children of their layouts and gives some of them small
 * setters for text and turns. Most binding just fills public references, which the reader of the
 * layout then uses directly. showWithin() is the shared helper that fits a line of text into a
 * given width.
 */
#include "ccb/obj/battle/CCBPuzzleObjs.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"

#include <algorithm>

LAYOUT_LOADER(CCBPuzzleBossWarningObj);
LAYOUT_LOADER(CCBPuzzleCharacterSoulObj);
LAYOUT_LOADER(CCBPuzzleComboNumObj);
LAYOUT_LOADER(CCBPuzzleEnemySkillWord);
LAYOUT_LOADER(CCBPuzzleGridObj);
LAYOUT_LOADER(CCBPuzzleItemObj);
LAYOUT_LOADER(CCBPuzzleLeaderSkillInfo);
LAYOUT_LOADER(CCBPuzzleMyHpBarObj);
LAYOUT_LOADER(CCBPuzzleSkill);
LAYOUT_LOADER(CCBPuzzleTargetLowerObj);
LAYOUT_LOADER(CCBPuzzleTargetMarkerObj);
LAYOUT_LOADER(CCBPuzzleTargetUpperObj);
LAYOUT_LOADER(CCBPuzzleTresureIconObj);
LAYOUT_LOADER(CCBPuzzleTresureObj);
LAYOUT_LOADER(CCBSkillIconBase);

using engine::LayoutBindings;

void showWithin(engine::TextLabel* label, const std::string& text, float room)
{
    if (!label)
        return;
    label->setText(text);
    // The text must be set first, because the scale comes from its new width. In a room of 310, a
    // width of 620 gives 0.5 and a width of 200 stays at 1; the limit of 1 also catches the
    // infinite result of a width of 0.
    label->setScale(std::min(room / label->contentSize().width, 1.0f));
}

void CCBPuzzleGridObj::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbSpriteGrid", spriteGrid);
}

void CCBPuzzleMyHpBarObj::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbSpriteBar", spriteBar);
    layout.member("_ccbTimerGauge", timerGauge);
    layout.member("_ccbSpriteHeart", spriteHeart);
    layout.member("_ccbSpriteBarPoison", spriteBarPoison);
    layout.member("_ccbSpriteHeartPoison", spriteHeartPoison);
}

void CCBPuzzleComboNumObj::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbLabelComboNum", labelComboNum);
    layout.member("_ccbLabelComboNum2", labelComboNum2);
}

void CCBSkillIconBase::bindLayout(LayoutBindings& layout)
{
    // An icon may come without a turn label, unlike the labels bound as members here.
    layout.optional("_ccbLabelTurn", labelTurn);
}

void CCBSkillIconBase::setTurn(int turn)
{
    // Called with the same number again, this leaves the label alone. The remembered value starts
    // at -1, so a first call with -1 writes nothing.
    if (turn == m_shown)
        return;
    m_shown = turn;
    showNumber(labelTurn, turn);
}

void CCBPuzzleEnemySkillWord::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbSpriteWarning", spriteWarning);
}

void CCBPuzzleEnemySkillWord::setText(const std::string& text)
{
    // Despite its name this is a text label. The text is not fitted to a width, as the leader
    // skill's is.
    showText(spriteWarning, text);
}

void CCBPuzzleLeaderSkillInfo::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbLabelText", labelText);
}

void CCBPuzzleLeaderSkillInfo::setText(const std::string& text)
{
    static constexpr float ROOM = 310; // points

    showWithin(labelText, text, ROOM);
}

void CCBPuzzleItemObj::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbSpriteItem", spriteItem);
    layout.member("_ccbSpriteWhiteCircle", spriteWhiteCircle);
}

void CCBPuzzleTresureObj::bindLayout(LayoutBindings& layout)
{
    // This key starts with m_ccb where the others start with _ccb; it has to match the name in the
    // layout.
    layout.member("m_ccbMoney", money);
}

void CCBPuzzleSkill::bindLayout(LayoutBindings& layout)
{
    // The handler does nothing, but binding it gives the timeline's call a target.
    layout.callback("playSE_02008:", &CCBPuzzleSkill::playSE_02008);
}
