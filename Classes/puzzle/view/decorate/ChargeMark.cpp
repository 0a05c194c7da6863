/*
 * Lays a countdown over an enemy's picture and replays it whenever the enemy's number of remaining
 * turns differs from the one shown. The owner calls update() until it returns false.
 */
#include "puzzle/view/decorate/ChargeMark.h"

#include "puzzle/enemy/PuzzleEnemyChr.h"
#include "puzzle/view/decorate/PictureCopy.h"

ChargeMark::ChargeMark(const PuzzleEnemyChr& enemy, const CCBPuzzleEnemyChrBaseObj& figure, bool entering)
    : m_enemy(enemy),
      m_layout(*figure.spriteChr, "obj/CCBEnemySkill0120", {figure.spriteChr->contentSize().width / 2, 0}, 1)
{
    showPictureIn(m_layout.root(), figure.spriteChr);
    if (entering)
        m_layout.play("SceneInEnemySkill012");
    else
        showTurns();
}

bool ChargeMark::update()
{
    if (m_layout.isPlaying())
        return true;
    // Reached only between animations. When the turns go from 1 to 0, the 0 is still shown and
    // played; the next update after that finds no change, hides the layout and returns false.
    if (m_shown != m_enemy.getAddedAttackRestTrun())
        showTurns();
    else
        m_layout->setVisible(false);
    return m_shown > 0 || m_layout->isVisible();
}

void ChargeMark::showTurns()
{
    m_shown = m_enemy.getAddedAttackRestTrun();
    const engine::Node* const holder = m_layout->child(100);
    if (auto* const label = holder ? holder->child<engine::TextLabel>(100) : nullptr)
        label->setText(std::to_string(m_shown));
    m_layout->setVisible(true);
    m_layout.play("EnemySkillCountDown");
}
