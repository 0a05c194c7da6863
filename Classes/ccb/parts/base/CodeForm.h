#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/EditBox.h"

#include <functional>
#include <vector>

// The form for codes and passwords: boxes of at most 16 characters on the markers of a panel, and the button that sends
// them, which waits while the player types and until the entries are complete.
class CodeForm : private engine::EditBoxListener {
public:
    struct Rules {
        std::function<bool()> isComplete;
        std::function<void()> edited = {}; // an entry has ended
    };

    void build(
        const std::vector<engine::Node*>& markers, engine::Button* send, engine::EditBox::InputMode mode, Rules rules);

    engine::EditBox& box(size_t index) const { return *m_boxes[index]; }
    const std::string& text(size_t index) const { return box(index).text(); }
    void setTexts(std::string_view text); // of all boxes
    void setEnabled(bool on);

    static bool isSendable(std::string_view text) { return text.find('=') == std::string_view::npos; }

private:
    void editBoxEditingDidBegin(engine::EditBox* box) override;
    void editBoxEditingDidEnd(engine::EditBox* box) override;

    std::vector<engine::Ref<engine::EditBox>> m_boxes;
    engine::Ref<engine::Button> m_send;
    Rules m_rules;
};
