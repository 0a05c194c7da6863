/*
 * Hands the finder, during static initialisation, a callback that turns a node and an id into the
 * button inside a dialog button or check box, or null when neither type and id fit.
 */
#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/dialog/CCBDialogCheckBoxObj.h"
#include "desktop/Finder.h"

using namespace engine;

template <class Part>
static Node* buttonOf(Node* node, std::string_view id)
{
    const auto* part = as<Part>(node);
    return part && part->getName() == id ? part->getButtonObj() : nullptr;
}

// Play files name the buttons and boxes of dialogs by their ids.
[[maybe_unused]] static const bool registered = [] {
    finder::setGameNames([](Node* node, std::string_view id) {
        Node* const button = buttonOf<CCBDialogBtnObj>(node, id);
        return button ? button : buttonOf<CCBDialogCheckBoxObj>(node, id);
    });
    return true;
}();
