/*
 * Places sort buttons in a grid that is laid out again after each added button, and colours the
 * selected one. Presses go on to the item's delegate.
 */
#include "ccb/dialog/item/DialogItemSortGroupObj.h"

using namespace engine;

static constexpr size_t COLUMNS = 3;
static constexpr float GAP = 5, ROW_HEIGHT = 37;
static constexpr Size ONE_ROW{256, 27};
static constexpr Colour SELECTED{255, 255, 0};

CCBDialogBtnObj* DialogItemSortGroupObj::addButtonWithTitle(const std::string& title, const std::string& name)
{
    // A character of several bytes counts more than once, so a short title outside ASCII may get
    // the smaller button.
    static constexpr size_t LONGEST_IN_LARGE = 4; // bytes

    CCBDialogBtnObj* button =
        addButton(title, name, title.size() <= LONGEST_IN_LARGE ? DIALOG_BUTTON : DIALOG_BUTTON_SORT);
    if (!button)
        return nullptr;
    button->setDelegate(this);
    layOut();
    return button;
}

void DialogItemSortGroupObj::layOut()
{
    // Needs at least one button, since the subtraction is unsigned. Three buttons give 0 more
    // rows, four give 1 and a height of 27 + 37 = 64 before insets.
    const size_t moreRows = (m_buttons.size() - 1) / COLUMNS;
    m_size = withInsets({ONE_ROW.width, ONE_ROW.height + ROW_HEIGHT * static_cast<float>(moreRows)});

    const Point corner{
        static_cast<float>(m_insets.left) - m_size.width / 2, m_size.height / 2 + static_cast<float>(m_insets.top)};
    Point place = corner;
    for (size_t index = 0; index < m_buttons.size(); index++) {
        const Size size = m_buttons[index]->getButtonObj()->preferredSize();
        m_buttons[index]->setPosition(place.x + size.width / 2, place.y - size.height / 2 - GAP);
        place.x += size.width + GAP;
        if ((index + 1) % COLUMNS == 0)
            place = {corner.x, place.y - size.height - GAP};
    }
}

void DialogItemSortGroupObj::setSelect(int index)
{
    // An index outside the list, such as -1, leaves no button selected.
    for (int i = 0; i < static_cast<int>(m_buttons.size()); i++)
        m_buttons[i]->setStringColor(i == index ? SELECTED : WHITE);
}

void DialogItemSortGroupObj::setButtonSize(Size size)
{
    static constexpr float ROW_GAP = 15;

    // Comes after the last addButtonWithTitle, which would bring back the grid.
    resizeButtons(size);
    layOutRow(ROW_GAP);
}

void DialogItemSortGroupObj::pressedDialogButton(CCBDialogBtnObj* button)
{
    if (m_delegate)
        m_delegate->pressedDialogButton(button);
}
