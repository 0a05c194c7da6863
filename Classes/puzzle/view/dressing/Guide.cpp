/*
 * Carries out what the tutorial asks to be shown on the battlefield. Messages go through the
 * navigator or a plain dialog, and m_isRead tells the caller when the player has answered. Arrows,
 * board mask and marker each have one slot, so a new one takes the place of the old. pointOut()
 * darkens the field and raises the marked things above the dark by their z, then puts them back
 * when the mark changes.
 */
#include "puzzle/view/dressing/Guide.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/navi/CCBNaviCharaControler.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/parts/base/Labels.h"
#include "engine/core/Text.h"
#include "engine/layout/LayoutReader.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/PuzzleStage.h"
#include "puzzle/view/PuzzleZ.h"
#include "puzzle/view/figure/CCBPuzzleEnemyFigure.h"

#include <limits>

using namespace engine;
using Mark = PuzzleView::Mark;

Guide::Guide(PuzzleManager& battle, const PuzzleStage& stage)
    : m_battle(battle),
      m_stage(stage),
      m_greyOut(stage.field, puzzleZ::GREY_OUT)
{}

Guide::~Guide()
{
    removeNode(m_navigator);
    removeNode(m_dialog);
}

void Guide::replace(Ref<Node>& slot, Node* node, int z)
{
    // The old node leaves the field before its slot is overwritten. A null node just empties the
    // slot.
    removeNode(slot);
    slot = node;
    if (node)
        m_stage.field->addChild(node, z);
}

// Messages

void Guide::say(const std::string& text, int face)
{
    if (face < 0) {
        fallSilent();
        openTutorialDialog(text);
        return;
    }
    if (!m_navigator)
        m_navigator = CCBNaviCharaControler::tutorialNaviWithFrameNode(m_stage.front, this, TutorialGuide::BUTTON);
    // The message is unread until a button is pressed. Without a navigator there is nothing to
    // press, so it counts as read at once and the tutorial cannot hang on it.
    m_isRead = !m_navigator;
    if (!m_navigator)
        return;
    m_navigator->setZ(puzzleZ::TUTORIAL_NAVIGATOR);
    m_navigator->standAt(PuzzleStage::BOARD_MIDDLE.y);
    // Her own shade is left out while the grey-out is dark, or the field would be darkened twice.
    m_navigator->setBgNodeVisible(!m_greyOut.isDark());
    m_navigator->setMessage(text, face, 0);
}

void Guide::openTutorialDialog(const std::string& text)
{
    removeNode(m_dialog);
    m_dialog = DialogObj::dialogWithFrameNode(m_stage.field);
    m_dialog->setDelegate(this);
    m_dialog->setPosition(160, 360);
    m_stage.field->addChild(m_dialog, std::numeric_limits<int>::max());
    m_dialog->addItemString(text, "info_2");
    m_dialog->addItemButtonGroupSetings({{"OK", "tutorial_dialog_ok", DIALOG_BUTTON_STRONG}}, "button");
    m_dialog->open();
    m_isRead = false;
}

void Guide::pressedDialogButtonName(std::string)
{
    playSe(SE_TAP);
    // This object is also handed to the navigator as she is made, so a press can come when there
    // is no dialog.
    if (m_dialog)
        m_dialog->close();
    m_isRead = true;
}

void Guide::fallSilent()
{
    if (m_navigator)
        m_navigator->close();
}

// Arrows and tiles

void Guide::addTutorialPuzzleArrow(int number, UnitTile from)
{
    replace(m_moveArrow, LayoutReader::readOrEmpty(format("interface/obj/CCBPuzzleTutorialMove%02d.ccbi", number)),
        puzzleZ::MOVE_ARROW);
    m_moveArrow->setPosition(Unit::centreOf(from));
}

void Guide::addTutorialArrow(Point place, float rotation)
{
    // The height is chosen once, here. In the dark the finger must lie above the things that are
    // pointed out, so pointOut() has to come before the arrow that belongs to it.
    replace(m_finger, LayoutReader::readOrEmpty("interface/obj/CCBTutorialFingerArrowObj.ccbi"),
        m_greyOut.isDark() ? puzzleZ::POINTED_OUT + 2 : puzzleZ::FINGER_ARROW);
    m_finger->setPosition(place);
    m_finger->setRotation(rotation);
}

void Guide::removeArrows()
{
    removeNode(m_moveArrow);
    removeNode(m_finger);
}

void Guide::maskBoard(const UnitManager* board)
{
    static constexpr float SIZE = UnitTile::SIZE;

    // The old mask always goes first. A null board means no mask, and m_mask must not be used
    // after that.
    replace(m_mask, board ? Node::create() : nullptr, puzzleZ::BOARD_MASK);
    if (!board)
        return;
    for (int i = 0; i < UnitTile::COLUMNS * UnitTile::ROWS; ++i) {
        // Tiles are counted row by row: index COLUMNS + 1 gives {1, 1}. Those where a touch may
        // begin stay uncovered.
        const UnitTile tile{i % UnitTile::COLUMNS, i / UnitTile::COLUMNS};
        if (board->isEnableTouchEnterArea(tile))
            continue;
        Node* const cover = ColourLayer::create({0, 0, 0, Shade::DARK}, SIZE, SIZE);
        // The cover is placed by its corner, hence half a tile back from the centre in both
        // directions.
        cover->setPosition(Unit::centreOf(tile) - Point{SIZE / 2, SIZE / 2});
        m_mask->addChild(cover);
    }
}

// Marks

void Guide::pointOut(Mark mark)
{
    // lift() works on m_mark, so the old mark must be lowered before the new one is stored.
    // Members are moved by a difference, and marking them twice without this would raise them
    // twice.
    lift(false);
    m_mark = mark;
    lift(true);
    m_greyOut.setDark(mark != Mark::none);
    if (m_greyOut.isDark() && m_navigator && m_navigator->getOpenFl()) {
        m_navigator->setBgNodeVisible(false);
        m_greyOut.update(1); // In the place of her shade, it is there at once.
    }

    removeNode(m_marker);
    // The other marks have no marker of their own; for them the one before is only taken away.
    if (mark == Mark::members)
        addNavigationMarker("infoWarrior");
    else if (mark == Mark::hpBar)
        addNavigationMarker("infoHPBar");
    else if (mark == Mark::menu)
        addNavigationMarker("infoMenu", m_stage.menu->position());
}

void Guide::addNavigationMarker(const char* timeline, Point place)
{
    replace(m_marker, LayoutReader::readOrEmpty("interface/obj/CCBPuzzleNavigationMarker.ccbi"), puzzleZ::POINTED_OUT);
    m_marker->setPosition(place);
    Timelines::of(m_marker)->run(timeline);
}

void Guide::lift(bool up)
{
    const auto setZ = [up](Node* node, int usual) { node->setZ(up ? puzzleZ::POINTED_OUT : usual); };
    switch (m_mark) {
    case Mark::none:
        return;
    case Mark::members:
        // Shifted rather than set, so that the places keep their order among themselves: one at
        // MEMBERS + 1 goes to POINTED_OUT + 1 and back again.
        for (Node* place : m_stage.places)
            place->setZ(place->z() + (up ? 1 : -1) * (puzzleZ::POINTED_OUT - puzzleZ::MEMBERS));
        return;
    case Mark::hpBar:
        setZ(m_stage.hpBar, puzzleZ::HP_BAR);
        setZ(m_stage.hpLabel, puzzleZ::HP_LABEL);
        return;
    case Mark::menu:
        setZ(m_stage.menu, puzzleZ::MENU);
        return;
    case Mark::countdown:
        // Only the wait count of the first enemy rises, not its whole figure. There may be no such
        // enemy.
        if (const PuzzleEnemyChr* const first = m_battle.getEnemyTeam()->getEnemyMonsFromIndex(0)) {
            auto& figure = static_cast<CCBPuzzleEnemyFigure&>(first->figure());
            up ? figure.liftWaitCount(puzzleZ::POINTED_OUT) : figure.lowerWaitCount();
        }
        return;
    case Mark::target:
        for (const auto& enemy : m_battle.getEnemyTeam()->getEnemyMons()) {
            // On the way down every enemy is put back, whatever its flag says now, since the flag
            // may have changed while the mark was up.
            if (up && enemy->getTargetTouchFlag())
                enemy->figure().setZ(puzzleZ::POINTED_OUT);
            else
                enemy->figure().followHeight();
        }
        setZ(m_stage.targetMarker, puzzleZ::TARGET_MARKER);
        return;
    }
}
