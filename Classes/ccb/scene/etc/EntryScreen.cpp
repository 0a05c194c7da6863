/*
 * Builds the page's one dialog from the Entry: title, prompt, edit box and an OK that is enabled
 * only while there is text. openEntry has to run first, as closeEntry and both callbacks use the
 * box and the dialog it stores. An OK closes the dialog and then hands the text to entered().
 */
#include "ccb/scene/etc/EntryScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemEditBoxObj.h"

using namespace engine;

EntryScreen::EntryScreen(Style style, Entry entry) : PageScreen(std::move(style)), m_entry(entry) {}

EntryScreen::~EntryScreen() = default;

void EntryScreen::openEntry(const std::string& text)
{
    static constexpr Size BOX{260, 32};

    DialogObj* const dialog = ScreenNotice{m_entry.title, {"", m_entry.prompt}}.sliding().build(this);
    m_box = dialog->addItemDefaultEditBox(BOX, m_entry.longest, text, m_entry.box, m_entry.isCutAtEnd);
    dialog->addItemButtonGroupSetings(ScreenNotice::ok(m_entry.ok), "button");
    // A text given at the start makes OK usable at once; otherwise it waits for editBoxItemReturn
    // to bring one.
    dialog->setButtonEnable(m_entry.ok, !text.empty());
    showDialog(m_dialog, dialog);
}

void EntryScreen::closeEntry()
{
    m_box->getEditBox()->setEnabled(false);
    m_dialog->close();
}

void EntryScreen::editBoxItemReturn(std::string_view text, std::string_view)
{
    m_dialog->setButtonEnable(m_entry.ok, !text.empty());
}

void EntryScreen::answerButton(const std::string& name)
{
    if (name != m_entry.ok)
        return;
    playSe(SE_TAP);
    closeEntry();
    entered(m_box->getText());
}
