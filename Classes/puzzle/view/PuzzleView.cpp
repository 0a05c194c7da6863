/*
 * Answers the rules without showing anything. Figures and pop-ups are plain objects of the base
 * types, made by made() and owned through the returned reference, so the rules can use them as
 * they would those of a real screen. Effects are over as soon as they are shown.
 */
#include "puzzle/view/PuzzleView.h"

#include "puzzle/PuzzleEffect.h"
#include "puzzle/PuzzleObj.h"
#include "puzzle/board/Unit.h"
#include "puzzle/enemy/PuzzleEnemyChr.h"
#include "puzzle/team/PuzzleMyChr.h"

using engine::Ref;

Ref<UnitFigure> PuzzleView::unitFigure(Unit& unit)
{
    return made<UnitFigure>(unit);
}

Ref<PuzzleMyChrFigure> PuzzleView::memberFigure(PuzzleMyChr& member)
{
    return made<PuzzleMyChrFigure>(member);
}

Ref<PuzzleMyHpBarFigure> PuzzleView::hpBarFigure(PuzzleMyHpBar& bar)
{
    return made<PuzzleMyHpBarFigure>(bar);
}

Ref<PuzzleEnemyFigure> PuzzleView::enemyFigure(PuzzleEnemyChr& enemy)
{
    return made<PuzzleEnemyFigure>(enemy);
}

// The place, colour and member are dropped, but the kind is kept: soldiers and material are marked
// as such, while rewards take the default of PuzzleObj.
Ref<PuzzleObj> PuzzleView::dropSoldier(engine::Point, int, int)
{
    return made<PuzzleObj>(PuzzleObj::SOLDIER);
}

Ref<PuzzleObj> PuzzleView::attackSoldier(const PuzzleAttackOrder&)
{
    return made<PuzzleObj>(PuzzleObj::SOLDIER);
}

Ref<PuzzleObj> PuzzleView::winSoldier(int)
{
    return made<PuzzleObj>(PuzzleObj::SOLDIER);
}

Ref<PuzzleObj> PuzzleView::materialPopUp(int, int)
{
    return made<PuzzleObj>(PuzzleObj::MATERIAL);
}

Ref<PuzzleObj> PuzzleView::itemPopUp(int, const std::string&)
{
    return made<PuzzleObj>();
}

Ref<PuzzleObj> PuzzleView::cardPopUp(int, int)
{
    return made<PuzzleObj>();
}

Ref<PuzzleObj> PuzzleView::coinPopUp(int, int)
{
    return made<PuzzleObj>();
}

void PuzzleView::showEffect(PuzzleEffect& effect)
{
    // Nothing is drawn that could end the effect later, so it has to end within this call.
    effect.setEnded();
}
