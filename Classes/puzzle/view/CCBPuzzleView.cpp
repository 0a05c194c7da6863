#include "puzzle/view/CCBPuzzleView.h"

#include "framework/QNResourceManager.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/CCBPuzzleEnemyFigure.h"
#include "puzzle/view/CCBPuzzleMyChrFigure.h"
#include "puzzle/view/CCBPuzzleMyHpBarFigure.h"
#include "puzzle/view/CCBUnitFigure.h"

using namespace engine;

CCBPuzzleView::CCBPuzzleView(PuzzleManager& battle, const PuzzleStage& stage)
    : m_battle(battle),
      m_stage(stage),
      m_decorations(battle, stage.field)
{}

CCBPuzzleView::~CCBPuzzleView() = default;

void CCBPuzzleView::update(PuzzleManager&, float seconds)
{
    m_bodies->update(seconds);
    m_decorations.update();
}

bool CCBPuzzleView::isBusy() const
{
    return false;
}

// Figures

Ref<UnitFigure> CCBPuzzleView::unitFigure(Unit& unit)
{
    if (!m_bodies)
        m_bodies.emplace(m_stage.field);
    return Ref<UnitFigure>::adopt(new CCBUnitFigure(unit, *m_bodies));
}

Ref<PuzzleMyChrFigure> CCBPuzzleView::memberFigure(PuzzleMyChr& member)
{
    return Ref<PuzzleMyChrFigure>::adopt(new CCBPuzzleMyChrFigure(member, m_stage.places[m_placesTaken++]));
}

Ref<PuzzleMyHpBarFigure> CCBPuzzleView::hpBarFigure(PuzzleMyHpBar& bar)
{
    return Ref<PuzzleMyHpBarFigure>::adopt(
        new CCBPuzzleMyHpBarFigure(bar, m_stage.hpBar, m_stage.hpLabel, m_stage.field));
}

Ref<PuzzleEnemyFigure> CCBPuzzleView::enemyFigure(PuzzleEnemyChr& enemy)
{
    return Ref<PuzzleEnemyFigure>::adopt(new CCBPuzzleEnemyFigure(enemy, m_stage.field));
}

// Sounds

void CCBPuzzleView::playSe(std::string_view name)
{
    QNResourceManager::sharedSoundManager()->playEffectSe(name);
}

void CCBPuzzleView::playVoice(std::string_view name)
{
    QNResourceManager::sharedSoundManager()->playEffectVoice(name);
}

void CCBPuzzleView::playBgm(std::string_view name, bool force)
{
    QNResourceManager::sharedSoundManager()->playSoundBgm(name, true, force);
}
