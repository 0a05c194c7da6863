#pragma once

#include <string>
#include <string_view>

class DialogItemOptionSliderGroupObj;
namespace engine {
class Object;
}

// Hears what the player did in a dialog. An owner overrides what it needs.
class DialogObjDelegate {
public:
    virtual ~DialogObjDelegate() = default;
    virtual void pressedDialogButtonName(std::string name) {}
    virtual void pressedDialogCheckBox(std::string_view name, bool on) {}
    virtual void pressedVoiceIndex(std::string_view itemId, int index) {}
    virtual void completeDialogOpen(engine::Object* dialog) {}
    virtual void completeDialogClose(engine::Object* dialog) {} // it is hidden now
    virtual void editBoxItemReturn(std::string_view text, std::string_view itemId) {}
    virtual void changeSlider(DialogItemOptionSliderGroupObj* group, float value) {} // 0 to 100
};
