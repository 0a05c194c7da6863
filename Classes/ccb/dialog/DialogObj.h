#pragma once

#include "ccb/dialog/DialogFrameObj.h"
#include "ccb/dialog/DialogObjDelegate.h"
#include "ccb/dialog/DialogSettings.h"
#include "ccb/dialog/item/DialogItemDelegates.h"
#include "engine/node/Label.h"
#include "engine/ui/EditBox.h"
#include "util/Delegating.h"

#include <string>
#include <vector>

class CharacterParameter;
class DialogItemBMPTextObj;
class DialogItemBaseObj;
class DialogItemButtonGroupObj;
class DialogItemCheckBox;
class DialogItemEditBoxObj;
class DialogItemGetPresentGroupObj;
class DialogItemLineObj;
class DialogItemOptionButtonGroupObj;
class DialogItemScrollViewObj;
class DialogItemSkillTextObj;
class DialogItemSortGroupObj;
class DialogItemStringsGroupObj;
class DialogItemTextBoxObj;
class DialogItemTextInFrameObj;
class DialogItemTextObj;
class DialogItemThumbnailImgGroupObj;
class DialogItemUserInfoBarObj;
class ThumbnailSprite;
class ThumbnailSpriteDelegate;
namespace engine {
class TimedAction;
}

// The one dialog of the game: a frame around items that stack from the top, opened and closed with a short animation.
//
// A screen makes it on first need, becomes its delegate, places it, adds items and opens it; later it opens the same
// dialog again with other texts. Its parent keeps it. Call setModal(true) before adding buttons: only those added
// afterwards are heard before the modal layer. Presses are reported only while the dialog is fully open.
class DialogObj : public engine::Node,
                  public DialogItemButtonGroupObjDelegate,
                  public DialogItemEditBoxObjDelegate,
                  public DialogItemStringsGroupObjDelegate,
                  public DialogItemThumbnailImgGroupObjDelegate,
                  public DialogItemVoiceChangeObjDelegate,
                  public DialogItemOptionButtonGroupObjDelegate,
                  public DialogItemCheckBoxDelegate,
                  public DialogItemOptionSliderGroupObjDelegate,
                  public Delegating<DialogObjDelegate> {
public:
    using FrameType = DialogFrameObj::FrameType;

    // The caller adds it to a parent; the node is not used.
    static DialogObj* dialogWithFrameNode(
        engine::Node* node, FrameType frame = FrameType::sharp, DialogAnimeType animation = DialogAnimeType::scale);
    ~DialogObj() override;
    bool initWithFrameNode(engine::Node* node, FrameType frame, DialogAnimeType animation);
    // A title when it is not empty, a message and a row of buttons.
    bool initDefaultWithFrameType(FrameType frame, DialogAnimeType animation,
        const std::vector<DialogBtnSeting>& buttons, const std::string& message, const std::string& title = {});

    void setModal(bool modal) { m_modal = modal; }
    bool isModal() const { return m_modal; }
    virtual void setVal(int value) { m_val = value; } // free for the owner
    virtual int getVal() const { return m_val; }

    void open();
    void close();
    // Closes it for good: unheard, and without a parent in the end.
    void leave();
    // Fully open; with false, opening counts too.
    bool isOpen(bool fully = false) const;

    // Texts: items "title" and "info_1" to "info_5" in most dialogs. An item's id is the last argument.
    DialogItemTextObj* addItemTitleString(const std::string& text, const std::string& id);
    DialogItemTextObj* addItemString(const std::string& text, const std::string& id);
    DialogItemTextObj* addItemString(const std::string& text, engine::Colour colour, const std::string& id);
    DialogItemTextObj* addItemString(
        const std::string& text, engine::Colour colour, int fontSize, const std::string& id);
    DialogItemTextObj* addItemString(const std::string& text, engine::Align align, DialogItemAlignment alignment,
        engine::Colour colour, const std::string& id);
    DialogItemTextObj* addItemString(const std::string& text, engine::Align align, DialogItemAlignment alignment,
        engine::Colour colour, const DIInsetsSpase& insets, const std::string& id);
    DialogItemTextObj* addItemInfoString(const std::string& text, const std::string& id);
    DialogItemTextObj* addItemInfoString(const std::string& text, engine::Colour colour, const std::string& id);
    DialogItemTextBoxObj* addItemStringBox(
        const std::string& text, engine::Align align, engine::Size size, const std::string& id);
    DialogItemTextInFrameObj* addItemFrameString(const std::string& text, engine::Align align,
        DialogItemAlignment alignment, engine::Colour colour, const std::string& id);
    engine::BitmapLabel* addItemBmpString(const std::string& text, const std::string& id, const std::string& font);
    engine::BitmapLabel* addItemBmpString(
        const std::string& text, engine::Align align, const std::string& id, const std::string& font);
    engine::BitmapLabel* addItemBmpString(
        const std::string& text, engine::Align align, const DIInsetsSpase& insets, const std::string& id);
    engine::BitmapLabel* addItemBmpString(
        const std::string& text, const DIInsetsSpase& insets, const std::string& id, const std::string& font);
    engine::TextLabel* addItemTTFString(const std::string& text, const std::string& id);
    engine::TextLabel* addItemTTFString(const std::string& text, engine::Align align, const std::string& id);
    DialogItemSkillTextObj* addItemSkillString(const std::string& id);
    DialogItemLineObj* addItemSectionLine(const std::string& id);
    DialogItemScrollViewObj* addItemScrollView(engine::Size size, const std::string& text, const std::string& id);

    // Buttons and choices.
    DialogItemButtonGroupObj* addItemButtonGroupSetings(
        const std::vector<DialogBtnSeting>& buttons, const std::string& id);
    DialogItemButtonGroupObj* addItemButtonGroupSetingsWithSize(
        const std::vector<DialogBtnSeting>& buttons, const std::string& id, engine::Size size);
    DialogItemSortGroupObj* addItemSortButtonGroupSetings(
        const std::vector<DialogBtnSeting>& buttons, int selected, const std::string& id);
    DialogItemCheckBox* addItemCheckBoxSetings(
        const std::string& title, const std::string& name, const std::string& id, bool on);
    DialogItemOptionButtonGroupObj* addItemOptionButtonGroupSetings(
        const DialogOptionBtnSeting& row, const std::string& id);
    DialogItemOptionSliderGroupObj* addItemOptionSliderGroupSetings(
        const DialogOptionSliderSeting& slider, const std::string& id);

    // Values, pictures and players.
    DialogItemStringsGroupObj* addItemStringsGroupSetings(
        const std::vector<DialogStringsSeting>& pairs, const std::string& id);
    DialogItemStringsGroupObj* addItemStringsGroupSetingsForAlignmentCenter(
        const std::vector<DialogStringsSeting>& pairs, const std::string& id);
    DialogItemThumbnailImgGroupObj* addItemThumbnailImgGroupSetings(const std::vector<DialogThumbnailImgSeting>& icons,
        const std::string& id, bool framed, const std::string& caption);
    DialogItemThumbnailImgGroupObj* addItemThumbnailThumbnailSprites(
        const std::vector<ThumbnailSprite*>& thumbnails, const std::string& id);
    DialogItemVoiceChangeObj* addItemVoiceChangeSetings(const std::vector<DialogVoiceChangeSeting>& units,
        const std::string& id, bool framed, const std::string& caption);
    DialogItemUserInfoBarObj* addItemUserInfoBar(int rank, int64_t lastPlayTime, const std::string& name,
        CharacterParameter* card, ThumbnailSpriteDelegate* delegate, const std::string& id);
    DialogItemUserInfoBarObj* addItemUserInfoBarWithFriendCount(int rank, int64_t lastPlayTime, const std::string& name,
        CharacterParameter* card, ThumbnailSpriteDelegate* delegate, const std::string& id, int friends,
        int friendsMax);
    DialogItemGetPresentGroupObj* addItemGetPresentGroupSetings(
        const DialogGetPresentSeting& present, const std::string& id);

    // Text entry. With lengthByItem the player may type more and the item cuts the text at the end.
    DialogItemEditBoxObj* addItemDefaultEditBox(
        engine::Size size, int maxLength, const std::string& text, const std::string& id, bool lengthByItem);
    DialogItemEditBoxObj* addItemEditBoxWithInputMode(engine::Size size, int maxLength, const std::string& text,
        const std::string& id, engine::EditBox::InputMode mode, bool lengthByItem);

    void addContent(DialogItemBaseObj* item);
    DialogItemBaseObj* getObjFromitemId(const std::string& id) const; // the first one; null when there is none
    void setButtonEnable(const std::string& name, bool enabled);

    // Stacks the items and sizes the frame; open() does it too.
    void formationUpdate();
    engine::Size getFrameSize() const;
    float getDialogScale() const { return scale(); }
    uint8_t getDialogOpacity() const;
    void off(); // hides every item

    void update(float seconds) override;

private:
    enum class State { closed, opening, open, closing };

    template <class Item, class... A>
    Item* addItem(const std::string& id, A&&... settings);

    engine::TimedAction* comeIn();
    engine::TimedAction* goOut();
    void completeOpen();
    void completeClose();
    void completeLeave();

    void pressedDialogButton(CCBDialogBtnObj* button) override;
    void pressedDialogCheckBox(CCBDialogCheckBoxObj* box) override;
    void pressedVoiceIndex(DialogItemVoiceChangeObj* item, int index) override;
    void editBoxItemReturn(DialogItemEditBoxObj* item) override;
    void changeSlider(DialogItemOptionSliderGroupObj* group, float value) override;

    engine::Ref<DialogFrameObj> m_frame;
    std::vector<engine::Ref<DialogItemBaseObj>> m_items; // top to bottom; each is a child too
    DialogAnimeType m_animeType = DialogAnimeType::scale;
    State m_state = State::closed;
    float m_restX = 0; // where a sliding dialog stands while it is open
    bool m_modal = false;
    int m_val = 0;
};
