#pragma once

#include "ccb/dialog/DialogObjDelegate.h"
#include "engine/node/Node.h"
#include "util/Delegating.h"

#include <string>

class DialogObj;
class OptionNode;

class OptionNodeDelegate {
public:
    virtual ~OptionNodeDelegate() = default;
    virtual void closeOption(OptionNode* node) = 0;         // the dialog has closed
    virtual bool isTouchOptionButton(OptionNode* node) = 0; // false: the press does not count
};

// The player's options in a dialog. A change applies at once and is saved; the volume when the slider has rested for a
// second. The owner calls update() every frame.
class OptionNode : public engine::Node, public DialogObjDelegate, public Delegating<OptionNodeDelegate> {
public:
    static OptionNode* create();
    static const char* const OptionNodeButtonName[10]; // ids of the rows

    void setIsEnableButton(bool on) { m_isEnableButton = on; }
    bool getIsEnableButton() const { return m_isEnableButton; }

    // Answers the room that it takes. At (0, 0) the dialog stands in the middle above the lower edge.
    virtual engine::Size openOptionDialog(bool withBack, bool withListOrder, bool unused, engine::Point position);
    virtual void closeOptionDialog();

    void pressedDialogButtonName(std::string name) override;
    void completeDialogClose(engine::Object* dialog) override;
    void changeSlider(DialogItemOptionSliderGroupObj* group, float value) override;

    void update(float seconds) override;
    void exit() override;

private:
    void buildDialog(bool withBack, bool withListOrder);
    void saveVolume();

    engine::Ref<DialogObj> m_dialog; // made when it is first opened
    bool m_isEnableButton = true;
    bool m_isSliderChanged = false;
    float m_quietTime = 0; // seconds since the slider moved
};
