/*
 * Builds rows of a label and two buttons and passes their presses to the delegate. Adding a row
 * lays out all rows again, because the item's height follows the tallest first button.
 */
#include "ccb/dialog/DialogItemOptionButtonGroupObj.h"

#include "ccb/CCBFontNames.h"

using namespace engine;

CCBDialogBtnObj* DialogItemOptionButtonGroupObj::addButtonWithLabel(const DialogOptionBtnSeting& row)
{
    const DialogOptionParts parts{BitmapLabel::create(row.label, FONT_WORDS_L),
        CCBDialogBtnObj::readObjFile(DIALOG_BUTTON), CCBDialogBtnObj::readObjFile(DIALOG_BUTTON)};
    // Nothing has been added yet, so a missing layout leaves the item as it was.
    if (!parts.btn1 || !parts.btn2)
        return nullptr;
    parts.btn1->setName(row.name1);
    parts.btn1->setString(row.title1);
    parts.btn2->setName(row.name2);
    parts.btn2->setString(row.title2);
    for (CCBDialogBtnObj* button : {parts.btn1.get(), parts.btn2.get()}) {
        button->setDelegate(this);
        addChild(button);
    }
    addChild(parts.label);
    m_rows.push_back(parts);
    layOut();
    return parts.btn1;
}

void DialogItemOptionButtonGroupObj::layOut()
{
    static constexpr float WIDTH = 255, MORE_HEIGHT = 3, GAP = 5;

    float height = 0;
    for (const DialogOptionParts& row : m_rows)
        height = std::max(height, row.btn1->getButtonObj()->preferredSize().height);
    m_size = withInsets({WIDTH, height + MORE_HEIGHT});

    // Positions count from the item's centre: the label starts at the left inset and the buttons
    // end 5 before the right edge. With a total width of 255 and two buttons of 60, x is 127.5 -
    // 130 = -2.5, and the buttons' centres lie at 27.5 and 92.5. Insets set after the last row was
    // added are not seen here.
    const float left = static_cast<float>(m_insets.left) - m_size.width / 2;
    for (const DialogOptionParts& row : m_rows) {
        const float width1 = row.btn1->getButtonObj()->preferredSize().width;
        const float width2 = row.btn2->getButtonObj()->preferredSize().width;
        const float x = m_size.width / 2 - (width1 + width2 + 2 * GAP);
        row.label->setPosition(left + row.label->contentSize().width / 2, 0);
        row.btn1->setPosition(x + width1 / 2, 0);
        row.btn2->setPosition(x + width1 + GAP + width2 / 2, 0);
    }
}

void DialogItemOptionButtonGroupObj::setEnableButtonName(std::string_view name, bool enabled)
{
    for (const DialogOptionParts& row : m_rows) {
        for (CCBDialogBtnObj* button : {row.btn1.get(), row.btn2.get()}) {
            if (button->getName() == name)
                button->setDisenableColorReverse(!enabled);
        }
    }
}

// Reaches only the rows added so far, so it must follow addButtonWithLabel().
void DialogItemOptionButtonGroupObj::setTouchPriority(int priority)
{
    for (const DialogOptionParts& row : m_rows) {
        row.btn1->getButtonObj()->setTouchPriority(priority);
        row.btn2->getButtonObj()->setTouchPriority(priority);
    }
}

void DialogItemOptionButtonGroupObj::pressedDialogButton(CCBDialogBtnObj* button)
{
    if (m_delegate)
        m_delegate->pressedDialogButton(button);
}
