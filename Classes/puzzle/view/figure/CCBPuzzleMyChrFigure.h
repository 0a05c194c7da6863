#pragma once

#include "ccb/obj/battle/CCBPuzzleUnits.h"
#include "puzzle/view/PlacedLayout.h"
#include "puzzle/view/figure/PuzzleMyChrFigure.h"
#include "puzzle/view/popup/PuzzleNumObjs.h"

#include <optional>

// A member in its place on the battle screen, with the picture of its card. The plate below it lights up when its skill
// is charged.
class CCBPuzzleMyChrFigure : public PuzzleMyChrFigure {
public:
    CCBPuzzleMyChrFigure(PuzzleMyChr& member, CCBPuzzleActiveUnit* place);
    ~CCBPuzzleMyChrFigure() override;

    void showCard() override;
    void setVisible(bool visible) override { m_place->setVisible(visible); }
    void setFaded(bool faded) override;
    void setZ(int z) override { m_place->setZ(z); }
    engine::Rect touchArea() const override;

    void play(std::string_view timeline) override;
    void playPlate(std::string_view timeline) override;
    void update(float seconds) override;

    // A soldier moves the frame and plays its timelines, and the member none. Null while another soldier has it.
    engine::Node* lendFrame();
    void resetIconObjAnimation(); // takes it back
    void leadFinisher(bool leading) override;

    void countDamage(bool sub, int added) override;
    void hideDamage(bool sub) override { m_totals[sub]->setActionOut(); }
    void showHit(const PuzzleHitNumber& hit) override;

    void bind(bool entering) override;
    void unbind() override;

private:
    void putPlates();
    void showPlates(bool shown); // they do not run along
    void updateTotals();
    void updateLight(float seconds);
    void updateBind(float seconds);

    engine::Ref<CCBPuzzleActiveUnit> m_place;
    engine::Point m_home;
    engine::Ref<engine::Node> m_plate, m_frontPlate, m_idle; // null without a card
    engine::Ref<engine::Node> m_bind, m_attackUp;
    std::array<engine::Ref<PuzzleDamageNumObj>, 2> m_totals; // of the main and of the sub-attribute
    std::optional<PlacedLayout> m_chargeFire, m_wazaUser;
    std::optional<int> m_lentAtZ;
    float m_untilBindTurns = 0, m_lightTime = 0; // seconds
};
