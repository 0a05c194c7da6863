#pragma once

#include "engine/node/Label.h"
#include "engine/node/NineSlice.h"
#include "engine/ui/Control.h"

#include <string>

namespace engine {

class EditBox;

// Every entry ends with "ended", then "return", however it was closed.
struct EditBoxListener {
    virtual ~EditBoxListener() = default;
    virtual void editBoxEditingDidBegin(EditBox*) {}
    virtual void editBoxTextChanged(EditBox*, const std::string&) {}
    virtual void editBoxEditingDidEnd(EditBox*) {}
    virtual void editBoxReturn(EditBox*) {}
};

// A line of text that the player edits with the platform's own text field. Text set by code sends no event. Disabling,
// hiding or leaving the stage closes the entry without events.
//
// The platform's side is the class TextField: open(number, text, maxLength, mode, returnType, x, y, width, height) in
// pixels with y down, and close(number). open() with the number of a field that is open only moves it.
class EditBox : public Control {
public:
    enum class InputMode { anyText = 0, email = 1, number = 2 };
    enum class ReturnType { normal = 0, done = 1 };

    static EditBox* create(Size size, SpriteFrame* background = nullptr, Insets insets = {});
    EditBox();
    ~EditBox() override;

    void setListener(EditBoxListener* listener) { m_listener = listener; } // not kept alive
    void setText(std::string_view text);
    const std::string& text() const { return m_text; }
    void setFont(std::string_view file, float size);
    void setFontColour(Colour colour) { m_label->setColor(colour); }
    void setMaxLength(int characters) { m_maxLength = characters; } // of what the player types; 0: none
    int maxLength() const { return m_maxLength; }
    void setInputMode(InputMode mode) { m_mode = mode; }
    void setReturnType(ReturnType type) { m_returnType = type; }

    void open();
    void close(); // with "ended" and "return"
    bool isOpen() const { return m_number != 0; }
    static EditBox* openBox(); // the one that is being edited, or null

    // From the platform's text field; unknown numbers are ignored.
    static void textChanged(int number, const std::string& text);
    static void textDone(int number, const std::string& text);

    void setEnabled(bool enabled) override;
    void setVisible(bool visible) override;
    void setContentSize(Size size) override;
    void exit() override;
    void update(float seconds) override; // closes the entry of a hidden box and moves the field along

protected:
    void tintChanged() override;

private:
    void pressed(Object* sender, unsigned event);
    template <class... A>
    void tell(void (EditBoxListener::*event)(EditBox*, A...), A... what);
    void take(const std::string& typed);
    void drop();
    void placeField();
    void layOut();

    Ref<NineSlice> m_background;
    Ref<TextLabel> m_label;
    EditBoxListener* m_listener = nullptr;
    std::string m_text;
    int m_maxLength = 0;
    int m_number = 0; // of the platform's field while it is open
    Rect m_fieldPlace;
    InputMode m_mode = InputMode::anyText;
    ReturnType m_returnType = ReturnType::done;
};

}
