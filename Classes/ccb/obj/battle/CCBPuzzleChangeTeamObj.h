#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "engine/node/Sprite.h"

#include <array>
#include <string>

// The banner with which the next team of a three-team quest comes in.
class CCBPuzzleChangeTeamObj : public PuzzleWidgetOf<CCBPuzzleChangeTeamObj> {
public:
    void setResource(const std::string& leaderSerialId, int team); // from 1

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    std::array<engine::Ref<engine::Sprite>, 2> m_characters;
    std::array<engine::Ref<engine::Sprite>, 3> m_voiceTexts;
};
