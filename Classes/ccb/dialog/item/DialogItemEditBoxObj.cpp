/*
 * Wraps an edit box as a dialog item and keeps the text of the last finished entry. When editing
 * ends, the text is cut to the allowed number of characters and written back to the box. The
 * editing callbacks also keep the two flags that takesBackPress() reads.
 */
#include "ccb/dialog/item/DialogItemEditBoxObj.h"

#include "ccb/CCBFontNames.h"
#include "engine/core/Text.h"

using namespace engine;

static std::string_view withoutMark(std::string_view text)
{
    static constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";

    return text.starts_with(BYTE_ORDER_MARK) ? text.substr(BYTE_ORDER_MARK.size()) : text;
}

void DialogItemEditBoxObj::initWithNode(Node* parent, std::string id, Size size, int maxLength, bool lengthByItem)
{
    static constexpr float FONT_SIZE = 15;
    static constexpr Insets EDGE{7, 7, 7, 7};

    DialogItemBaseObj::initWithNode(parent, std::move(id));
    m_maxLength = maxLength;
    m_box = EditBox::create(size, SpriteFrame::fromFile("images/layout/editbox.png"), EDGE);
    m_box->setListener(this);
    m_box->setReturnType(EditBox::ReturnType::done);
    m_box->setFont(FONT_TEXT, FONT_SIZE);
    // With lengthByItem the box gets no limit, and editBoxEditingDidEnd() alone enforces it.
    if (!lengthByItem)
        m_box->setMaxLength(maxLength);
    addChild(m_box);
}

void DialogItemEditBoxObj::setString(std::string_view text)
{
    m_text = text;
    m_box->setText(text);
}

int DialogItemEditBoxObj::count(std::string_view text)
{
    return utf8::length(withoutMark(text));
}

std::string DialogItemEditBoxObj::subst(std::string_view text, int start, int length)
{
    return utf8::cut(withoutMark(text), start, length);
}

void DialogItemEditBoxObj::editBoxEditingDidBegin(EditBox*)
{
    m_begun = true;
    m_returned = false;
}

void DialogItemEditBoxObj::editBoxTextChanged(EditBox*, const std::string&)
{
    // Once the text has changed, takesBackPress() answers false until the next entry begins.
    m_begun = false;
}

void DialogItemEditBoxObj::editBoxEditingDidEnd(EditBox*)
{
    const std::string& typed = m_box->text();
    // With a limit of 10, an entry of 12 characters keeps the first 10. setString() updates both
    // m_text and what the box shows.
    setString(count(typed) > m_maxLength ? subst(typed, 0, m_maxLength) : std::string(typed));
}

void DialogItemEditBoxObj::editBoxReturn(EditBox*)
{
    m_returned = true;
    if (m_delegate)
        m_delegate->editBoxItemReturn(this);
}
