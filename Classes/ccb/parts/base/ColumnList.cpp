/*
 * Stacks rows downward from a content node kept at the layer's top edge, so that rows already
 * placed need no new position when the layer grows.
 */
#include "ccb/parts/base/ColumnList.h"

using namespace engine;

void ColumnList::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbContent", m_ccbContent);
}

void ColumnList::clear()
{
    if (m_ccbContent)
        m_ccbContent->removeAllChildren();
    setHeight(0);
}

void ColumnList::append(Node* row, float gap)
{
    if (row)
        appendInRoom(row, row->contentSize().height + gap);
}

void ColumnList::appendInRoom(Node* row, float room)
{
    if (!m_ccbContent)
        return;
    // Measured before the room is added: at height 100, a row 40 high gets its middle at y -120.
    row->setY(-contentSize().height - row->contentSize().height / 2);
    m_ccbContent->addChild(row);
    leaveRoom(room);
}

void ColumnList::setHeight(float height)
{
    setContentSize({contentSize().width, height});
    if (m_ccbContent)
        m_ccbContent->setY(height);
}
