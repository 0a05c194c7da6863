/*
 * Declares the callbacks through which dialog items report presses, slider moves and finished
 * text. Most have empty bodies, so a delegate overrides just what it needs; the edit box's
 * callback must be written.
 */
#pragma once

// Declarations are enough here, since the callbacks take only pointers.
class CCBDialogBtnObj;
class CCBDialogCheckBoxObj;
class DialogItemEditBoxObj;
class DialogItemOptionSliderGroupObj;
class DialogItemVoiceChangeObj;

// How the items report to their dialog, which passes it on to its own delegate.

class DialogItemButtonGroupObjDelegate { // also of the sort grid
public:
    virtual ~DialogItemButtonGroupObjDelegate() = default;
    virtual void pressedDialogButton(CCBDialogBtnObj*) {}
};

class DialogItemStringsGroupObjDelegate {
public:
    virtual ~DialogItemStringsGroupObjDelegate() = default;
    // Has the same signature as in the other button delegates, so in a class that derives from
    // several of them one method overrides them all.
    virtual void pressedDialogButton(CCBDialogBtnObj*) {}
};

class DialogItemThumbnailImgGroupObjDelegate {
public:
    virtual ~DialogItemThumbnailImgGroupObjDelegate() = default;
    virtual void pressedDialogButton(CCBDialogBtnObj*) {}
};

class DialogItemOptionButtonGroupObjDelegate {
public:
    virtual ~DialogItemOptionButtonGroupObjDelegate() = default;
    virtual void pressedDialogButton(CCBDialogBtnObj*) {}
};

class DialogItemCheckBoxDelegate {
public:
    virtual ~DialogItemCheckBoxDelegate() = default;
    virtual void pressedDialogCheckBox(CCBDialogCheckBoxObj*) {}
};

class DialogItemOptionSliderGroupObjDelegate {
public:
    virtual ~DialogItemOptionSliderGroupObjDelegate() = default;
    // Passes the item along with the new value, so that one delegate can serve several sliders.
    virtual void changeSlider(DialogItemOptionSliderGroupObj*, float) {}
};

class DialogItemVoiceChangeObjDelegate {
public:
    virtual ~DialogItemVoiceChangeObjDelegate() = default;
    virtual void pressedVoiceIndex(DialogItemVoiceChangeObj*, int) {}
};

class DialogItemEditBoxObjDelegate {
public:
    virtual ~DialogItemEditBoxObjDelegate() = default;
    virtual void editBoxItemReturn(DialogItemEditBoxObj*) = 0;
};
