/*
 * Builds a dialog from a frame and a stack of items and takes it through opening, open, closing
 * and closed. The addItem methods append to m_items, whose order is the order from top to bottom.
 * open() lays the items out and then runs a movement and a fade side by side; the callback after
 * the movement sets the final state and tells the delegate. Items report to the dialog, which
 * passes presses on only while it is fully open.
 */
#include "ccb/dialog/DialogObj.h"

#include "ccb/CCBFontNames.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemCheckBox.h"
#include "ccb/dialog/item/DialogItemEditBoxObj.h"
#include "ccb/dialog/item/DialogItemGetPresentGroupObj.h"
#include "ccb/dialog/item/DialogItemLabelObj.h"
#include "ccb/dialog/item/DialogItemLineObj.h"
#include "ccb/dialog/item/DialogItemOptionButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemOptionSliderGroupObj.h"
#include "ccb/dialog/item/DialogItemScrollViewObj.h"
#include "ccb/dialog/item/DialogItemSkillTextObj.h"
#include "ccb/dialog/item/DialogItemSortGroupObj.h"
#include "ccb/dialog/item/DialogItemStringsGroupObj.h"
#include "ccb/dialog/item/DialogItemTextBoxObj.h"
#include "ccb/dialog/item/DialogItemTextInFrameObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "ccb/dialog/item/DialogItemThumbnailImgGroupObj.h"
#include "ccb/dialog/item/DialogItemUserInfoBarObj.h"
#include "ccb/dialog/item/DialogItemVoiceChangeObj.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "engine/input/TouchDispatcher.h"

using namespace engine;

// Shared by the movements, the fade and the wait in leave(), so that they take equally long.
static constexpr float ANIMATION = 0.2f; // seconds

namespace {

// Fades all that a dialog shows. What the parts have of their own opacity stays.
class Fade : public TimedAction {
public:
    Fade(float from, float to) : TimedAction(ANIMATION), m_from(from), m_to(to) {}

    void begin(Node* dialog) override
    {
        TimedAction::begin(dialog);
        // Sets the first opacity at once, so that an opening dialog does not show at full strength
        // before the first step.
        progress(0);
    }
    // The result is cut to a whole number: halfway from 0 to 255 gives 127.
    void progress(float part) override { dim(node(), static_cast<uint8_t>(m_from + (m_to - m_from) * part)); }

private:
    // Controls and cascading nodes pass it on themselves.
    static void dim(const Node* parent, uint8_t opacity)
    {
        // A child that is not Tinted has no opacity to set, but its own children are still
        // visited.
        for (const Ref<Node>& child : parent->children()) {
            auto* const tinted = as<Tinted>(child);
            if (tinted)
                tinted->updateDisplayedOpacity(opacity);
            if (!as<Control>(child) && !(tinted && tinted->isCascadeOpacityEnabled()))
                dim(child, opacity);
        }
    }

    float m_from, m_to;
};

}

DialogObj* DialogObj::dialogWithFrameNode(Node* node, FrameType frame, DialogAnimeType animation)
{
    // The dialog comes back hidden and without items; add them before open(), which lays them out.
    auto* dialog = engine::create<DialogObj>();
    dialog->initWithFrameNode(node, frame, animation);
    return dialog;
}

DialogObj::~DialogObj() = default;

bool DialogObj::initWithFrameNode(Node*, FrameType frame, DialogAnimeType animation)
{
    m_animeType = animation;
    // The frame may be null when its layout is missing. The dialog then works without frame and
    // margins, which is why later uses check for it.
    m_frame = DialogFrameObj::readFrameType(frame);
    if (m_frame)
        addChild(m_frame);
    setVisible(false);
    scheduleUpdate();
    return true;
}

bool DialogObj::initDefaultWithFrameType(FrameType frame, DialogAnimeType animation,
    const std::vector<DialogBtnSeting>& buttons, const std::string& message, const std::string& title)
{
    initWithFrameNode(nullptr, frame, animation);
    // The order of these calls is the order on the screen. An empty title adds no item, while an
    // empty message still does. The ids let getObjFromitemId() find the items later.
    if (!title.empty())
        addItemTitleString(title, "title");
    addItemString(message, "message");
    addItemButtonGroupSetings(buttons, "button");
    return true;
}

// ---- Opening and closing

void DialogObj::open()
{
    // The resting place is read only while the dialog stands still. During an animation x() is a
    // passing value, and taking it would shift the dialog for good.
    if (m_state == State::closed || m_state == State::open)
        m_restX = x();
    m_state = State::opening;
    // Must come before comeIn(), because a slide starts at a distance that depends on the frame's
    // width.
    formationUpdate();
    // Ends a close that is still running, whose completeClose() would otherwise hide the dialog
    // again. A removal that leave() has waiting is dropped as well.
    stopActions();
    run(sequence({comeIn(), call(this, &DialogObj::completeOpen)}));
    run(engine::create<Fade>(0, 255));
    // Shown only after comeIn() has set the starting scale or place, so the dialog does not flash
    // up at rest.
    setVisible(true);
}

void DialogObj::close()
{
    // A second call would restart the animation or report the close again.
    if (m_state == State::closed || m_state == State::closing)
        return;
    m_state = State::closing;
    // A close during the opening cuts it short, so completeDialogOpen() is not told for that
    // opening.
    stopActions();
    run(sequence({goOut(), call(this, &DialogObj::completeClose)}));
    run(engine::create<Fade>(255, 0));
}

void DialogObj::leave()
{
    // Cleared first, so that neither the close nor a later press is reported.
    m_delegate = nullptr;
    close();
    // Runs on its own, because close() returns early for a dialog that is closed or closing, and
    // the removal must happen all the same. It has to follow close(), whose stopActions() would
    // end it.
    run(sequence({delay(ANIMATION), call(this, &DialogObj::completeLeave)}));
}

// Puts the dialog at its starting scale or place right away and returns only the movement, so the
// result must be run at once.
TimedAction* DialogObj::comeIn()
{
    static constexpr float FROM = 320, SLOW_START = 0.2f, FAST_START = 0.2f;

    setScale(m_animeType == DialogAnimeType::scale ? 0 : 1);
    if (m_animeType == DialogAnimeType::scale)
        return easeOut(scaleTo(ANIMATION, 1), SLOW_START);
    // Nothing moves here; the wait makes completeOpen() come when the fade is over.
    if (m_animeType == DialogAnimeType::appear)
        return delay(ANIMATION);
    // A frame 280 wide starts at 140 + 320 = 460 and slides left to m_restX.
    setX(getFrameSize().width / 2 + FROM);
    return easeIn(moveTo(ANIMATION, {m_restX, y()}), FAST_START);
}

TimedAction* DialogObj::goOut()
{
    static constexpr float TO = 400, SMALLEST = 0.3f, FAST_START = 0.2f;

    // Shrinks only to 0.3; the fade and completeClose() do the rest, and the next comeIn() starts
    // from 0 again.
    if (m_animeType == DialogAnimeType::scale)
        return easeIn(scaleTo(ANIMATION, SMALLEST), FAST_START);
    if (m_animeType == DialogAnimeType::appear)
        return delay(ANIMATION);
    setScale(1);
    // Leaves on the side it came from: a frame 280 wide ends at 140 + 400 = 540.
    return easeIn(moveTo(ANIMATION, {getFrameSize().width / 2 + TO, y()}), FAST_START);
}

void DialogObj::completeOpen()
{
    // Set before the delegate is told, so that isOpen(true) holds inside the callback and close()
    // works from there.
    m_state = State::open;
    if (m_delegate)
        m_delegate->completeDialogOpen(this);
}

void DialogObj::completeClose()
{
    m_state = State::closed;
    setVisible(false);
    // The slide has left x far to the side. It must be back before the delegate is told, because
    // the delegate may call open() at once, and that takes the resting place from x().
    if (m_animeType == DialogAnimeType::slide)
        setX(m_restX);
    if (m_delegate)
        m_delegate->completeDialogClose(this);
}

void DialogObj::completeLeave()
{
    // The parent may have held the last reference, so nothing may touch the dialog after this.
    removeFromParent();
}

bool DialogObj::isOpen(bool fully) const
{
    // A closing dialog does not count as open, whichever way it is asked.
    return m_state == State::open || (!fully && m_state == State::opening);
}

// ---- Layout

void DialogObj::formationUpdate()
{
    // The first pass measures the stack: the widest item gives the width and the heights add up.
    Size size;
    for (const Ref<DialogItemBaseObj>& item : m_items) {
        // The dialog is as wide to the left as to the right.
        const Rect rect = item->getItemContentRect();
        // Takes the farther side and doubles it: an item from -120 to 100 makes the dialog 240
        // wide. Fractions are cut off.
        const int reach = std::max(std::abs(static_cast<int>(rect.minX())), static_cast<int>(rect.maxX()));
        size.width = std::max(size.width, 2 * static_cast<float>(reach));
        size.height += rect.size.height;
    }

    // The second pass places the items downwards around the centre. Heights of 40 and 60 make 100,
    // so top starts at 50; the first centre lies at 30, top drops to 10, and the second centre
    // lies at -20. Each item keeps its own x.
    float top = size.height / 2;
    for (const Ref<DialogItemBaseObj>& item : m_items) {
        const float height = item->getItemContentSize().height;
        item->setPosition(Point{item->x(), top - height / 2});
        top -= height;
    }

    // The margins are added after the items have their places, so the frame grows around them
    // without moving them.
    if (m_frame) {
        const Insets margins = m_frame->getFrameObj()->insets();
        size.width += margins.left + margins.right;
        size.height += margins.bottom + margins.top;
        m_frame->getFrameObj()->setPreferredSize(size);
    }
    // Comes last, because items are given the final size with the margins.
    for (const Ref<DialogItemBaseObj>& item : m_items)
        item->formationUpdate(size);
    // getFrameSize() returns this, and both ends of the slide are reckoned from it.
    setContentSize(size);
}

Size DialogObj::getFrameSize() const
{
    return contentSize();
}

uint8_t DialogObj::getDialogOpacity() const
{
    // Asks for the displayed opacity, so that a running fade counts. Without a frame the dialog
    // passes for opaque.
    return m_frame ? m_frame->getFrameObj()->getDisplayedOpacity() : 255;
}

void DialogObj::off()
{
    // Leaves the frame and the dialog's state as they are.
    for (const Ref<DialogItemBaseObj>& item : m_items)
        item->off();
}

void DialogObj::update(float seconds)
{
    // An item must not add items to the dialog from myUpdate(), since this loop is walking the
    // list.
    for (const Ref<DialogItemBaseObj>& item : m_items)
        item->myUpdate(seconds);
}

// ---- Items

void DialogObj::addContent(DialogItemBaseObj* item)
{
    // Only enters the item in the list; it became a child in its initWithNode(). An item added to
    // an open dialog gets its place at the next formationUpdate().
    m_items.push_back(item);
}

// Ids are not checked for duplicates: the first item from the top wins, and an unknown id gives
// null.
DialogItemBaseObj* DialogObj::getObjFromitemId(const std::string& id) const
{
    for (const Ref<DialogItemBaseObj>& item : m_items) {
        if (item->getItemId() == id)
            return item;
    }
    return nullptr;
}

void DialogObj::setButtonEnable(const std::string& name, bool enabled)
{
    // Goes by the button's name, not the item's id, and asks each plain button group. Sort and
    // option groups are not reached.
    for (const Ref<DialogItemBaseObj>& item : m_items) {
        if (auto* buttons = as<DialogItemButtonGroupObj>(item))
            buttons->setEnableButtonName(name, enabled);
    }
}

// The common way in for new items: initWithNode() makes the item a child and stores its id, with
// further settings going to that kind's own version, and addContent() puts it at the bottom of the
// stack. The result of initWithNode() is not looked at, so an item whose layout is missing still
// joins the list.
template <class Item, class... A>
Item* DialogObj::addItem(const std::string& id, A&&... settings)
{
    auto* item = engine::create<Item>();
    item->initWithNode(this, id, std::forward<A>(settings)...);
    addContent(item);
    return item;
}

DialogItemTextObj* DialogObj::addItemTitleString(const std::string& text, const std::string& id)
{
    static constexpr int FONT_SIZE = 16;

    DialogItemTextObj* item = addItemString(text, WHITE, FONT_SIZE, id);
    // The line is what sets a title apart from other text of the same size and colour.
    item->setlineVisible(true);
    return item;
}

// The overloads below build on this one and change the finished item step by step, so a new
// default set here reaches them too.
DialogItemTextObj* DialogObj::addItemString(const std::string& text, const std::string& id)
{
    auto* item = addItem<DialogItemTextObj>(id);
    item->setString(text);
    return item;
}

DialogItemTextObj* DialogObj::addItemString(const std::string& text, Colour colour, const std::string& id)
{
    DialogItemTextObj* item = addItemString(text, id);
    item->setFontColor(colour);
    return item;
}

DialogItemTextObj* DialogObj::addItemString(const std::string& text, Colour colour, int fontSize, const std::string& id)
{
    DialogItemTextObj* item = addItemString(text, colour, id);
    item->setFontSize(fontSize);
    return item;
}

DialogItemTextObj* DialogObj::addItemString(
    const std::string& text, Align align, DialogItemAlignment alignment, Colour colour, const std::string& id)
{
    // Passes default insets, which replace those the item had from its own set-up.
    return addItemString(text, align, alignment, colour, DIInsetsSpase(), id);
}

DialogItemTextObj* DialogObj::addItemString(const std::string& text, Align align, DialogItemAlignment alignment,
    Colour colour, const DIInsetsSpase& insets, const std::string& id)
{
    DialogItemTextObj* item = addItemString(text, colour, id);
    item->setHorizontalAlignment(align);
    item->setDialogAlignment(alignment);
    item->setInsetSpade(insets.top, insets.bottom, insets.left, insets.right);
    return item;
}

DialogItemTextObj* DialogObj::addItemInfoString(const std::string& text, const std::string& id)
{
    return addItemInfoString(text, WHITE, id);
}

DialogItemTextObj* DialogObj::addItemInfoString(const std::string& text, Colour colour, const std::string& id)
{
    static constexpr int FONT_SIZE = 14;

    return addItemString(text, colour, FONT_SIZE, id);
}

DialogItemTextBoxObj* DialogObj::addItemStringBox(
    const std::string& text, Align align, Size size, const std::string& id)
{
    auto* item = addItem<DialogItemTextBoxObj>(id);
    item->setContentSize(size);
    item->setHorizontalAlignment(align);
    item->setString(text);
    return item;
}

DialogItemTextInFrameObj* DialogObj::addItemFrameString(
    const std::string& text, Align align, DialogItemAlignment alignment, Colour colour, const std::string& id)
{
    auto* item = addItem<DialogItemTextInFrameObj>(id);
    item->setString(text);
    item->setHorizontalAlignment(align);
    item->setFontColor(colour);
    item->setDialogAlignment(alignment);
    return item;
}

// This family returns the label, not the item. To change the item itself, look it up with
// getObjFromitemId().
BitmapLabel* DialogObj::addItemBmpString(const std::string& text, const std::string& id, const std::string& font)
{
    return addItemBmpString(text, DIInsetsSpase(), id, font);
}

BitmapLabel* DialogObj::addItemBmpString(
    const std::string& text, Align align, const std::string& id, const std::string& font)
{
    BitmapLabel* label = addItemBmpString(text, id, font);
    label->setAlign(align);
    return label;
}

BitmapLabel* DialogObj::addItemBmpString(
    const std::string& text, Align align, const DIInsetsSpase& insets, const std::string& id)
{
    // This overload takes no font, so the small word font is fixed here.
    BitmapLabel* label = addItemBmpString(text, insets, id, FONT_WORDS_S);
    label->setAlign(align);
    return label;
}

BitmapLabel* DialogObj::addItemBmpString(
    const std::string& text, const DIInsetsSpase& insets, const std::string& id, const std::string& font)
{
    auto* item = addItem<DialogItemBMPTextObj>(id, BitmapLabel::create(text, font));
    item->setInsetSpade(insets.top, insets.bottom, insets.left, insets.right);
    return item->getLabelObj();
}

TextLabel* DialogObj::addItemTTFString(const std::string& text, const std::string& id)
{
    return addItemTTFString(text, Align::centre, id);
}

TextLabel* DialogObj::addItemTTFString(const std::string& text, Align align, const std::string& id)
{
    static constexpr float FONT_SIZE = 16;

    TextLabel* label = TextLabel::create(text, FONT_TEXT, FONT_SIZE, {}, align);
    return addItem<DialogItemTTFTextObj>(id, label)->getLabelObj();
}

DialogItemSkillTextObj* DialogObj::addItemSkillString(const std::string& id)
{
    return addItem<DialogItemSkillTextObj>(id);
}

DialogItemLineObj* DialogObj::addItemSectionLine(const std::string& id)
{
    return addItem<DialogItemLineObj>(id);
}

DialogItemScrollViewObj* DialogObj::addItemScrollView(Size size, const std::string& text, const std::string& id)
{
    return addItem<DialogItemScrollViewObj>(id, size, text);
}

DialogItemButtonGroupObj* DialogObj::addItemButtonGroupSetings(
    const std::vector<DialogBtnSeting>& buttons, const std::string& id)
{
    auto* item = addItem<DialogItemButtonGroupObj>(id);
    item->setDelegate(this);
    for (const DialogBtnSeting& button : buttons) {
        // In a modal dialog the buttons need their own priority, or the DialogModalLayer beneath
        // would take their touches. It is given while they are added, so m_modal must be set
        // before.
        if (m_modal)
            item->addButtonWithTitlePriority(PRIORITY_MODAL_BUTTON, button.title, button.name, button.file);
        else
            item->addButtonWithTitle(button.title, button.name, button.file);
    }
    return item;
}

DialogItemButtonGroupObj* DialogObj::addItemButtonGroupSetingsWithSize(
    const std::vector<DialogBtnSeting>& buttons, const std::string& id, Size size)
{
    DialogItemButtonGroupObj* item = addItemButtonGroupSetings(buttons, id);
    item->setButtonSize(size);
    return item;
}

DialogItemSortGroupObj* DialogObj::addItemSortButtonGroupSetings(
    const std::vector<DialogBtnSeting>& buttons, int selected, const std::string& id)
{
    auto* item = addItem<DialogItemSortGroupObj>(id);
    item->setDelegate(this);
    for (const DialogBtnSeting& button : buttons)
        item->addButtonWithTitle(button.title, button.name);
    // Chosen after the loop, when the buttons to choose from are there.
    item->setSelect(selected);
    if (m_modal)
        item->setTouchPriority(PRIORITY_MODAL_BUTTON);
    return item;
}

DialogItemCheckBox* DialogObj::addItemCheckBoxSetings(
    const std::string& title, const std::string& name, const std::string& id, bool on)
{
    static constexpr char LAYOUT[] = "interface/dialog/CCBDialogCheckBoxObj.ccbi";

    auto* item = addItem<DialogItemCheckBox>(id);
    item->setDelegate(this);
    if (m_modal)
        item->addCheckBoxWithTitlePriority(PRIORITY_MODAL_BUTTON, title, name, on, LAYOUT);
    else
        item->addCheckBoxWithTitle(title, name, on, LAYOUT);
    return item;
}

DialogItemOptionButtonGroupObj* DialogObj::addItemOptionButtonGroupSetings(
    const DialogOptionBtnSeting& row, const std::string& id)
{
    auto* item = addItem<DialogItemOptionButtonGroupObj>(id);
    item->setDelegate(this);
    // Adds no row when the buttons' layout is missing; the item then stays in the dialog without
    // buttons.
    item->addButtonWithLabel(row);
    // Must follow the row, because the item sets the priority only on rows it already has.
    if (m_modal)
        item->setTouchPriority(PRIORITY_MODAL_BUTTON);
    return item;
}

DialogItemOptionSliderGroupObj* DialogObj::addItemOptionSliderGroupSetings(
    const DialogOptionSliderSeting& slider, const std::string& id)
{
    auto* item = addItem<DialogItemOptionSliderGroupObj>(id);
    item->setDelegate(this);
    item->addSliderWithLabel(slider.label, slider.value);
    return item;
}

DialogItemStringsGroupObj* DialogObj::addItemStringsGroupSetings(
    const std::vector<DialogStringsSeting>& pairs, const std::string& id)
{
    auto* item = addItem<DialogItemStringsGroupObj>(id);
    for (const DialogStringsSeting& pair : pairs)
        item->addStrings(pair.label, pair.value);
    return item;
}

DialogItemStringsGroupObj* DialogObj::addItemStringsGroupSetingsForAlignmentCenter(
    const std::vector<DialogStringsSeting>& pairs, const std::string& id)
{
    auto* item = addItem<DialogItemStringsGroupObj>(id);
    for (const DialogStringsSeting& pair : pairs)
        item->addStringsForAlignmentCenter(pair.label, pair.value);
    return item;
}

DialogItemThumbnailImgGroupObj* DialogObj::addItemThumbnailImgGroupSetings(
    const std::vector<DialogThumbnailImgSeting>& icons, const std::string& id, bool framed, const std::string& caption)
{
    static constexpr float SCALE = 0.78f;

    auto* item = addItem<DialogItemThumbnailImgGroupObj>(id, framed, caption);
    for (const DialogThumbnailImgSeting& icon : icons) {
        // An icon may yield no sprite and is then passed over. Only these icons are scaled; the
        // ready-made thumbnails of the next method keep their size.
        if (Sprite* sprite = item->addThumbnailImg(icon))
            sprite->setScale(SCALE);
    }
    return item;
}

DialogItemThumbnailImgGroupObj* DialogObj::addItemThumbnailThumbnailSprites(
    const std::vector<ThumbnailSprite*>& thumbnails, const std::string& id)
{
    auto* item = addItem<DialogItemThumbnailImgGroupObj>(id, false, "");
    for (ThumbnailSprite* thumbnail : thumbnails)
        item->addThumbnailImg(thumbnail);
    return item;
}

DialogItemVoiceChangeObj* DialogObj::addItemVoiceChangeSetings(
    const std::vector<DialogVoiceChangeSeting>& units, const std::string& id, bool framed, const std::string& caption)
{
    auto* item = addItem<DialogItemVoiceChangeObj>(id, framed, caption);
    item->setDelegate(this);
    // Each unit goes in with its position in the list: the third gets index 2.
    for (int index = 0; index < static_cast<int>(units.size()); index++)
        item->addThumbnailImg(index, units[index].id);
    return item;
}

DialogItemUserInfoBarObj* DialogObj::addItemUserInfoBar(int rank, int64_t lastPlayTime, const std::string& name,
    CharacterParameter* card, ThumbnailSpriteDelegate* delegate, const std::string& id)
{
    // The delegate is handed to the leader's thumbnail; it is not the dialog's own delegate.
    return addItem<DialogItemUserInfoBarObj>(
        id, DialogItemUserInfoBarObj::Player{rank, lastPlayTime, name, card}, delegate, THUMBNAIL_STYLE_LV_DEFAULT);
}

DialogItemUserInfoBarObj* DialogObj::addItemUserInfoBarWithFriendCount(int rank, int64_t lastPlayTime,
    const std::string& name, CharacterParameter* card, ThumbnailSpriteDelegate* delegate, const std::string& id,
    int friends, int friendsMax)
{
    DialogItemUserInfoBarObj* item = addItemUserInfoBar(rank, lastPlayTime, name, card, delegate, id);
    // With 20 of 50 friends the bar reads "20/50". The last play time passed above is hidden by
    // this call.
    item->setFriendCount(format("%d/%d", friends, friendsMax));
    return item;
}

DialogItemGetPresentGroupObj* DialogObj::addItemGetPresentGroupSetings(
    const DialogGetPresentSeting& present, const std::string& id)
{
    auto* item = addItem<DialogItemGetPresentGroupObj>(id);
    item->addStrings(present);
    return item;
}

DialogItemEditBoxObj* DialogObj::addItemDefaultEditBox(
    Size size, int maxLength, const std::string& text, const std::string& id, bool lengthByItem)
{
    auto* item = addItem<DialogItemEditBoxObj>(id, size, maxLength, lengthByItem);
    item->setDelegate(this);
    item->setString(text);
    return item;
}

DialogItemEditBoxObj* DialogObj::addItemEditBoxWithInputMode(Size size, int maxLength, const std::string& text,
    const std::string& id, EditBox::InputMode mode, bool lengthByItem)
{
    DialogItemEditBoxObj* item = addItemDefaultEditBox(size, maxLength, text, id, lengthByItem);
    item->setInputMode(mode);
    return item;
}

// ---- Reports of the items

void DialogObj::pressedDialogButton(CCBDialogBtnObj* button)
{
    // Presses during the opening and closing are dropped, so tapping again while the dialog goes
    // away reports nothing more.
    if (isOpen(true) && m_delegate)
        m_delegate->pressedDialogButtonName(button->getName());
}

void DialogObj::pressedDialogCheckBox(CCBDialogCheckBoxObj* box)
{
    // The box has toggled itself before this call, so the delegate receives the new state.
    if (isOpen(true) && m_delegate)
        m_delegate->pressedDialogCheckBox(box->getName(), box->getChack());
}

void DialogObj::pressedVoiceIndex(DialogItemVoiceChangeObj* item, int index)
{
    // Reports the item's id with the index, so that a dialog with several such items can tell them
    // apart.
    if (isOpen(true) && m_delegate)
        m_delegate->pressedVoiceIndex(item->getItemId(), index);
}

void DialogObj::editBoxItemReturn(DialogItemEditBoxObj* item)
{
    // Unlike presses, this is passed on in any state, so a delegate must be ready for it while the
    // dialog opens or closes.
    if (m_delegate)
        m_delegate->editBoxItemReturn(item->getText(), item->getItemId());
}

void DialogObj::changeSlider(DialogItemOptionSliderGroupObj* group, float value)
{
    // Also passed on in any state. The delegate gets the group itself and can ask it for its id.
    if (m_delegate)
        m_delegate->changeSlider(group, value);
}
