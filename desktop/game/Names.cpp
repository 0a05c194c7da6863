/*
 * Registers with the finder, during static initialisation, how this game answers four questions:
 * which inner node an id means, what a screen is called, whether a handler covers others, and
 * whether a parent is deaf.
 */
#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/dialog/CCBDialogCheckBoxObj.h"
#include "ccb/dialog/DialogModalLayer.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemEditBoxObj.h"
#include "ccb/scene/base/FooterScreen.h"
#include "desktop/play/Finder.h"

using namespace engine;

template <class Part>
static Node* buttonOf(Node* node, std::string_view id)
{
    const auto* part = as<Part>(node);
    return part && part->getName() == id ? part->getButtonObj() : nullptr;
}

// Play files name the buttons and boxes of dialogs by their ids, and screens by their layouts.
[[maybe_unused]] static const bool registered = [] {
    finder::setGameNames([](Node* node, std::string_view id) -> Node* {
        // An edit box with another id falls through to the button tests, which end in null.
        if (const auto* const entry = as<DialogItemEditBoxObj>(node); entry && entry->getItemId() == id)
            return entry->getEditBox();
        Node* const button = buttonOf<CCBDialogBtnObj>(node, id);
        return button ? button : buttonOf<CCBDialogCheckBoxObj>(node, id);
    });
    finder::setLayoutName([](Node* root) {
        const auto* const screen = as<CCBSceneLayer>(root);
        return screen ? screen->getSceneName() : "";
    });
    finder::setCoverTest([](const Node* handler) {
        const auto* const modal = as<const DialogModalLayer>(handler);
        // A modal layer covers only while it is active; any other handler is judged by the
        // footer's shield.
        return modal ? modal->m_bActive : FooterScreen::isRaisedShield(handler);
    });
    finder::setDeafTest([](const Node* parent) {
        const auto* const dialog = as<const DialogObj>(parent);
        // Only a dialog that is not open makes its parts deaf; other parents never do.
        return dialog && !dialog->isOpen(true);
    });
    return true;
}();
