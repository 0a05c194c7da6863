#include "ccb/scene/etc/EntryScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogItemEditBoxObj.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/base/ScreenNotice.h"

using namespace engine;

EntryScreen::EntryScreen(Style style, Entry entry) : PageScreen(std::move(style)), m_entry(entry) {}

EntryScreen::~EntryScreen() = default;

void EntryScreen::openEntry(const std::string& text)
{
    static constexpr Size BOX{260, 32};

    if (m_dialog)
        m_dialog->removeFromParent();
    const ScreenNotice words{.title = m_entry.title,
        .texts = {{""}, {m_entry.prompt}},
        .animation = DialogAnimeType::slide,
        .align = Align::centre};
    m_dialog = words.build(this);
    m_box = m_dialog->addItemDefaultEditBox(BOX, m_entry.longest, text, m_entry.box, m_entry.isCutAtEnd);
    m_dialog->addItemButtonGroupSetings(ScreenNotice::ok(m_entry.ok), "button");
    m_dialog->setButtonEnable(m_entry.ok, !text.empty());
    getEtoENode()->addChild(m_dialog);
    m_dialog->open();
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
