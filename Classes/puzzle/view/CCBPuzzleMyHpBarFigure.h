#pragma once

#include "ccb/obj/battle/CCBPuzzleObjs.h"
#include "puzzle/view/PuzzleMyHpBarFigure.h"
#include "puzzle/view/PuzzleMyStatusIcon.h"
#include "util/CntValue.h"

// The team's bar on the battle screen, which runs after the HP. In front of it the time of a drag runs out.
class CCBPuzzleMyHpBarFigure : public PuzzleMyHpBarFigure {
public:
    // The icons go into the layer.
    CCBPuzzleMyHpBarFigure(
        PuzzleMyHpBar& bar, CCBPuzzleMyHpBarObj* widget, engine::BitmapLabel* label, engine::Node* layer);

    void countDamage(int added) override;
    void update(float seconds) override;

private:
    void showHp(float seconds);
    void showTime();

    engine::Ref<CCBPuzzleMyHpBarObj> m_widget;
    engine::Ref<engine::BitmapLabel> m_label;
    PuzzleMyStatusIcon m_icons;
    CntValue m_hp;
};
