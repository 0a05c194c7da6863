/*
 * Lays out a row of named buttons or check boxes around the item's origin and applies changes to
 * those that carry a given name. The template reaches the two kinds through the overloads of
 * sizeOf() and placeFrom(), which hide how each is measured and where its origin lies. Adding a
 * button does not place it: the item that adds it calls layOutRow() afterwards, which also sets
 * the size the dialog reads.
 */
#include "ccb/dialog/item/DialogItemButtons.h"

#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/dialog/CCBDialogCheckBoxObj.h"
#include "engine/node/Director.h"

using namespace engine;

static constexpr float GAP = 15, GAP_OF_TWO = 20;

static Size sizeOf(const CCBDialogBtnObj* button)
{
    return button->getButtonObj()->preferredSize();
}

static Size sizeOf(const CCBDialogCheckBoxObj* box)
{
    return box->getCheckBoxRect().size;
}

static void placeFrom(float left, CCBDialogBtnObj* button)
{
    // A button's position is its middle, so it moves right by half its width; a check box is
    // placed by its left edge.
    button->setPosition(left + sizeOf(button).width / 2, 0);
}

static void placeFrom(float left, CCBDialogCheckBoxObj* box)
{
    box->setPosition(left, 0);
}

template <class Button>
Button* DialogItemButtons<Button>::addButton(const std::string& title, const std::string& name, const std::string& file)
{
    Button* button = Button::readObjFile(file);
    if (!button)
        return nullptr;
    button->setName(name);
    button->setString(title);
    addChild(button);
    m_buttons.push_back(button);
    return button;
}

// Names need not be unique. An unknown name gives an empty list, and the callers then change
// nothing.
template <class Button>
std::vector<Button*> DialogItemButtons<Button>::named(std::string_view name) const
{
    std::vector<Button*> found;
    for (const Ref<Button>& button : m_buttons) {
        if (button->getName() == name)
            found.push_back(button);
    }
    return found;
}

template <class Button>
void DialogItemButtons<Button>::setEnableButtonName(std::string_view name, bool enabled)
{
    for (Button* button : named(name))
        button->setDisenable(!enabled);
}

template <class Button>
void DialogItemButtons<Button>::setColorButtonName(std::string_view name, Colour colour)
{
    for (Button* button : named(name))
        button->setStringColor(colour);
}

template <class Button>
void DialogItemButtons<Button>::setFontScale(float scale)
{
    for (const Ref<Button>& button : m_buttons)
        button->setFontScale(scale);
}

template <class Button>
void DialogItemButtons<Button>::setTouchPriority(int priority)
{
    for (const Ref<Button>& button : m_buttons)
        button->getButtonObj()->setTouchPriority(priority);
}

template <class Button>
void DialogItemButtons<Button>::resizeButtons(Size size)
{
    for (const Ref<Button>& button : m_buttons)
        button->getButtonObj()->setPreferredSize(size);
}

template <class Button>
void DialogItemButtons<Button>::layOutRow()
{
    layOutRow(m_buttons.size() == 2 ? GAP_OF_TWO : GAP);
}

template <class Button>
void DialogItemButtons<Button>::layOutRow(float gap)
{
    // Starting at minus one gap cancels the one too many that the loop adds. Two buttons 100 wide
    // with a gap of 20 give -20 + 120 + 120 = 220. Without insets the row then starts at -110, and
    // the buttons stand at -60 and 60.
    Size row{-gap, 0};
    for (const Ref<Button>& button : m_buttons) {
        row.width += sizeOf(button).width + gap;
        row.height = std::max(row.height, sizeOf(button).height);
    }
    m_size = withInsets(row);

    float left = static_cast<float>(m_insets.left) - m_size.width / 2;
    for (const Ref<Button>& button : m_buttons) {
        placeFrom(left, button);
        left += sizeOf(button).width + gap;
    }
}

template <class Button>
void DialogItemButtons<Button>::spreadRow(Size size)
{
    resizeButtons(size);
    const auto count = static_cast<float>(m_buttons.size());
    const float taken = withInsets({count * size.width + GAP * (count - 1), 0}).width;
    // On a screen 320 wide and with no insets yet, two buttons of 100 take 215, so the gap is 105
    // / 3 = 35. The cast drops a fraction, so the same whole number serves at the sides and
    // between the buttons.
    const int gap = static_cast<int>((Director::shared().size().width - taken) / (count + 1));
    m_insets.left = m_insets.right = gap;
    if (m_buttons.size() > 1)
        layOutRow(static_cast<float>(gap));
}

// The template's bodies stand in this file, so a further kind of button needs its own line here
// and its own sizeOf() and placeFrom().
template class DialogItemButtons<CCBDialogBtnObj>;
template class DialogItemButtons<CCBDialogCheckBoxObj>;
