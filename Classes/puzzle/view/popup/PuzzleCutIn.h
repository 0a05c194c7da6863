#pragma once

#include "ccb/cutin/CCBCutIn.h"
#include "puzzle/view/PlacedLayout.h"

class PuzzleMyChr;
struct MasterSkillData;

// The cut-in of a member's skill above the darkened board, as long as this object lives.
class PuzzleCutIn : public CCBCutInDelegate {
public:
    PuzzleCutIn(engine::Node& field, const PuzzleMyChr& member, const MasterSkillData& skill);
    ~PuzzleCutIn() override;

    bool isOver() const { return m_over; }
    void cutinActionEnd(engine::Object*) override { m_over = true; }

private:
    PlacedLayout m_black;
    engine::Ref<engine::Node> m_holder;
    bool m_over = false;
};
