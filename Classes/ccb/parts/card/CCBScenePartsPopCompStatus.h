#pragma once

#include "ccb/parts/card/StatusPopUp.h"

// Shows a candidate for a place in a team beside the card that has it, and marks what would rise or fall.
class CCBScenePartsPopCompStatus : public StatusPopUp {
public:
    static CCBScenePartsPopCompStatus* create();

    void setParameter(int candidateId, int currentId); // inventory numbers; the second is -1 for an empty place

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    struct Marks {
        engine::Ref<engine::Sprite> up, down, equal;
    };

    CardFigures m_candidate, m_current;
    std::array<Marks, 5> m_marks;
};
