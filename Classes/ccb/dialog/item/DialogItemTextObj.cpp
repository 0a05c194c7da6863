/*
 * Shows a text with an optional line under it. The line starts hidden, but it follows the text's
 * size even then, so it fits as soon as it is shown.
 */
#include "ccb/dialog/item/DialogItemTextObj.h"

#include "ccb/parts/base/Labels.h"

using namespace engine;

void DialogItemTextObj::initWithNode(Node* parent, std::string id)
{
    DialogItemBaseObj::initWithNode(parent, std::move(id));
    m_line = createLine();
    if (m_line) {
        m_line->setVisible(false);
        addChild(m_line);
    }
    m_text = DialogText(this, "");
}

void DialogItemTextObj::setString(std::string_view text)
{
    m_text.setText(text);
    layOutLine();
}

void DialogItemTextObj::setFontSize(int size)
{
    m_text.setFontSize(static_cast<float>(size));
    layOutLine();
}

void DialogItemTextObj::setlineVisible(bool visible)
{
    showNode(m_line, visible);
}

void DialogItemTextObj::layOutLine()
{
    static constexpr float BELOW = 2, LONGER = 10;

    if (!m_line)
        return;
    // A text of 100 by 20 puts the line at y -12 with a scale of 110.
    m_line->setY(-m_text.size().height / 2 - BELOW);
    m_line->setScaleX(m_text.size().width + LONGER);
}
