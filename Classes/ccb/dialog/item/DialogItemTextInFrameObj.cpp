/*
 * Puts a text on a frame and keeps the two sizes in step. setString fits the frame to the text,
 * while setFrameSize gives the text a box, so a later setString replaces that frame size.
 */
#include "ccb/dialog/item/DialogItemTextInFrameObj.h"

using namespace engine;

static constexpr float ROOM = 20; // between the text and the frame, both sides together

void DialogItemTextInFrameObj::initWithNode(Node* parent, std::string id)
{
    DialogItemBaseObj::initWithNode(parent, std::move(id));
    m_frame = createWell();
    addChild(m_frame);
    m_text = DialogText(this, "");
}

void DialogItemTextInFrameObj::setString(std::string_view text)
{
    m_text.setText(text);
    m_frame->setPreferredSize({m_text.size().width + ROOM, m_text.size().height + ROOM});
}

void DialogItemTextInFrameObj::setFrameSize(Size size)
{
    m_text.setBox({size.width - ROOM, size.height - ROOM});
    m_text.setVerticalAlign(VerticalAlign::top);
    m_frame->setPreferredSize({size.width, size.height + ROOM});
}

Size DialogItemTextInFrameObj::getItemContentSize() const
{
    static constexpr float OVERLAP = 17; // of the frame with the dialog's margins

    const Size frame = m_frame->preferredSize();
    // Reports less width than is drawn: a frame 217 wide counts as 200 before insets.
    return withInsets({frame.width - OVERLAP, frame.height});
}
