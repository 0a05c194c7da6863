/*
 * Declares a choice button put together from parts of a layout. Its width is passed in from
 * outside, so it need not be that of its own text.
 */
#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"

#include <array>

struct ScenarioMessage;

// One answer of a story's choice: two ends and a middle that stretches to its text.
class CCBScenePartsButtonScenarioSelect : public CCBScenePartsListButton {
public:
    static CCBScenePartsButtonScenarioSelect* create();

    void enter() override;
    void update(float seconds) override;

    void setText(const ScenarioMessage& message);
    int getTextWidth() const;
    void setButtonWidth(int textWidth);
    void setTouchEnabled(bool on);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    // Places in m_pieces; PIECES comes last so that it equals their number.
    enum Piece { CENTRE, LEFT, RIGHT, PIECES };

    // A layout may lack a part; update and setButtonWidth then do nothing.
    bool isWhole() const { return m_ccbButtonCenterNode && m_pieces[CENTRE] && m_pieces[LEFT] && m_pieces[RIGHT]; }

    engine::Ref<engine::TextLabel> m_ccbNameNode;
    engine::Ref<engine::Node> m_ccbButtonCenterNode;
    std::array<engine::Ref<engine::Button>, PIECES> m_pieces;
};
