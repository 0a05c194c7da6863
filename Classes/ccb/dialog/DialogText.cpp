/*
 * Drives two sibling labels as one text: each setter passes its value to both so that their glyphs
 * keep matching, and only colour and position treat them differently. The setters need a text made
 * with a parent, as a default-made one has no labels.
 */
#include "ccb/dialog/DialogText.h"

#include "ccb/CCBFontNames.h"

using namespace engine;

static constexpr Point SHADOW{1, -1};

DialogText::DialogText(Node* parent, std::string_view text, float fontSize)
    : m_shadow(TextLabel::create(text, FONT_TEXT, fontSize)),
      m_label(TextLabel::create(text, FONT_TEXT, fontSize))
{
    m_shadow->setColor(BLACK);
    // Added before the label so that it is drawn beneath it.
    parent->addChild(m_shadow);
    parent->addChild(m_label);
    // Moves the shadow out from behind the label even if the owner never sets a position.
    setPosition({0, 0});
}

void DialogText::setText(std::string_view text)
{
    m_shadow->setText(text);
    m_label->setText(text);
}

void DialogText::setFontSize(float size)
{
    m_shadow->setFontSize(size);
    m_label->setFontSize(size);
}

void DialogText::setColour(Colour colour)
{
    // The shadow is left out, so it stays black.
    m_label->setColor(colour);
}

void DialogText::setAlign(Align align)
{
    m_shadow->setAlign(align);
    m_label->setAlign(align);
}

void DialogText::setVerticalAlign(VerticalAlign align)
{
    m_shadow->setVerticalAlign(align);
    m_label->setVerticalAlign(align);
}

void DialogText::setBox(Size box)
{
    // With different boxes the two could break their lines at different words.
    m_shadow->setBox(box);
    m_label->setBox(box);
}

void DialogText::setAnchor(Point anchor)
{
    m_shadow->setAnchor(anchor);
    m_label->setAnchor(anchor);
}

void DialogText::setPosition(Point position)
{
    // A text at {10, 20} has its shadow at {11, 19}.
    m_shadow->setPosition(position + SHADOW);
    m_label->setPosition(position);
}
