/*
 * Shows a tip in one of three balloons that the layout holds side by side, each with its own
 * window, labels and shadows. setText counts the line breaks, picks a size and passes on to
 * setPartsActive, which hides all three and then fills and shows one. The character is loaded only
 * when the balloon enters the scene, so a face chosen earlier waits in m_face. Opening and closing
 * follow NaviWindow.
 */
#include "ccb/navi/CCBNaviCharaTipsOBJ.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/parts/base/Labels.h"
#include "common/QNCommon.h"

using namespace engine;

LAYOUT_CLASS(CCBNaviCharaTipsOBJ);

void CCBNaviCharaTipsOBJ::bindLayout(LayoutBindings& layout)
{
    // In the order of SizeClass, since the index also selects the entry of m_parts.
    static constexpr const char* SIZES[] = {"S", "M", "L"};

    NaviWindow::bindLayout(layout);
    for (size_t size = 0; size < m_parts.size(); size++) {
        const std::string ending = SIZES[size];
        Parts& parts = m_parts[size];
        layout.member("_ccbNodeWindow" + ending, parts.window);
        layout.member("_ccbNodeText" + ending, parts.text);
        layout.member("_ccbNodeTextBase" + ending, parts.textBase);
        layout.member("_ccbLabelTitle" + ending, parts.title);
        // The shadow's name has its ending after the size: "_ccbLabelTitleM_s" for the middle one.
        layout.member("_ccbLabelTitle" + ending + "_s", parts.titleShadow);
        layout.member("_ccbLabelText" + ending, parts.message);
        layout.member("_ccbLabelText" + ending + "_s", parts.messageShadow);
        layout.member("_ccbLabelHint" + ending, parts.hint);
    }
    layout.member("m_ccbCharacterNode", m_ccbCharacterNode);
    layout.control("pressedButton:", &CCBNaviCharaTipsOBJ::pressedButton);
}

CCBNaviCharaTipsOBJ* CCBNaviCharaTipsOBJ::createNaviObj(
    Node* parent, int z, int face, const std::string& title, const std::string& text)
{
    auto* navi = as<CCBNaviCharaTipsOBJ>(LayoutReader::read("interface/navi/CCBNaviCharaTipsOBJ.ccbi"));
    if (!navi)
        return nullptr;
    // The parent is used unchecked and must not be null.
    parent->addChild(navi, z);
    navi->setText(title, text);
    navi->setFaceType(face);
    return navi;
}

void CCBNaviCharaTipsOBJ::setText(const std::string& title, const std::string& text)
{
    const std::string lines = withLineBreaks(text);
    const int breaks = QNCommon::countString(lines, 0, "\n");
    // Two breaks still fit the small balloon, three to five take the middle one, six or more the
    // large one.
    setPartsActive(breaks > 5 ? SIZE_L : breaks > 2 ? SIZE_M : SIZE_S, title, lines);
}

void CCBNaviCharaTipsOBJ::setPartsActive(int sizeClass, const std::string& title, const std::string& text)
{
    // The size may differ from the last one, whose balloon would otherwise stay visible beside the
    // new one.
    setPartsNoActive();
    // Any number other than those of M and L falls back to the small balloon.
    const Parts& parts = m_parts[sizeClass == SIZE_M || sizeClass == SIZE_L ? sizeClass : SIZE_S];
    for (TextLabel* label : {parts.title.get(), parts.titleShadow.get()})
        showText(label, title);
    for (TextLabel* label : {parts.message.get(), parts.messageShadow.get()})
        showText(label, text);
    parts.setVisible(true);
}

void CCBNaviCharaTipsOBJ::setPartsNoActive()
{
    for (const Parts& parts : m_parts)
        parts.setVisible(false);
}

void CCBNaviCharaTipsOBJ::Parts::setVisible(bool visible) const
{
    for (Node* node : std::initializer_list<Node*>{window, text, title, titleShadow, message, messageShadow})
        showNode(node, visible);
}

void CCBNaviCharaTipsOBJ::setFaceType(int face)
{
    // Returns before m_face is set, so asking for the normal face also keeps an earlier choice
    // that still waits for the character.
    if (face == CCBNaviCharactor::FACE_NORMAL)
        return;
    m_face = face;
    if (auto* character = as<ICCBNavCharactorAbility>(m_character))
        character->setFaceType(face);
}

void CCBNaviCharaTipsOBJ::pressedButton(Object*, unsigned)
{
    // A press while the balloon is already leaving makes no sound, and close() ignores it.
    if (getOpenFl())
        playSe(SE_TAP);
    close();
}

void CCBNaviCharaTipsOBJ::enter()
{
    NaviWindow::enter();
    // The character stays a child after the first entry, so entering again must not add a second
    // one.
    if (m_character || !m_ccbCharacterNode)
        return;
    m_character = LayoutReader::readOrEmpty("interface/navi/CCBNaviCharactor.ccbi");
    m_ccbCharacterNode->addChild(m_character);
    // Applies the face that was set while there was no character.
    setFaceType(m_face);
}

void CCBNaviCharaTipsOBJ::hasClosed()
{
    if (m_delegate)
        m_delegate->completeNaviCharaTipsObjClose(this);
}
