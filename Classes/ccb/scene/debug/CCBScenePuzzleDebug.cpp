/*
 * Lets a developer change the running battle from a panel, and asks for a battle pattern id in a
 * dialog. The button handlers look the battle up anew at each press and do nothing when there is
 * none. The dialog lives in m_patternDialog from its creation until completeDialogClose() is told
 * that it has closed. In between, its typed text can be asked for by tag.
 */
#include "ccb/scene/debug/CCBScenePuzzleDebug.h"

#include "ccb/CCBEdgeToEdge.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/item/DialogItemEditBoxObj.h"
#include "engine/node/Director.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/board/UnitManager.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePuzzleDebug);

void CCBScenePuzzleDebug::bindLayout(LayoutBindings& layout)
{
    layout.control("pressedUnitRefresh:", &CCBScenePuzzleDebug::pressedUnitRefresh);
    layout.control("pressedMyHP1:", &CCBScenePuzzleDebug::pressedMyHP1);
    layout.control("pressedReturn:", &CCBScenePuzzleDebug::pressedReturn);
    bindInert(
        layout, {"Reset", "Super", "QuickClear", "QuickSkill", "AttackEffectChange", "MyNoDamage", "EnemyNoDamage",
                    "LocalTime", "SkillChange", "LSkillChange", "3DBGChange", "3DBGLoad", "TestMode", "EnemyHpShow",
                    "ComboVoiceCnt", "DropEnemyIndex", "DropObject", "ComboVoiceL", "ComboVoiceR", "EnemyUseSkill"});
}

void CCBScenePuzzleDebug::pressedUnitRefresh(Object*, unsigned)
{
    // Read as PATTERN[y][x]: five rows of six colours, the first row going to y = 0.
    static constexpr int PATTERN[5][6] = {
        {5, 5, 0, 5, 0, 0}, {4, 4, 4, 1, 1, 1}, {3, 3, 3, 2, 2, 2}, {2, 2, 2, 3, 3, 3}, {1, 1, 1, 4, 4, 4}};

    const PuzzleManager* const battle = PuzzleInstance::getInstance();
    UnitManager* const board = battle ? battle->getUnitManager() : nullptr;
    // Leaves before the switch below is flipped, so a press without a board does not use up a
    // turn.
    if (!board)
        return;
    // The exchange stores the opposite value and returns the old one. The flag starts false, so
    // the first press deals at random, the second deals the pattern, the third is random again.
    if (std::exchange(m_dealsPattern, !m_dealsPattern)) {
        for (int y = 0; y < std::ssize(PATTERN); ++y) {
            for (int x = 0; x < std::ssize(PATTERN[y]); ++x)
                board->changeUnitFromPositonColor(x, y, PATTERN[y][x]);
        }
    } else {
        board->changeRandom();
        board->setNotAlign(false);
    }
}

void CCBScenePuzzleDebug::pressedMyHP1(Object*, unsigned)
{
    if (const PuzzleManager* const battle = PuzzleInstance::getInstance(); battle && battle->getMyTeam())
        battle->getMyTeam()->setHp(1);
}

void CCBScenePuzzleDebug::pressedReturn(Object*, unsigned)
{
    Director::shared().popToRoot();
}

// ---- The question for a battle pattern

void CCBScenePuzzleDebug::createInputBattlePatternIDDialog()
{
    // A second call while the dialog is still there changes nothing, so what has been typed is
    // kept.
    if (m_patternDialog)
        return;
    m_patternDialog = DialogObj::dialogWithFrameNode(this);
    m_patternDialog->setDelegate(this);
    m_patternDialog->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion());
    m_patternDialog->addItemTitleString("バトルパターンID入力(例：000001)", "title");
    m_patternDialog->addItemDefaultEditBox({160, 20}, 6, "", PATTERN_BOX, false);
    m_patternDialog->addItemButtonGroupSetings(
        {{"IDセット", "battle_pattern_id_set"}, {"キャンセル", "battle_pattern_cancel"}}, "button");
    addChild(m_patternDialog);
    m_patternDialog->open();
}

std::optional<std::string> CCBScenePuzzleDebug::getTestDialogItemEditBoxObjFromTag(std::string_view tag) const
{
    // No value means that the tag is not this panel's. An empty text means that the tag is right,
    // but nothing is typed or no dialog is open.
    if (tag != PATTERN_BOX)
        return std::nullopt;
    return m_patternDialog ? as<DialogItemEditBoxObj>(m_patternDialog->getObjFromitemId(PATTERN_BOX))->getText() : "";
}

void CCBScenePuzzleDebug::completeDialogClose(Object* dialog)
{
    // The member is emptied first, which lets a new dialog be made. The returned reference keeps
    // the old one alive until it has left its parent.
    if (m_patternDialog && dialog == m_patternDialog.get())
        std::exchange(m_patternDialog, nullptr)->removeFromParent();
}
