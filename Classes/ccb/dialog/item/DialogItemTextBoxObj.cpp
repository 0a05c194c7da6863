/*
 * Keeps a text centred in a box whose size is set from outside, allowing for the insets.
 */
#include "ccb/dialog/item/DialogItemTextBoxObj.h"

using namespace engine;

void DialogItemTextBoxObj::initWithNode(Node* parent, std::string id)
{
    DialogItemBaseObj::initWithNode(parent, std::move(id));
    m_text = DialogText(this, "");
    m_text.setAnchor({0, 1});
}

void DialogItemTextBoxObj::setString(std::string_view text)
{
    m_text.setText(text);
    // The size stays the same; the call is for the override, which places the text anew after its
    // measurements have changed.
    setContentSize(contentSize());
}

void DialogItemTextBoxObj::setFontSize(int size)
{
    m_text.setFontSize(static_cast<float>(size));
    setContentSize(contentSize());
}

void DialogItemTextBoxObj::setContentSize(Size size)
{
    DialogItemBaseObj::setContentSize(size);
    const Size text = m_text.size();
    m_text.setPosition(
        {static_cast<float>(m_insets.left) - text.width / 2, text.height / 2 - static_cast<float>(m_insets.top)});
}
