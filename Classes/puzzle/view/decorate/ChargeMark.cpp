#include "puzzle/view/decorate/ChargeMark.h"

#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "puzzle/enemy/PuzzleEnemyChr.h"
#include "puzzle/view/decorate/PictureCopy.h"

using engine::Timelines;

ChargeMark::ChargeMark(const PuzzleEnemyChr& enemy, const CCBPuzzleEnemyChrBaseObj& figure, bool entering)
    : m_enemy(enemy),
      m_node(engine::LayoutReader::readOrEmpty("interface/obj/CCBEnemySkill0120"))
{
    m_node->setPosition(figure.spriteChr->contentSize().width / 2, 0);
    figure.spriteChr->addChild(m_node, 1);
    showPictureIn(m_node, figure.spriteChr);
    if (entering)
        Timelines::of(m_node)->run("SceneInEnemySkill012");
    else
        showTurns();
}

bool ChargeMark::update()
{
    const Timelines& timelines = *Timelines::of(m_node);
    if (!timelines.running().empty())
        return true;
    if (m_shown != m_enemy.getAddedAttackRestTrun())
        showTurns();
    else
        m_node->setVisible(false);
    return m_shown > 0 || m_node->isVisible();
}

void ChargeMark::showTurns()
{
    m_shown = m_enemy.getAddedAttackRestTrun();
    const engine::Node* const holder = m_node->child(100);
    if (auto* const label = holder ? holder->child<engine::TextLabel>(100) : nullptr)
        label->setText(std::to_string(m_shown));
    m_node->setVisible(true);
    Timelines::of(m_node)->run("EnemySkillCountDown");
}
