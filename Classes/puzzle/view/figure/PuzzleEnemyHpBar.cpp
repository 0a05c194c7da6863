/*
 * Hangs a bar layout on the enemy's figure and stretches it in each update to the share of HP
 * left. Layout and tint are chosen once, in the constructor. The bar looks at the enemy's HP,
 * turns and gravity state as they change, so the enemy must outlive it.
 */
#include "puzzle/view/figure/PuzzleEnemyHpBar.h"

#include "engine/core/Text.h"
#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "puzzle/enemy/PuzzleEnemyChr.h"
#include "puzzle/enemy/PuzzleEnemyTeam.h"

static constexpr engine::Point PLACE{0, -5};
static constexpr float MOVE_TIME = 0.5f, GRAVITY_TIME = 2; // seconds
static constexpr int SCALE = 100;                          // so that the bar moves smoothly when there are few HP

// The fewer enemies, the wider. A small one that comes alone has a bar of its own.
static int layoutNumber(const PuzzleEnemyChr& enemy)
{
    // One enemy of size 1 gets 3 and so CCBPuzzleEnemyHpFrame03Obj; three enemies get 0.
    switch (enemy.team().count()) {
    case 1:
        return enemy.getCharactorData().size == 1 ? 3 : 2;
    case 2:
        return 1;
    default:
        return 0;
    }
}

// Attributes are single bits here; any other value keeps the colour of the layout.
static engine::Colour colourOf(int attribute, engine::Colour missing)
{
    switch (attribute) {
    case 1:
        return {20, 120, 220};
    case 2:
        return {200, 50, 30};
    case 4:
        return {20, 160, 0};
    case 8:
        return {90, 60, 160};
    case 16:
        return {120, 130, 140};
    default:
        return missing;
    }
}

PuzzleEnemyHpBar::PuzzleEnemyHpBar(const PuzzleEnemyChr& enemy, engine::Node* figure)
    : m_enemy(enemy),
      m_frame(engine::as<CCBPuzzleEnemyHpFrameBaseObj>(engine::LayoutReader::read(
          engine::format("interface/obj/CCBPuzzleEnemyHpFrame%02dObj", layoutNumber(enemy)))))
{
    figure->addChild(m_frame, 1, 1);
    m_frame->setPosition(PLACE);
    m_frame->spriteBar->setColor(colourOf(enemy.getMainAttri(), m_frame->spriteBar->getColor()));
    m_frame->nodeWaitCountObj->createParam(&enemy.getRestAttackTurn());
    m_hp.init(&enemy.getHp(), MOVE_TIME, SCALE);
}

void PuzzleEnemyHpBar::update(float seconds)
{
    const bool isUnderGravity = m_enemy.getMyTeamGravitySkillEffectValue() > 0;
    // Under gravity time runs at 0.5 / 2 = a quarter, so a move takes 2 seconds instead of 0.5.
    m_hp.update(isUnderGravity ? seconds * MOVE_TIME / GRAVITY_TIME : seconds);
    // Both sides carry SCALE: 50 of 200 HP is 5000 / 20000 = 0.25. At least 1 avoids a division by
    // zero.
    const int whole = std::max(m_enemy.getHpMax(), 1) * SCALE;
    m_frame->spriteBar->setScaleX(static_cast<float>(m_hp.getValueDraw()) / static_cast<float>(whole));
}

void PuzzleEnemyHpBar::setActionOut()
{
    engine::Timelines::of(m_frame)->run("OUT");
    m_frame->nodeWaitCountObj->actionOut();
}
