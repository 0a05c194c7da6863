#pragma once

#include "puzzle/view/PuzzleStage.h"
#include "puzzle/view/PuzzleView.h"
#include "puzzle/view/UnitBodies.h"
#include "puzzle/view/decorate/EnemySkillDecorateFactory.h"

#include <optional>

// Shows a battle on the nodes of the battle screen.
class CCBPuzzleView : public PuzzleView {
public:
    CCBPuzzleView(PuzzleManager& battle, const PuzzleStage& stage);
    ~CCBPuzzleView() override;

    void update(PuzzleManager& battle, float seconds) override;
    bool isBusy() const override;

    // Figures
    engine::Ref<UnitFigure> unitFigure(Unit& unit) override;
    engine::Ref<PuzzleMyChrFigure> memberFigure(PuzzleMyChr& member) override;
    engine::Ref<PuzzleMyHpBarFigure> hpBarFigure(PuzzleMyHpBar& bar) override;
    engine::Ref<PuzzleEnemyFigure> enemyFigure(PuzzleEnemyChr& enemy) override;

    // Pop-ups, effects, combos and cut-ins

    // Skills of enemies
    void loadDecoration(int type, int variation) override { m_decorations.load(type, variation); }
    void decorate(const SkillDecoration& decoration) override { m_decorations.decorate(decoration); }
    void restoreDecoration(const SkillDecoration& decoration) override { m_decorations.restore(decoration); }
    void removeDecoration(const SkillDecoration& decoration) override { m_decorations.remove(decoration); }
    void releaseDecorations() override { m_decorations.release(); }

    // Sounds
    void playSe(std::string_view name) override;
    void playVoice(std::string_view name) override;
    void playBgm(std::string_view name, bool force) override;

private:
    PuzzleManager& m_battle; // keeps this view
    PuzzleStage m_stage;
    std::optional<UnitBodies> m_bodies; // made with the first drop, when the board's mode is known
    EnemySkillDecorateFactory m_decorations;
    size_t m_placesTaken = 0;
};
