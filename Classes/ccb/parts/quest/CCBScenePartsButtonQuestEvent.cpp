#include "ccb/parts/quest/CCBScenePartsButtonQuestEvent.h"

#include "ccb/LayoutClass.h"
#include "engine/core/Text.h"
#include "framework/QNSaveDataManager.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonQuestEvent);

CCBScenePartsButtonQuestEvent* CCBScenePartsButtonQuestEvent::create()
{
    return engine::create<CCBScenePartsButtonQuestEvent>();
}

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
    const int orbs = QNSaveDataManager::sharedSaveDataManager()->getOrb();
    for (int i = 0; i < ORBS; ++i) {
        if (m_lit[i])
            m_lit[i]->setVisible(i < orbs);
        if (m_unlit[i])
            m_unlit[i]->setVisible(i >= orbs);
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
