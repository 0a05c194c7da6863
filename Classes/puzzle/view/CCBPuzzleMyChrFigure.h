#pragma once

#include "ccb/obj/battle/CCBPuzzleUnits.h"
#include "puzzle/view/PuzzleMyChrFigure.h"

// A member in its place on the battle screen, with the picture of its card. The plate below it lights up when its skill
// is charged.
class CCBPuzzleMyChrFigure : public PuzzleMyChrFigure {
public:
    CCBPuzzleMyChrFigure(PuzzleMyChr& member, CCBPuzzleActiveUnit* place);
    ~CCBPuzzleMyChrFigure() override;

    void showCard() override;
    void setVisible(bool visible) override { m_place->setVisible(visible); }
    engine::Rect touchArea() const override;

    void play(std::string_view timeline) override;
    void playPlate(std::string_view timeline) override;
    void update(float seconds) override;

    void bind(bool entering) override;
    void unbind() override;

private:
    void putPlates();
    void updateBind(float seconds);

    engine::Ref<CCBPuzzleActiveUnit> m_place;
    engine::Ref<engine::Node> m_plate, m_frontPlate, m_idle; // null without a card
    engine::Ref<engine::Node> m_bind, m_attackUp;
    float m_untilBindTurns = 0; // seconds
};
