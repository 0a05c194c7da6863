/*
 * Builds one row of a label and two buttons around the item's origin. The buttons are made first,
 * because their heights decide the item's size, and the size gives the ends from which label and
 * buttons are placed. A press reaches this item as the buttons' delegate and is passed on to its
 * own delegate, if there is one.
 */
#include "ccb/dialog/item/DialogItemOptionButtonGroupObj.h"

#include "ccb/CCBFontNames.h"

using namespace engine;

// The name stands at the left end, the buttons at the right one.
void DialogItemOptionButtonGroupObj::addButtonWithLabel(const DialogOptionBtnSeting& row)
{
    static constexpr float WIDTH = 255, MORE_HEIGHT = 3, GAP = 5;

    addButton(row.title1, row.name1, DIALOG_BUTTON);
    addButton(row.title2, row.name2, DIALOG_BUTTON);
    Size size{WIDTH, 0};
    for (const Ref<CCBDialogBtnObj>& button : m_buttons)
        size.height = std::max(size.height, button->getButtonObj()->preferredSize().height + MORE_HEIGHT);
    m_size = withInsets(size);

    const float end = m_size.width / 2;
    auto* const label = BitmapLabel::create(row.label, FONT_WORDS_L);
    label->setAnchor({0, 0.5f});
    label->setPosition(static_cast<float>(m_insets.left) - end, 0);
    addChild(label);

    // From right to left, last button first. Without insets the end is 127.5, so a last button 60
    // wide gets its centre at 92.5.
    float right = end - GAP;
    for (auto button = m_buttons.rbegin(); button != m_buttons.rend(); ++button) {
        const float width = (*button)->getButtonObj()->preferredSize().width;
        (*button)->setDelegate(this);
        (*button)->setPosition(right - width / 2, 0);
        right -= width + GAP;
    }
}

void DialogItemOptionButtonGroupObj::setEnableButtonName(std::string_view name, bool enabled)
{
    for (CCBDialogBtnObj* const button : named(name))
        button->setDisenableColorReverse(!enabled);
}

void DialogItemOptionButtonGroupObj::pressedDialogButton(CCBDialogBtnObj* button)
{
    if (m_delegate)
        m_delegate->pressedDialogButton(button);
}
