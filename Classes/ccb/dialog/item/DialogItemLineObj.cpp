/*
 * Draws a separating line across the dialog, or takes no space when its picture is missing.
 */
#include "ccb/dialog/item/DialogItemLineObj.h"

using namespace engine;

void DialogItemLineObj::initWithNode(Node* parent, std::string id)
{
    DialogItemBaseObj::initWithNode(parent, std::move(id));
    m_line = createLine();
    if (m_line)
        addChild(m_line);
}

Size DialogItemLineObj::getItemContentSize() const
{
    return {0, m_line ? m_line->contentSize().height : 0};
}

void DialogItemLineObj::formationUpdate(Size frame)
{
    static constexpr float SHORTER = 24;

    // The picture is one point wide, so the scale equals the width: a frame of 300 gives 276.
    if (m_line)
        m_line->setScaleX(frame.width - SHORTER);
}
