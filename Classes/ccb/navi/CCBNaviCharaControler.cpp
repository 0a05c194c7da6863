/*
 * Puts the navigator together from her own layout, the character's layout and a dialog, and shows
 * messages in that dialog. The tutorial's version first builds a dialog with an empty text box and
 * a button; setMessage later finds that box by its item name and fills it. The window's coming and
 * going is left to NaviWindow, which calls hasClosed at the end so that the delegate hears of it.
 */
#include "ccb/navi/CCBNaviCharaControler.h"

#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemTextBoxObj.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"

using namespace engine;

LAYOUT_CLASS(CCBNaviCharaControler);

static constexpr char MESSAGE[] = "info_1"; // the dialog's item

void CCBNaviCharaControler::bindLayout(LayoutBindings& layout)
{
    NaviWindow::bindLayout(layout);
    layout.member("m_ccbDialogNode", m_ccbDialogNode);
    layout.member("m_ccbCharacterNode", m_ccbCharacterNode);
    layout.member("m_ccbBgNode", m_ccbBgNode);
}

CCBNaviCharaControler* CCBNaviCharaControler::naviWithFrameNode(
    Node* parent, DialogObj* dialog, int face, bool showBackground)
{
    auto* navi = as<CCBNaviCharaControler>(LayoutReader::read("interface/navi/CCBNaviCharaControler.ccbi"));
    if (!navi)
        return nullptr;
    navi->m_character = as<CCBNaviCharactor>(LayoutReader::read("interface/navi/CCBNaviCharactor.ccbi"));
    // Without the character or her holder the navigator still works, only with no face to change.
    if (navi->m_character && navi->m_ccbCharacterNode)
        navi->m_ccbCharacterNode->addChild(navi->m_character);
    if (!showBackground)
        navi->setBgNodeVisible(false);
    navi->setFaceType(face);
    navi->m_dialog = dialog;
    if (dialog && navi->m_ccbDialogNode)
        navi->m_ccbDialogNode->addChild(dialog);
    if (parent)
        parent->addChild(navi);
    return navi;
}

CCBNaviCharaControler* CCBNaviCharaControler::tutorialNaviWithFrameNode(
    Node* parent, DialogObjDelegate* delegate, const std::string& buttonName)
{
    DialogObj* dialog = DialogObj::dialogWithFrameNode(parent, DialogObj::FrameType::sharp, DialogAnimeType::appear);
    // Empty until setMessage looks it up under the same name. A dialog without such an item shows
    // no message text.
    dialog->addItemStringBox("", Align::left, {}, MESSAGE)->setInsetSpade(4, 4, 0, 0);
    // The button is heard before everything else on the screen.
    dialog->addItemButtonGroupSetings({{"OK", buttonName, DIALOG_BUTTON_STRONG}}, "button")
        ->setTouchPriority(PRIORITY_MODAL_LAYER);
    dialog->setDelegate(delegate);
    return naviWithFrameNode(parent, dialog, CCBNaviCharactor::FACE_NORMAL, true);
}

// Messages bring their own line breaks. One with longer lines than usual is written smaller.
static int fontSizeFor(const std::string& text, float width)
{
    static constexpr int USUAL = 12;

    // Starts at 1 so that an empty text doesn't divide by zero.
    int line = 0, longest = 1;
    for (const char32_t character : utf8::decode(text)) {
        line = character == U'\n' ? 0 : line + 1;
        longest = std::max(longest, line);
    }
    return std::min(USUAL, static_cast<int>(width) / longest);
}

void CCBNaviCharaControler::setMessage(const std::string& text, int face, int messageKey)
{
    static constexpr float WIDTH = 172;

    const int breaks = QNCommon::countString(text, 0, "\n");
    if (auto* message = m_dialog ? as<DialogItemTextBoxObj>(m_dialog->getObjFromitemId(MESSAGE)) : nullptr) {
        // Four lines have 3 breaks and get a height of 90; seven lines have 6 and get 120.
        message->setContentSize({WIDTH, breaks > 5 ? 120.0f : breaks > 2 ? 90.0f : 45.0f});
        message->setFontSize(fontSizeFor(text, WIDTH));
        message->setString(text);
        m_dialog->formationUpdate();
    }
    setFaceType(face);
    m_messageKey = messageKey;
    // Does nothing while the navigator is open, so a following message only replaces the text.
    // After close() it brings her in again.
    open();
}

void CCBNaviCharaControler::setFaceType(int face)
{
    if (m_character)
        m_character->setFaceType(face);
}

void CCBNaviCharaControler::setBgNodeVisible(bool visible)
{
    showNode(m_ccbBgNode, visible);
}

// Moves the whole window but shifts the background back by the same amount. With a height of 480,
// standing at 300 gives y = 60 and puts the background at -60, so it doesn't move with her.
void CCBNaviCharaControler::standAt(float y)
{
    setY(y - contentSize().height / 2);
    if (m_ccbBgNode)
        m_ccbBgNode->setY(-this->y());
}

void CCBNaviCharaControler::open()
{
    // Has to come before NaviWindow::open(), which marks the window as open; after it the dialog
    // would never be opened.
    if (m_dialog && !getOpenFl())
        m_dialog->open();
    NaviWindow::open();
}

void CCBNaviCharaControler::hasClosed()
{
    if (m_delegate)
        m_delegate->completeNaviCharaControlerClose(this);
}
