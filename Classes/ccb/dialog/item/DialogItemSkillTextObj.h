#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "engine/node/Label.h"

#include <array>

// What a skill says of itself in three lines that begin at one edge: the parameter, the skill, the turns.
class DialogItemSkillTextObj : public DialogItemBaseObj {
public:
    void initWithNode(engine::Node* parent, std::string id);

    void setParamString(std::string_view text) { setLine(0, text); }
    void setSkillString(std::string_view text) { setLine(1, text); }
    void setSkillTrunString(std::string_view text) { setLine(2, text); }

    engine::Size getItemContentSize() const override { return withInsets(m_textSize); }

private:
    void setLine(int line, std::string_view text);
    void formationString();

    std::array<engine::Ref<engine::TextLabel>, 3> m_lines;
    engine::Size m_textSize;
};
