/*
 * Creates one edit box per marker and keeps the send button in step with them. The button is off
 * while a box is being edited; when editing ends, the entry is shortened and isComplete() decides.
 */
#include "ccb/parts/base/CodeForm.h"

#include "ccb/CCBFontNames.h"
#include "ccb/dialog/item/DialogItemEditBoxObj.h"

using namespace engine;

void CodeForm::build(const std::vector<Node*>& markers, Button* send, EditBox::InputMode mode, Rules rules)
{
    static constexpr Size SIZE{240, 24};
    static constexpr Insets EDGE{7, 7, 7, 7};
    static constexpr float FONT_SIZE = 12;

    m_send = send;
    m_rules = std::move(rules);
    for (Node* const marker : markers) {
        EditBox* const box = EditBox::create(SIZE, SpriteFrame::fromFile("images/layout/editbox.png"), EDGE);
        box->setListener(this);
        box->setInputMode(mode);
        box->setFont(FONT_TEXT, FONT_SIZE);
        marker->addChild(box);
        m_boxes.push_back(box);
    }
    // The form starts locked, and its owner has to call setEnabled(true). Passing false does not
    // consult isComplete().
    setEnabled(false);
}

void CodeForm::setTexts(std::string_view text)
{
    for (EditBox* const box : m_boxes)
        box->setText(text);
}

void CodeForm::setEnabled(bool on)
{
    for (EditBox* const box : m_boxes)
        box->setEnabled(on);
    m_send->setEnabled(on && m_rules.isComplete());
}

void CodeForm::editBoxEditingDidBegin(EditBox*)
{
    m_send->setEnabled(false);
}

void CodeForm::editBoxEditingDidEnd(EditBox* box)
{
    static constexpr int LONGEST = 16; // characters

    // Shortened before the rules run, so isComplete() and edited() see the text that remains.
    if (DialogItemEditBoxObj::count(box->text()) > LONGEST)
        box->setText(DialogItemEditBoxObj::subst(box->text(), 0, LONGEST));
    m_send->setEnabled(m_rules.isComplete());
    if (m_rules.edited)
        m_rules.edited();
}
