/*
 * Shows the player's orbs as a row of lit and unlit sprites and passes a press of the button to
 * the delegate. Between enter() and exit(), update() reads the count from the save store, so a
 * change appears without anyone telling this node.
 */
#include "ccb/parts/quest/CCBScenePartsButtonQuestEvent.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"
#include "engine/core/Text.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonQuestEvent);

void CCBScenePartsButtonQuestEvent::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbButton", m_ccbButton);
    for (int i = 0; i < ORBS; ++i) {
        layout.member(format("_ccbSpriteIcon%d", i + 1), m_lit[i]);
        layout.member(format("_ccbSpriteIconOff%d", i + 1), m_unlit[i]);
    }
    layout.control("pressedQuestEvent:", &CCBScenePartsButtonQuestEvent::pressedQuestEvent);
}

void CCBScenePartsButtonQuestEvent::enter()
{
    Node::enter();
    scheduleUpdate();
}

void CCBScenePartsButtonQuestEvent::exit()
{
    unscheduleUpdate();
    Node::exit();
}

void CCBScenePartsButtonQuestEvent::update(float)
{
    const int orbs = saveStore().getOrb();
    for (int i = 0; i < ORBS; ++i) {
        // Each place shows one sprite of its pair. With 2 orbs the first two places are lit and
        // the third is not; a count above ORBS lights them all.
        showNode(m_lit[i], i < orbs);
        showNode(m_unlit[i], i >= orbs);
    }
}

void CCBScenePartsButtonQuestEvent::setTouchEnable(bool on)
{
    if (m_ccbButton)
        m_ccbButton->setTouchEnabled(on);
}

void CCBScenePartsButtonQuestEvent::pressedQuestEvent(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedQuestEventButton(this);
}
