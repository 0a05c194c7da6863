/*
 * Binds the plain buttons to their layouts, sets their captions and answers touches. The small
 * button builds on the invisible one and adds a caption, while the big one binds its own nodes and
 * press handler. The last two classes stand apart: one opens a fixed screen, the other takes
 * touches for as long as it is on the stage.
 */
#include "ccb/parts/base/CCBScenePartsButtons.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsButtonInvisible);
LAYOUT_CLASS(CCBScenePartsButtonSmall);
LAYOUT_CLASS(CCBScenePartsButtonMiddle);
LAYOUT_CLASS(CCBScenePartsButtonBig);
LAYOUT_CLASS(CCBScenePartsToEmptyButton);
LAYOUT_CLASS(CCBScenePartsTouchThroughSprite);

void CCBScenePartsButtonInvisible::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbButton", m_ccbButton);
    layout.control("pressedButton:", &CCBScenePartsButtonInvisible::pressedButton);
}

// ---- Those with a caption

void CCBScenePartsButtonSmall::bindLayout(LayoutBindings& layout)
{
    // The base binds the button and its press handler; without this call the caption would show
    // but getButtonObj() would have nothing to return.
    CCBScenePartsButtonInvisible::bindLayout(layout);
    layout.member("_ccbButtonText", m_ccbButtonText);
}

void CCBScenePartsButtonSmall::setString(std::string_view text)
{
    showText(m_ccbButtonText, text);
}

// This class does not descend from CCBScenePartsButtonInvisible, so it has to connect
// "pressedButton:" itself.
void CCBScenePartsButtonBig::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbButtonText", m_ccbButtonText);
    layout.member("_icoStaminaMax", m_icoStaminaMax);
    layout.member("_icoBoxExtension", m_icoBoxExtension);
    layout.member("_icoFriendExtension", m_icoFriendExtension);
    layout.member("_icoDeckExtension", m_icoDeckExtension);
    layout.member("_ccbCapacity", m_ccbCapacity);
    layout.member("_ccbCapacityCount", m_ccbCapacityCount);
    layout.control("pressedButton:", &CCBScenePartsButtonBig::pressedButton);
}

void CCBScenePartsButtonBig::setString(std::string_view text)
{
    showText(m_ccbButtonText, text);
}

void CCBScenePartsButtonBig::setCapaticyCount(int count, bool visible)
{
    // The sign and its number go together: if either is not bound, neither changes.
    if (!m_ccbCapacity || !m_ccbCapacityCount)
        return;
    m_ccbCapacity->setVisible(visible);
    // The number is written even when the sign is hidden, so it is right if the sign is made
    // visible later.
    m_ccbCapacityCount->setText(std::to_string(count));
}

// ---- Touches

void CCBScenePartsToEmptyButton::bindLayout(LayoutBindings& layout)
{
    layout.control("pressedToEmpty:", &CCBScenePartsToEmptyButton::pressedToEmpty);
}

void CCBScenePartsToEmptyButton::pressedToEmpty(Object*, unsigned)
{
    CCBSceneManager::sharedCCBSceneManager()->openScene("CCBSceneEmpty");
}

void CCBScenePartsTouchThroughSprite::enter()
{
    Sprite::enter();
    // Paired with the removal in exit(), so the sprite is registered only between the two.
    TouchDispatcher::shared().add(this, this, PRIORITY_LAYER, true);
}

void CCBScenePartsTouchThroughSprite::exit()
{
    TouchDispatcher::shared().remove(static_cast<TouchHandler*>(this));
    Sprite::exit();
}

bool CCBScenePartsTouchThroughSprite::touchBegan(Touch* touch)
{
    // The bounding box is in the parent's coordinates, so the touch has to be converted to the
    // parent's space and not to the sprite's own. This needs a parent.
    return boundingBox().contains(parent()->toNode(touch->point()));
}
