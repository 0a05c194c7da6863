/*
 * Stacks three left-aligned labels and centres the block on the item's origin. A change to one
 * line measures and places them all again, since the widest line sets the left edge for the three.
 */
#include "ccb/dialog/item/DialogItemSkillTextObj.h"

#include "ccb/CCBFontNames.h"

using namespace engine;

void DialogItemSkillTextObj::initWithNode(Node* parent, std::string id)
{
    static constexpr float FONT_SIZE = 14;

    DialogItemBaseObj::initWithNode(parent, std::move(id));
    for (Ref<TextLabel>& line : m_lines) {
        line = TextLabel::create("", FONT_TEXT, FONT_SIZE);
        line->setAlign(Align::left);
        line->setAnchor({0, 1});
        addChild(line);
    }
}

void DialogItemSkillTextObj::setLine(int line, std::string_view text)
{
    m_lines[line]->setText(text);
    formationString();
}

void DialogItemSkillTextObj::formationString()
{
    m_textSize = {};
    for (const Ref<TextLabel>& line : m_lines) {
        m_textSize.width = std::max(m_textSize.width, line->contentSize().width);
        m_textSize.height += line->contentSize().height;
    }
    // Widths of 80, 100 and 60 with heights of 14 give x -50 and tops at 21, 7 and -7.
    Point corner{-m_textSize.width / 2, m_textSize.height / 2};
    for (const Ref<TextLabel>& line : m_lines) {
        line->setPosition(corner);
        corner.y -= line->contentSize().height;
    }
}
