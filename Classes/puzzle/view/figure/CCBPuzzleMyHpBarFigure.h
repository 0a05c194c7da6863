#pragma once

#include "ccb/obj/battle/CCBPuzzleObjs.h"
#include "puzzle/view/figure/PuzzleMyHpBarFigure.h"
#include "puzzle/view/figure/PuzzleMyStatusIcon.h"
#include "puzzle/view/popup/PuzzleNumObjs.h"
#include "util/CntValue.h"

// The team's bar on the battle screen, which runs after the HP. In front of it the time of a drag runs out.
class CCBPuzzleMyHpBarFigure : public PuzzleMyHpBarFigure {
public:
    // Icons and numbers go into the layer.
    CCBPuzzleMyHpBarFigure(
        PuzzleMyHpBar& bar, CCBPuzzleMyHpBarObj* widget, engine::BitmapLabel* label, engine::Node* layer);
    ~CCBPuzzleMyHpBarFigure() override;

    void takeOverHp() override;
    void countRecover(int added) override { m_recovery->setActionAddVal(added); }
    void countDamage(int added) override;
    void showSkillRecover(int value) override { m_recovery->setActionAddSkillRecoveryVal(value); }
    void hideRecover() override { m_recovery->setActionOut(); }
    void hideDamage() override { m_damage->setActionOut(); }
    bool isRecoverShown() const override { return !m_recovery->isActionEnd(); }
    bool isDamageShown() const override { return !m_damage->isActionEnd(); }
    void update(float seconds) override;

private:
    void showHp(float seconds);
    void showTime();

    engine::Ref<CCBPuzzleMyHpBarObj> m_widget;
    engine::Ref<engine::BitmapLabel> m_label;
    engine::Ref<PuzzleHpNumObj> m_recovery, m_damage;
    PuzzleMyStatusIcon m_icons;
    CntValue m_hp;
};
