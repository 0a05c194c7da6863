/*
 * Draws one answer as three buttons side by side that act as one. Set the text first, read its
 * width with getTextWidth, and pass a width to setButtonWidth to lay the pieces out. Once the row
 * is entered, update runs each frame and copies the scale of a touched piece to the others.
 */
#include "ccb/parts/story/CCBScenePartsButtonScenarioSelect.h"

#include "ccb/LayoutClass.h"
#include "scenario/ScenarioLabelFont.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonScenarioSelect);

void CCBScenePartsButtonScenarioSelect::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbNameNode", m_ccbNameNode);
    layout.member("_ccbButtonCenterNode", m_ccbButtonCenterNode);
    layout.member("_ccbButtonCenter", m_pieces[CENTRE]);
    layout.member("_ccbButtonLeft", m_pieces[LEFT]);
    layout.member("_ccbButtonRight", m_pieces[RIGHT]);
    layout.control("pressedButton:", &CCBScenePartsButtonScenarioSelect::pressedButton);
}

void CCBScenePartsButtonScenarioSelect::enter()
{
    CCBScenePartsListButton::enter();
    scheduleUpdate();
}

// The piece under the finger grows, and the others grow with it.
void CCBScenePartsButtonScenarioSelect::update(float)
{
    if (!isWhole())
        return;
    // A piece whose touch action still runs counts too, so the others follow it until that action
    // ends. With none found the scale is 1.
    const auto pressed = std::ranges::find_if(
        m_pieces, [](const Ref<Button>& piece) { return piece->isHighlighted() || piece->isTouchActionRunning(); });
    const float scale = pressed == m_pieces.end() ? 1 : (*pressed)->scale();
    for (const Ref<Button>& piece : m_pieces) {
        if (piece->scale() != scale)
            piece->setScale(scale);
    }
}

void CCBScenePartsButtonScenarioSelect::setText(const ScenarioMessage& message)
{
    if (m_ccbNameNode)
        ScenarioLabelFont::showWhole(m_ccbNameNode, message);
}

int CCBScenePartsButtonScenarioSelect::getTextWidth() const
{
    return m_ccbNameNode ? static_cast<int>(m_ccbNameNode->contentSize().width) : 0;
}

void CCBScenePartsButtonScenarioSelect::setButtonWidth(int textWidth)
{
    static constexpr int MARGIN = 10, NARROWEST = 150, PIECE_WIDTH = 32;

    if (!isWhole())
        return;
    // A text of 200 gives 210 - 16 = 194: the ends stand at -97 and 97, and the middle is scaled
    // by 162 / 32 to fill the space between them. Texts up to 140 get the narrowest width.
    const int betweenEnds = std::max(textWidth + MARGIN, NARROWEST) - PIECE_WIDTH / 2; // from middle to middle
    // The stretch goes on this node and not on the CENTRE piece, whose scale update overwrites.
    m_ccbButtonCenterNode->setScaleX(static_cast<float>(betweenEnds - PIECE_WIDTH) / PIECE_WIDTH);
    m_pieces[LEFT]->setX(static_cast<float>(-betweenEnds / 2));
    m_pieces[RIGHT]->setX(static_cast<float>(betweenEnds / 2));
}

void CCBScenePartsButtonScenarioSelect::setTouchEnabled(bool on)
{
    for (const Ref<Button>& piece : m_pieces) {
        if (piece)
            piece->setTouchEnabled(on);
    }
}
